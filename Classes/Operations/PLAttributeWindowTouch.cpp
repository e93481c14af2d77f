// Which fingers the action window takes, leaves to its buttons, or lets through to the map.
#include "PLAttributeWindow.h"

#include "PLControlLayer.h"
#include "PLMainController.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/TouchDispatcher.h"

static constexpr int WINDOW_PRIORITY = -130;

void PLAttributeWindow::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, WINDOW_PRIORITY, true); }

bool PLAttributeWindow::ccTouchBegan(Touch* touch, Event*) {
    PLMainController* controller = PLMainController::sharedMainController(true);
    if (controller->getActiveOperation()) return true;        // one finger is enough during a drag
    if (!isShown()) return false;
    const auto take = [this] {
        touchTaken();
        return true;
    };
    if (covers(moreButton_, touch)) return false;
    if (covers(bigInputWindowBg_, touch) || covers(smallInputWindowBg_, touch)) return take();
    if (covers(speedUpTimerBg_, touch)) return speedUpMenu_->isVisible() && covers(speedUpTimerTransparentBg_, touch) ? false : take();
    if (covers(outputSlotBuySprite_, touch)) return false;
    if (covers(boostUpWindow_, touch)) return !(covers(boostUpTransparentBg_, touch) && boostUpButton_->isEnabled());
    if (touchOutputSlot(touch)) return take();
    controller->removeAttributeWindow(true);
    return false;
}

void PLAttributeWindow::touchReleased() {
    if (touches_ == 0) return;
    --touches_;
    PLControlLayer::sharedControlLayer(true)->hideInformationBox(false);
}
