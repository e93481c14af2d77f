/*
 * Drives the truck by moving its carrier node between fixed cells, while this node, the carrier's
 * child, changes its looks. The way out and the way back are one action sequence each; calls
 * between the moves switch the view, the last call of the way out starts the way back, and that
 * one ends in truckReturnedToShopCB. From departure until then available_ is false, which keeps
 * another order from being shipped. The reward lies with the orders manager and is read through
 * reward(). setParentNode has to come first, since placing and delivering do nothing without a
 * carrier.
 */
#include "PLOrderTruck.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLOrdersManager.h"
#include "PLOrdersPopup.h"
#include "PLPlayerLog.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "PLWalkCharacterUI.h"
#include "Settings.h"
#include "SoundManager.h"
#include "WTUserDefaults.h"
#include "engine/Action.h"
#include "engine/TileMap.h"
#include "engine/Timeline.h"

#include <utility>

LAYOUT_CLASS(PLOrderTruck);

namespace {

// The way: from the board along the lane, around the corner, down the road until it is out of sight; back in the other
// track. A lesson waits for its first arrival, so then it sets out nearer, from where that lesson does not look yet.
constexpr GridPoint BOARD{19, 14}, LANE_END{33, 14}, CORNER_OUT{34, 15}, CORNER_IN{34, 16}, FAR_END{34, PLWalkCharacterUI::ROAD_END},
    FIRST_START{34, 83};
constexpr float LANE = 2.25f, CORNER = 0.6f, ROAD = 8.25f, IN_TOWN = 2.25f;           // seconds
// One way takes 2.25 + 0.6 + 8.25 = 11.1 seconds, so both ways and the stay in town make 24.45.
// The delay before leaving comes on top: with 1.5 seconds the truck is back after 25.95.
constexpr int BACK_BY = 30;                           // all of it, with some time for slow frames
constexpr const char* FIRST_TRIP = "truck_reached_orders_board";                      // a stored setting
// NEVER is the default asked for when nothing is stored, and is not written here; DONE is what
// noteFirstTrip stores.
constexpr int NEVER = 10, DONE = 11;

PLOrderTruck* theOrderTruck = nullptr;                       // the node above owns it


}

PLOrderTruck* PLOrderTruck::create() { return createObject<PLOrderTruck>(); }
PLOrderTruck::PLOrderTruck() = default;
// A new truck may be read before the old one is destroyed; the check keeps the old one from
// clearing the pointer to its successor.
PLOrderTruck::~PLOrderTruck() { if (theOrderTruck == this) theOrderTruck = nullptr; }
PLOrderTruck* PLOrderTruck::sharedInstance() { return theOrderTruck; }

PLOrderTruck* PLOrderTruck::getInstance() {
    theOrderTruck = LayoutReader().read<PLOrderTruck>("PLOrderTruck.ccbi");
    // With a reward waiting in the saved game the truck does not count as available yet.
    // resetTruckPosition then brings it in through truckReturnedToShopCB, which also takes care of
    // the popup and the lesson's steps.
    if (theOrderTruck) theOrderTruck->available_ = reward() == nullptr;
    return theOrderTruck;
}

// The record still belongs to the manager, and postDeliveredOrderToServer overwrites it in place,
// so copy its values before calling that.
PLOrdersTruckModel* PLOrderTruck::reward() {
    PLOrdersTruckModel* load = game()->getOrdersManager()->getTruckOrder();
    return load && load->isRewardWaiting() ? load : nullptr;
}

GridPoint PLOrderTruck::getTruckStopPoint() const { return BOARD; }
Point PLOrderTruck::getShopPosition() const { return Settings::getPositionAt(BOARD); }
Point PLOrderTruck::getTruckPosition() const { return carrier_ ? carrier_->getPosition() : Point{}; }

