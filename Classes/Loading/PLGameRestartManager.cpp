#include "PLGameRestartManager.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAwardManager.h"
#include "PLAwardsPopup.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLDailyLoginManager.h"
#include "PLDailyLoginSpin.h"
#include "PLDeltaManager.h"
#include "PLDeviceOwner.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameLoader.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLGiftManager.h"
#include "PLGridController.h"
#include "PLHabitant.h"
#include "PLInAppOverlay.h"
#include "PLJsonManager.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLMoleMineManager.h"
#include "PLMysteryBoxManager.h"
#include "PLNpcVisitorManager.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLPackManager.h"
#include "PLPeddlerManager.h"
#include "PLPostTimes.h"
#include "PLQuestManager.h"
#include "PLRewardsManager.h"
#include "PLPllowPatch.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLSaveFile.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLStorageController.h"
#include "PLStorageManager.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLTutorialManager.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIPllowPatch.h"
#include "PLUITree.h"
#include "PLUser.h"
#include "PLUserMessageManager.h"
#include "PLUserState.h"
#include "PLVoucherManager.h"
#include "PLWaitLimits.h"
#include "VGConfigObject.h"
#include "VGGameLoader.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "VXNUser.h"
#include "WTArray.h"
#include "WTDialogView.h"
#include "WTInAppCWrapper.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <utility>

namespace {

Ref<PLGameRestartManager> theGameRestartManager;

constexpr const char* COUNTER = "gameloaded";
constexpr int ATTEMPTS = 3;

// The map objects of a group of models; those that are not on the map are left out.
template <class View, class Each>
void forEachView(const WTArray* models, Each each) {
    const PLGridController* grid = PLMainController::getMainController()->getGridController();
    for (std::size_t i = 0; models && i < models->count(); ++i) {
        auto* model = dynamic_cast<PLObject*>(models->at(i));
        if (auto* view = model ? dynamic_cast<View*>(grid->getUIObjectAtModelPoint(model->getLocation())) : nullptr) each(view, model);
    }
}

std::string describe(const WTMap* document) {
    if (!document) return "none";
    const auto* data = document->getValueForKey<WTMap>("data");
    const auto* user = data ? data->getValueForKey<WTMap>("user") : nullptr;
    return "that of " + std::to_string(PLSaveFile::getTime(document)) + " with " +
           std::to_string(WTMap::getIntValueForKey(user, "coins", 0)) + " coins";
}

}

PLGameRestartManager* PLGameRestartManager::getSharedInstance(bool create) {
    if (!theGameRestartManager && create) theGameRestartManager = makeRef<PLGameRestartManager>();
    return theGameRestartManager;
}

// A restart that is under way ends here, or it would load its farm into what the next start finds.
void PLGameRestartManager::releaseShared() {
    if (theGameRestartManager) Director::shared()->scheduler()->unscheduleAll(theGameRestartManager);
    theGameRestartManager = nullptr;
}
PLGameRestartManager::PLGameRestartManager() { resetGameRestartCounter(); }

PLGameRestartManager::~PLGameRestartManager() {
    if (request_) request_->invalidate();
    if (dialog_) dialog_->setDelegate(nullptr);
    WTInAppCWrapper::sharedInstance()->holdAwards(false);
}

// The counter

void PLGameRestartManager::changeCounter(int value) {
    counter_ = value;
    WTUserDefaults::sharedInstance()->setKeyValue(COUNTER, value);
    WTUserDefaults::sharedInstance()->persist();
}

void PLGameRestartManager::resetGameRestartCounter() { changeCounter(-1); }
int PLGameRestartManager::getIsGameRestartable() const { return WTUserDefaults::sharedInstance()->getIntForKey(COUNTER, counter_); }

void PLGameRestartManager::gameCanRestartOnResume() {
    if (counter_ >= 0) return;
    announced_ = counted_ = 0;
    changeCounter(0);
}

void PLGameRestartManager::gamePaused() {
    if (announced_ == 0) {
        ++counted_;
        return;
    }
    --announced_;
    changeCounter(getIsGameRestartable() - 1);
}

void PLGameRestartManager::gameShouldNotRestartOnResume(bool awaited) {
    if (awaited) sentAwayAt_ = Clock::monotonic();
    if (counted_ == 0) {
        ++announced_;
        return;
    }
    --counted_;
    changeCounter(getIsGameRestartable() - 1);
}

// The kits also announce what shows no screen. What was asked outside has given up after a minute, too.
bool PLGameRestartManager::wasSentAway(double leftAt) const {
    constexpr double AT_ONCE = 60;                    // seconds
    return sentAwayAt_ > leftAt - AT_ONCE;
}

// Back on the screen

