// A grid beside the farm's own that holds the pets, so that a finger finds them and several may share a cell: the
// first stands in the grid, the others wait behind it.
#pragma once

#include "PLGridController.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

class PLUIPet;

class PLPetsGridController : public PLGridController {
public:
    static PLPetsGridController* sharedPLPetsGridController();
    static void releaseShared();

    void initializeGridObjects() override;
    void clearAllGridObjects() override;
    // A null view takes away the pet in the grid; the next one of the cell takes its place.
    void updateObjectAreaGrid(PLUIObject* view, GridPoint cell, GridSize size, TileLayer* layer) override;
    void movePLUIObjectInObjectAreaGrid(const std::string& clientId, GridPoint from, GridPoint to, TileLayer* layer);
    void updateAlreadyStoredObjects(PLUIObject* view, bool add, GridPoint cell);
    PLUIObject* getAlreadyStoredObjectAtPoint(GridPoint cell, const std::string& clientId) const;      // "": the first
    std::vector<PLUIPet*> getPets() const;
    // Something stands here now: the pets under it walk off, and those whose way led over it take another one.
    void makeRoom(GridPoint anchor, GridSize size) const;
    // Whether another one rests there or beside it, or is about to: the head of one would sit on the other.
    bool isRestingPlaceOfAnother(GridPoint cell, const PLUIPet* pet) const;

    Array* getSortedUIObjectsInGridTouchWindowNearModelPointR(GridPoint cell) const override;
    // A pet, or what the farm's own grid finds, whichever is drawn above.
    PLUIObject* findObjectInGridTouchWindowNearModelPointAndTouchPoint(GridPoint cell, Point touch) override;
    PLUIObject* findObjectDrawnAt(GridPoint cell, Point touch) const override;

private:
    using PLGridController::movePLUIObjectInObjectAreaGrid;
    std::map<std::pair<int, int>, std::map<std::string, Ref<PLUIObject>>> stored_;
};
