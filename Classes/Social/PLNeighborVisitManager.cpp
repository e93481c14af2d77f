#include "PLNeighborVisitManager.h"

#include "Game.h"
#include "PLAwardManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLExpansionBorderManager.h"
#include "PLFarmManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLMysteryBoxManager.h"
#include "PLNotificationManager.h"
#include "PLOwedHelp.h"
#include "PLShopGameStateManager.h"
#include "PLSocialQuestManager.h"
#include "PLText.h"
#include "PLUIPllowPatch.h"
#include "PLUser.h"
#include "PLWaitLimits.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTDialogView.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int HOME = 1, NEIGHBOUR = 2, LIKE = 6;      // tags of requests
constexpr int NO_SUCH_USER = 1003;
constexpr Color3 BUBBLE{255, 255, 255};

std::string neighbourId() { return isVisiting() && game()->getNeighborUser() ? game()->getNeighborUser()->getUserId() : ""; }

// Over the farm that is liked
void showBubble(const std::string& message, bool replace) {
    const Size window = Director::shared()->getWindowSize();
    const Point middle{std::max(window.width / 2, 480.0f), std::max(window.height / 1.33f, 480.0f)};
    farm()->addBubbleLabel(message, middle, 0, 150, true, BUBBLE, replace);
}

std::string pathOf(const std::string& userId, const char* what) { return "user/" + VGLoadUtil::encodeURLComponent(userId) + what; }

}

PLNeighborVisitManager::PLNeighborVisitManager() = default;

PLNeighborVisitManager::~PLNeighborVisitManager() {
    for (const Ref<VGRequestHandler>& request : {fetch_, like_}) if (request) request->invalidate();
    if (dialog_) dialog_->setDelegate(nullptr);
}

void PLNeighborVisitManager::unschedualAllSelectors() { timers()->unscheduleAll(this); }

// Leaving

bool PLNeighborVisitManager::visitNeighbor(const std::string& userId) {
    const std::string& own = game()->getUser()->getUserId();
    if (isSwitching() || userId.empty() || userId == own || userId == neighbourId()) return false;
    WTLog::log("\n LOG: a visit to %s", userId.c_str());
    target_ = userId;
    farm()->putDownMovingObject();
    farm()->removeAttributeWindow(true);
    if (isAtHome()) {
        PLUIPllowPatch::finishHarvests(false);        // or the save would wait for them
        game()->getSocialQuestManager()->initializeMapBeforeNeighbourVisit();
        game()->getGameStateHandler()->forcePostGameState(nullptr, true);
        game()->getGameStateHandler()->postGameStateToServer();
        game()->headFor(kModeVisiting);
        beginSwitch(kVisitLeaving);
    } else {
        beginSwitch(kVisitMovingOn);
    }
    game()->setUserGainXpsOnNeighbour(0);
    if (game()->getUserLevelBeforeVisitNeighbour() == 0)
        game()->setUserLevelBeforeVisitNeighbour(PLLevelController::sharedPLLevelController(true)->getCelebratedLevel());
    game()->setTreeHelpNotificationFlag(true);
    return true;
}

void PLNeighborVisitManager::loadHome() {
    if (isSwitching() || !isVisiting()) return;
    farm()->putDownMovingObject();
    game()->headFor(kModeReturningHome);
    beginSwitch(kVisitReturning);
}

void PLNeighborVisitManager::beginSwitch(kVisitInternalMode mode) {
    mode_ = mode;
    code_ = failures_ = 0;
    loading_.show(50);
    fetchWaits_ = true;
    limitWait();
    fetchWhenFree();
}

// Who leaves home does so with the answer about a sale that is being ended there. No other one begins meanwhile.
void PLNeighborVisitManager::fetchWhenFree() {
    if (!fetchWaits_ || (mode_ == kVisitLeaving && game()->getShopStateManager()->isEndingSale())) return;
    fetch();
}

void PLNeighborVisitManager::fetch() {
    endFetch();
    fetchWaits_ = false;
    PLOwedHelp::expectFarm();
    game()->getShopStateManager()->expectFarm();
    code_ = 0;
    const std::string& own = game()->getUser()->getUserId();
    const bool home = mode_ == kVisitReturning;
    fetch_ = makeRef<VGRequestHandler>(this,
        home ? pathOf(own, "/gamestate") : pathOf(target_, "/gamestate?seeker_id=") + VGLoadUtil::encodeURLComponent(own),
        home ? HOME : NEIGHBOUR);
    fetch_->start(nullptr);
}

