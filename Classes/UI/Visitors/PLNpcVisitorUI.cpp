/*
 * Leads one visitor through his stay on the map. The clock decides whether he is put straight at
 * his place or starts at the first point of the coming path; once he has arrived he is given a
 * wish and begins to stroll from place to place. A tap opens a film offer or his trade window,
 * whose answers end in goVisitorGo. When the manager has carried out the trade, leaving_ is set,
 * and from then on taps, strolls and late answers have no effect.
 */
#include "PLNpcVisitorUI.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSponsorPayOffersManager.h"
#include "PLUtil.h"
#include "PLVGNpcVisitor.h"
#include "PLVGPathPoints.h"
#include "PLVideoOfferingCharacterLayer.h"
#include "PLVisitorLayer.h"
#include "PLWalkAnimationUI.h"
#include "VGGameConfig.h"
#include "engine/Action.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float FORWARD = 1, MIRRORED = -1;
constexpr int BACK_ROW = 17, STEP_ASIDE = 1;          // a column of cells; the tag of an action
constexpr float BESIDE_PLACE = -32;                   // half as far as the front row's places lie apart

}

PLNpcVisitorUI::PLNpcVisitorUI(PLNpcVisitorModel* model) : PLWalkCharacterUI(model) {}
PLNpcVisitorUI::~PLNpcVisitorUI() = default;

void PLNpcVisitorUI::scheduleNPCArrival() {
    const std::int64_t left = getVisitor()->getArrivalTime() - now();
    // Set before anything is displayed, because displayNPCVisitor reads it both when called
    // directly and when the timer fires. With exactly 0 seconds left he still walks in; only a
    // time already past puts him at his place.
    arrival_ = left < 0 ? kVisitorIsThere : kVisitorWalksIn;
    // An earlier timer goes first, so that a second call, as from renewAfterPause, leaves a single
    // arrival pending.
    unScheduleNPCArrival();
    if (left < 0) displayNPCVisitor(0);
    else timers()->scheduleOnce(BIND(this, displayNPCVisitor), static_cast<float>(left));
}

void PLNpcVisitorUI::unScheduleNPCArrival() { timers()->unschedule(this, "displayNPCVisitor"); }

// Who was on the road when the game was left has long come. One whom the player sees coming never takes twice his time.
void PLNpcVisitorUI::renewAfterPause() {
    // Scheduling again works out the time left from the stored arrival time, not from what the
    // timer had counted.
    if (timers()->isScheduled(this, "displayNPCVisitor")) return scheduleNPCArrival();
    const bool isComing = getParent() && !strolls_;
    // With an arrival at 1000 and a walk of 20 seconds, he is left to walk until 1040 and put at
    // his place after that. strolls_ is still false at this point, since only the first arrival
    // sets it.
    if (!isComing || !isPast(getVisitor()->getArrivalTime() + 2 * static_cast<std::int64_t>(goingTotalTime()))) return;
    stopAllActions();
    standAtPlace();
}

// On the way

void PLNpcVisitorUI::walk(const char* sequence, float direction) {
    if (!figure_) return;
    figure_->setScaleX(direction);
    figure_->changeState(sequence);
}

// Two of the places beside the road lie exactly behind two others on the screen. So the figure of who stands in the back row
// is drawn beside his place, where it looks out between those before him.
void PLNpcVisitorUI::stepAside(bool aside, float seconds) {
    if (!figure_) return;
    // A sidestep still running would go on pulling the figure towards its old target.
    figure_->stopActionByTag(STEP_ASIDE);
    const Point place{aside ? BESIDE_PLACE : 0, 0};
    if (seconds <= 0) return figure_->setPosition(place);       // an action's first step comes with the next frame
    Action* step = Act::moveTo(seconds, place);
    step->setTag(STEP_ASIDE);
    figure_->runAction(step);
}

// Ends as a walk does, in reachedAtdestination, so a visitor who was put here also gets his wish
// and begins to stroll. The location must be set in the model beforehand.
void PLNpcVisitorUI::standAtPlace() {
    const GridPoint cell = getVisitor()->getLocation();
    setPosition(placeAt(cell));
    stepAside(cell.x == BACK_ROW, 0);
    reachedAtdestination();
}

