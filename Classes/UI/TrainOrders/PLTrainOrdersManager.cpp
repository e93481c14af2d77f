/*
 * Keeps the train, its orders and the station's repair in step with the saved game, the server and
 * the map. The train has to be loaded before its orders, because orders are matched against the
 * train's session. loadUITrain then picks what the farm shows: a train as mere scenery, the
 * introduction, a station under repair, or a running train placed by its arrival time and the
 * clock. Taps go through showTrainOrders to the repair steps or to a popup. A stay that ended
 * while the game was away goes through endStay, which pays for the train and takes open questions
 * back.
 */
#include "PLTrainOrdersManager.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLLevelUpPopUp.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLTrainNextOrdersPopUp.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersHandler.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLTrainStation.h"
#include "PLTutorialManager.h"
#include "PLUITrain.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGGameConstants.h"
#include "Settings.h"
#include "WTArray.h"
#include "WTLog.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

namespace {

constexpr int BOT_FARM = 2, DUST = 6666;
constexpr Point BESIDE_STATION{-264, 46};             // where the platform ends

bool isBotFarm() { return isVisiting() && game()->getIsFollowing() == BOT_FARM; }
// The leaderboards have still to hear of them. A post may also end with this manager, which goes with its farm.
bool pointsWait = false, eventPointsWait = false;
void record(const PLTrainModel* train) { PLDeltaManager::sharedDeltaManager(true)->addObject(train, kObjectTrain); }

}

PLTrainOrdersManager::PLTrainOrdersManager() : helpedOrders_(makeRef<WTMap>()), helpRewards_(makeRef<WTMap>()) {}

PLTrainOrdersManager::~PLTrainOrdersManager() {
    // Dust and request are shared references and can outlive this manager, so both must forget it
    // here or they would call a deleted delegate.
    if (dust_) dust_->setDelegate(nullptr);
    if (request_) request_->setDelegate(nullptr);
    if (!view_) return;
    view_->flushAll();
    view_->removeFromParent();
}

// The configuration

const WTMap* PLTrainOrdersManager::constants() {
    const PLVGGameConstants* all = PLUtil::getGameConstants();
    return all ? all->getTrainOrderConstants() : nullptr;
}

std::int64_t PLTrainOrdersManager::constant(const char* key, std::int64_t usual) {
    // The usual value serves twice: when there is no configuration at all and when it lacks this
    // key.
    return constants() ? WTMap::getLongLongValueForKey(constants(), key, usual) : usual;
}
float PLTrainOrdersManager::factor(const char* key) {
    return constants() ? static_cast<float>(WTMap::getDoubleValueForKey(constants(), key, 0)) : 0;
}
std::int64_t PLTrainOrdersManager::getTrainArrivalInterval() const { return constant("train_arrival_interval", 14400); }
std::int64_t PLTrainOrdersManager::getTrainOnStationInterval() const { return constant("train_on_station_interval", 72000); }
int PLTrainOrdersManager::getTrainShortcutCost() const { return static_cast<int>(constant("train_shortcut_cost", 1)); }
int PLTrainOrdersManager::getTrainBasePoints() const { return static_cast<int>(constant("train_base_points", 0)); }
int PLTrainOrdersManager::getMaxHelpOrdersLimit() const { return static_cast<int>(constant("max_help_orders_limit", 0)); }

// Who had trains before the station needed its repair keeps them.
int PLTrainOrdersManager::getTrainUnlockLevel() {
    const int usual = static_cast<int>(constant("train_unlockLevel", 500));
    if (!isReskin()) return usual;
    const int withRepair = static_cast<int>(constant("train_dunmeadow_unlockLevel", 500));
    // With a usual level of 20 and 30 with repair, an owner at level 25 who has a train gets 20,
    // one without a train gets 30. From level 30 on the answer is 30, which he has reached anyway.
    return train_ && farmOwner()->getLevel() >= usual && farmOwner()->getLevel() < withRepair ? usual : withRepair;
}

// The level compared is the player's own, while the unlock level depends on the owner of the farm
// shown, so on a visit the two can belong to different people.
bool PLTrainOrdersManager::isTrainOrdersEnabled() { return !isBotFarm() && game()->getUser()->getLevel() >= getTrainUnlockLevel(); }

