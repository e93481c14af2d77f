/*
 * Drives the train through its cycle. A timer starts a drive, moveTrain runs it, and
 * moveTrainCallback reads from arriving_ which drive has ended and goes on to arrived or to what
 * follows a departure; arrived sets the timer for the departure. Times and orders are asked of
 * PLTrainOrdersManager at each step, while the train itself keeps its flags, its stand and the
 * carrier with engine and cars. Taps are answered only while atStation_ is set; signalTrainArrival
 * and departTrain clear it. With tutorial_ set, a departure pays nothing and the next train is
 * called as soon as it ends.
 */
#include "PLUITrain.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLPlayerLog.h"
#include "PLPopUpManager.h"
#include "PLTrainCar.h"
#include "PLTrainEngine.h"
#include "PLTrainModel.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLTrainRepairPopUp.h"
#include "PLTrainStation.h"
#include "PLTutorialManager.h"
#include "Settings.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Action.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

// Cars carry the tags 1, 2, 3 and so on in the same carrier, so their numbers have to stay below
// this one.
constexpr int ENGINE = 100;                           // its tag, and what it is drawn above
// At the exit its last car is out of sight too.
constexpr GridPoint WAITING{-20, -3}, EXIT{66, -3}, STATION{20, -3}, FIRST_STATION{11, -3}, TUTORIAL_STATION{14, -3}, TUTORIAL_EXIT{32, -3},
    BESIDE_GUIDE{14, -3}, HOME{0, 0}, WAY_OUT{25, 0};
constexpr float BRAKES = 2.5f, CAMERA = 0.7f;         // seconds before the stop; the camera's part of the train's time

// On the player's own reskinned farm the train stops at cell 11 until kStepStationSeen is done;
// afterwards, or on a neighbour's farm, at cell 20.
GridPoint nextStand() { return isReskin() && !isVisiting() && !tutorial()->isDone(kStepStationSeen) ? FIRST_STATION : STATION; }
void lookForRaccoon() { if (isReskin()) farm()->checkToAddDailyLoginRaccon(); }
void showSign(bool show) { if (PLTrainStation* station = PLTrainStation::onMap()) station->displayNotificationIcon(show); }

}

PLUITrain::PLUITrain(bool atStation, bool tutorialStand) : carrier_(Node::create()), atStation_(atStation) {
    addChild(carrier_);
    // There may be no engine to add. The train is then its cars alone, which is why the other
    // methods test for the engine before they use it.
    if (PLTrainEngine* engine = PLTrainEngine::getInstance()) carrier_->addChild(engine, ENGINE, ENGINE);
    setPositionOfTrain(atStation, tutorialStand);
}

PLUITrain::~PLUITrain() = default;

// Its place and its cars

void PLUITrain::setPositionOfTrain(bool atStation, bool tutorialStand) {
    stand_ = tutorialStand ? TUTORIAL_STATION : nextStand();
    setPosition(Settings::getPositionAt(atStation ? stand_ : WAITING));
    if (atStation) arriving_ = false;
}

void PLUITrain::applyTrainOnStationLoadSettings() {
    // Set before scheduleMoveEvent, which clears it again and puts the train back at WAITING if
    // the recorded arrival still lies ahead.
    atStation_ = true;
    scheduleMoveEvent();
    if (auto* engine = carrier_->getChildByTag<PLTrainEngine>(ENGINE)) engine->applyStopEngineSmokeSettings();
}

void PLUITrain::updateTrainCars(const PLTrainModel* train) {
    const WTMap* cars = train ? train->getTrainCarsMap() : nullptr;
    if (!cars) return;
    // The highest car number in the record. If it is 4, car 5 of the train before is removed
    // below; the engine, with tag 100, is spared by its own test.
    int last = 0;
    for (const auto& [key, entry] : *cars) {
        const auto* car = dynamic_cast<const WTMap*>(entry.get());
        if (key.empty() || !car) continue;
        // Keys count from 0 and tags from 1: key "0" becomes car 1, right behind the engine.
        const int number = std::atoi(key.c_str()) + 1;
        addOrUpdateTrainCar(number, WTMap::getIntValueForKey(car, "carType", 0), WTMap::getIntValueForKey(car, "carColor", 0));
        last = std::max(last, number);
    }
    // The train before may have been longer.
    for (const Ref<Node>& child : carrier_->getChildren())
        if (child->getTag() != ENGINE && child->getTag() > last) child->removeFromParent();
}