void PLNeighborVisitManager::endFetch() {
    if (const Ref<VGRequestHandler> request = std::exchange(fetch_, nullptr)) request->invalidate();
}

// A request may hang for minutes, and people close the game after half of one. On the way home this time runs on while he reads that
// the network has failed, and after another try: he is there in time, whatever he presses.
void PLNeighborVisitManager::limitWait() {
    constexpr float LONGEST = 20, TO_READ = 5;
    timers()->scheduleOnce(BIND(this, waitNoLonger), LONGEST);
    if (mode_ == kVisitReturning) timers()->scheduleOnce(BIND(this, askNoLonger), LONGEST - TO_READ);
}

// A dialog about a failure would be gone before he has read it: from now on one failure is enough to go home without an answer.
void PLNeighborVisitManager::askNoLonger() { ++failures_; }

void PLNeighborVisitManager::waitNoLonger() {
    WTLog::log("\n LOG: the farm has not come in time");
    if (mode_ != kVisitReturning) return showErrorDialog();       // it may still come
    endFetch();
    answer_ = nullptr;
    updateGameEnvironment();
}

// The answer

void PLNeighborVisitManager::vgRequestSucess(VGRequestHandler* request) {
    const VGResponse* reply = request->getResponse();
    if (request->getTag() == LIKE) {
        const Ref<VGRequestHandler> answered = std::exchange(like_, nullptr);
        if (liked_ == neighbourId()) hud()->setNeighborLiked(true);          // else the player is elsewhere by now
        return;
    }
    answer_ = reply ? reply->getResponseMap() : nullptr;
    timers()->unschedule(this, "waitNoLonger");
    timers()->scheduleOnce(BIND(this, updateGameEnvironment), 0);
}

// Home needs no network: when it fails twice, the own game is what this device has. So it is for a player whom the server
// does not know.
void PLNeighborVisitManager::vgRequestFailed(VGRequestHandler* request, int code) {
    if (request->getTag() == LIKE) {
        const Ref<VGRequestHandler> answered = std::exchange(like_, nullptr);
        if (liked_ == neighbourId()) showBubble(text("NETWORK_CONNECTION_LOST"), true);
        return;
    }
    WTLog::log("\n LOG: the farm did not come, code %d", code);
    code_ = code;
    answer_ = nullptr;
    const bool home = mode_ == kVisitReturning, enough = home && (++failures_ > 1 || code == NO_SUCH_USER);
    if (!home || enough) timers()->unschedule(this, "waitNoLonger");
    if (enough) timers()->scheduleOnce(BIND(this, updateGameEnvironment), 0);
    else timers()->scheduleOnce(BIND(this, showErrorDialog), 0);
}

// The other farm

void PLNeighborVisitManager::updateGameEnvironment() {
    if (!isSwitching()) return;
    unschedualAllSelectors();
    const Ref<VGRequestHandler> answered = std::exchange(fetch_, nullptr);
    closeDialog();
    const bool home = mode_ == kVisitReturning;
    const Ref<WTMap> own = home ? Ref<WTMap>::adopt(game()->getGameStateHandler()->getWholeGameR()) : nullptr;
    if (home && answer_ && PLDeltaManager::newer(own, answer_) == answer_) {
        WTLog::log("\n LOG: the server has a newer game");
        answer_ = nullptr;
        loading_.hide();
        return PLGameRestartManager::getSharedInstance(true)->resetGame();   // it replaces all, not the farm alone
    }
    PLNotificationManager::sharedNotificationManager(true)->reviewMakerNotifications();
    // What lies over the farm goes with it, and then the farm itself
    hud()->removeAllPopups();
    PLExpansionBorderManager::sharedExpansionBorderManager()->removeAllBorders();
    game()->getMysteryBoxManager()->unscheduleAllSchedulers();
    game()->getFarmManager()->removeAllFarmObjects();
    game()->resetGameState();
    const Ref<WTMap> answer = std::exchange(answer_, nullptr);
    unreadable_ = !game()->loadGameStateFromServer(home ? own : answer);
    PLMainController::sharedMainController(true);
    if (unreadable_) return showErrorDialog();
    if (home) {
        hud()->switchToHomeLayout();
        game()->resetNeighborGameState();
        game()->setGameMode(kModeOwnFarm);
        PLWaitLimits::apply();
        PLCentralStorageWrapper::sortGoods();
        game()->getAwardManager()->takeAnswer(answer);
    } else {
        const int following = game()->getIsFollowing();
        hud()->setSelectedFollowButton(following == 1, following != 2);
        hud()->setNeighborLiked(game()->getIsLiked() != 0);
        hud()->switchToNeighborLayout();
        mode_ = kVisitAtNeighbour;
    }
    hud()->updatePlayerHud(0);
    loading_.setProgress(100);
    timers()->scheduleOnce(BIND(this, proceedToLoadUI), 1);
}