// The saved game

bool PLTrainOrdersManager::populateTrainModel(WTMap* train) {
    train_ = makeRef<PLTrainModel>();
    // Missing entries are no reason to drop the train: the model stays and the caller hears true.
    if (!train_->populateModel(train)) WTLog::warn("the saved train lacks entries");
    return true;
}

// A shorter train leaves orders of an older one in the saved game.
bool PLTrainOrdersManager::populateTrainOrders(WTArray* orders) {
    std::vector<Ref<PLTrainOrderModel>> read;
    for (std::size_t i = 0; i < orders->count(); ++i) {
        const Ref<PLTrainOrderModel> order = makeRef<PLTrainOrderModel>();
        // Without a loaded train the session is 0, and the test below then lets orders of any
        // session through.
        const int train = train_ ? train_->getTrainSessionNum() : 0;
        if (!order->populateModel(orders->getValueAtIndex<WTMap>(i))) WTLog::warn("a saved order of the train cannot be read");
        else if (train <= 0 || order->getTrainSessionNum() <= 0 || order->getTrainSessionNum() == train) read.push_back(order);
    }
    // Nine saved orders keep their sequence. Any other count is sorted by the number in the id, so
    // that \"10\" comes after \"9\"; an id without a number counts as 0. The count is that of the
    // saved array, before unreadable and old orders were dropped.
    if (orders->count() != ALL)
        std::ranges::stable_sort(read, {}, [](const auto& order) { return std::atoi(order->getOrderId().c_str()); });
    orders_ = makeRef<WTMap>();
    for (const Ref<PLTrainOrderModel>& order : read) {
        // The first order of a good opens the array of its car, and later ones are added behind
        // it. That sequence is what getOrders and the logs go by.
        if (!orders_->getValueForKey(order->getMetaId())) orders_->set(order->getMetaId(), makeRef<WTArray>());
        orders_->getValueForKey<WTArray>(order->getMetaId())->addValue(order);
    }
    // The questions are read from the finished map, so this has to follow the grouping.
    getHelpManager()->populateModelsFromTrainOrders(orders_);
    return true;
}

void PLTrainOrdersManager::populateOrderLogs(WTMap* log) const {
    const Ref<WTArray> logs = makeRef<WTArray>();
    if (orders_)
        for (const auto& [good, car] : *orders_)
            if (const auto* order = static_cast<const WTArray*>(car.get())->getValueAtIndex<PLTrainOrderModel>(0))
                logs->addValue(Ref<WTMap>::adopt(order->getLogMapR()));
    // Without orders the entry is still written, as an empty array.
    log->set("train_orders", logs);
}

// The server

void PLTrainOrdersManager::sendServerCallToLoadOrders() {
    request_ = makeRef<PLTrainOrdersHandler>();
    request_->setDelegate(this);
    request_->sendRequestToServer();
}

bool PLTrainOrdersManager::loadArrayFromServerThroughVgRequest(WTArray* orders) {
    // An empty or missing answer leaves the orders that are already there untouched.
    const bool any = orders && orders->count() > 0;
    if (any) populateTrainOrders(orders);
    // Until loadUITrain has been called once the farm is not ready for a train; the records are
    // then filled and nothing is drawn.
    if (placed_) loadUITrain();
    return any;
}

void PLTrainOrdersManager::releaseTrainHandler() { request_ = nullptr; }

void PLTrainOrdersManager::postTrainPointsToServer() {
    request_ = makeRef<PLTrainOrdersHandler>();
    request_->setDelegate(this);
    // Both flags stay up until trainPointsAnswered lowers them, so points whose request got no
    // answer are sent once more by postTrainPointsAgain.
    pointsWait = true;
    eventPointsWait = request_->postTrainPointsToServer(eventPointsWait);
}

void PLTrainOrdersManager::postTrainPointsAgain() {
    // A running request is left alone, because a new post would replace it in request_.
    if (pointsWait && !(request_ && request_->isRunning())) postTrainPointsToServer();
}

