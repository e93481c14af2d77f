/*
 * Carries one object from the moment it is taken until it stands on the farm or leaves the map.
 * Taking a view first empties the hand through letGo, and buy, putDown and putBack all end in
 * stand, which settles the grid, the fences and the view. An object of the farm is moved in the
 * grid with each place(), while a new one joins it in stand, so the methods keep branching on
 * holdsNew. pause_ holds saving back during a drag of an object that the farm already has.
 */
#include "PLHand.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLDecorationItemSaleManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLInventoryManager.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLPetsGridController.h"
#include "PLShopPurchaseObjectDto.h"
#include "PLUIDecoration.h"
#include "Settings.h"
#include "engine/TileMap.h"

PLHand::PLHand(PLMainController& controller) : controller_(controller) {}
PLHand::~PLHand() = default;

bool PLHand::holdsNew() const { return object_ && object_->isNewlyProposed(); }
bool PLHand::holdsAnimal() const {
    return object_ && (object_->getObjectType() == kObjectAnimal || object_->getObjectType() == kObjectPet);
}

// Taking

void PLHand::take(PLUIObject* view, State state) {
    // Held before letGo, for the view may be the very object in the hand, and emptying the hand
    // gives up that reference.
    const Ref<PLUIObject> held(view);
    letGo();
    offset_ = {0, 0};
    object_ = held;
    state_ = state;
}

void PLHand::pickUp(PLUIObject* view) {
    take(view, State::PickedUp);
    underFinger_ = true;
    // Begun after take, because emptying the hand ends the pause of the object held before.
    pause_ = PLSavePause::begin("an object is being carried");
}

void PLHand::propose(PLUIObject* view) {
    take(view, State::Carried);
    // From here on holdsNew is true, which keeps the object out of the grid until stand.
    view->setNewlyProposed(true);
    view->replaceImagewithCCbi(true);                 // what hangs on the finger is what will stand there
    controller_.addObjectToLayer(view);
    view->proposeMoveModelAndUIObject({NO_CELL, NO_CELL}, view->getPosition());
    view->highlightObjectOnOverLap();                 // until the first step onto a free place
}

void PLHand::ask(PLUIObject* view) { take(view, State::Asked); }

// Null clears the price and leaves the state alone; with an empty hand the price is kept, but the
// state does not become Asked.
void PLHand::ask(PLShopPurchaseObjectDto* purchase) {
    purchase_ = purchase;
    if (object_ && purchase) state_ = State::Asked;
}

// Carrying

void PLHand::grab() {
    if (!object_) return;
    if (object_->getObjectTouchState() != kTouchOverlapping) object_->setObjectTouchState(kTouchDragged);
    purchase_ = nullptr;                              // the next place is asked for anew
    state_ = State::Carried;
    underFinger_ = true;
    if (!holdsNew()) pause_ = PLSavePause::begin("an object is being carried");
}

void PLHand::place(GridPoint cell) {
    if (!object_) return;
    TileLayer* tiles = controller_.getBackgroundTMXLayer();
    // The grid goes first: it needs the old cell, which the model gives until the next step moves
    // it.
    if (!holdsNew()) controller_.getGridController()->movePLUIObjectInObjectAreaGrid(object_->getObjectLocation(), cell, tiles);
    object_->proposeMoveModelAndUIObject(cell, Settings::getPositionAt(tiles, cell));
    state_ = State::Placed;
}

void PLHand::fingerLifted() {
    underFinger_ = false;
    if (!object_ || holdsNew()) return;
    // Still Carried means that no place() followed the last carry(), so the object returns to the
    // cell it was put on last.
    if (state_ == State::Carried) undoDrag();
    pause_.end();                                     // until it is put down, the saved game has it where it stood
}

// Back to where its model and the grid still have it
void PLHand::undoDrag() {
    const GridPoint home = object_->getObjectLocation();
    object_->resetHighlight();
    object_->setLayerPosition(Settings::getPositionAt(controller_.getBackgroundTMXLayer(), home));
    if (!(object_->getCurrentLocation() == home)) controller_.adjustFenceForModelPoint(home, false);
    object_->reOrder(controller_.getMainLayer(), kFarmZBase);
    state_ = State::Placed;
}

// The ways out

void PLHand::putDown() {
    if (object_ && !holdsNew()) stand(false);
}

void PLHand::putBack() {
    if (!object_ || holdsNew()) return;
    undoDrag();
    stand(false);
}

bool PLHand::buy() {
    if (!holdsNew() || state_ != State::Placed) return false;
    PLInventoryManager* inventory = game()->getInventoryManager();
    const std::string key = object_->getobjectModel()->getStoreKey();
    // One pause spans payment and stand, so that no save falls between them and records one
    // without the other.
    const PLSavePause pause = PLSavePause::begin("a thing is being bought for the farm");
    // A piece from the inventory is used up first, and then nothing is paid.
    const bool owned = inventory->isItemExistInInventory(key) && inventory->consumeItemForKey(key, 1);
    if (!owned && !controller_.purchaseProposedObject()) return false;
    stand(owned);
    return true;
}

// What stays on the farm joins the grid and the saved game.
void PLHand::stand(bool fromInventory) {
    const PLSavePause pause = PLSavePause::begin("a thing is being put on the farm");
    const Ref<PLUIObject> view = object_;
    const GridPoint cell = view->getObjectLocation();
    TileLayer* tiles = controller_.getBackgroundTMXLayer();
    // Both are read before forget() and the confirmation change the answers. An object that
    // started on (10, 12) and is put down there is neither fresh nor moved, so the pets need not
    // make room; on (11, 12) it is moved.
    const bool fresh = holdsNew(), moved = !fresh && !(view->getStartLocation() == cell);
    if (fresh) controller_.getGridController()->updateObjectAreaGrid(view, cell, view->getObjectSize(), tiles);
    if (fresh || moved) PLPetsGridController::sharedPLPetsGridController()->makeRoom(cell, view->getObjectSize());
    view->resetHighlight();
    // The pieces beside a fence change with it, where it was and where it is now.
    if (auto* fence = dynamic_cast<PLUIDecoration*>(view.get())) {
        fence->setCurrentLocation(cell);
        if (moved) fence->adjustFence(fence->getStartLocation(), true, false, true);
        fence->adjustFence(cell, true, true, fresh || moved);
    }
    forget();                                         // closing its window must not put it down again
    view->confirmMoveModelAndUIObjectToLoction(cell, Settings::getPositionAt(tiles, cell), fromInventory);
    view->reOrder(controller_.getMainLayer(), kFarmZBase);
    view->removeBorders();
    controller_.removeAttributeWindow(true);
}

void PLHand::drop() {
    if (!holdsNew()) return;
    // forget() gives up the hand's reference, and the view is still needed after it.
    const Ref<PLUIObject> view = object_;
    controller_.adjustFenceForModelPoint({NO_CELL, NO_CELL}, false);      // no fence joins on to it any more
    forget();
    if (PLDecorationItemSaleManager* sales = game()->getDecorationItemSaleManager()) sales->invalidatePendingDecoSaleItem();
    view->removeBorders();
    view->removeFromParent();
}

void PLHand::letGo() {
    // New objects are asked about first: they are Carried too, but putBack and putDown pass them
    // over and would leave the hand full.
    if (holdsNew()) drop();
    else if (state_ == State::Carried) putBack();
    else putDown();
}

void PLHand::forget() {
    object_ = nullptr;
    purchase_ = nullptr;
    offset_ = {0, 0};
    state_ = State::Empty;
    underFinger_ = false;
    pause_.end();
}