void PLOrderTruck::resetTruckPosition(int state) {
    if (!carrier_) return;
    // Ends a trip under way, whose remaining moves and calls would otherwise work against the new
    // position.
    carrier_->stopAllActions();
    firstArrival_ = state == kTruckFirstArrival;
    // Parks it out of sight and starts no trip; it stays there until this is called with another
    // state.
    if (state == kTruckNotThereYet) {
        available_ = false;
        carrier_->setPosition(Settings::getPositionAt(FAR_END));
    } else if (available_ && !firstArrival_) {
        setTruckView(reward() ? kTruckWithReward : kTruckEmpty);
        carrier_->setPosition(Settings::getPositionAt(BOARD));
    } else if (!firstArrival_ && WTUserDefaults::sharedInstance()->getIntForKey(FIRST_TRIP, NEVER) != NEVER) {
        // It has made a trip before, so it is put at its stand at once instead of being driven in.
        carrier_->setPosition(Settings::getPositionAt(BOARD));
        truckReturnedToShopCB();
    } else {
        // Either the first arrival a lesson waits for, or a truck with no trip on record: it comes
        // in by road and counts as away until it stands.
        available_ = false;
        carrier_->setPosition(Settings::getPositionAt(firstArrival_ ? FIRST_START : FAR_END));
        returnToNoticeBoard();
    }
}

// Leaving

void PLOrderTruck::noteFirstTrip() const {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // Ordinary ways back call this too, so the settings are written just the first time. The
    // arrival that a lesson follows does not set it.
    if (settings->getIntForKey(FIRST_TRIP, NEVER) == DONE) return;
    settings->setKeyValue(FIRST_TRIP, DONE);
    settings->persist();
}

void PLOrderTruck::deliverOrder(float delay) {
    if (!carrier_) return;
    noteFirstTrip();
    available_ = false;
    // Taken before the delay, so renewAfterPause counts the loading as part of the trip.
    leftAt_ = now();
    setTruckView(kTruckLeaving);
    carrier_->stopAllActions();
    carrier_->runAction(Act::sequence({Act::delay(delay), Act::moveTo(LANE, Settings::getPositionAt(LANE_END)),
        Act::call(BIND(this, turnOut)), Act::moveTo(CORNER, Settings::getPositionAt(CORNER_OUT)), Act::call(BIND(this, driveOff)),
        Act::moveTo(ROAD, Settings::getPositionAt(FAR_END)), Act::call(BIND(this, stopEngine)), Act::delay(IN_TOWN),
        Act::call(BIND(this, returnToNoticeBoard))}));
    sounds()->playTruckSingleHornEffect();
    sounds()->playTruckDepartureEffect();
}

void PLOrderTruck::turnOut() { setTruckView(kTruckTurningOut); }
void PLOrderTruck::driveOff() { setTruckView(kTruckDrivingOff); }
void PLOrderTruck::stopEngine() { sounds()->stopTruckEngineEffect(); }

// Coming back

void PLOrderTruck::returnToNoticeBoard() {
    // The carrier must already stand at its starting cell. The first leg takes 8.25 seconds from
    // wherever that is, so a nearer start means a slower truck.
    setTruckView(kTruckComingBack);
    carrier_->runAction(Act::sequence({Act::moveTo(ROAD, Settings::getPositionAt(CORNER_IN)), Act::call(BIND(this, turnIn)),
        Act::moveTo(CORNER, Settings::getPositionAt(LANE_END)), Act::call(BIND(this, backIn)),
        Act::moveTo(LANE, Settings::getPositionAt(BOARD)), Act::call(BIND(this, truckReturnedToShopCB))}));
    if (!firstArrival_) return noteFirstTrip();
    // Runs beside the truck's own sequence. The camera sets out after 2.25 seconds and needs 6.6
    // to the corner, so it gets there at 8.85, just when the truck has turned in (8.25 + 0.6).
    // Both then take 2.25 seconds to the board and arrive together at 11.1.
    carrier_->runAction(Act::sequence({Act::delay(LANE), Act::call(BIND(this, moveCameraToRoad)), Act::delay(ROAD + CORNER - LANE),
        Act::call(BIND(this, moveCameraToBoard))}));
    game()->getOrdersManager()->updateOrdersBoard();
    sounds()->playTruckEngineEffect();
}

void PLOrderTruck::moveCameraToRoad() { farm()->moveLayerToModelPoint(nullptr, CORNER_IN, ROAD + CORNER - LANE, false); }
void PLOrderTruck::moveCameraToBoard() { farm()->moveLayerToModelPoint(nullptr, BOARD, LANE, false); }
void PLOrderTruck::turnIn() { setTruckView(kTruckTurningIn); }
void PLOrderTruck::backIn() { setTruckView(kTruckArriving); }

