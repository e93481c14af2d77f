/*
 * Turns grid cells into points and points into cells, limits how far the map layer may be panned,
 * and tests whether a finger is on a visible pixel. getPositionAt gives the standing point of a
 * cell, and getPointAt leads back from it. The pan functions read window and scale through PanArea
 * at the moment of the call; without tiles or a map layer its pointer is null and its limits are
 * 0.
 */
#include "Settings.h"

#include "LayerPanZoom.h"
#include "NonTransparentTapChecker.h"
#include "PLMainController.h"
#include "PLVGPathPoints.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"
#include "engine/Touch.h"

#include <algorithm>
#include <cmath>

namespace {

Size window() { return Director::shared()->getWindowSize(); }

// The pan area of the map layer at its scale now.
struct PanArea {
    LayerPanZoom* layer = nullptr;
    float left = 0, right = 0, top = 0, bottom = 0;
    PanArea() {
        const TileLayer* tiles = PLMainController::getTiles();
        layer = PLMainController::getMap();
        if (!tiles || !layer) { layer = nullptr; return; }
        const Size map = tiles->getLayerSize(), tile = tiles->getTileSize();
        left = Settings::getLeftEdgePositionOfLayer(map, tile, layer->getScale());
        right = Settings::getRightEdgePositionOfLayer(map, tile, layer->getScale());
        top = Settings::getTopEdgePositionOfLayer(map, tile, layer->getScale());
        bottom = Settings::getBottomEdgePositionOfLayer(map, tile, layer->getScale());
    }
    // left and bottom are the upper limits, right and top the lower ones. With left 800 and right
    // -2800, an x of 900 becomes 800. Should a pair cross, the lower limit wins.
    Point clamped(Point p) const {
        return layer ? Point{std::max(right, std::min(left, p.x)), std::max(top, std::min(bottom, p.y))} : p;
    }
    bool contains(Point p) const { return p.x >= right && p.x <= left && p.y >= top && p.y <= bottom; }
};

Point inMainScene(Point point) {
    const PLMainController* controller = PLMainController::getMainController();
    return controller && controller->getMainScene() ? controller->getMainScene()->convertToNodeSpace(point) : point;
}

}

// Cell to point

Point Settings::getPositionAt(TileLayer* layer, GridPoint cell) {
    if (!layer) return {};
    const Point corner = layer->positionAt({static_cast<float>(cell.x), static_cast<float>(cell.y)});
    // Half a tile from the corner is the middle of the cell; getPointAt counts on that.
    return {corner.x + layer->getTileSize().width / 2, corner.y};
}

Point Settings::getPositionAt(GridPoint cell) { return getPositionAt(PLMainController::getTiles(), cell); }
Point Settings::getPositionAt(PLVGPathPoints* point) { return point ? getPositionAt(GridPoint{point->getX(), point->getY()}) : Point{}; }

// The right corner of its ground decides: whatever stands before one of its near sides has that corner in a nearer row, however
// large the two are. That holds for square ground, which all have but some plots of land. x tells apart who is in one row. Cells
// out of a stranger's game may be any number.
int Settings::getDrawOrder(GridPoint cell, GridSize size, int base) {
    // Taking off the height leads from the nearest cell to the right corner: {10, 12} with a
    // height of 2 counts as row 10 + 11 = 21. The clamp keeps the product small.
    const int x = std::clamp(cell.x, -255, 255), y = std::clamp(cell.y, -255, 255) - size.height + 1;
    return (x + y) * kFarmWidth + x + base;
}

// Point to cell

// Towards the cell that holds the value; below 0 in the steps that callers count on.
static int cellOf(float value) {
    // A plain cast would put -0.5 into cell 0, inside the map; here it becomes -1. Whole negative
    // values go one further, -1 to -2.
    if (value >= 0) return static_cast<int>(value);
    if (value > -1) return -1;
    if (value > -2) return -2;
    return static_cast<int>(value - 1);
}

// With tiles of 100 by 50 on a map of 40 by 40, the point {2000, 1000} gives 19.5 for both c and
// e, so the cell is {19, 19}. A standing point thus falls in the middle of its cell's range, where
// rounding does no harm. No tile side may be 0.
GridPoint Settings::getPointAt(Point point, Size tile, Size map) {
    const float c = (tile.width * tile.height * map.height - 1.5f * tile.width * tile.height - tile.height * point.x -
                        tile.width * point.y + 0.5f * tile.height * tile.width * map.width) /
                        (tile.width * tile.height) +
                    1;
    const float e = (point.x + point.x) / tile.width + c - map.width;
    return {cellOf(e), cellOf(c)};
}

GridPoint Settings::getTileModelPointUnderFinger(Point finger, TileLayer* layer) {
    const Size tile = layer->getTileSize();
    // getPointAt expects a standing point, half a tile below the middle of the diamond. In its
    // example, a finger a little above {2000, 1025} would otherwise count for {18, 18}.
    return getPointAt(layer->convertToNodeSpace(finger) - Point{0, tile.height / 2}, tile, layer->getLayerSize());
}

GridPoint Settings::getTileModelPointOnTouch(Touch* touch, TileLayer* layer) {
    return getTileModelPointUnderFinger(touch->getLocation(), layer);
}

Point Settings::getTilePixelPositionOnTouch(Touch* touch, TileLayer* layer) {
    return getPositionAt(layer, getTileModelPointOnTouch(touch, layer));
}
Point Settings::getPixelPoint(Touch* touch, TileLayer* layer) { return layer->convertTouchToNodeSpace(touch); }