void PLTrainOrdersManager::postPastEventWithNextConnection() { pointsWait = eventPointsWait = true; }
void PLTrainOrdersManager::trainPointsAnswered() { pointsWait = eventPointsWait = false; }

// The orders

std::vector<PLTrainOrderModel*> PLTrainOrdersManager::getOrders() const {
    // The pointers are borrowed from orders_ and must not be kept once that map is replaced.
    std::vector<PLTrainOrderModel*> all;
    if (orders_)
        for (const auto& [good, car] : *orders_)
            for (const auto& order : *static_cast<const WTArray*>(car.get())) all.push_back(static_cast<PLTrainOrderModel*>(order.get()));
    return all;
}

PLTrainOrderModel* PLTrainOrdersManager::getTrainOrderForId(const std::string& id) const {
    // An empty id finds nothing, even if an order without an id exists.
    for (PLTrainOrderModel* order : getOrders()) if (!id.empty() && order->getOrderId() == id) return order;
    return nullptr;
}

int PLTrainOrdersManager::getCurrentlyFilledOrderCount() const {
    return static_cast<int>(std::ranges::count_if(getOrders(), &PLTrainOrderModel::isFilled));
}
int PLTrainOrdersManager::getCurrentlyRequestedOrderCount() const {
    return static_cast<int>(std::ranges::count(getOrders(), kTrainOrderHelpAsked, &PLTrainOrderModel::getOrderState));
}

std::int64_t PLTrainOrdersManager::getTrainArrivalTime() const {
    constexpr std::int64_t UNKNOWN = 14400;
    if (!train_) return UNKNOWN;
    const std::int64_t left = train_->getTrainArrivedAt() - now();
    // With an arrival at 1000, a clock at 900 gives 100, at 1000 gives 0, and at 1600 gives -1
    // rather than -600.
    return left < 0 ? -1 : left;
}

// On the farm

void PLTrainOrdersManager::loadStation() {
    constexpr Point PLACE{3870, 2400};
    // The station of an earlier load is taken off first, otherwise two would stand on the map.
    if (PLTrainStation* before = PLTrainStation::onMap()) before->removeFromParent();
    PLTrainStation* station = PLTrainStation::getInstance();
    if (!station) return;
    station->setPosition(PLACE);
    farm()->getMainLayer()->addChild(station, -1, kTagMapTrainStation);
    updateTrainStationState();
}

PLUITrain* PLTrainOrdersManager::makeView(bool atStation, bool tutorialStand) {
    LayerPanZoom* map = PLMainController::getMainController() ? farm()->getMainLayer() : nullptr;
    // The arguments count only when the view is created. An existing train is returned as it
    // stands, which is why callers set its position themselves afterwards.
    if (view_ || !map) return view_;
    view_ = makeRef<PLUITrain>(atStation, tutorialStand);
    map->addChild(view_);
    return view_;
}

void PLTrainOrdersManager::loadUITrain(float) {
    // Set before any early return, so that orders arriving later from the server lead back here.
    placed_ = true;
    if (isBotFarm()) return;
    const int level = farmOwner()->getLevel(), unlock = getTrainUnlockLevel();
    // Who reached its level on a visit, or before the game ended, reads of the level first.
    const bool isNews = !isVisiting() && PLLevelController::sharedPLLevelController(true)->getCelebratedLevel() < std::min(level, unlock);
    // With an unlock level of 10 and a player at 12 whose last celebrated level is 9, 9 is below
    // min(12, 10), so the train is still scenery. Once showLevelUpIfRequired has raised the
    // celebrated level, the next call gets past this.
    if (level < unlock || isNews) {
        if (isVisiting()) return;
        PLUITrain* train = makeView(true, true);
        if (train && isReskin()) train->setPositionOfTrain(false, false);
        return;
    }
    // The two methods call each other without looping: this call needs the step to be open, while
    // playTutorial calls back only when it is done.
    if (!isVisiting() && !tutorial()->isDone(kStepTrainIntro)) return playTutorial();
    const int repair = getTrainRepairStatus();
    // The range test depends on the order of the enum's values: a status added between these two
    // would also count as a station without trains.
    if (isReskin() && repair >= kTrainRepairBroken && repair <= kTrainRepairOver) {
        if (PLUITrain* train = makeView(true, true)) {
            train->setPositionOfTrain(false, false);
            train->scheduleMoveEvent();
        }
        return;
    }
    if (!isVisiting() && (!orders_ || !train_)) {
        // Trains that come without a lesson find a station in use, not a ruin that nobody could repair.
        if (isReskin() && repair == kTrainRepairUnset) {
            // This may create the train model, but no orders, and it leaves the repair's start
            // time as it is.
            setTrainRepairStatus(kTrainRepairDone, false, 0);
            updateTrainStationState();
        }
        generateNewTrainOrders(0, true, false, false);
    }
    if (train_) loadUitrainAfterCall();
}