// Each car is coupled to the one before it, so they come in their order.
void PLUITrain::addOrUpdateTrainCar(int number, int type, int color) {
    // Each place is reckoned from the part in front. After a car 250 wide, x falls by 185 (65 -
    // 250) and y grows by 129 (164 - 35); after an ANIMALS car of the same width it is 205 and
    // 168.
    constexpr float BEHIND_ENGINE = 25, BELOW_ENGINE = 35, COUPLING = 65, LONGER = 20, RISE = 164, LONG_RISE = 203, LOWER = 3;
    Ref<PLTrainCar> car = carrier_->getChildByTag<PLTrainCar>(number);
    const bool isNew = !car;
    if (isNew) {
        car = PLTrainCar::getInstance();
        if (!car) return;
        // The drawing order falls as the number grows, 99 for car 1 and 98 for car 2, so each car
        // lies under the one in front.
        carrier_->addChild(car, ENGINE - number, number);
    }
    if (number == 1) {
        const auto* engine = carrier_->getChildByTag<PLTrainEngine>(ENGINE);
        car->setPosition(
            engine ? Point{engine->getPositionX() - engine->getEngineImage()->getContentSize().width - BEHIND_ENGINE, -BELOW_ENGINE}
                   : Point{});
    } else if (const auto* before = carrier_->getChildByTag<PLTrainCar>(number - 1)) {
        const bool isLong = before->getCarType() == PLTrainCar::ANIMALS;
        car->setPosition(before->getPosition() + Point{COUPLING - before->getCarImage()->getContentSize().width - (isLong ? LONGER : 0),
                                                     (isLong ? LONG_RISE : RISE) - BELOW_ENGINE});
    }
    if (isNew && type == PLTrainCar::LAST) car->setPositionY(car->getPositionY() - LOWER);
    car->updateCarImage(type, color);
}

// When it moves

void PLUITrain::forgetMoves() {
    // Timers are taken back by the names of their methods. trainRepaired and moveCameraToStation
    // are not listed, so a running repair or a waiting camera move outlasts a change of the
    // train's plans.
    for (const char* timer : {"signalTrainArrival", "signalTrainDeparture", "departTrain"}) unschedule(timer);
}

// Sets the timer for whatever the record says comes next: the arrival if it lies ahead, otherwise
// the departure. Without a record nothing is set.
void PLUITrain::scheduleMoveEvent(bool) {
    const PLTrainModel* train = trainOrders()->getTrainObject();
    if (!train) return;
    if (isReskin()) {
        const int repair = train->getTrainRepairStatus();
        if (repair == kTrainRepairRunning)
            scheduleOnce(BIND(this, trainRepaired), static_cast<float>(trainOrders()->getTrainRepairRemainingTime()));
        // From broken to over no move is planned here, not even once the repair time has run out;
        // callTrainAfterRepair brings the first train.
        if (repair >= kTrainRepairBroken && repair <= kTrainRepairOver) return;
    }
    forgetMoves();
    // The recorded time is when the train stops, not when it sets out: with 100 seconds left the
    // drive begins after 85 and takes the other 15.
    const std::int64_t left = train->getTrainArrivedAt() - now();
    if (left <= 0) return scheduleDeparture();
    if (std::exchange(atStation_, false)) setPositionOfTrain(false, false);    // the one that stood here left while the game was away
    scheduleOnce(BIND(this, signalTrainArrival), static_cast<float>(left) - ARRIVAL);
}

// The stay counts from the recorded arrival, not from this call. A train that arrived at 1000 with
// an interval of 600 has 400 seconds left at 1200.
void PLUITrain::scheduleDeparture() {
    forgetMoves();
    const PLTrainModel* train = trainOrders()->getTrainObject();
    if (train)
        scheduleOnce(BIND(this, signalTrainDeparture),
            static_cast<float>(train->getTrainArrivedAt() + trainOrders()->getTrainOnStationInterval() - now()));
}

