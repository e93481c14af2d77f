// The base of every popup. PLPopUpManager shows it and closes it: a popup never leaves the screen by itself, its
// buttons ask the manager (PLPopUpManager::closePopUp), so that each way out takes the same road.
#pragma once

#include "PLOutsideWait.h"
#include "engine/Layer.h"

#include <initializer_list>

class Label;
class Menu;

class PLBasePopUp : public Layer {
public:
    // Before the farm and the HUD. Popups that lie over others take a lower number.
    static constexpr int PRIORITY = -132;

    // False while the popup waits for an answer from outside that will close or change it.
    virtual bool canBeRemoved() { return canBeRemoved_; }
    // At the start it follows the one before at once: nobody waits for what is his.
    virtual bool isEarned() const { return false; }
    // Takes the popup off the screen, and does what it does on leaving. Called once, by the manager alone.
    virtual void removePopUp() = 0;
    // The farm goes away below the open popup: nothing may follow. Who still waits for its answer gets it here.
    virtual void abandonPopUp() { removeFromParent(); }

    // A popup covers what lies beneath it: it takes every touch that none of its own buttons took.
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;

    // What a layout's button is bound to when it closes the popup and no more: its sound, and then the manager closes. A
    // popup that waits for an answer from outside stays.
    void closeByCross();
    void closeByButton();                             // "OK", "Later"

    // A button that takes real money says how much: "Buy $4.99". The price stands beside the caption, which has its text
    // already, and both in its place; without a price the caption stands alone.
    static void showStorePrice(Label* caption, float dollars);

protected:
    // What every getInstance() does once its layout is read: touches on at the priority, the menus right before the
    // popup itself, the body (the panel, anchored in its middle) fitted to the screen and growing in.
    void setUp(Node* body, std::initializer_list<Menu*> menus, int priority = PRIORITY);
    // A popup fits its content. Takes points out of the body's height: what has its middle at `from` or above comes down.
    static void closeGap(Node* body, float from, float height);
    // The same out of its width, half at each side; the closing button stays at the edge.
    static void narrow(Node* body, float width);
    // The body around a web page, which has its place on the screen in pixels from the upper left. What has its middle in the
    // body's upper half keeps its way to the page's upper edge.
    static void fitAround(Node* body, const Rect& page, float side, float below, float above);
    // One ring somewhere around the middle: a celebration repeats it.
    void playConfettiEffect();
    // For panels that press as a whole: the finger that lifts has only tapped, and on them.
    static bool isTapOn(const Node* panel, const Touch* touch);
    // True the first time only: for delegates that must hear exactly one answer.
    bool takeAnswer();
    // While the popup waits for the store, a film or a recovery it stays, and showWaiting() takes its buttons away. Whoever
    // waits too long gets them back, though the answer may still come.
    void waitForOutside(bool waits);
    virtual void showWaiting(bool) {}
    bool canBeRemoved_ = true;

private:
    void closeBy(void (*sound)());
    PLOutsideWait outside_;
    int priority_ = PRIORITY;
    bool answered_ = false;
};