// The last second still counts as part of the stay: with an arrival at 1000 and an interval of
// 72000, the train is over from 73001 on. One that is still to come gives a negative difference
// and is not over.
bool PLTrainOrdersManager::isStayOver() const { return now() - train_->getTrainArrivedAt() > getTrainOnStationInterval(); }
bool PLTrainOrdersManager::wasSeen() const { return train_->isTrainPointsSet() || getCurrentlyFilledOrderCount() > 0; }

void PLTrainOrdersManager::loadUitrainAfterCall() {
    // True means the server has been asked to cancel questions, so nothing is drawn for now.
    if (isStayOver() && endStay()) return;
    // A full train that is still to come: the clock went back. It was filled, so it leaves now, and only once.
    if (!isVisiting() && train_->getTrainArrivedAt() > now() && getCurrentlyFilledOrderCount() == ALL) {
        // The pause lasts to the end of this block and so spans both the payment and the making of
        // the next train.
        const PLSavePause pause = PLSavePause::begin("the train is leaving");
        awardRewardsOfShipment(false);
        generateNewTrainOrders(train_->getTrainArrivedAt() - now(), true, false, false);
    }
    // Worked out only now, because the steps above may have put another train in place with a new
    // arrival.
    const bool here = train_->getTrainArrivedAt() <= now() && !isStayOver();
    if (here && !isVisiting()) setTrainPointsIfMissing();
    PLUITrain* train = makeView(here, false);
    if (!train) return;
    train->setPositionOfTrain(here, false);
    if (here) {
        train->updateTrainCars(train_);
        train->applyTrainOnStationLoadSettings();
    } else if (!isStayOver()) {
        // A train whose stay is over gets neither cars nor a timer.
        train->scheduleMoveEvent(true);
    }
    refreshPopUps();
}

void PLTrainOrdersManager::refreshPopUps() {
    // The popup for the next train goes first; the one for orders is refreshed only when the other
    // is not registered.
    if (nextPopUp_) nextPopUp_->initView();
    else if (ordersPopUp_) ordersPopUp_->populateOrdersView();
}

bool PLTrainOrdersManager::endStay() {
    // Session and open questions are read before anything is paid or cancelled, so they belong to
    // the train that is leaving.
    const int session = train_->getTrainSessionNum();
    const Ref<WTArray> asked = Ref<WTArray>::adopt(getHelpRequiredOrdersR());
    if (isVisiting()) {
        moveType_ = kTrainMoveSettled;
        // On a visit nothing is paid and no new train is asked for; the orders are just marked as
        // expired. At home, below, it is the reverse: no marking, but a new train.
        return sendCancelAllhelpRequestToServer(true, session, true, false, asked);
    }
    const PLSavePause pause = PLSavePause::begin("the train has left");
    // A train the player never had at his station earns nothing.
    if (wasSeen()) awardRewardsOfShipment(false);
    moveType_ = kTrainMoveStayOver;
    return sendCancelAllhelpRequestToServer(true, session, false, true, asked);
}