void PLGameRestartManager::checkOncePerRun() {
    hud()->checkAndShowAllPopups();
    PLMainController::getMainController()->checkandshowDailyLoginBonusOnForeground();
    PLGameConstants::sharedGameConstants(true)->upDateKVDiscountMaponForeGround();
    PLInAppOverlay::configureNewProducts();
    hud()->showOfferBanner();
    hud()->checkAndShowSeeionBasedPopUps();
    PLJsonManager::sharedPLJsonManager()->loadDataFromJson();
    game()->getDailyLoginManager()->setIsDoubleSpinAwarded(false);
}

void PLGameRestartManager::performTimeSyncTasks(float) {
    if (!PLMainController::getMainController()) return;
    checkOncePerRun();
    renewTimers();
    if (PLSocialMessageManager* messages = PLSocialMessageManager::getSharedInstance(false)) messages->getMessagesFromServer();
    timers()->scheduleOnce(BIND(this, postAfterReturn), 0);
}

// What ends while the player looks has a timer of its own. This look finds what has none, or a clock that was set right.
void PLGameRestartManager::watchTime() {
    constexpr float A_MINUTE = 60;
    timers()->schedule(BIND(this, lookAtTime), A_MINUTE);
}

void PLGameRestartManager::lookAtTime() {
    if (PLPromptManager::isOwnFarmShown()) renewTimers();
}

// Presents on the farm, awards and what else greets the player: once for each load of his farm, as soon as he has learned enough.
void PLGameRestartManager::greetOnNewFarm() {
    greeted_ = false;
    greetPlayer();
}

void PLGameRestartManager::greetPlayer() {
    if (greeted_ || !tutorial()->isDone(kStepDailyLogin) || tutorial()->isTutorialActive()) return;
    if (!tutorial()->isDone(kStepTrainIntro) && trainOrders()->isTrainOrdersEnabled()) return;
    greeted_ = true;
    if (PLAwardsPopup::isWaiting()) popUps()->addStartUpPopUp(PLAwardsPopup::getInstance(), PLAwardsPopup::START_PRIORITY);
    // Who left the farm before they opened finds the news here: their queue has gone with it.
    if (game()->getPromptManager()->isCalledFor(kPromptStartUp) && popUps()->getshowingPopUpCount() == 0)
        PLUserMessageManager::sharedInstance(true)->checkConditionsToShowPopUp(false);
    popUps()->beginStart();
    hud()->showOfferBanner();
    game()->getRewardsManager()->setDisplayStartUpRewards(true);
    game()->getGiftManager()->placeAlreadyRecievedGiftBoxes();
}

// A new day brings the raccoon, and so does a spin that was paid for; the end of a pack brings the next one, and an answer of the
// server what happened meanwhile.
void PLGameRestartManager::noticeEnds() {
    if (!PLPromptManager::isOwnFarmShown()) return;
    if (PLPromptManager::isFarmFree()) greetPlayer();
    const bool newDay = game()->getDailyLoginManager()->isNewDate();
    if (tutorial()->isDone(kStepDailyLogin) && (newDay || game()->getUserStats()->getPaidSpins() > 0) && !PLDailyLoginSpin::isOpen()) {
        if (!farm()->getMainLayer()->getChildByTag(kTagMapDailyBonus)) {
            farm()->checkToAddDailyLoginRaccon();
        } else {
            if (newDay && game()->getDailyLoginManager()->GetIsFreeBonusAvailed()) game()->getDailyLoginManager()->noticeNewDay();
            farm()->updateGridLabelLanguage();        // he may stand there to sell a spin
        }
    }
    // A pack that is being looked at ends when its popup is closed.
    if (playerLevel() >= PLPackManager::FROM_LEVEL && !popUps()->isAnyOpen()) {
        hud()->checkAndShowStarterPackOffer(false);
        hud()->checkAndShowPackOffer(false);
        hud()->checkAndShowMultiplierOffer(false);
        hud()->showOfferBanner();
    }
    timers()->scheduleOnce(BIND(this, postWhilePlaying), 0);
}

// With the next frame: an answer that waited for the player comes first.
void PLGameRestartManager::postWhilePlaying() { PLPostTimes::post(PLPostTimes::WHILE_PLAYING); }
void PLGameRestartManager::postAfterReturn() { PLPostTimes::post(PLPostTimes::AFTER_A_RETURN); }