void PLNpcVisitorUI::displayNPCVisitor(float) {
    const std::string folder = PLUtil::getResourceFolderPath(getVisitor()->getStoreKey(), 2);
    const bool walksIn = arrival_ == kVisitorWalksIn;
    const auto* entrance = comingPath_->getValueAtIndex<PLVGPathPoints>(0);
    const GridPoint cell = walksIn ? GridPoint{entrance->getX(), entrance->getY()} : getVisitor()->getLocation();
    // The figure may be null; walk and stepAside then do nothing, while the visitor himself still
    // gets his place on the map.
    figure_ = PLWalkAnimationUI::getInstance(folder + "1.ccbi", folder);
    if (figure_) addChild(figure_);
    putOnMap(placeAt(cell), cell);
    if (!walksIn) return standAtPlace();
    walk("WalkBack", FORWARD);
    moveOnComingPath();
}

// Both paths turn at their second point.
void PLNpcVisitorUI::comingPathCallback() {
    if (figure_ && getPathIndex() == 2) figure_->setScaleX(MIRRORED);
}

void PLNpcVisitorUI::moveToDestination() {
    const GridPoint cell = getVisitor()->getLocation();
    // The sidestep takes as long as the walk itself, so figure and visitor arrive together. For a
    // place outside the back row the same call brings the figure back to the middle.
    stepAside(cell.x == BACK_ROW, calculateRequiredTime(placeAt(cell)));
    moveToPlaceIn(cell);
}

void PLNpcVisitorUI::reachedAtdestination() {
    if (leaving_) return;
    // The manager may find nothing suitable and leave the wish empty; the next arrival at a place
    // then tries again.
    if (getVisitor()->getItemId().empty()) game()->getNPCVisitorManager()->updateVisitorWithRequestedItem(getVisitor());
    walk("Idle", FORWARD);
    setNpcVisitorState(kVisitorStanding);
    // Later arrivals stop here, so the stroll is scheduled once and not again after each walk.
    if (std::exchange(strolls_, true)) return;
    const auto* kind = VGObject::get<PLVGNpcVisitor>(getVisitor()->getStoreKey());
    // The interval is cut to whole seconds and is at least 1: 4.7 gives 4, 0.5 gives 1, and an
    // unknown kind also gives 1.
    schedule(BIND(this, moveToAvailablePosition), static_cast<float>(std::max(1, static_cast<int>(kind ? kind->getIdleInterval() : 1))));
}

void PLNpcVisitorUI::moveToAvailablePosition() {
    if (getNpcVisitorState() != kVisitorStanding || leaving_) return;
    const GridPoint from = getVisitor()->getLocation(), to = game()->getNPCVisitorManager()->getAvailaleNPCPosition();
    if (to.x < 0) return;                             // the others stand everywhere else
    // The column decides first, and the row counts only when the columns are equal. From (17, 5)
    // to (16, 9) he therefore walks back mirrored, although the row grows.
    if (to.x < from.x) walk("WalkBack", MIRRORED);
    else if (to.x > from.x) walk("WalkFront", FORWARD);
    else if (to.y > from.y) walk("WalkFront", MIRRORED);
    else walk("WalkBack", FORWARD);
    // Must come before the call below, which takes its target from the model's location.
    getVisitor()->setLocation(to);
    moveToDestination();
}

void PLNpcVisitorUI::characterGoing() {
    walk("WalkFront", FORWARD);
    // Undoes the back row's sidestep within a second; for a figure already in the middle it
    // changes nothing.
    stepAside(false, 1);
    PLWalkCharacterUI::characterGoing();
}

void PLNpcVisitorUI::leavingFarmCallback() {
    // The manager drops its reference in forgetView, which could be the last one; this one keeps
    // the view alive until the method returns.
    const Ref<PLNpcVisitorUI> alive(this);
    PLWalkCharacterUI::leavingFarmCallback();
    game()->getNPCVisitorManager()->forgetView(this);
}