void PLTrainOrdersManager::renewAfterPause() {
    // A train in motion is left to finish its move.
    if (!view_ || !train_ || moving_) return;
    if (isVisiting() && isStayOver() && !view_->isAtStation()) return;        // a neighbour's next train is his own affair
    const int repair = isReskin() ? getTrainRepairStatus() : kTrainRepairUnset;
    // Without the reskin the repair counts as unset, so trains run there whatever status is saved.
    const bool runs = repair == kTrainRepairUnset || repair == kTrainRepairDone;
    if (runs && !isVisiting() && isOrdersGenerated() && isStayOver()) loadUITrain();
    else if (runs && !view_->isAtStation() && train_->getTrainArrivedAt() <= now() && !isStayOver()) view_->signalTrainArrival(0);
    else view_->scheduleMoveEvent();
}

// One that was coming in when the game was left, and whose time is over before anybody saw it, stays as if it were due now.
void PLTrainOrdersManager::trainArrived() {
    // The new arrival is not recorded here. As wasSeen() is false the points are still missing, so
    // the next call sets them and records the train with both changes.
    if (train_ && isStayOver() && !wasSeen()) train_->setTrainArrivedAt(now());
    setTrainPointsIfMissing();
}

void PLTrainOrdersManager::setTrainPointsIfMissing() {
    // Points are set once per train; later calls change nothing and record nothing.
    if (!train_ || train_->isTrainPointsSet()) return;
    train_->setTrainOrderRewardTrainPoints(getTrainBasePoints());
    record(train_);
}

bool PLTrainOrdersManager::isDisplayRequiredOnNeighbour(bool force) {
    if (!train_) return false;
    // At home force stands in for missing orders. On a visit it has no effect: the train must be
    // at the station and at least one order must ask for help.
    if (!isVisiting()) return orders_ || force;
    return !isStayOver() && getCurrentlyRequestedOrderCount() > 0 && train_->getTrainArrivedAt() <= now();
}

// Taps

bool PLTrainOrdersManager::handleSpecialObjsSingleTouchEvent(GridPoint cell, Point touch) {
    const bool isBefore = view_ && view_->isMyTouch(touch);            // it hides a part of the station and its board
    PLTrainStation* station = isBefore ? nullptr : PLTrainStation::onMap();
    return (station && station->handleSingleTouchEvent(cell, touch)) || (view_ && view_->handleSingleTouchEvent(cell, touch));
}

void PLTrainOrdersManager::showTrainOrders(GridPoint cell) {
    if (isBotFarm()) return;
    if (!isVisiting() && game()->getUser()->getLevel() < getTrainUnlockLevel())
        return farm()->addUrgentBubbleLabel(
            text("FEATURE_UNLOCK_AT_LEVEL") + std::to_string(getTrainUnlockLevel()), Settings::getPositionAt(cell));
    // showRepair acts on the tap itself, so it has to stay the last condition. Past this line
    // train_ exists.
    if (!isDisplayRequiredOnNeighbour(true) || (!isVisiting() && isReskin() && showRepair())) return;
    PLPopUpManager* popUps = game()->getPopUpManager();
    if (!popUps->canAdd()) return;
    if (train_->getTrainArrivedAt() > now()) {
        PLTrainNextOrdersPopUp* popUp = !isVisiting() && !nextOpen_ ? PLTrainNextOrdersPopUp::getInstance() : nullptr;
        if (popUp) popUps->addAndShowPopUp(popUp);
        return;
    }
    PLTrainOrdersPopUp* popUp = ordersOpen_ ? nullptr : PLTrainOrdersPopUp::getInstance();
    if (!popUp) return;
    popUps->addAndShowPopUp(popUp);
    popUp->populateOrdersView();
    if (!tutorial()->isDone(kStepTrainOrders)) tutorial()->playTutorial(kStepTrainOrders);
}

// The station's repair

bool PLTrainOrdersManager::isRuinIntroduced() {
    return isReskin() && !isVisiting() && getTrainRepairStatus() == kTrainRepairBroken && playerLevel() >= getTrainUnlockLevel() &&
           !(tutorial()->isDone(kStepStationGuide) && tutorial()->isDone(kStepStationRepair));
}

