/*
 * Shows a countdown on the farm's map with a price that ends the wait at once; its data and its
 * speed-up exist for the train's repair only. getInstance() reads the layout and fills it,
 * populateTimerUI() keeps start, total and cost in fields, and updateTimerUI() works out time,
 * price and bar from them at each tick. The button hands the window to the train manager, and
 * resourceNeededCallback() takes the gems and repairs. Expiry, a touch beside the panel and the
 * callback all close it through farm()->removeTimerWindow().
 */
#include "PLTimerWindow.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLAttributeWindow.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLTrainOrdersManager.h"
#include "PLUtil.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>

LAYOUT_CLASS(PLTimerWindow);

namespace {

constexpr int WINDOW_TAG = 11, OVER_FARM = 20000;      // it lies on the map, above all that stands or is carried there
constexpr Size PICTURE{124, 104};
constexpr int TOUCH_PRIORITY = -130;                  // before its own button, which gets what this lets pass
constexpr int OFFERED = 5, USED = 6;                  // kinds of the repair's statistics

PLTrainOrdersManager* train() { return game()->getTrainOrdersManager(); }
// Uses train() unchecked, so callers test it first. The remaining time is read at the moment of
// the call.
void logRepair(const char* event, int kind, int price) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logTrainRepairStats(event, kind, price, train()->getTrainRepairRemainingTime(), 0);
}

}

PLTimerWindow::PLTimerWindow() = default;
PLTimerWindow::~PLTimerWindow() = default;
PLTimerWindow* PLTimerWindow::create() { return createObject<PLTimerWindow>(); }

// Null when the layout cannot be read. The kind is set before generateTimerArray(), which chooses
// the map by it. The window comes back without a parent, so setWindowPosition() belongs after it
// has been added.
PLTimerWindow* PLTimerWindow::getInstance(Point, PLUIObject*, pl_kObjectType kind) {
    auto* window = LayoutReader().read<PLTimerWindow>("PLTimerWindow.ccbi");
    if (!window) return nullptr;
    window->setTouchEnabled(true);
    window->setTag(WINDOW_TAG);
    window->setZOrder(OVER_FARM);
    window->setAnchorPoint({0, 0});                   // grows from the corner that its position names
    window->setScale(PLAttributeWindow::getWindowScale());
    window->setObjectType(kind);
    window->populateTimerUI(window->generateTimerArray());
    return window;
}

// Dividing by the parent's scale keeps the size on screen the same at any zoom of the map. The
// scale comes first because the offset uses it: with a window scale of 1, a parent at 2 and a
// panel reaching to (200, 150), the scale is 0.5, and a corner of (500, 400) puts the window at
// (400, 325).
void PLTimerWindow::setWindowPosition(Point corner) {
    const Rect panel = speedUpTimerBg_->getBoundingBox();
    setScale(PLAttributeWindow::getWindowScale() / (getParent() ? getParent()->getScale() : 1));
    setPosition(corner - Point{panel.maxX(), panel.maxY()} * getScale());
}

// The shift that brings the panel inside the margins, zero where it fits; nothing is moved here.
// At a scale factor of 1 and a width of 480, a panel from 400 to 500 yields -36 across. If it is
// too wide for both sides, the left one wins.
Point PLTimerWindow::getWayOntoScreen() const {
    constexpr float SIDE = 16, BELOW = 110, ABOVE = 90;
    const auto way = [](float from, float to, float low, float high) { return from < low ? low - from : std::min(0.0f, high - to); };
    const Rect panel = nodeToWorld().apply(speedUpTimerBg_->getBoundingBox());
    const Size screen = Director::shared()->getWindowSize();
    const float scale = PLUtil::getScaleFactor();
    return {way(panel.minX(), panel.maxX(), SIDE * scale, screen.width - SIDE * scale),
        way(panel.minY(), panel.maxY(), BELOW * scale, screen.height - ABOVE * scale)};
}

// What it shows

const WTMap* PLTimerWindow::generateTimerArray() const { return kind_ == kObjectTrain && train() ? train()->getRepairTimerMap() : nullptr; }
int PLTimerWindow::getPriceNow() const {
    return PLUtil::getSpeedUpCost(speedUpCost_, PLUtil::getRemainingTime(startTime_, totalTime_), totalTime_);
}

