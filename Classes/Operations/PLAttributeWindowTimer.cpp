// The time of what the object is doing, and its end for gems.
#include "Game.h"
#include "PLAttributeWindow.h"

#include "PLAnalyticsManager.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLPllowPatch.h"
#include "PLPurchaseOnAgreement.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLTutorialManager.h"
#include "PLUIMaker.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "Settings.h"
#include "SoundManager.h"
#include "VGObject.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"
#include "engine/TileMap.h"

#include <algorithm>

namespace {

constexpr Color3 RED{255, 31, 45};

std::string wordFor(const PLUIObject* object) { return PLUtil::getPLUIObjectType(object->getObjectType()); }

}

// Counts from the timerStart_ and totalTime_ that renderTimerUI copied out of timer_, so the
// answer belongs to the work last rendered, not to whatever timer_ holds by now.
std::int64_t PLAttributeWindow::getRemainingTime() const { return PLUtil::getRemainingTime(timerStart_, totalTime_); }
int PLAttributeWindow::getSpeedUpPrice(std::int64_t remaining) const { return PLUtil::getSpeedUpCost(speedUpCost_, remaining, totalTime_); }

bool PLAttributeWindow::isSpecial() const {
    return timer_->getValueForKey("is_special_object") && WTMap::getBoolValueForKey(timer_, "is_special_object", false);
}

// Copies the timer's values into the fields first, since the remaining time, the price, the
// progress and the later ticks are worked out from them. Then it draws the state once and
// schedules timerTick for the changes.
void PLAttributeWindow::renderTimerUI() {
    const std::int64_t start = WTMap::getLongValueForKey(timer_, "Start_Time", 0),
                       total = WTMap::getLongValueForKey(timer_, "Total_Time", 0);
    // Has to be compared before the two fields are overwritten below, or the difference could
    // never be seen.
    if (start != timerStart_ || total != totalTime_) speedUpMenu_->letGo();            // the finger came down on the price of other work
    timerStart_ = start;
    totalTime_ = total;
    speedUpCost_ = WTMap::getIntValueForKey(timer_, "SpeedUp_Cost", 0);
    currency_ = WTMap::getIntValueForKey(timer_, "SpeedUp_Currency_Type", 0);
    // Work that has ended can have a negative remaining time. It is clamped to 0 for the label and
    // the price, while the last line of the method asks again for the raw value.
    const std::int64_t remaining = std::max<std::int64_t>(0, getRemainingTime());
    const int price = getSpeedUpPrice(remaining);
    // The same limit of 2 stands in speedUpButtonPressed and speedUp, so with 1 left neither is
    // the offer logged nor does a purchase go through.
    const bool over = remaining < 2;                  // too late to be hurried: only the state is shown
    const std::string key = WTMap::getStringValueForKey(timer_, "Id", "");
    const bool special = isSpecial();
    const VGObject* item = special ? nullptr : VGObject::getObjectForKey(key);
    speedUpTitleLabel_->setString(special ? WTMap::getStringValueForKey(timer_, "name", "") : item ? item->getName() : "");
    speedUpItemImage_->setPicture(special ? WTMap::getStringValueForKey(timer_, "image_path", "") : PLUtil::getThumnailImagePath(key));
    PLUtil::adjustLabelFontSize(speedUpTitleLabel_, 15, 30);
    if (!over) logSpeedUp("SPEEDUPOFFER", price, false);

    speedUpButtonTextLabel_->setString(WTMap::getStringValueForKey(timer_, "Status_Text", ""));
    showRemainingTime(remaining, price);
    speedUpPriceIcon_->setPicture(currency_ == kPremiumCoins ? "coin_icon_medium.png" : "gem_icon_medium.png");
    updateProgressBar(timerStart_ >= 1 ? PLUtil::getPercentComplete(timerStart_, totalTime_) : 0);
    shouldHideTimerComponents(over);
    boostUpWindow_->setScale(over ? 0.7f : 1);
    highlightTime_ = isEventCrop();
    speedUpRemainingTimeLabel_->setColor(WHITE);
    // Not the clamped value, which is never below 0 and would schedule ticks for ended work as
    // well.
    if (getRemainingTime() >= 0) schedule(BIND(this, timerTick), TIMER_TICK); // an animal that is hungry or ready only shows its state
}

// Whether the crop grows faster, as the running event promised when it was sown.
bool PLAttributeWindow::isEventCrop() const {
    const auto* patch = object_ ? dynamic_cast<const PLPllowPatch*>(object_->getobjectModel()) : nullptr;
    if (!patch || !isReskin()) return false;
    PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forCrop(patch->getCropKey());
    return event && patch->getAssociatedEventId() == WTUtil::stringToInt(event->getConfigBase()->getEventId());
}

