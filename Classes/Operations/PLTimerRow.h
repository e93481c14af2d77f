// The row that tells how long something still takes, and offers its end for gems. Part of the action window, which takes
// it from the kit ("timer"), and of the timer window, which is read from afar and has it larger in its own layout; the
// owner knows the time and the price.
#pragma once

#include "PLShownSum.h"
#include "engine/Object.h"

#include <cstdint>

class Label;
class Menu;
class MenuItem;
class Node;
class Sprite;
class Touch;

class PLTimerRow {
public:
    bool isSpeedUpOptionAvailable() const;

protected:
    static constexpr float TIMER_TICK = 0.5f;         // how often the owner tells the time anew
    PLTimerRow();
    ~PLTimerRow();
    void showRemainingTime(std::int64_t remaining, int price);
    void showPrice(int price) { price_.show(price, speedUpPriceLabel_, speedUpButton_); }
    int getShownPrice() const { return price_.get(); }                // what the end costs
    void updateProgressBar(float percent);
    // With nothing left to pay for, the row shrinks to what is made and its state.
    void shouldHideTimerComponents(bool hide);
    bool assignTimerMember(const Object* self, const Object* target, const char* name, Node* node);
    static bool covers(const Node* node, const Touch* touch);

    // Bound from the layout
    Ref<Menu> speedUpMenu_;
    Ref<MenuItem> speedUpButton_;
    Ref<Node> speedUpTimerBg_;
    Ref<Sprite> speedUpTimerIcon_, speedUpPriceIcon_, speedUpItemImage_, speedUpGrowbarBg_, speedUpGrowbarStart_, speedUpGrowbarMid_,
        speedUpGrowbarEnd_, speedUpTimerBGImg_, speedUpTimerTransparentBg_;
    Ref<Label> speedUpPriceLabel_, speedUpTitleLabel_, speedUpButtonTextLabel_, speedUpRemainingTimeLabel_;

private:
    PLShownSum price_;
    float fullHeight_ = 0;                            // of the background, as the layout has it
};
