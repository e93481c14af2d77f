#include "PLPathFinderManager.h"

#include "PLGridController.h"
#include "PLPoint.h"
#include "WTArray.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <vector>

namespace {

constexpr int STRAIGHT = 10, DIAGONAL = 14;

// A cell that the search has seen.
struct PLPathPoint {
    enum State { Unseen, Open, Closed };
    GridPoint cell;
    int gScore = 0;                                   // the cost of the way to it
    int hScore = 0;                                   // a guess of the rest
    PLPathPoint* parent = nullptr;
    State state = Unseen;
    int getFScore() const { return gScore + hScore; }
};

int costToMoveFromStep(GridPoint from, GridPoint to) { return from.x != to.x && from.y != to.y ? DIAGONAL : STRAIGHT; }

// Whole cells against tens for a step: pets take pleasant ways, not always the shortest search.
int computeHScoreFromCoord(GridPoint a, GridPoint b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

// Best last. Of equal ones the newest is the better one.
void insertInOpenSteps(std::vector<PLPathPoint*>& open, PLPathPoint* point) {
    open.insert(std::ranges::upper_bound(open, point->getFScore(), std::greater(), &PLPathPoint::getFScore), point);
}

}

WTArray* PLPathFinderManager::getPathR(GridPoint from, GridPoint to, bool relaxed) {
    const PLGridController* grid = PLGridController::sharedPLGridController();
    if (from == to || !PLGridController::isPointInsideGridArea(from) || !grid->getIsValidAndEmptyPoint(to, relaxed)) return nullptr;
    std::vector<PLPathPoint> points(static_cast<std::size_t>(kFarmWidth * kFarmHeight));
    const auto pointAt = [&points](GridPoint cell) { return &points[static_cast<std::size_t>(cell.y * kFarmWidth + cell.x)]; };
    PLPathPoint* start = pointAt(from);
    *start = {from, 1, computeHScoreFromCoord(from, to), nullptr, PLPathPoint::Open};
    std::vector<PLPathPoint*> open{start};
    while (!open.empty()) {
        PLPathPoint* current = open.back();
        open.pop_back();
        current->state = PLPathPoint::Closed;
        if (current->cell == to) {
            Ref<WTArray> path = makeRef<WTArray>();
            for (; current != start; current = current->parent)
                path->add(makeRef<PLPoint>(static_cast<float>(current->cell.x), static_cast<float>(current->cell.y)));
            return path.detach();
        }
        // The first step is free, or a pet inside a building would never come out.
        const Ref<WTArray> neighbours = Ref<WTArray>::adopt(grid->getVacantNeighborPointsForR(current->cell, relaxed || current == start));
        for (const auto& each : *neighbours) {
            const GridPoint cell = static_cast<const PLPoint*>(each.get())->getGridPoint();
            PLPathPoint* next = pointAt(cell);
            const int cost = current->gScore + costToMoveFromStep(current->cell, cell);
            if (next->state == PLPathPoint::Closed || (next->state == PLPathPoint::Open && cost >= next->gScore)) continue;
            if (next->state == PLPathPoint::Open) std::erase(open, next);
            *next = {cell, cost, computeHScoreFromCoord(cell, to), current, PLPathPoint::Open};
            insertInOpenSteps(open, next);
        }
    }
    return nullptr;
}
