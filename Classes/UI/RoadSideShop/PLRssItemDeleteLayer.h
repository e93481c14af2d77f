// A running sale of the player's own shop: he advertises it, or cancels it for gems, and then the goods are gone.
#pragma once

#include "BubbleAnimatedMenu.h"
#include "PLBasePopUp.h"
#include "PLShownSum.h"
#include "engine/LayoutBinding.h"

class Label;
class PLRoadSideShopLayer;
class PLShopSlotModel;
class Sprite;

// Members and button handlers are looked up by name through assignMember and resolveMenu, so a
// name changed in the layout must be changed there, too, or the member stays unbound.
class PLRssItemDeleteLayer : public PLBasePopUp, public BubbleAnimatedMenuTouchDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLRssItemDeleteLayer* create();
    static PLRssItemDeleteLayer* getInstance(PLShopSlotModel* slot, PLRoadSideShopLayer* board);
    PLRssItemDeleteLayer();
    ~PLRssItemDeleteLayer() override;
    void trashButtonPressed();
    void putOnAdButtonPressed();
    void adPurchaseButtonPressed();
    void closeButtonPressed();
    void removePopUp() override;
    void menuTouchBegan(Touch* touch, Event* event, MenuItem* item) override;      // the good tells about itself
    void menuTouchEnded(Touch* touch, Event* event, MenuItem* item) override;
    // A touch that is broken off takes the same way as one that ends, so whatever menuTouchBegan
    // started is brought to its end in either case.
    void menuTouchCancelled(Touch* touch, Event* event, MenuItem* item) override { menuTouchEnded(touch, event, item); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void showAdUIControls();
    void log(const char* event, int gems) const;
    void leave();
    // Slot and board are held by counted references: both outlive the time this popup needs them,
    // even when their other holders let go first.
    Ref<PLShopSlotModel> slot_;
    Ref<PLRoadSideShopLayer> board_;
    PLShownSum adCost_;

    // Bound from the layout
    Ref<Node> background_, adPlate_, news_;
    Ref<Menu> menu_;
    Ref<BubbleAnimatedMenu> information_;
    Ref<MenuItem> advertise_, buyAd_, trash_, close_;
    Ref<Sprite> picture_, currency_, adCurrency_;
    Ref<Label> title_, count_, price_, cost_, advertiseLabel_, adLabel_, adTimer_, adPrice_, lost_;
};
