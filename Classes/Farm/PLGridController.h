// Which view covers which cell of the farm. Answers what stands where, whether something may stand there,
// what a finger hits and where one can walk. The extended grid and the pets' grid derive from it.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"
#include "engine/Geometry.h"

#include <array>

class Array;
class Dictionary;
class PLObject;
class PLUIDecoration;
class PLUIObject;
class TileLayer;
class WTArray;
class WTMap;

class PLGridController : public WTObject {
public:
    static constexpr int PL_TOUCH_WINDOW_WIDTH = 8, PL_TOUCH_WINDOW_HEIGHT = 8;
    static constexpr float ABOVE_FINGER = 25;         // a finger hides what it points at
    static constexpr int PL_FENSE_WINDOW_WIDTH = 3, PL_FENSE_WINDOW_HEIGHT = 3;
    // So many cells before the finger a pet may stand: a horse is three rows high, and one that walks is a cell behind.
    static constexpr int PL_PET_TOUCH_WINDOW_WIDTH = 4, PL_PET_TOUCH_WINDOW_HEIGHT = 4;

    static PLGridController* sharedPLGridController();
    static void releaseShared();
    PLGridController() = default;
    ~PLGridController() override;

    virtual void initializeGridObjects();
    virtual void clearAllGridObjects();
    virtual PLUIObject* getUIObjectAtModelPoint(GridPoint cell) const;
    static bool isPointInsideGridArea(GridPoint cell);
    virtual bool isValidLocationToMove(GridPoint anchor, PLUIObject* view, TileLayer* layer) const;
    virtual void updateObjectAreaGrid(PLUIObject* view, GridPoint anchor, GridSize size, TileLayer* layer);
    // For what already stood on the farm, and may have grown since: it takes its anchor, and of its other cells those that
    // are there and free.
    void settle(PLUIObject* view, GridPoint anchor, GridSize size);
    virtual void movePLUIObjectInObjectAreaGrid(GridPoint from, GridPoint to, TileLayer* layer);
    virtual void removeObject(PLObject* model);

    // A thumb is wider than what it may mean: a fence's post, a lantern, the branches of a bare tree.
    static std::array<Point, 8> getPointsBeside(Point finger);
    // What a finger means: what is drawn under it, or else a little above it, or else just beside it. For what it carries, which
    // crosses the same cell again.
    PLUIObject* findObjectMeantAt(GridPoint cell, Point touch) const;
    // The same for a finger on the map.
    virtual PLUIObject* findObjectInGridTouchWindowNearModelPointAndTouchPoint(GridPoint cell, Point touch);
    // What is drawn at that very point; locked land counts by its cells. Between the plants of a field a finger means the field,
    // but not where something else than a field is seen there.
    virtual PLUIObject* findObjectDrawnAt(GridPoint cell, Point touch) const;
    static bool isBetweenPlants(const PLUIObject* view, Point touch);
    // A cell on which nothing was found is not searched again until another one was, or this is called.
    void forgetLastSearch() { lastSearched_ = {-1, -1}; }
    PLUIObject* findObjectInGridModelPointAndTouchPoint(GridPoint cell, Point touch) const;
    static void addObjectAccordingToZIndex(Array* array, PLUIObject* view);
    // The distinct views around a cell, topmost first; the caller owns the list, null when there are none.
    virtual Array* getSortedUIObjectsInGridTouchWindowNearModelPointR(GridPoint cell) const;
    Array* getFilledModelPointsOnGrid() const;

    // Fence pieces of the same key around a cell, by position code; null when there are none
    static int getFencePosition(int i, int j);
    Dictionary* findDecorationsForKeyInGridTouchWindowNearModelPointR(PLUIDecoration* view, GridPoint cell, const std::string& key) const;

    // Walking
    static bool isIgnoredObjectType(PLUIObject* view);
    // A pond, a tent, a carousel: one goes round it, but through flowers and lanterns.
    static bool isWideDecoration(const PLUIObject* view);
    bool canAddDiagonalPointBetweenPoints(GridPoint p1, GridPoint p2, GridPoint diagonal) const;
    static bool checkObjectTypeForBoundaryCheck(PLUIObject* view);
    static bool checkBoundaryWithObject(PLUIObject* view, GridPoint cell);
    virtual bool getIsValidAndEmptyPoint(GridPoint cell, bool lenient) const;
    void addPointsToArray(WTArray* array, GridPoint cell, bool lenient) const;
    virtual WTArray* getVacantNeighborPointsForR(GridPoint cell, bool lenient) const;
    // A free cell for a new object; (-1, -1) when there is none.
    virtual GridPoint getAvailableModelPointInObjectAreaGrid(bool excludeExpansions, bool random, const WTMap* excluded) const;

protected:
    void leave(const PLUIObject* view, GridPoint anchor, GridSize size);     // what others took there stays theirs
    // Takes a view off the screen for good.
    static void retire(PLUIObject* view);
    std::array<std::array<Ref<PLUIObject>, kFarmHeight>, kFarmWidth> cells_;
    bool lastSearchFound_ = false;
    GridPoint lastSearched_{-1, -1};
};
