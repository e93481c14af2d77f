/*
 * Switches one page between two looks, an order with its pay and a countdown to the next order,
 * and reports taps to the open popup. deleteOrder and startTimer begin the wait; when the time is
 * up, updateTimer calls startOrder and has the popup refresh the page. The page's tag tells the
 * popup which one is meant, so it must be set before taps or timers come.
 */
#include "PLOrderItemMenuCell.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLOrdersManager.h"
#include "PLOrdersPopup.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "engine/Hold.h"
#include "engine/Label.h"

#include <algorithm>

LAYOUT_CLASS(PLOrderItemMenuCell);

static PLOrdersPopup* openPopUp() { return game()->getOrdersManager()->getOrdersPopupRefrence(); }

PLOrderItemMenuCell* PLOrderItemMenuCell::create() { return createObject<PLOrderItemMenuCell>(); }
PLOrderItemMenuCell::PLOrderItemMenuCell() = default;
PLOrderItemMenuCell::~PLOrderItemMenuCell() { if (parent_) parent_->setTouchDelegate(nullptr); }

PLOrderItemMenuCell* PLOrderItemMenuCell::getInstance() {
    auto* page = LayoutReader().read<PLOrderItemMenuCell>("PLOrderItemMenuCell.ccbi");
    if (!page) return nullptr;
    page->parent_->setTouchDelegate(page);
    page->takeAnimationManager();
    // Remembered from the layout before setCoinsCount can change them, so that the price finds its
    // way back after an event.
    page->coinsPlace_ = page->coins_->getPosition();
    page->coinsSize_ = page->coins_->getFontSize();
    return page;
}

// What it pays

// While an event pays more, the usual price is struck out above the new one.
void PLOrderItemMenuCell::setCoinsCount(int coins) {
    // With a factor of 2, a price of 150 is struck out in smaller type and 300 is shown. Without
    // an event the layout's own place and size return.
    const PLEventManagerDoubleCoinsEvent* event = isReskin() ? PLEventManagerDoubleCoinsEvent::forTruckOrders() : nullptr;
    coins_->setString(PLUtil::getAmountText(coins));
    coins_->setFontSize(event ? 25 : coinsSize_);
    coins_->setPosition(event ? Point{90, 100} : coinsPlace_);
    if (event) {
        discountedCoins_->setString(PLUtil::getAmountText(coins * event->getIncrementFactor()));
        PLUtil::strikeOut(coins_, strikeThrough_);
    }
    PLUtil::setVisible({discountedCoins_, strikeThrough_}, event != nullptr);
}

void PLOrderItemMenuCell::setXPsCount(int xps) { PLLevelController::showGain(xps_, xps); }
void PLOrderItemMenuCell::setIsOrderCompleted(bool completed) { tick_->setVisible(completed); }

// Waiting for the next order

void PLOrderItemMenuCell::showWaiting(bool waiting) {
    deleted_ = waiting;
    for (Node* part : std::initializer_list<Node*>{disabled_, timeLeft_}) part->setVisible(waiting);
    for (Node* part : std::initializer_list<Node*>{page_, coinIcon_, coins_, xpIcon_, xps_}) part->setVisible(!waiting);
}

void PLOrderItemMenuCell::deleteOrder() {
    showWaiting(true);
    // startOrder does not bring these back; setCoinsCount and setIsOrderCompleted decide about
    // them for the new order.
    for (Node* part : std::initializer_list<Node*>{discountedCoins_, strikeThrough_, tick_}) part->setVisible(false);
}

void PLOrderItemMenuCell::startOrder() {
    unscheduleAllSelectors();
    showWaiting(false);
}

void PLOrderItemMenuCell::startTimer(std::int64_t end) {
    end_ = end;
    schedule(BIND(this, updateTimer), 0.5f);
    // An end already past shows as zero time, and the next tick starts the order.
    const std::string left = PLUtil::getDigitalFormattedTime(std::max<std::int64_t>(0, end_ - now()));
    timeLeft_->setString(left.empty() ? "0 Sec" : left);
}

void PLOrderItemMenuCell::updateTimer() {
    if (end_ > now()) return startTimer(end_);
    // Before the refresh, so that the popup finds getIsDeleted false and the countdown stopped.
    startOrder();
    if (PLOrdersPopup* popUp = openPopUp()) popUp->refreshViews(getTag());
}

// Choosing

void PLOrderItemMenuCell::play(const char* sequence) {
    if (!getAnimationManager()) return;
    // Stays set until completedAnimationSequenceNamed; without an animation manager it is never
    // raised.
    animating_ = true;
    getAnimationManager()->run(sequence);
}

void PLOrderItemMenuCell::setIsOrderSelected(bool selected, bool isNew) {
    frame_->setVisible(selected);
    // A new order always plays its entrance. A mere selection plays only when nothing is running,
    // so a refresh does not cut an entrance short.
    if (selected && (isNew || !animating_)) play(isNew ? "newOrder" : "pageClicked");
}

void PLOrderItemMenuCell::completedAnimationSequenceNamed(const char*) { animating_ = false; }

void PLOrderItemMenuCell::layerTouchEnded(Touch*, Event*) {
    // Keeps the page alive to the end of this method, even if the popup lets go of it while
    // refreshing.
    const Hold alive(this);
    if (!game()->getTutorialManager()->isDone(kStepOrderShipped))
        PLAnalyticsManager::sharedPLAnalyticsManager()->logForTutorials("V145_ORDERBOARD2");
    if (PLOrdersPopup* popUp = openPopUp()) popUp->refreshViews(getTag(), true);
    tapSound();
}

bool PLOrderItemMenuCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"page_", page_}, {"coinIcon_", coinIcon_}, {"coinsCountLbl_", coins_}, {"discountedCoinsCountLbl_", discountedCoins_},
        {"strikeThroughSprite_", strikeThrough_}, {"xpIcon_", xpIcon_}, {"XPsCountLbl_", xps_}, {"timeLeft_", timeLeft_},
        {"orderItemDisabledSprite_", disabled_}, {"orderItemBgFrame_", frame_}, {"orderCompleteTick_", tick_}, {"parent_", parent_}});
}
