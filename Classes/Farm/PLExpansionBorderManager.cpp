/*
 * Lays a row of stones along each side of a locked plot and keeps them under the plot's client id,
 * so that they can be taken away together. Each stone is a model turned into a view by the object
 * factory, then added to the map and held here too. Which stones show is settled separately by
 * showOuterBorders(), once the plots have changed.
 */
#include "PLExpansionBorderManager.h"

#include "LayerPanZoom.h"
#include "PLExpansionBorder.h"
#include "PLMainController.h"
#include "PLUIExpansionBorder.h"
#include "PLUIObjectFactory.h"

static Ref<PLExpansionBorderManager> theExpansionBorderManager;

PLExpansionBorderManager* PLExpansionBorderManager::sharedExpansionBorderManager() {
    if (!theExpansionBorderManager) theExpansionBorderManager = makeRef<PLExpansionBorderManager>();
    return theExpansionBorderManager;
}

void PLExpansionBorderManager::releaseShared() { theExpansionBorderManager = nullptr; }
PLExpansionBorderManager::~PLExpansionBorderManager() { removeAllBorders(); }

void PLExpansionBorderManager::drawBorderAroundObject(PLUIObject* plot) {
    LayerPanZoom* map = PLMainController::getMap();
    if (!map || !PLMainController::getTiles() || !plot->getobjectModel()) return;
    const std::string& cid = plot->getobjectModel()->getClientId();
    // Takes away stones from an earlier drawing, so that drawing a plot twice does not double
    // them.
    removeBorderByCID(cid, {0, 0}, {0, 0});
    const auto [x, y] = plot->getObjectLocation();
    const auto [w, h] = plot->getObjectSize();
    // The location is the plot's highest cell in x and y. A plot at (10,10), 3 wide and 2 high,
    // gets near Y stones at x 10 to 7 on y 11, far Y at x 9 to 7 on y 9, far X at x 7 and near X
    // at x 10, both on y 10 and 9.
    const struct { pl_kExpansionBorder type; GridPoint from, step; int count; } sides[] = {
        {kBorderNearY, {x, y + 1}, {-1, 0}, w + 1}, {kBorderFarY, {x - 1, y - h + 1}, {-1, 0}, w}, {kBorderFarX, {x - w, y}, {0, -1}, h},
        {kBorderNearX, {x, y}, {0, -1}, h}};
    for (const auto& side : sides) {
        for (int i = 0; i < side.count; ++i) {
            const auto model = makeRef<PLExpansionBorder>(GridPoint{side.from.x + i * side.step.x, side.from.y + i * side.step.y});
            const Ref<PLUIObject> view =
                Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(model, PLMainController::getTiles()));
            auto* stone = dynamic_cast<PLUIExpansionBorder*>(view.get());
            if (!stone) continue;
            stone->setRandomBorderImage(side.type);
            map->addChild(stone);
            // Those behind the plot stand behind its trees.
            const bool behind = side.type == kBorderFarY || side.type == kBorderFarX;
            if (behind) stone->setZIndex(map, plot->calculateNewZIndex(0) - 1);
            else stone->reOrder(map, kFarmZBase);
            stones_[cid].emplace_back(stone);
        }
    }
}

bool PLExpansionBorderManager::removeBorderByCID(const std::string& cid, GridPoint cell, GridSize size) {
    // The list leaves the map before its stones are told to go, and the extracted node keeps them
    // alive through the loop.
    const auto stones = stones_.extract(cid);
    if (stones.empty()) return false;
    for (const Ref<PLUIExpansionBorder>& stone : stones.mapped()) stone->addExplodAnimation(true, cell, size);
    return true;
}

void PLExpansionBorderManager::showOuterBorders() {
    // Every stone is asked again, since one plot coming or going can change the edges of its
    // neighbours.
    for (const auto& [cid, stones] : stones_)
        for (const Ref<PLUIExpansionBorder>& stone : stones) stone->setInner(stone->isBesideLockedLand());
}

bool PLExpansionBorderManager::removeBordeFromObject(PLUIObject* plot) {
    return removeBorderByCID(plot->getobjectModel()->getClientId(), plot->getObjectLocation(), plot->getObjectSize());
}

// The id is copied because the removal takes out the very entry that holds it.
void PLExpansionBorderManager::removeAllBorders() {
    while (!stones_.empty()) removeBorderByCID(std::string(stones_.begin()->first), {0, 0}, {0, 0});
}
