/*
 * Moves the peddler between the town and his place on the farm and runs his timers.
 * schedulePeddlerArrival leads to displayPeddler and on to reachedAtdestination, where a usual
 * offer starts the stay timer; its end or a trade leads to characterGoing, and leavingFarmCallback
 * waits for the next round. The record decides whether he walks or runs, so it matters whether it
 * is rewritten before or after he sets off.
 */
#include "PLPeddlerUI.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerPopUp.h"
#include "PLPopUpManager.h"
#include "PLWalkAnimationUI.h"
#include "engine/Scheduler.h"

#include <utility>

namespace {

constexpr double WALKING = 300, RUNNING = 800;
constexpr GridPoint TOWN{33, PLWalkCharacterUI::ROAD_END};
constexpr float REST_OF_A_RUNNER = 5;

}

PLPeddlerUI::PLPeddlerUI(PLPeddlerModel* model) : PLWalkCharacterUI(model) {
    createPaths();
    setVisible(false);                                // until he comes
}
PLPeddlerUI::~PLPeddlerUI() = default;
void PLPeddlerUI::createPaths() { setPaths(pathOf({PLPeddlerModel::PLACE, TOWN}), pathOf({TOWN, PLPeddlerModel::PLACE}), WALKING); }

// Timers. The map's own would wait until he is on it.

void PLPeddlerUI::schedulePeddlerArrival() {
    const std::int64_t left = offer()->getArrivalTime() - now();
    if (left >= 0 && offer()->getIsSpecialOrder()) setWalkingSpeed(RUNNING);
    const float start = static_cast<float>(left) - goingTotalTime();
    arrival_ = start >= 0 ? kVisitorWalksIn : kVisitorIsThere;
    if (start >= 0) timers()->scheduleOnce(BIND(this, displayPeddler), start);
    else displayPeddler(0);
}

void PLPeddlerUI::unSchedulePeddlerArrival() { timers()->unschedule(this, "displayPeddler"); }

// The three timers are known by the names of their methods, so a renamed method must be renamed
// here and in isAway too.
void PLPeddlerUI::unschedualAllSelectors() {
    unSchedulePeddlerArrival();
    for (const char* timer : {"peddlerTimeEnd", "characterComing"}) timers()->unschedule(this, timer);
}

bool PLPeddlerUI::isAway() const { return timers()->isScheduled(this, "displayPeddler") || timers()->isScheduled(this, "characterComing"); }

// Who was served after a special order stays on with a usual offer, and no timer yet.
void PLPeddlerUI::renewStay() {
    if (figure_ && !isOnHisWay() && !offer()->getIsSpecialOrder()) startStay();
}

void PLPeddlerUI::startStay() {
    // Arrived at 1000 with a stay of 300 and a clock at 1100, he has 200 seconds left; at 1400 the
    // result is -100 and his time ends at once.
    const std::int64_t left = offer()->getArrivalTime() + PLPeddlerManager::getConstant("peddler_stay_time", USUAL_STAY) - now();
    if (left < 0) peddlerTimeEnd(0);
    else timers()->scheduleOnce(BIND(this, peddlerTimeEnd), static_cast<float>(left));
}

void PLPeddlerUI::peddlerTimeEnd(float) {
    timers()->unschedule(this, "peddlerTimeEnd");
    // With the popup open this only notes that the time is up; doTradeWithPeddler sends him off
    // when the popup ends.
    stayEnded_ = popUpOpen_;                          // the player may finish his choice
    if (popUpOpen_) return;
    setWalkingSpeed(WALKING);
    characterGoing();
    updatePeddler(true, "", false);
}

// On the way

void PLPeddlerUI::displayPeddler(float) {
    const GridPoint cell = arrival_ == kVisitorWalksIn ? TOWN : PLPeddlerModel::PLACE;
    putOnMap(placeAt(cell), cell);
    setVisible(true);
    startCCBAnimation(arrival_);
}

void PLPeddlerUI::startCCBAnimation(pl_kNPCVisitorPosition position) {
    figure_ = PLWalkAnimationUI::getInstance("Peddler.ccbi", "");
    if (figure_) addChild(figure_);
    if (position == kVisitorWalksIn) return characterComing(0);
    startPathAt(0);
    reachedAtdestination();
}

void PLPeddlerUI::face(float direction) { if (figure_) figure_->setScaleX(direction); }

void PLPeddlerUI::play(const char* walking, const char* running) {
    const bool runs = offer()->getIsSpecialOrder();
    setWalkingSpeed(runs ? RUNNING : WALKING);
    if (!figure_) return;
    figure_->enableRandomIdleAnimPlay(false);         // or idle play would follow the first step
    figure_->changeState(runs ? running : walking);
}