void PLUITrain::signalTrainArrival(float) {
    atStation_ = false;
    forgetMoves();
    // Before the drive starts, since the record may now describe another train than the one that
    // left.
    updateTrainCars(trainOrders()->getTrainObject());
    playSound("arrival");
    moveTrain(true);
    lookForRaccoon();
}

void PLUITrain::signalTrainDeparture(float) {
    atStation_ = false;
    forgetMoves();
    // The train of the introduction and a neighbour's train just leave: departTrain skips the
    // rewards by the same test, and no help requests are cancelled.
    if (tutorial_ || isVisiting()) {
        trainOrders()->updateOrdersSetExpired(false);
        return departTrain(0);
    }
    // The next train takes the place of this one's record and orders as soon as it leaves.
    const PLTrainModel* train = trainOrders()->getTrainObject();
    // Session and open requests are read before departTrain, which has the next orders generated;
    // read later, they could belong to the new train.
    const int session = train ? train->getTrainSessionNum() : 0;
    const Ref<WTArray> asked = Ref<WTArray>::adopt(trainOrders()->getHelpRequiredOrdersR());
    trainOrders()->setTrainMoveType(kTrainMoveSentOff);
    departTrain(0);
    trainOrders()->sendCancelAllhelpRequestToServer(true, session, false, false, asked);
}

void PLUITrain::departTrain(float) {
    atStation_ = false;
    forgetMoves();
    playSound("departure");
    moveTrain(false);
    if (!tutorial_ && !isVisiting()) trainOrders()->awardRewardsAndGenerateOrdersOnTrainDeparture();
    showSign(true);
}

void PLUITrain::moveTrain(bool arriving) {
    // Ends a drive still under way, so that two never pull at the position and the older one's
    // callback does not come.
    stopAllActions();
    arriving_ = arriving;
    trainOrders()->setTrainMoving(true);
    auto* engine = carrier_->getChildByTag<PLTrainEngine>(ENGINE);
    if (engine) {
        engine->applyMoveEngineSmokeSettings();
        engine->playAnimation(arriving ? "Default Timeline" : "Slow_Start");
        // Braking begins 12.5 seconds into the drive (15 - 2.5).
        if (arriving) engine->scheduleOnce(BIND(engine, playEngineStopAnim), ARRIVAL - BRAKES);
    }
    constexpr float SMOOTH = 0.5f;
    // Chosen for an arrival only. If kStepStationSeen is done while the train stands at cell 11,
    // choosing again on departure would make it jump to cell 20.
    if (arriving) stand_ = nextStand();
    setPosition(Settings::getPositionAt(arriving ? WAITING : stand_));
    // Every departure takes 13.5 seconds. The usual one covers 46 cells (20 to 66), that of the
    // introduction 18 (14 to 32), so the latter looks slower.
    Action* move = arriving ? Act::easeIn(Act::moveTo(ARRIVAL, Settings::getPositionAt(stand_)), SMOOTH)
                            : Act::easeOut(Act::moveTo(DEPARTURE, Settings::getPositionAt(tutorial_ ? TUTORIAL_EXIT : EXIT)), SMOOTH);
    runAction(Act::sequence({move, Act::call(BIND(this, moveTrainCallback))}));
}

void PLUITrain::moveTrainCallback() {
    // After the departure in the introduction the flag stays set, because the next train sets out
    // at once. callNextTrain has cleared tutorial_ by then, so that train's arrival clears the
    // flag.
    if (!tutorial_) trainOrders()->setTrainMoving(false);
    if (arriving_) return arrived();
    if (tutorial_) return callNextTrain();
    if (!isVisiting()) trainOrders()->renewAfterPause();   // the next one's time may have come while the game was away
}

void PLUITrain::arrived() {
    if (!isVisiting()) trainOrders()->trainArrived();
    scheduleDeparture();                              // whatever the clock says: it is here
    playSound("steamEffect");
    atStation_ = true;
    if (auto* engine = carrier_->getChildByTag<PLTrainEngine>(ENGINE)) engine->applyStopEngineSmokeSettings();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logTrainOrdersAddNew("TRAINORDERADDNEW");
    // Taken once: a train brought by callNextTrain gives the controls back, and later arrivals end
    // here.
    if (!std::exchange(afterRepair_, false)) return;
    rest_.end();
    hud()->controlMenuSetEnabled(kControlMenuAll);
}

