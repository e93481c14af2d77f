// The farm's isometric geometry: cell to point and back, where the map may be panned, the road, and whether a
// finger hit a visible pixel. Keeps no state.
#pragma once

#include "PLTypes.h"
#include "engine/Geometry.h"

#include <string>

class Node;
class PLVGPathPoints;
class Sprite;
class TileLayer;
class Touch;

class Settings {
public:
    // Cell to the point where its object stands, in the tile layer's space
    static Point getPositionAt(TileLayer* layer, GridPoint cell);
    static Point getPositionAt(TileLayer* layer, int x, int y) { return getPositionAt(layer, GridPoint{x, y}); }
    static Point getPositionAt(GridPoint cell);       // on the farm; {} before its screen exists
    static Point getPositionAt(PLVGPathPoints* point);
    // Its place among all that stands on the map: what is nearer is drawn later, and found first by a finger. The cell is the
    // one with the largest x and y, as everywhere.
    static int getDrawOrder(GridPoint cell, GridSize size = {}, int base = kFarmZBase);

    // Where an object stands to its cell
    static GridPoint getPointAt(Point point, Size tileSize, Size layerSize);
    // Finger to cell: whoever taps, grabs or carries asks here, or a thing lands beside the finger
    static GridPoint getTileModelPointUnderFinger(Point finger, TileLayer* layer);
    static GridPoint getTileModelPointOnTouch(Touch* touch, TileLayer* layer);
    static Point getTilePixelPositionOnTouch(Touch* touch, TileLayer* layer);
    static Point getPixelPoint(Touch* touch, TileLayer* layer);
    static bool isModelPointValid(GridPoint cell, TileLayer* layer);
    static bool isTouchInsideMap(Touch* touch, TileLayer* layer);
    static bool isModelPointOnRoadPath(GridPoint cell);

    // Where the map layer may stand at a scale: x in [right, left], y in [top, bottom]
    static float getLeftEdgePositionOfLayer(Size layerSize, Size tileSize, float scale);
    static float getRightEdgePositionOfLayer(Size layerSize, Size tileSize, float scale);
    static float getTopEdgePositionOfLayer(Size layerSize, Size tileSize, float scale);
    static float getBottomEdgePositionOfLayer(Size layerSize, Size tileSize, float scale);
    static Point getMainLayerMovablePos(Point wanted);
    static Point getValidPointToMoveAroundPoint(Point point);
    static bool canMainLayerMoveToPoint(Point point);
    static float getMainLayerRightPoint(Point point);
    static float getMainLayerTopPoint(Point point);
    static Point convertToMainScene(Point point);

    // Hit tests: true when the picture shows nothing at the point
    static bool isTransparentWithSprite(Node* node, Point point);
    static bool isTransparentWithSprite(Sprite* sprite, Point point, const std::string& imagePath);
    // Whether a finger is on what stands on the map, or beside its picture but within the box of its content, one of its children.
    static bool isOnOrBeside(const Node* standing, const Node* content, Point touch);
    // Whether a finger is on the sprite or in a gap that the outline, another picture, closes.
    static bool isSpriteTouched(Sprite* sprite, Point point, const std::string& outline);

    // Which of `count` growth pictures shows at a percentage, from 1
    static int getImageNumberForPercentAndTotalCount(int count, float percent);
    static void testMethod() {}
};
