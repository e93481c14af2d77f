// What the player holds over the farm: one object, from the moment it is taken until it stands or is gone. Relies on
// the main controller, whose operations lead here, for the map, the grids and the payment.
//
// An object of the farm: pickUp (long press), then any number of drags, then putDown or putBack. Saving waits while a
//   finger is on it.
// A new object: propose, a drag, then buy or drop; between the two the game may be Asked for. An animal goes through
//   the same states, but its pen or house takes it over (PLMainController::confirmAnimalAddition), then `forget`.
//
// Who carries with a finger of his own, as the build shop does:
//   start   PLMainController::createAndProposeUIObject
//   moves   LayerPanZoom::carryUnder(finger)
//   end     LayerPanZoom::dropUnder(finger)
//   cancel  LayerPanZoom::stopCarrying; the object waits for the next finger
#pragma once

#include "PLSavePause.h"
#include "PLTypes.h"
#include "engine/Object.h"

class PLMainController;
class PLShopPurchaseObjectDto;
class PLUIObject;

class PLHand {
public:
    static constexpr int NO_CELL = 255;               // both coordinates of an object that has no place yet

    enum class State {
        Empty,
        PickedUp,                                     // after a long press: it still stands where it stood
        Carried,                                      // over the map; its model knows where it was put last
        Placed,                                       // on free ground, until a tap confirms it
        Asked,                                        // a popup asks: for the missing money, or whether it may go for good
    };

    explicit PLHand(PLMainController& controller);
    ~PLHand();
    State getState() const { return state_; }
    PLUIObject* getObject() const { return object_; }
    PLShopPurchaseObjectDto* getPurchase() const { return purchase_; }
    bool holdsNew() const;
    bool holdsAnimal() const;                         // or a pet
    // A finger on the map holds it; other fingers leave it alone until they move.
    bool isUnderFinger() const { return underFinger_; }
    // From the finger's cell to the object's own
    GridPoint getOffset() const { return offset_; }
    void setOffset(GridPoint offset) { offset_ = offset; }

    // Taking
    void pickUp(PLUIObject* view);
    void propose(PLUIObject* view);
    void ask(PLUIObject* view);                       // an object of the farm, that a popup is about
    void ask(PLShopPurchaseObjectDto* purchase);      // the new object's price

    // Carrying
    void grab();                                      // a finger comes down on it
    void carry() { if (object_) state_ = State::Carried; }
    void place(GridPoint cell);                       // on free ground
    void fingerLifted();

    // The ways out. Each leaves the hand empty and lets saving go on.
    void putDown();                                   // it stays where it was put last, and that is recorded
    void putBack();                                   // a drag is undone first
    bool buy();                                       // it stands where it was placed; false: not paid, and still in the hand
    void drop();                                      // the new object leaves the map
    void letGo();                                     // whichever fits
    void forget();                                    // without a word to the object: somebody else takes care of it

private:
    void take(PLUIObject* view, State state);
    void undoDrag();
    void stand(bool fromInventory);
    PLMainController& controller_;
    Ref<PLUIObject> object_;
    Ref<PLShopPurchaseObjectDto> purchase_;
    PLSavePause pause_;
    GridPoint offset_{0, 0};
    State state_ = State::Empty;
    bool underFinger_ = false;
};