void PLTimerWindow::populateTimerUI(const WTMap* timerMap) {
    const WTMap* timer = timerMap ? timerMap->getValueForKey<WTMap>("Timer") : nullptr;
    speedUpTimerBg_->setVisible(timer != nullptr);
    // Filling the window again must not leave a second tick running, and an empty one needs none.
    unscheduleAllSelectors();
    if (!timer) return;
    startTime_ = WTMap::getLongValueForKey(timer, "Start_Time", 0);
    totalTime_ = WTMap::getLongValueForKey(timer, "Total_Time_required", 0);
    speedUpCost_ = WTMap::getIntValueForKey(timer, "SpeedUp_Cost", 0);
    PLUtil::setPictureWithin(speedUpItemImage_, WTMap::getStringValueForKey(timer, "imageName", ""), PICTURE);
    speedUpTitleLabel_->setString(WTMap::getStringValueForKey(timer, "Window_Title", ""));
    speedUpButtonTextLabel_->setString(WTMap::getStringValueForKey(timer, "Status_Text", ""));
    if (kind_ == kObjectTrain && train()) logRepair("TRAINREPAIRSPEEDUPOFFER", OFFERED, getPriceNow());
    schedule(BIND(this, updateTimerUI), TIMER_TICK);
    // Fills the labels at once instead of after the first tick; it needs the three fields set
    // above.
    updateTimerUI();
}

void PLTimerWindow::updateTimerUI() {
    const std::int64_t remaining = PLUtil::getRemainingTime(startTime_, totalTime_);
    // Zero is still shown; only a negative rest ends the countdown.
    if (remaining < 0) {
        speedUpTimerBg_->setVisible(false);
        // What nobody sees must not take the next touch. One that is not on the map yet goes with its first tick there.
        if (getParent()) farm()->removeTimerWindow(true);
        return;
    }
    showRemainingTime(remaining, getPriceNow());
    updateProgressBar(PLUtil::getPercentComplete(startTime_, totalTime_));
}

// Speed-up

void PLTimerWindow::speedUpButtonPressed() {
    // Holds the window until the call returns, even if it is removed from the map meanwhile.
    const Ref<PLTimerWindow> alive(this);
    if (kind_ == kObjectTrain && train()) train()->performTrainRepairTask(true, this);
}

// The repair may have ended while the player was asked; then nothing is taken.
void PLTimerWindow::resourceNeededCallback(bool done, int) {
    const Ref<PLTimerWindow> alive(this);
    if (kind_ == kObjectTrain && done && train() && train()->isTrainObjectExist()) {
        if (train()->getTrainRepairRemainingTime() <= 0) return;
        // Read once, so that the check, the payment and the statistics agree on the price the
        // player saw, not on a newer getPriceNow().
        const int price = getShownPrice();
        PLResourceChecker purse(this);
        if (!purse.canPurchaseItemWithPrice(price, kPremiumGems, true, false)) return;
        const PLSavePause pause = PLSavePause::begin("the station's repair is being paid");
        purse.performPurchaseActionWithPrice(price, kPremiumGems, "TRAIN_REPAIR_SHORTCUT", false);
        // Logged before repairTrain(), since the entry includes the remaining repair time.
        logRepair("TRAINREPAIRSPEEDUPUSE", USED, price);
        train()->repairTrain();
    }
    farm()->removeTimerWindow(true);
}

// Fingers

void PLTimerWindow::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, TOUCH_PRIORITY, true); }

// Its button takes what lies on it; a touch anywhere else closes the window and does nothing more. The second one of a double
// tap does not even close it.
bool PLTimerWindow::ccTouchBegan(Touch* touch, Event*) {
    // Asked before the panel test, so a hasty touch is kept from the button too.
    if (touch->isHasty()) return true;
    if (covers(speedUpTimerBg_, touch) && covers(speedUpTimerTransparentBg_, touch)) return false;
    const Ref<PLTimerWindow> alive(this);
    farm()->removeTimerWindow(true);
    return true;
}

// The layout

bool PLTimerWindow::assignMember(Object* target, const char* name, Node* node) { return assignTimerMember(this, target, name, node); }
MenuHandler PLTimerWindow::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"speedUpButtonPressed:", deliberate(BIND(this, speedUpButtonPressed))}});
}