bool Settings::isModelPointValid(GridPoint cell, TileLayer* layer) {
    const Size map = layer->getLayerSize();
    return cell.x >= 0 && cell.y >= 0 && static_cast<float>(cell.x) < map.width && static_cast<float>(cell.y) < map.height;
}

bool Settings::isTouchInsideMap(Touch* touch, TileLayer* layer) { return isModelPointValid(getTileModelPointOnTouch(touch, layer), layer); }
// From column 32 on any row counts, before that rows 14 to 16 from column 18: {20, 15} is road,
// {17, 15} is not.
bool Settings::isModelPointOnRoadPath(GridPoint cell) { return cell.x >= 32 || (cell.y >= 14 && cell.y <= 16 && cell.x >= 18); }

// Pan area

// At least so far that the most western land can be bought and used: its corner then stands well inside the screen.
float Settings::getLeftEdgePositionOfLayer(Size map, Size tile, float scale) {
    constexpr float CORNER_Y = 51, INSIDE = 280;      // the corner's cell is the first of its row
    const float width = window().width;
    const auto edge = static_cast<float>(static_cast<double>(map.width) * static_cast<double>(map.width) * 0.76 * 0.62);
    const float k = width >= 2000 ? 2.8f : width >= 1800 ? 2.5f : width >= 1200 ? 1.9f : 1.74f;
    // At scale 1, 40 cells with tiles 100 wide give an edge of about 754 and a corner of -550, so
    // 280 + 550 = 830 is the limit.
    const float corner = tile.width / 2 * (map.width - CORNER_Y);
    // The layer grows around the middle of the window.
    return std::max(edge + (scale - 1) * edge * k, (INSIDE - corner) * scale + (scale - 1) * width / 2);
}

float Settings::getRightEdgePositionOfLayer(Size map, Size tile, float scale) {
    const float width = window().width;
    // In a window 960 wide the factors are 1.25 and 1.13. With 40 tiles of 100, scale 1 gives
    // -4000 + 1200 = -2800.
    const float k1 = width >= 2500 ? 1.1f : 1.25f - (width - 960) / 7500;
    const float k2 = width >= 2500 ? 1.6f : (width - 960) / 4400 + 1.13f;
    const float edge = -(tile.width * map.width) + width * k1;
    return edge + edge * (scale - 1) * k2;
}

float Settings::getTopEdgePositionOfLayer(Size map, Size tile, float scale) {
    const auto [width, height] = window();
    const float edge = -(tile.height * map.height) * 1.102f + height;
    const float k = height <= 640 ? 1.13f : width >= 2000 ? 1.45f : width >= 1800 ? 1.25f : 1.16f;
    return edge + (scale - 1) * edge * k;
}

float Settings::getBottomEdgePositionOfLayer(Size, Size, float scale) {
    const float width = window().width;
    return (scale - 1) * width * (width >= 1800 ? 0.23f : 0.2f) - 190;
}

Point Settings::getMainLayerMovablePos(Point wanted) { return PanArea().clamped(wanted); }
Point Settings::getValidPointToMoveAroundPoint(Point point) { return PanArea().clamped(inMainScene(point)); }

// Also pulls the layer back when it stands outside.
bool Settings::canMainLayerMoveToPoint(Point point) {
    const PanArea area;
    if (!area.layer || area.contains(inMainScene(point))) return true;
    const Point now = area.layer->getPosition(), allowed = area.clamped(now);
    if (!(now == allowed)) area.layer->setPosition(allowed);
    return false;
}

float Settings::getMainLayerRightPoint(Point point) { return std::max(inMainScene(point).x, PanArea().right); }
float Settings::getMainLayerTopPoint(Point point) { return std::max(inMainScene(point).y, PanArea().top); }

Point Settings::convertToMainScene(Point point) {
    const LayerPanZoom* layer = PLMainController::getMap();
    // A scale of 0 would divide by zero. A layer at -200 with scale 2 adds -100.
    if (!layer || layer->getScaleX() == 0 || layer->getScaleY() == 0) return point;
    return {layer->getPositionX() / layer->getScaleX() + point.x, layer->getPositionY() / layer->getScaleY() + point.y};
}

// Hit tests

bool Settings::isTransparentWithSprite(Node* node, Point point) { return !node || !node->isDrawnAt(point); }

bool Settings::isTransparentWithSprite(Sprite* sprite, Point point, const std::string& imagePath) {
    if (!sprite) return true;
    return !makeRef<NonTransparentTapChecker>(imagePath)->tapsOnNonTransparent(sprite->convertToNodeSpace(point));
}

bool Settings::isOnOrBeside(const Node* standing, const Node* content, Point touch) {
    // A child's bounding box is in its parent's space, so the finger is converted to that of
    // standing.
    return standing->isDrawnAt(touch) || content->getBoundingBox().contains(standing->convertToNodeSpace(touch));
}

bool Settings::isSpriteTouched(Sprite* sprite, Point point, const std::string& outline) {
    // The box is tested first, so the outline cannot widen the sprite beyond its content.
    if (!sprite || !Rect({}, sprite->getContentSize()).contains(sprite->convertToNodeSpace(point))) return false;
    return !isTransparentWithSprite(sprite, point) || !isTransparentWithSprite(sprite, point, outline);
}

int Settings::getImageNumberForPercentAndTotalCount(int count, float percent) {
    if (count < 2) return 1;
    // With 5 pictures a step is 25: 60 percent shows picture 3 and 100 shows 5. More than 101
    // pictures would make the step 0, hence the max; the clamp catches percentages outside 0 to
    // 100.
    const int step = std::max(1, 100 / (count - 1));
    return std::clamp(static_cast<int>(std::floor(percent / static_cast<float>(step))) + 1, 1, count);
}
