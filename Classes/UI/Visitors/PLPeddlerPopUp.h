// What the peddler offers: to be bought, refused, left for later, or passed over for an order of the player's own. The
// first time he introduces himself. Sells for PLPeddlerManager's record; PLPeddlerUI hears how it ended.
#pragma once

#include "PLLayer.h"
#include "engine/LayoutBinding.h"

#include <cstdint>
#include <string>

class Label;
class Menu;
class MenuItem;
class Sprite;

class PLPeddlerPopUp : public PLLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLPeddlerPopUp* create();
    static PLPeddlerPopUp* getInstance();
    PLPeddlerPopUp();
    ~PLPeddlerPopUp() override;
    pl_kObjectType getObjectType() const override { return kObjectPeddler; }

    void setOrderWithDataAndType();
    void offerTimeUpdate();
    void checkTutorialCompleted();

    // Buying
    void buyButtonPressed();
    void resourceNeededCallback(bool confirmed, int gems) override;
    // Delivers, and takes the price only when there was room.
    bool performPurchaseAction(int amount, kGPremiumItemType currency, const std::string& reason);

    // The other answers
    void noNeedButtonPressed();
    void waitButtonPressed();
    void specialOrderButtonPressed();
    void callSetDone();
    void removePopUp() override;
    void ccTouchEnded(Touch* touch, Event*) override { if (!touch->isHasty()) callSetDone(); }
    void ccTouchCancelled(Touch*, Event*) override { callSetDone(); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    std::int64_t secondsLeft() const;
    bool refusedOnce_ = false;

    // Bound from the layout
    Ref<Node> panel_, visitor_, offerPage_, buttons_, introduction_;
    Ref<Menu> menu_;
    Ref<MenuItem> buy_, wait_, noNeed_, special_;
    Ref<Sprite> picture_, smallPicture_;
    Ref<Label> timer_, price_, status_, words_, quantity_, specialText_, buyText_, waitText_, introductionText_;
};
