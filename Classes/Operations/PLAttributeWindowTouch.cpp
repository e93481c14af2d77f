// Which fingers the action window takes, leaves to its buttons, or lets through to the map.
#include "PLAttributeWindow.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLControlLayer.h"
#include "PLMainController.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"
#include "engine/TouchDispatcher.h"

static constexpr int WINDOW_PRIORITY = -130;

void PLAttributeWindow::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, WINDOW_PRIORITY, true); }

bool PLAttributeWindow::isForObject(const Touch* touch) {
    return touch->isHasty() && Director::shared()->taps()->mayPress(touch, farm()->getMainLayer());
}

bool PLAttributeWindow::ccTouchBegan(Touch* touch, Event*) {
    if (farm()->getActiveOperation()) return true;    // one finger is enough during a drag
    if (!isShown()) return false;
    if (isForObject(touch)) return farm()->removeAttributeWindow(true), false;
    if (covers(moreButton_, touch)) return false;
    if (covers(bigInputWindowBg_, touch) || covers(smallInputWindowBg_, touch)) return true;
    if (covers(speedUpTimerBg_, touch)) return !(speedUpMenu_->isVisible() && covers(speedUpTimerTransparentBg_, touch));
    if (covers(outputSlotBuySprite_, touch)) return false;
    if (covers(boostUpWindow_, touch)) return !(covers(boostUpTransparentBg_, touch) && boostUpButton_->isEnabled());
    if (touchOutputSlot(touch)) return true;
    if (touch->isHasty() && !touch->stops()) return true;     // it meant what the window has just come back from, and not to close it
    farm()->removeAttributeWindow(true);
    return false;
}

// What the information box tells about is under this finger, or under another one that drags.
void PLAttributeWindow::ccTouchEnded(Touch*, Event*) {
    if (!farm()->getActiveOperation()) hud()->leaveInformationBox();
}

void PLAttributeWindow::ccTouchCancelled(Touch*, Event*) {
    if (!farm()->getActiveOperation()) hud()->hideInformationBox(false);
}