// Timers stand still while the farm is not shown; each view reads the clock anew.
void PLGameRestartManager::renewTimers() {
    PLWaitLimits::apply();
    game()->getVoucherManager()->askWhenDue();
    PLMainController::getMainController()->setVisibilityOfMailBoxBlinking();
    game()->getNPCVisitorManager()->renewAfterPause();
    game()->getPeddlerManager()->renewAfterPause();
    game()->getGiftManager()->renewAfterPause();
    game()->getMysteryBoxManager()->renewAfterPause();
    game()->getMoleMineManager()->renewAfterPause();
    game()->getQuestManager()->reScheduleTimer();
    game()->getTrainOrdersManager()->renewAfterPause();
    if (PLOrderTruck* truck = PLOrderTruck::sharedInstance()) truck->renewAfterPause();
    PLMainController::getMainController()->renewEventAfterPause();
    noticeEnds();
    const PLFarmManager* farms = game()->getFarmManager();
    const PLFarm* farm = farms ? farms->getCurrentFarm() : nullptr;
    if (!farm || !farm->getPatches() || farm->getPatches()->count() == 0) return;
    forEachView<PLUIPllowPatch>(farm->getPatches(), [](PLUIPllowPatch* view, const PLObject* model) {
        const auto* patch = dynamic_cast<const PLPllowPatch*>(model);
        if (!patch || patch->getCurrentstate() != kPatchPlanted) return;
        view->unscheduleSelectors();
        view->populteCropState(patch->getCropKey());
    });
    const Ref<WTArray> makers = Ref<WTArray>::adopt(farm->getMakersR()), trees = Ref<WTArray>::adopt(farm->getTreesR());
    const Ref<WTArray> habitats = Ref<WTArray>::adopt(farm->getHabitatsR());
    forEachView<PLUIMaker>(makers, [](PLUIMaker* view, const PLObject*) {
        view->unscheduleSelectors();
        view->populateSlotsFromServer();
    });
    forEachView<PLUITree>(trees, [](PLUITree* view, const PLObject* model) {
        const auto* tree = dynamic_cast<const PLTrees*>(model);
        if (tree && tree->getState() != PLTrees::WITHERED) view->displayTree(true);
    });
    forEachView<PLUIHabitant>(habitats, [](PLUIHabitant* view, const PLObject*) {
        for (const Ref<Node>& child : view->getChildren())
            if (auto* animal = dynamic_cast<PLUIAnimal*>(child.get())) animal->updateAnimalState();
    });
    game()->getOrdersManager()->updateOrdersBoard();
    forEachView<PLUIMaker>(makers, [](PLUIMaker* view, const PLObject*) { view->checkPreConstruction(); });
}

// Restart

void PLGameRestartManager::resetGame() { Director::shared()->scheduler()->scheduleOnce(BIND(this, restartGame), 0); }

void PLGameRestartManager::restartGame(float) {
    WTLog::log("\n LOG: the game restarts");
    if (!resetInProgress_) {
        resetInProgress_ = true;
        releaseGame();
    }
    makeGameRestartRequest();
    loading_.show(50);
    firstTime_ = true;
}

// The copy of the game is taken when everything that ran has ended: a harvest, an object in the hand, an open popup.
void PLGameRestartManager::releaseGame() {
    WTInAppCWrapper::sharedInstance()->holdAwards(true);      // paid for: the player that they belong to is loaded again
    PLGameState* state = game();
    // A farm that took the place of a lost one is not yet the player's own.
    const VXNUser* account = VGGameLoader::sharedInstance()->getSocialUser();
    const bool lost = account && PLDeltaManager::sharedDeltaManager(true)->isFarmLost();
    userId_ = lost ? account->getUserKey() : state->getUser()->getUserId();
    if (PLMainController* controller = PLMainController::getMainController()) controller->putDownMovingObject();
    hud()->removeAllPopups();
    state->getTutorialManager()->removeObjectsOnGameReset();
    if (PLMainController* controller = PLMainController::getMainController()) controller->flushMainController();
    state->getGameStateHandler()->saveNow();
    localGame_ = Ref<WTMap>::adopt(state->getGameStateHandler()->getWholeGameR());
    state->getFarmManager()->removeAllFarmObjects();
    PLSocialMessageManager::releaseShared();          // it keeps times of this player
    PLSocialManagerTwo::getSharedInstance(true)->unscheduelAllSelectors();
    flushGame();
}

void PLGameRestartManager::flushGame() {
    game()->flushGameState();
    PLBarnManager::releaseShared();
    PLCentralStorageWrapper::releaseShared();
    PLStorageManager::releaseShared();
    PLLevelController::releaseShared();
    PLStorageController::releaseShared();
    PLLevelManager::releaseShared();
}

void PLGameRestartManager::makeGameRestartRequest() {
    if (!request_) request_ = makeRef<VGRequestHandler>(this, "user/" + userId_ + "/gamestate", 1);
    request_->start(nullptr);
}