void PLPeddlerUI::characterComing(float) {
    setVisible(true);
    face(1);
    play("WalkBack", "RunBack");
    moveOnComingPath();
}

void PLPeddlerUI::reachedAtdestination() {
    if (leaving_) return;
    going_ = popUpOpen_ = stayEnded_ = false;
    // The arrival time is kept, as he is already here; only the offer is new.
    if (!offer()->isOfferValid()) game()->getPeddlerManager()->updatePeddlerWithItemId(false, "", false);
    setNpcVisitorState(kVisitorStanding);
    face(1);
    if (figure_) {
        figure_->changeState("Idle1");
        figure_->addIdleAnimation("Idle1", 80);
        figure_->addIdleAnimation("Idle2", 10);
        figure_->addIdleAnimation("Idle3", 10);
        figure_->enableRandomIdleAnimPlay(true);
    }
    if (!offer()->getIsSpecialOrder()) startStay();
    else if (figure_) figure_->showBubbleNode(offer()->getItemId());
}

void PLPeddlerUI::characterGoing() {
    timers()->unschedule(this, "peddlerTimeEnd");
    face(-1);
    play("WalkFront", "RunFront");
    if (figure_) figure_->hideBubbleNode();
    startPathAt(1);                                   // he stands on the first point
    moveOnGoingPath();
}

// He stays out of sight until his next offer.
void PLPeddlerUI::leavingFarmCallback() {
    leaving_ = false;
    setVisible(false);
    // A runner is back after 5 seconds; a usual visitor sets off at the arrival time itself,
    // without taking off the walk as schedulePeddlerArrival does.
    const float wait = offer()->getIsSpecialOrder() ? REST_OF_A_RUNNER : static_cast<float>(offer()->getArrivalTime() - now());
    if (wait < 0) characterComing(0);
    else timers()->scheduleOnce(BIND(this, characterComing), wait);
}

// Trade

void PLPeddlerUI::handleTouch() {
    if (getNpcVisitorState() == kVisitorWalking || leaving_) return;
    tapSound();
    PLPopUpManager* popUps = game()->getPopUpManager();
    if (popUps->canAdd()) {
        // The popup reads the record while it is built, so an offer has to be there first.
        if (!offer()->isOfferValid()) game()->getPeddlerManager()->updatePeddlerWithItemId(false, "", false);
        popUpOpen_ = popUps->open(PLPeddlerPopUp::getInstance(), kPopUpNoTag);
    }
    hud()->closeSocialUiIfOpen();
    hud()->closeShopIfOpen(false);
}

void PLPeddlerUI::doTradeWithPeddler(pl_kPeddlerOrderTradeType trade, const std::string& item) {
    popUpOpen_ = false;
    const bool ended = std::exchange(stayEnded_, false);
    // A plain close matters only if the stay ran out while the popup was open; otherwise his timer
    // goes on and he stays.
    if (trade == kPeddlerPopUpClosed && !ended) return;
    if (figure_) figure_->hideBubbleNode();
    if (offer()->getIsSpecialOrder() && (trade == kPeddlerBought || trade == kPeddlerNoNeed)) {
        offer()->setArrivalTime(now());               // he stays, and shows what else he has
        // updateArrival is false to keep the time just set, so renewStay counts his new stay from
        // it.
        return updatePeddler(false, item, false);
    }
    timers()->unschedule(this, "peddlerTimeEnd");
    // Set before the popup closes, so its removePopUp does not report a second end.
    going_ = true;
    goPeddlerGo(trade);
    // While Happy or Sad plays he has not set off yet, so the record is rewritten first and play
    // then finds the new offer: after a special order he leaves at a run.
    updatePeddler(true, item, trade == kPeddlerSpecialOrder);
}

void PLPeddlerUI::updatePeddler(bool updateArrival, const std::string& item, bool special) {
    setWalkingSpeed(special ? RUNNING : WALKING);
    game()->getPeddlerManager()->updatePeddlerWithItemId(updateArrival, item, special);
}

// The end of joy or sorrow sends him on his way.
void PLPeddlerUI::goPeddlerGo(pl_kPeddlerOrderTradeType trade) {
    leaving_ = true;
    stopAllActions();
    // A plain close has no gesture, and without a figure none could be played, so he sets off
    // directly.
    if (trade == kPeddlerPopUpClosed || trade > kPeddlerSpecialOrder || !figure_) return characterGoing();
    figure_->changeState(trade == kPeddlerNoNeed ? "Sad" : "Happy");
}

void PLPeddlerUI::resourceNeededCallback(bool confirmed, int) {
    if (confirmed) goPeddlerGo(kPeddlerBought);
}