// The first train of a repaired station, or after the introduction: the player watches it come.
void PLUITrain::callNextTrain() {
    constexpr float BACK_HOME = 1;
    // Left set, it would keep the coming train from paying when it leaves and would call yet
    // another one after it.
    tutorial_ = false;
    afterRepair_ = true;
    farm()->moveLayerToModelPoint(nullptr, HOME, BACK_HOME);
    // The camera is home after 1 second and needs 10.5 more (15 * 0.7) to the station, so it is
    // there after 11.5, ahead of the train at 15. By the time this timer fires, signalTrainArrival
    // below has chosen stand_.
    scheduleOnce(BIND(this, moveCameraToStation), BACK_HOME);
    // Comes before the arrival, which builds its cars from the manager's train.
    trainOrders()->generateNewTrainOrders(0, true, false, false);
    signalTrainArrival(0);
}

void PLUITrain::flushAll() {
    stopAllActions();
    unscheduleAllSelectors();
    // This timer runs on the engine, where the train's own unscheduleAllSelectors does not reach
    // it.
    if (auto* engine = carrier_->getChildByTag<PLTrainEngine>(ENGINE)) engine->unschedule("playEngineStopAnim");
}

// The station's repair

void PLUITrain::openTrainRepairPopUp() {
    PLTrainRepairPopUp* popUp = PLTrainRepairPopUp::getInstance();
    if (!popUp) return;
    game()->getPopUpManager()->addAndShowPopUp(popUp);
    popUp->updateUIStates();
    hud()->controlMenuSetEnabled(kControlMenuAll);
}

// Marks the repair as over but calls no train. Unscheduling covers a call that comes before the
// timer does.
void PLUITrain::trainRepaired(float) {
    unschedule("trainRepaired");
    trainOrders()->setTrainRepairStatus(kTrainRepairOver, false, 0);
    trainOrders()->updateTrainStationState();
    lookForRaccoon();
}

void PLUITrain::callTrainAfterRepair() { callNextTrain(); }

// Its introduction

void PLUITrain::applyRepairTutorialStartSettings() {
    rest_ = PLHudRest::begin(kControlMenuNone);
    hud()->checkAndShowTicketsButton();
    // Raised only around the status change, so that isExpected answers yes during that call. If it
    // stayed set, the next departure would go unpaid.
    tutorial_ = true;
    trainOrders()->setTrainRepairStatus(kTrainRepairBroken, false, 0);
    tutorial_ = false;
    scheduleOnce(BIND(this, startTrainTutorial), 0.1f);
}

void PLUITrain::startTrainTutorial(float) {
    if (Node* raccoon = farm()->getMainLayer()->getChildByTag(kTagMapDailyBonus)) raccoon->setVisible(true);
    tutorial()->playTutorial(kStepStationGuide);
    rest_.end();                                      // the lesson has its own
}

// A train already at its stand drives off to cell 32, and the end of that drive calls the first
// real one.
void PLUITrain::applyTutorialStartSettings() {
    rest_ = PLHudRest::begin(kControlMenuNone);
    hud()->checkAndShowTicketsButton();
    tutorial_ = true;
    // Needed before the next two calls: the camera goes to this cell and the departure starts from
    // it. The train is passed as the delegate whose moveLayerCallback sends the camera on to
    // WAY_OUT.
    stand_ = TUTORIAL_STATION;
    farm()->moveLayerToModelPoint(this, stand_, 0.6f);
    departTrain(0);
}

// The guide beside the first train says what to do with it: he has to be in view too.
void PLUITrain::moveCameraToStation(float) {
    farm()->moveLayerToModelPoint(nullptr, stand_ == FIRST_STATION ? BESIDE_GUIDE : stand_, ARRIVAL * CAMERA);
}
// As a callback it may come when the train is no longer on the map; without a parent the camera is
// left alone.
void PLUITrain::moveCameraFromStation() { if (getParent()) farm()->moveLayerToModelPoint(nullptr, WAY_OUT, DEPARTURE * CAMERA); }