// Redraws the label, the price and the bar while time remains. 0 still counts as running; the
// first tick below 0 stops the ticking and closes or rebuilds the window.
void PLAttributeWindow::timerTick() {
    if (!isShown()) return;
    // Closing the window below may drop the last reference to it while this method is still
    // running.
    const Ref<PLAttributeWindow> alive(this);
    const std::int64_t remaining = getRemainingTime();
    if (remaining < 0) {
        // Stopped first, since a rebuild that reaches renderTimerUI may schedule the tick anew for
        // other work, and that one must stay.
        unscheduleAllSelectors();
        for (Node* part : {speedUpTimerBg_.get(), static_cast<Node*>(bigInputWindowBg_), static_cast<Node*>(smallInputWindowBg_)})
            part->setVisible(false);
        if (object_->getObjectType() == kObjectMoleMine) farm()->removeAttributeWindow(true);
        else populateUI({0, 0}, true);
        return;
    }
    showRemainingTime(remaining, getSpeedUpPrice(remaining));
    // blink_ goes up by one a tick, so even counts give red and odd ones white: 0 red, 1 white, 2
    // red.
    if (highlightTime_) speedUpRemainingTimeLabel_->setColor(blink_++ % 2 == 0 ? RED : WHITE);
    updateProgressBar(PLUtil::getPercentComplete(timerStart_, totalTime_));
}

// Speed-up

void PLAttributeWindow::logSpeedUp(const char* event, int price, bool used) const {
    const auto* maker = dynamic_cast<const PLUIMaker*>(object_.get());
    // dynamic_cast takes a null object_ and gives null, so the check for object_ may follow it. A
    // price of 0 is not logged, nor is work on a maker that is still being built.
    if (price <= 0 || !object_ || (maker && !maker->isConstructionComplete())) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logSpeedupForEventId(wordFor(object_) + event, price, getRemainingTime(),
        object_->getObjectType(), WTMap::getStringValueForKey(timer_, "Id", ""), used, object_->getobjectModel()->getStoreKey());
}

// A price that the player is short of closes the window, and a popup asks whether gems shall pay for the rest.
void PLAttributeWindow::speedUpButtonPressed() {
    const Ref<PLAttributeWindow> alive(this);
    const int price = getShownPrice();
    // The callback holds a reference to the window and the price as it was pressed, so a later
    // agreement still finds both, even when the window has been closed below.
    const auto buyer = makeRef<PLPurchaseOnAgreement>(object_, [alive, price] { alive->speedUp(price); });
    if (!hasTimer() || getRemainingTime() < 2 || !PLResourceChecker(buyer).canPurchaseItemWithPrice(price, currency_, true, true))
        return farm()->removeAttributeWindow(true);
    speedUp(price);
    TapMemory* taps = Director::shared()->taps();
    if (object_->getObjectType() == kObjectCrop) taps->endRow();      // the next field's window may have opened under the finger
    else taps->resumeRow(hasTimer());
}

void PLAttributeWindow::speedUp(int price) {
    // Held on its own, because the steps below may close or rebuild the window, and object_ could
    // then change.
    const Ref<PLUIObject> object = object_;
    if (getRemainingTime() < 2) return;               // it ended while the player was asked
    const bool special = isSpecial();
    const GridPoint cell = object->getObjectLocation();
    {
        // Lives to the end of the block, so the payment, the lesson and the finished process lie
        // within one pause.
        const PLSavePause pause = PLSavePause::begin("a wait is being bought off");
        logSpeedUp("SPEEDUPUSE", price, true);
        PLResourceChecker(object).payWithGemsForTheRest(price, currency_, wordFor(object) + "SPEEDUP");
        PLTutorialManager* tutorial = game()->getTutorialManager();
        for (const kTutorialStep lesson : {kStepBuildBreadMaker, kStepSpeedUpBread})
            if (game()->getUser()->getTutorialStep() == lesson) {
                tutorial->setDone(lesson);
                break;                                // the next lesson is the player's
            }
        object->speedUpCurrentProcess();
    }
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    if (object->getObjectType() == kObjectCrop) openOnNextGrowingCrop(cell);
    else if (special) farm()->removeAttributeWindow(true);
    else if (isRunning()) {
        populateUI({0, 0}, true);
        speedUpMenu_->letGo();                        // what was begun in the same second has the same price, and costs again
    }
}

// Whoever hurries one field along often means the next one too.
void PLAttributeWindow::openOnNextGrowingCrop(GridPoint cell) {
    // Fetched before the next line, whose local named farm hides the function farm() for the rest
    // of the method.
    PLMainController* main = farm();
    PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const GridPoint next = farm->getNearestGrowingCropModelPoint(cell);
    // A cell with both coordinates below 0 stands for no further growing crop. The list is then
    // reset, and this window is redrawn if it is still running.
    if (next.x < 0 && next.y < 0) {
        farm->resetGrowingCropsArray();
        if (isRunning()) populateUI({0, 0}, true);
        return;
    }
    // From here on only locals are used, since the window itself is being closed.
    main->removeAttributeWindow(true);
    main->confirmMove();
    PLUIObject* view = main->getGridController()->getUIObjectAtModelPoint(next);
    if (!view) return;
    view->setObjectTouchState(kTouchTapped);
    main->setSelectedObject(view);
    TileLayer* tiles = main->getBackgroundTMXLayer();
    main->createAttributeWindow(main->getMainScene(), tiles->convertToWorldSpace(Settings::getPositionAt(tiles, next)));
}