// Answers a tap while the station is no use yet.
bool PLTrainOrdersManager::showRepair() {
    if (isRuinIntroduced()) {
        const bool arrives = !tutorial()->isDone(kStepStationGuide);
        // The first tap finishes the guide and ends there. The second finishes the repair step and
        // goes on to open the repair popup.
        tutorial()->setDone(arrives ? kStepStationGuide : kStepStationRepair);
        if (arrives) return true;
    }
    PLTrainStation* station = PLTrainStation::onMap();
    switch (getTrainRepairStatus()) {
    case kTrainRepairBroken:
        if (view_ && !nextOpen_ && game()->getPopUpManager()->canAdd()) view_->openTrainRepairPopUp();
        return true;
    case kTrainRepairRunning:
        if (station)
            farm()->createTimerWindow(
                farm()->getMainLayer(), station->getPosition(), station->getPosition() + BESIDE_STATION, kObjectTrain);
        return true;
    case kTrainRepairOver:
        // While dust_ is set the effect is already playing, and further taps are swallowed so that
        // it does not start twice.
        if (!station || dust_) return true;
        dust_ = PLPreConstruction::getTrainRepairPreConstructionInstance();
        // Without an effect the repair is completed at once, by the same method the effect would
        // call at its end.
        if (!dust_) return completedAnimationCallBack(), true;
        station->addChild(dust_, 1, DUST);
        dust_->setDelegate(this);
        dust_->playDustEffect();
        farm()->checkToAddDailyLoginRaccon();
        return true;
    default:
        return false;
    }
}

void PLTrainOrdersManager::setTrainRepairStatus(kGTrainRepairModeType status, bool setStart, std::int64_t start) {
    // A repair can begin before the first train, so the model is created just to carry the status.
    // isTrainObjectExist is true from then on, though there may be no orders.
    if (!train_) train_ = makeRef<PLTrainModel>();
    train_->setTrainRepairStatus(status);
    if (setStart) train_->setTrainRepairStartTime(start);
    record(train_);
}

void PLTrainOrdersManager::updateTrainStationState() {
    PLTrainStation* station = PLTrainStation::onMap();
    if (station && train_ && isReskin()) station->updateStationState(getTrainRepairStatus());
}

void PLTrainOrdersManager::completedAnimationCallBack() {
    // dust_ is cleared first so that a later effect can start, while the local reference keeps the
    // object alive until its delegate is reset. It is null when showRepair found no effect.
    if (const Ref<PLPreConstruction> dust = std::exchange(dust_, nullptr)) dust->setDelegate(nullptr);
    setTrainRepairStatus(kTrainRepairDone, false, 0);
    updateTrainStationState();
    if (PLUITrain* train = makeView(false, false)) train->callTrainAfterRepair();
}

std::int64_t PLTrainOrdersManager::getTrainRepairTime() const { return constant("train_repair_time", 0); }
int PLTrainOrdersManager::getTrainRepairSpeedUpCost() const { return static_cast<int>(constant("repair_short_cut_cost", 0)); }
int PLTrainOrdersManager::getTrainRepairCurrencyType() const { return static_cast<int>(constant("repair_cost_currency_type", 0)); }

std::int64_t PLTrainOrdersManager::getTrainRepairRemainingTime() const {
    // Started at 1000 with a repair time of 600, a clock at 1300 leaves 300, and one at 2000
    // leaves 0 instead of -400.
    return train_ ? std::max<std::int64_t>(0, train_->getTrainRepairStartTime() + getTrainRepairTime() - now()) : 0;
}

int PLTrainOrdersManager::getTrainRepairTimeBasedSpeedUpCost() const {
    // A repair time of 0 is passed as 1, so the total is never zero.
    return PLUtil::getSpeedUpCost(
        getTrainRepairSpeedUpCost(), getTrainRepairRemainingTime(), std::max<std::int64_t>(1, getTrainRepairTime()));
}

int PLTrainOrdersManager::getTrainRepairCost() const {
    const int currency = getTrainRepairCurrencyType();
    // Any currency other than gems and coins makes the repair cost 0.
    return currency == kPremiumGems    ? static_cast<int>(constant("repair_cost_gems", 0))
           : currency == kPremiumCoins ? static_cast<int>(constant("repair_cost_coins", 0))
                                       : 0;
}

