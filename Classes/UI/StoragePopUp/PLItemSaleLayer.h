// The bubble over the storage popup that sells some of a good for coins. It lies before the popup and its list: a finger
// that comes down on it is its own, all others are the popup's.
#pragma once

#include "BubbleAnimatedMenu.h"
#include "PLItemSaleDelegate.h"
#include "PLLayer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Sprite;

class PLItemSaleLayer : public PLLayer, public MemberAssigner, public SelectorResolver, public BubbleAnimatedMenuTouchDelegate {
public:
    static PLItemSaleLayer* create();
    static PLItemSaleLayer* getInstance(PLItemSaleDelegate* delegate, const std::string& key);
    PLItemSaleLayer();
    ~PLItemSaleLayer() override;

    void increaseItemCountPressed() { changeCount(1); }
    void decreaseItemCountPressed() { changeCount(-1); }
    void confirmSalePressed(Point point);             // from where the coins fly, on the map
    void resourceNeededCallback(bool confirmed, int value) override;
    pl_kObjectType getObjectType() const override { return kObjectNone; }
    void removePopUp() override { removeFromParent(); }

    void menuTouchBegan(Touch* touch, Event* event, MenuItem* item) override;
    void menuTouchMoved(Touch* touch, Event* event, MenuItem* item) override;
    void menuTouchEnded(Touch* touch, Event* event, MenuItem* item) override;
    void menuTouchCancelled(Touch* touch, Event* event, MenuItem* item) override { menuTouchEnded(touch, event, item); }
    bool isOnBubble(const Touch* touch) const;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object*, const char*) override { return {}; }

private:
    void renderUI();
    bool press(const Touch* touch);                   // whether it would sell; the button shows it. Null: no finger is there
    void changeCount(int by);
    void updateCountButtons();
    void longPressedIncreaseItemCountButton() { repeatCount(1); }
    void longPressedDecreaseItemCountButton() { repeatCount(-1); }
    void repeatCount(int by);
    void unscheduleCountSelectors();
    void proceedToSaleAction();
    PLItemSaleDelegate* delegate_ = nullptr;          // borrowed, until the answer or until this leaves the screen
    std::string key_;
    int count_ = 1, unitPrice_ = 0, held_ = 0, storageType_ = 0;
    bool pressing_ = false;
    Point salePoint_;

    // Bound from the layout
    Ref<Node> bubble_, sell_;
    Ref<Sprite> picture_, currency_, arrowLeft_, arrowRight_;
    Ref<Label> title_, price_, sellLabel_, quantity_, heldLabel_;
    Ref<MenuItem> decrease_, increase_;
    Ref<BubbleAnimatedMenu> menu_;
};