// Trade

void PLNpcVisitorUI::log(const char* event) const {
    const PLNpcVisitorModel* visitor = getVisitor();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logNpcEvents(
        event, visitor->getStoreKey(), visitor->getItemId(), visitor->getQuantity(), visitor->getcoinRewarded(), kPremiumCoins);
}

void PLNpcVisitorUI::handleTouch() {
    if (getNpcVisitorState() == kVisitorWalking || leaving_) return;
    tapSound();
    PLPopUpManager* popUps = game()->getPopUpManager();
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    const bool hasFilms = config->isSponsorPayIntegrated() && config->isSponsorPayVideoEnabled();
    // The film offer comes before the trade window, so one tap opens at most one of them. A
    // visitor without a wish opens no trade window, yet the social and shop panels are closed all
    // the same.
    if (popUps->canAdd() && hasFilms && game()->getSponsorPayManager()->shouldShowRewardedVideoOffer(kSponsorPayVisitor)) {
        PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("SPVIDEOOFFEREDNPC");
        const std::string folder = PLUtil::getResourceFolderPath(getVisitor()->getStoreKey(), 2);
        popUps->open(PLVideoOfferingCharacterLayer::getInstance(kSponsorPayVisitor, folder, folder + "1.ccbi"), kPopUpNoTag);
    } else if (popUps->canAdd() && !getVisitor()->getItemId().empty()) {
        showAnew();
    }
    hud()->closeSocialUiIfOpen();
    hud()->closeShopIfOpen(false);
}

void PLNpcVisitorUI::showAnew() {
    if (leaving_) return;
    const std::string folder = PLUtil::getResourceFolderPath(getVisitor()->getStoreKey(), 2);
    log("NPCUIOPEN");
    game()->getPopUpManager()->open(PLVisitorLayer::getInstance(this, folder, folder + "1.ccbi"), kPopUpNoTag);
}

bool PLNpcVisitorUI::keepsItsWord() const { return !leaving_ && PLNpcVisitorManager::getShownCoins(getVisitor()) == agreedCoins_; }

bool PLNpcVisitorUI::tradeAccept() {
    if (leaving_) return true;
    // Noted before the goods are checked, because resourceNeededCallback may answer later and
    // keepsItsWord compares against this amount.
    agreedCoins_ = PLNpcVisitorManager::getShownCoins(getVisitor());
    farm()->setWindowShown(true);                     // what is missing is offered
    if (!PLResourceChecker(this).checkResourcesAvailablity(
            getVisitor()->getItemId(), getVisitor()->getQuantity(), PLResourceChecker::DEFAULT_MESSAGE))
        return false;
    goVisitorGo(kVisitorSold);
    return true;
}

void PLNpcVisitorUI::tradeDecline() {
    if (leaving_) return;
    log("NPCDECLINE");
    goVisitorGo(kVisitorRefused);
}

void PLNpcVisitorUI::resourceNeededCallback(bool confirmed, int) {
    if (!confirmed || leaving_) return;
    // If he agreed to 120 coins and now shows 100, the player sees the new terms instead of
    // selling at a price he did not accept.
    if (keepsItsWord()) goVisitorGo(kVisitorSold);
    else showAnew();
}

// The end of joy or sorrow sends him on his way; who comes next is settled at once.
void PLNpcVisitorUI::goVisitorGo(pl_kNPCVisitorsOrderTradeType trade) {
    // The trade comes before leaving_ is set: if it fails he stays, and showAnew would return at
    // once were the flag already true. The sale is logged only after it has succeeded.
    if (!game()->getNPCVisitorManager()->doTradeWithNPCVisitor(getVisitor(), trade, goingTotalTime())) return showAnew();
    if (trade == kVisitorSold) log("NPCFULFILL");
    leaving_ = true;
    unschedule("moveToAvailablePosition");
    stopAllActions();
    walk(trade == kVisitorRefused ? "Sad" : "Happy", FORWARD);
}