WTMap* PLTrainOrdersManager::getRepairTimerMap() {
    const Ref<WTMap> timer = makeRef<WTMap>();
    timer->setString("imageName", "station_repaired.png");
    timer->setLong("Start_Time", train_ ? train_->getTrainRepairStartTime() : 0);
    timer->setLong("Total_Time_required", getTrainRepairTime());
    timer->setString("Status_Text", text("FINISH_NOW_LABEL"));
    timer->setString("Window_Title", text("TRAIN_STATION_TEXT"));
    timer->setInt("SpeedUp_Cost", getTrainRepairSpeedUpCost());
    timer->setInt("SpeedUp_Currency_Type", kPremiumGems);
    // The member keeps the map alive for the caller, who gets a borrowed pointer; the next call
    // replaces it.
    repairTimer_ = makeRef<WTMap>();
    repairTimer_->set("Timer", timer);
    return repairTimer_;
}

// The layer pays, then or when what was missing has been bought.
bool PLTrainOrdersManager::performTrainRepairTask(bool speedUp, PLLayer* layer) {
    if (!train_) return false;
    // The repair ran out by itself in the meantime: success, with no price and no callback to the
    // layer.
    if (speedUp && getTrainRepairRemainingTime() <= 0) return true;
    const int cost = speedUp ? getTrainRepairTimeBasedSpeedUpCost() : getTrainRepairCost(),
              currency = speedUp ? kPremiumGems : getTrainRepairCurrencyType();
    if (!PLResourceChecker(layer).canPurchaseItemWithPrice(cost, currency, true, currency == kPremiumCoins)) return false;
    layer->resourceNeededCallback(true, cost);
    return true;
}

void PLTrainOrdersManager::scheduleTrainRepairing() { if (view_) view_->scheduleMoveEvent(); }
void PLTrainOrdersManager::repairTrain() { if (view_) view_->trainRepaired(0); }

// Its introduction

void PLTrainOrdersManager::playTutorial() {
    // It was over before there were trains.
    if (tutorial()->isDone(kStepTrainIntro)) return isOrdersGenerated() ? void() : loadUITrain();
    // Popups that may be removed are closed so that they do not cover the introduction.
    for (const int tag : {kPopUpNotEnoughCurrency, kPopUpResourceNeeded, kPopUpOrders})
        if (auto* popUp = hud()->getChildByTag<PLBasePopUp>(tag); popUp && popUp->canBeRemoved())
            game()->getPopUpManager()->closePopUp(popUp);
    // If there is no map yet the step stays open, and the introduction is tried again with the
    // next loadUITrain.
    PLUITrain* train = makeView(true, true);
    if (!train) return;
    tutorial()->setDone(kStepTrainIntro);
    movingInTutorial_ = true;
    if (!isReskin()) return train->applyTutorialStartSettings();
    train->setPositionOfTrain(false, false);          // none stops at the ruin
    train->applyRepairTutorialStartSettings();
}

bool PLTrainOrdersManager::isFirstTrainExpected() const { return view_ && view_->isExpected(); }

bool PLTrainOrdersManager::isTrainMovingDuringTutorial() {
    // Nothing lowers this flag when the train stops; the first question asked while it stands
    // does.
    if (!moving_) movingInTutorial_ = false;
    return movingInTutorial_;
}

bool PLTrainOrdersManager::showLevelUpIfRequired() {
    // While the farm is busy nothing is changed, so the same levels are still due at the next
    // call.
    if (!PLPromptManager::isFarmFree()) return false;
    PLLevelController* levels = PLLevelController::sharedPLLevelController(true);
    const int before = levels->getCelebratedLevel(), level = levels->getLevelToCelebrate();
    game()->setUserGainXpsOnNeighbour(0);
    // Raised before the popup opens and never lowered. With 11 celebrated and 13 reached, the
    // popup gets 13 and 11, and the next call finds 13 against 13 and returns false.
    levels->setCelebratedLevel(std::max(before, level));
    if (before >= level) return false;
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Level up Screen");
    game()->getPopUpManager()->open(PLLevelUpPopUp::getInstance(level, before), kPopUpLevelUp);
    return true;
}