// Friends' help

void PLUITrain::updateUiOnServerUpdates(float) {
    WTMap* helped = trainOrders()->getServerUpdatesAfterHelpDone();
    // While the popup is closed the entries stay with the manager. Once it is open they are shown
    // and emptied, so the next call does not show them again.
    if (helped && trainOrders()->isOrdersPopUpOpened()) {
        PLTrainOrdersPopUp* popUp = trainOrders()->getTrainOrdersPopUpIfAvailable();
        for (const auto& [id, entry] : *helped)
            if (popUp) popUp->showHelpForOrderId(id);
        helped->emptyMap();
    }
    showSign(true);
}

void PLUITrain::playRewardanimationAfterHelpDone(float) {
    constexpr float SIZE = 0.7f;
    WTMap* rewards = trainOrders()->getResponseDataAfterHelpDone();
    PLTrainOrdersPopUp* popUp = trainOrders()->getTrainOrdersPopUpIfAvailable();
    if (!rewards) return showSign(true);
    // Entries are keyed by order id, and one whose order is gone is passed over. Without a popup
    // the stars start from the origin. The map is emptied at the end, so no reward is played
    // twice.
    for (const auto& [id, entry] : *rewards) {
        const auto* before = dynamic_cast<const WTMap*>(entry.get());
        PLTrainOrderModel* order = trainOrders()->getTrainOrderForId(id);
        if (!order || !before) continue;
        const int level = WTMap::getIntValueForKey(before, "user_level", 0), xps = WTMap::getIntValueForKey(before, "user_xps", 0);
        // A level or experience that is absent or 0 leaves out the experience animation; coins and
        // train points still fly.
        if (level > 0 && xps > 0)
            PLLevelController::sharedPLLevelController(true)->playAinmationOnUpdateExperience(
                order->getRewardXps(), popUp ? popUp->getXpPos() : Point{}, level, xps);
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            popUp ? popUp->getCoinPos() : Point{}, order->getRewardCoins(), kBezierCoins, "coin_icon.png", SIZE);
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            popUp ? popUp->getVoucherPos() : Point{}, order->getRewardTrainPoints(), kBezierTrainPoints, "train_icon.png", SIZE);
        if (popUp) popUp->updateCellBgImageForState(order);
    }
    rewards->emptyMap();
    showSign(true);
}

// Taps

bool PLUITrain::isMyTouch(Point touch) const {
    if (!atStation_) return false;
    const auto* engine = carrier_->getChildByTag<PLTrainEngine>(ENGINE);
    return (engine && engine->isMyTouch(touch)) || std::ranges::any_of(carrier_->getChildren(), [touch](const Ref<Node>& part) {
        const auto* car = dynamic_cast<const PLTrainCar*>(part.get());
        return car && car->isMyTouch(touch);
    });
}

bool PLUITrain::handleSingleTouchEvent(GridPoint cell, Point touch) {
    // The track is a slanted band that shifts with the row: at y = -3 it takes x from 5 to 26, at
    // y = -5 from 3 to 24. The result is false even when the orders open, so the caller can't
    // learn from it whether the tap was used.
    const bool onTrack = cell.y >= -5 && cell.y <= -2 && cell.x > cell.y + 7 && cell.x <= cell.y + 29;
    if (!atStation_ || !(onTrack || isMyTouch(touch))) return false;
    PLPlayerLog::tap(cell, "train");
    trainOrders()->showTrainOrders(cell);
    return false;
}

void PLUITrain::playSound(const char* name) {
    SoundManager* sounds = SoundManager::sharedSoundManager();
    // Makes the comparisons below go by the text, not by the pointer. The name must not be null;
    // an unknown one plays nothing.
    const std::string_view sound = name;
    if (sound == "arrival") sounds->playTrainArrivalEffect();
    else if (sound == "departure") sounds->playTrainDepartureEffect();
    else if (sound == "steamEffect") sounds->playTrainSteamEffect();
}

void PLUITrain::resourceNeededCallback(bool bought, int gems) { trainOrders()->resourceNeededCallback(bought, gems); }
