// A menu whose pressed item shrinks at once and bounces back when released.
#pragma once

#include "engine/Menu.h"

// Borrowed; the owner of the menu, as a rule.
class BubbleAnimatedMenuTouchDelegate {
public:
    virtual ~BubbleAnimatedMenuTouchDelegate() = default;
    virtual void menuTouchBegan(Touch*, Event*, MenuItem*) {}
    virtual void menuTouchMoved(Touch*, Event*, MenuItem*) {}             // null: the finger left the item
    virtual void menuTouchEnded(Touch*, Event*, MenuItem*) {}
    virtual void menuTouchCancelled(Touch*, Event*, MenuItem*) {}
};

class BubbleAnimatedMenu : public Menu {
public:
    static BubbleAnimatedMenu* create();
    static BubbleAnimatedMenu* createWithItem(MenuItem* item);
    static BubbleAnimatedMenu* create(const std::vector<MenuItem*>& items);
    // Takes over the items of another menu.
    static BubbleAnimatedMenu* create(Menu* menu);

    void setTouchDelegate(BubbleAnimatedMenuTouchDelegate* delegate) { delegate_ = delegate; }
    BubbleAnimatedMenuTouchDelegate* getTouchDelegate() const { return delegate_; }
    void setShouldAnimate(bool animate) { animate_ = animate; }
    // For an item that goes on while it is held: a tap is the one step that its owner takes at once. The owner unschedules it.
    static void repeatWhileHeld(Node* owner, const Selector& step);
    // The scale at which the items stand, and to which every bounce leads: 1 unless they are fitted to the screen.
    void setRestScale(float scale) { restScale_ = scale; }

    void onExit() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override;

private:
    void restore(MenuItem* item);
    Ref<MenuItem> pressed_;
    Point savedScale_;
    float restScale_ = 1;
    bool animate_ = true;
    BubbleAnimatedMenuTouchDelegate* delegate_ = nullptr;
};