void PLGameRestartManager::vgRequestSucess(VGRequestHandler* request) {
    failures_ = 0;
    const VGResponse* reply = request->getResponse();
    serverGame_ = reply ? reply->getResponseMap() : nullptr;
    VGGameLoader* loader = VGGameLoader::sharedInstance();
    if (const auto time = static_cast<std::int64_t>(reply ? reply->getTime() : 0); time > 0 && loader->getConfigObj())
        loader->getConfigObj()->setTime(time);
    // The server gave the player another account: only the game of that one counts now.
    if (PLUser::followAccountChange(serverGame_)) {
        userId_ = loader->getSocialUser()->getUserKey();
        localGame_ = nullptr;
        request_ = nullptr;
        return makeGameRestartRequest();
    }
    Director::shared()->scheduler()->scheduleOnce(BIND(this, updateGameEnvironment), 0);
}

// The player may try once more; then the game goes on with what this device has.
void PLGameRestartManager::vgRequestFailed(VGRequestHandler*, int code) {
    WTLog::log("\n LOG: the server's copy of the game did not come, code %d", code);
    if (++failures_ < ATTEMPTS) return makeGameRestartRequest();
    failures_ = 0;
    serverGame_ = nullptr;
    if (!std::exchange(retried_, true)) return Director::shared()->scheduler()->scheduleOnce(BIND(this, showErrorDialog), 0);
    Director::shared()->scheduler()->scheduleOnce(BIND(this, updateGameEnvironment), 0);
}

void PLGameRestartManager::updateGameEnvironment() {
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    const Ref<WTMap> server = PLSaveFile::isWholeGame(serverGame_) ? std::exchange(serverGame_, nullptr) : nullptr;
    loading_.setProgress(100);
    // A clock that was moved leads here: it is judged anew from now on, with a reply or without, or that would repeat for ever.
    VGGameLoader::sharedInstance()->setServerTimeDiff();
    const Ref<WTMap> newer = PLDeltaManager::newer(localGame_, server);
    const std::string own = describe(localGame_), other = describe(server);            // loading may change them
    const auto load = [](WTMap* game) { return PLGameState::sharedGameState(true)->loadGameStateFromServer(game); };
    copyUnreadable_ = !load(newer);
    if (copyUnreadable_ && (newer == localGame_ || !load(localGame_))) return showErrorDialog();
    PLDeviceOwner::follow();                          // what the former player asked for may be answered before the farm is shown
    WTLog::log("\n LOG: the game of the %s goes on. On this device was %s, on the server %s",
        newer == server && !copyUnreadable_ ? "server" : "device", own.c_str(), other.c_str());
    localGame_ = nullptr;
    VGGameLoader::sharedInstance()->raiseJsonVersion();
    // After a kill the next start would post what is on the disk over the server's later game.
    if (newer == server) game()->getGameStateHandler()->forcePostGameState(nullptr, false);
    game()->getAwardManager()->takeAnswer(server);
    resetInProgress_ = retried_ = false;
    Director::shared()->scheduler()->scheduleOnce(BIND(this, proceedToLoadUI), 1);
}

void PLGameRestartManager::proceedToLoadUI() {
    if (!loading_.getScene()) return;
    PLSocialManagerTwo::getSharedInstance(true)->requestServerForNeedy(false);
    PLSocialManagerTwo::getSharedInstance(true)->requestServerForLostFriends();
    PLSocialMessageManager::getSharedInstance(true)->requestServerForMessages();
    loading_.hide();
    PLMainController::sharedMainController(true)->loadObjects();
    WTInAppCWrapper::sharedInstance()->holdAwards(false);
    PLInAppOverlay::sharedInstance(true)->consumeAllPendingPurchases();
    game()->getMysteryBoxManager()->loadMetaFromServerJson();
    PLGameLoader::sharedPLGameLoader()->initMunerisProcess(true);
    if (PLGameState::isSavingSwitchedOff()) PLJsonManager::sharedPLJsonManager()->askForRestart();
}

void PLGameRestartManager::showErrorDialog() {
    if (!dialog_) dialog_ = WTDialogView::getInstance(false);
    if (!loading_.addDialog(dialog_)) return;
    dialog_->setDelegate(this);
    dialog_->setTitle(text("NETWORK_CONNECTION_LOST"), text("NETWORK_MESSAGE_CONNECTION_LOST"), text("NETWORK_ACTION_RETRY"), "");
    dialog_->showDialog();
}

void PLGameRestartManager::clickButtonAtIndex(int index, WTDialogView*) {
    const Ref<WTDialogView> answered = std::exchange(dialog_, nullptr);
    loading_.hide();
    failures_ = 0;
    if (index == 0) restartGame(0);
}