void PLNeighborVisitManager::proceedToLoadUI() {
    if (!loading_.getScene()) return;
    loading_.hide();
    farm()->loadObjects();
    if (game()->getGameMode() == kModeOwnFarm) mode_ = kVisitAtHome;
}

// The farm that was shown before is still there.
void PLNeighborVisitManager::goBack() {
    unschedualAllSelectors();
    endFetch();
    answer_ = nullptr;                                // which may have come in this very frame
    fetchWaits_ = false;
    Director::shared()->replaceScene(farm()->getMainScene());
    loading_.hide();
    hud()->closeSocialUiIfOpen();
    target_.clear();
    if (mode_ == kVisitLeaving) {
        game()->setGameMode(kModeOwnFarm);
        game()->setUserLevelBeforeVisitNeighbour(0);  // or a level whose star still flies would be celebrated twice
        game()->startPostMechanism();
        game()->getGameStateHandler()->postGameStateToServer();       // what the post before the visit brought was put aside
    } else {
        game()->setGameMode(kModeVisiting);
    }
    mode_ = mode_ == kVisitLeaving ? kVisitAtHome : kVisitAtNeighbour;
    PLGameRestartManager::getSharedInstance(true)->renewTimers();
}

void PLNeighborVisitManager::showErrorDialog() {
    if (dialog_ && code_ != NO_SUCH_USER) return;     // he reads it already
    closeDialog();
    const Ref<WTDialogView> dialog(WTDialogView::getInstance(false));
    if (!loading_.addDialog(dialog)) return;
    dialog_ = dialog;
    dialog_->setDelegate(this);
    if (code_ == NO_SUCH_USER) {
        const std::string name =
            VGGameConfig::sharedInstance()->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode());
        dialog_->setTitle(text("NETWORK_INFORMATION"), WTLocaleManager::fill(text("NETWORK_MESSAGE_USER_NOT_EXIST"), {name}),
            text("NETWORK_ACTION_OK"), "");
    } else {
        dialog_->setTitle(text("NETWORK_CONNECTION_LOST"), text("NETWORK_MESSAGE_CONNECTION_LOST"),
            text(unreadable_ ? "NETWORK_ACTION_OK" : "NETWORK_ACTION_RETRY"), unreadable_ ? "" : text("NETWORK_ACTION_CANCEL"));
    }
    dialog_->showDialog();
}

void PLNeighborVisitManager::clickButtonAtIndex(int index, WTDialogView* dialog) {
    const Ref<WTDialogView> answered(dialog);
    closeDialog();
    if (std::exchange(unreadable_, false)) {
        loading_.hide();
        PLGameRestartManager::getSharedInstance(true)->resetGame();
    } else if (index != 0 || code_ == NO_SUCH_USER) {
        goBack();
    } else if (!timers()->isScheduled(this, "updateGameEnvironment")) {       // or the farm has just come
        if (mode_ != kVisitReturning) limitWait();
        fetch();
    }
}

void PLNeighborVisitManager::closeDialog() {
    if (const Ref<WTDialogView> dialog = std::exchange(dialog_, nullptr)) dialog->hideDialog();
}

// Likes

void PLNeighborVisitManager::likeNeighborFarm() {
    const PLUser* neighbour = game()->getNeighborUser();
    if (like_ || neighbourId().empty()) return;
    liked_ = neighbourId();
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("user_id", game()->getUser()->getUserId());
    like_ = makeRef<VGRequestHandler>(this, pathOf(liked_, "/like"), LIKE, kWTRequestMethodPost);
    like_->start(body);
    showBubble(text("LIKED") + " " + neighbour->getFarmName(), false);
}