void PLOrderTruck::truckReturnedToShopCB() {
    // Set before the popup is refreshed, so that the truck already counts as present by then.
    available_ = true;
    if (PLOrdersPopup* popUp = game()->getOrdersManager()->getOrdersPopupRefrence()) popUp->refreshViews(popUp->getCurrentPage());
    setTruckView(kTruckWithReward);
    stopEngine();
    // Must stay ahead of the check for the first arrival below. The other way round, that arrival
    // would complete kStepTruckArrives and then pass here as a return with a reward in the same
    // call.
    if (tutorial()->isDone(kStepTruckArrives) && !tutorial()->isDone(kStepTruckReward)) {
        if (!tutorial()->isDone(kStepOrderShipped)) tutorial()->embedTutorialBit(kStepOrderShipped);
        tutorial()->setDone(kStepTruckReturns);
    }
    if (firstArrival_ && !tutorial()->isDone(kStepTruckArrives)) tutorial()->setDone(kStepTruckArrives);
    // Cleared only now, because setTruckView and the step above still need it: cleared earlier,
    // the truck would show coin sacks on an arrival that brings none.
    firstArrival_ = false;
    sounds()->playTruckDoubleHornEffect();
}

// It moves frame by frame, and stood still while the game was away. Lessons follow it all the way.
void PLOrderTruck::renewAfterPause() {
    // For a truck that left at 100, nothing happens at 125, when it just drives on; from 130 it is
    // put at the board. Without a waiting reward it is left alone too.
    if (available_ || !carrier_ || !reward() || now() - leftAt_ < BACK_BY || tutorial()->isTutorialActive()) return;
    carrier_->stopAllActions();
    carrier_->setPosition(Settings::getPositionAt(BOARD));
    truckReturnedToShopCB();
}

// What it brought is paid and its record emptied in one save.
void PLOrderTruck::collectOrderReward() {
    if (!available_) return;
    if (const PLOrdersTruckModel* load = reward()) {
        const PLSavePause pause = PLSavePause::begin("the truck is being emptied");
        // Copied first, because the next call sets the coins and experience of this same record to
        // 0, and nothing would be left to pay.
        const int coins = load->getCoins(), xps = load->getXPs();
        game()->getOrdersManager()->postDeliveredOrderToServer(0, 0, load->getClientId());
        sounds()->playTruckCollectEffect();
        farm()->updateAndLogCurrency(coins, kOperationAdd, kPremiumCoins, "TRUCKORDER");
        PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(xps, getShopPosition());
        if (!tutorial()->isDone(kStepTruckReward)) tutorial()->setDone(kStepTruckReward);
        if (coins > 0)
            makeRef<PLBezierEffectControlLayer>()->createBezierStars(getShopPosition(), coins, kBezierCoins, "coin_icon.png", 0.7f);
        // Remembered until the game reports a successful save; postDataSuccess then clears it, so
        // one collection is reported once.
        collected_ = true;
        paid_.begin();
    }
    setTruckView(kTruckEmpty);
}

void PLOrderTruck::postDataSuccess() {
    if (std::exchange(collected_, false)) PLAnalyticsManager::sharedPLAnalyticsManager()->completenGageAction("play");
}

// Taps

void PLOrderTruck::truckPressed() {
    // A reward goes first. Just after it was paid, while paid_ is on, further taps do nothing, so
    // quick tapping does not open the orders.
    if (reward()) return collectOrderReward();
    if (paid_.isOn()) return;
    PLOrdersManager* orders = game()->getOrdersManager();
    // Fills free places before the popup opens. The map is null for an empty board, which
    // addOrderToMapIfAvailable accepts.
    orders->addOrderToMapIfAvailable(Ref<WTMap>::adopt(orders->getFilledPosMapR()));
    PLPopUpManager* popUps = game()->getPopUpManager();
    const bool shown = hud()->getChildByTag(kPopUpOrders);
    if (popUps->canAdd() && !shown && popUps->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders)) {
        orders->updateOrdersBoard();
        farm()->removeAttributeWindow(true);
    }
    tapSound();
}

