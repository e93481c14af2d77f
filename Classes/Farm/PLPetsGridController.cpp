/*
 * Keeps several pets on one cell: one stands in the inherited grid, and those that come later go
 * to stored_, by cell and then by client id. updateObjectAreaGrid decides where a pet goes, and
 * brings a stored one forward when the grid's pet is taken away. Moving, listing and the touch
 * search therefore look in both places. The touch search also asks the farm's own grid and chooses
 * by drawing order.
 */
#include "PLPetsGridController.h"

#include "PLObject.h"
#include "PLUIPet.h"
#include "engine/Array.h"

#include <algorithm>
#include <cstdlib>

static Ref<PLPetsGridController> thePetsGridController;

PLPetsGridController* PLPetsGridController::sharedPLPetsGridController() {
    if (!thePetsGridController) thePetsGridController = makeRef<PLPetsGridController>();
    return thePetsGridController;
}

void PLPetsGridController::releaseShared() { thePetsGridController = nullptr; }

void PLPetsGridController::initializeGridObjects() {
    PLGridController::initializeGridObjects();
    stored_.clear();
}

void PLPetsGridController::clearAllGridObjects() {
    PLGridController::clearAllGridObjects();
    // The exchange empties stored_ before the first pet is retired, so the loop runs over its own
    // map and does not depend on stored_ any more.
    for (const auto& [cell, pets] : std::exchange(stored_, {}))
        for (const auto& [clientId, pet] : pets) retire(pet);
}

// The pets of a cell

void PLPetsGridController::updateAlreadyStoredObjects(PLUIObject* view, bool add, GridPoint cell) {
    if (!view || !view->getobjectModel()) return;
    const std::pair place{cell.x, cell.y};
    if (add) {
        stored_[place][view->getobjectModel()->getClientId()] = view;
    } else if (const auto found = stored_.find(place); found != stored_.end()) {
        found->second.erase(view->getobjectModel()->getClientId());
        // Emptied cells are dropped, so an entry that is found holds at least one pet.
        if (found->second.empty()) stored_.erase(found);
    }
}

PLUIObject* PLPetsGridController::getAlreadyStoredObjectAtPoint(GridPoint cell, const std::string& clientId) const {
    const auto found = stored_.find({cell.x, cell.y});
    if (found == stored_.end()) return nullptr;
    // An empty id takes the lowest client id in string order, not the earliest arrival: "10" comes
    // before "9".
    const auto pet = clientId.empty() ? found->second.begin() : found->second.find(clientId);
    return pet == found->second.end() ? nullptr : pet->second.get();
}

void PLPetsGridController::updateObjectAreaGrid(PLUIObject* view, GridPoint cell, GridSize size, TileLayer* layer) {
    if (view && getUIObjectAtModelPoint(cell)) return updateAlreadyStoredObjects(view, true, cell);
    // This reference keeps the waiting pet alive while the next line erases its entry in stored_.
    // It has to leave there before it enters the grid, or it would be listed twice.
    const Ref<PLUIObject> next = view ? view : getAlreadyStoredObjectAtPoint(cell, "");
    if (!view) updateAlreadyStoredObjects(next, false, cell);
    PLGridController::updateObjectAreaGrid(next, cell, size, layer);
}

void PLPetsGridController::movePLUIObjectInObjectAreaGrid(const std::string& clientId, GridPoint from, GridPoint to, TileLayer* layer) {
    if (clientId.empty() || from == to) return;
    // Held by reference, because the pet leaves its old cell before it enters the new one.
    Ref<PLUIObject> pet = getAlreadyStoredObjectAtPoint(from, clientId);
    if (pet) {
        updateAlreadyStoredObjects(pet, false, from);
    } else {
        pet = getUIObjectAtModelPoint(from);
        if (!pet || !pet->getobjectModel() || pet->getobjectModel()->getClientId() != clientId) return;
        // The null view lifts the pet out of the grid and lets one that waits on the old cell move
        // up.
        updateObjectAreaGrid(nullptr, from, pet->getObjectSize(), layer);
    }
    updateObjectAreaGrid(pet, to, pet->getObjectSize(), layer);
}

std::vector<PLUIPet*> PLPetsGridController::getPets() const {
    std::vector<PLUIPet*> pets;
    const auto add = [&pets](PLUIObject* view) {
        if (auto* pet = dynamic_cast<PLUIPet*>(view)) pets.push_back(pet);
    };
    for (const auto& column : cells_) for (const Ref<PLUIObject>& view : column) add(view);
    for (const auto& [cell, others] : stored_) for (const auto& [clientId, view] : others) add(view);
    return pets;
}

void PLPetsGridController::makeRoom(GridPoint anchor, GridSize size) const {
    for (PLUIPet* pet : getPets()) pet->makeRoom(anchor, size);
}

bool PLPetsGridController::isRestingPlaceOfAnother(GridPoint cell, const PLUIPet* pet) const {
    return std::ranges::any_of(getPets(), [&](const PLUIPet* other) {
        const GridPoint place = other->getRestingPlace();
        // A place at 5,5 blocks the cells from 4,4 to 6,6; 7,5 is free, since it lies 2 away.
        return other != pet && std::abs(place.x - cell.x) <= 1 && std::abs(place.y - cell.y) <= 1;
    });
}

// What a finger hits

Array* PLPetsGridController::getSortedUIObjectsInGridTouchWindowNearModelPointR(GridPoint cell) const {
    Ref<Array> found = makeRef<Array>();
    const auto add = [&found](PLUIObject* pet) {
        // The window can meet the same pet on several cells, so one already found is passed over.
        if (pet && !found->contains(pet)) addObjectAccordingToZIndex(found, pet);
    };
    for (int a = PL_PET_TOUCH_WINDOW_WIDTH; a >= -1; --a)
        for (int b = PL_PET_TOUCH_WINDOW_HEIGHT; b >= -1; --b) {
            const GridPoint near{cell.x + a, cell.y + b};
            if (const auto others = stored_.find({near.x, near.y}); others != stored_.end())
                for (const auto& [clientId, pet] : others->second) add(pet);
            add(getUIObjectAtModelPoint(near));
        }
    // The caller owns the array; with no pet near it gets null, not an empty array.
    return found->count() > 0 ? found.detach() : nullptr;
}

PLUIObject* PLPetsGridController::findObjectDrawnAt(GridPoint cell, Point touch) const {
    const Ref<Array> pets = Ref<Array>::adopt(getSortedUIObjectsInGridTouchWindowNearModelPointR(cell));
    PLUIObject* pet = nullptr;
    for (std::size_t i = 0; pets && !pet && i < pets->count(); ++i)
        if (auto* near = pets->at<PLUIObject>(i); near->isMyTouch(touch)) pet = near;
    PLUIObject* other = PLGridController::sharedPLGridController()->findObjectDrawnAt(cell, touch);
    // On an equal z-index the pet wins. The farm's object needs a higher one, and the touch must
    // not fall between plants.
    return !pet || (other && other->getZIndex() > pet->getZIndex() && !isBetweenPlants(other, touch)) ? other : pet;
}

PLUIObject* PLPetsGridController::findObjectInGridTouchWindowNearModelPointAndTouchPoint(GridPoint cell, Point touch) {
    return findObjectMeantAt(cell, touch);
}