bool PLOrderTruck::handleSingleTouchEvent(GridPoint cell, Point touch) {
    if (!Settings::isOnOrBeside(this, contentNode_, touch)) return false;
    PLPlayerLog::tap(cell, "truck");
    // A moving truck still takes the tap, so nothing behind it reacts, but does nothing with it.
    if (view_ == kTruckLeavesSoon || view_ == kTruckWithReward || view_ == kTruckEmpty) truckPressed();
    return true;
}

// Looks

void PLOrderTruck::setTruckView(kPLtruckStates view) {
    // Stored before the switch, so it changes even for the two states that have no look of their
    // own.
    view_ = view;
    const auto look = [this, view](const char* sequence, bool boxes, bool sacks, float direction) {
        boxes_->setVisible(boxes);
        coinsSack1_->setVisible(sacks);
        coinsSack2_->setVisible(sacks);
        setScaleX(direction);
        if (auto* player = dynamic_cast<TimelinePlayer*>(getUserObject())) player->run(sequence);
    };
    // False on the lesson's first arrival, when the truck brings nothing: no sacks and no arrival
    // sound.
    const bool paid = !firstArrival_;
    switch (view) {
    // Stops this node's own actions; the trip runs on the carrier and is not touched.
    case kTruckLeavesSoon: stopAllActions(); return look("Delivering_idle", false, false, 1);
    case kTruckNotThereYet: case kTruckFirstArrival: return;
    case kTruckLeaving: return look("Deliver_Order", true, false, 1);
    case kTruckTurningOut: return look("Turn_During_Order", true, false, 1);
    case kTruckDrivingOff: return look("Deliver_Order", true, false, -1);
    case kTruckComingBack: return look("Returning", false, paid, -1);
    case kTruckTurningIn:
        if (paid) sounds()->playTruckArrivalEffect();
        return look("Turn_During_Returning", false, paid, 1);
    case kTruckArriving: return look("Returning", false, paid && reward(), 1);
    case kTruckWithReward: return look(paid ? "Returning_idle" : "Idle", false, paid, 1);
    case kTruckEmpty: return look("Idle", false, false, 1);
    }
}

// Three rows nearer than its cell, so that nothing behind it looks through.
static int orderOfTruck(GridPoint cell) { return Settings::getDrawOrder({cell.x, cell.y + 3}); }

int PLOrderTruck::orderAtStand() { return orderOfTruck(BOARD); }

// The cells from (17, 14) to (20, 16) count as beside it. The result grows with x and y, so people
// there also cover each other correctly: (17, 14) gives the truck's order + 1, (18, 15) gives + 3
// and (20, 16) gives + 6.
int PLOrderTruck::orderBeside(GridPoint cell) {
    const GridPoint from{BOARD.x - 2, BOARD.y}, to{BOARD.x + 1, BOARD.y + 2};
    if (cell.x < from.x || cell.x > to.x || cell.y < from.y || cell.y > to.y) return 0;
    return orderAtStand() + 1 + cell.x - from.x + cell.y - from.y;
}

void PLOrderTruck::keepDrawOrder() {
    const TileLayer* tiles = carrier_ && carrier_->getParent() ? farm()->getBackgroundTMXLayer() : nullptr;
    if (!tiles) return;
    const GridPoint cell = Settings::getPointAt(carrier_->getPosition(), tiles->getTileSize(), tiles->getLayerSize());
    // Called for each frame, but the order changes only with the cell. lastCell_ starts outside
    // the map, so the first call sets it.
    if (cell == lastCell_) return;
    lastCell_ = cell;
    carrier_->setZOrder(orderOfTruck(cell));
}

void PLOrderTruck::visit() {
    // Comes before the screen test, so the order is kept up even while drawing is skipped.
    keepDrawOrder();
    if (PLUtil::isOnScreen(contentNode_)) Node::visit();
}

bool PLOrderTruck::assignMember(Object* target, const char* name, Node* node) {
    // These names must match those in the layout file, or the members stay unbound.
    return bindMembers(this, target, name, node,
        {{"boxes_", boxes_}, {"mainNode_", mainNode_}, {"coinsSack1_", coinsSack1_}, {"coinsSack2_", coinsSack2_},
            {"contentNode_", contentNode_}});
}
