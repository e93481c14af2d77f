#include "AppDelegate.h"

#include "AppHooks.h"
#include "DisclaimerScene.h"
#include "Game.h"
#include "InMobiManager.h"
#include "MunerisX.h"
#include "PLAdsManager.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLDownloadHelper.h"
#include "PLEventConfigManager.h"
#include "PLEventManagerContainer.h"
#include "PLFacebookManager.h"
#include "PLGameConstants.h"
#include "PLGameDBManager.h"
#include "PLGameLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLInAppOffersManager.h"
#include "PLInAppOverlay.h"
#include "PLJsonManager.h"
#include "PLMainController.h"
#include "PLMessageBox.h"
#include "PLNotificationManager.h"
#include "PLOutsideWait.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPostTimes.h"
#include "PLProfileImageManager.h"
#include "PLPromptManager.h"
#include "PLSaveFile.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLUIPllowPatch.h"
#include "PLUserMessageManager.h"
#include "PLUtil.h"
#include "PLWaitLimits.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VXNSocialWrapper.h"
#include "WTInAppCWrapper.h"
#include "WTLog.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/EngineSettings.h"
#include "engine/Files.h"
#include "engine/Image.h"
#include "engine/MainThread.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"
#include "engine/Window.h"

namespace {

constexpr const char* DISCLAIMER_SEEN = "isDisclamerDone1";
constexpr float DESIGN_WIDTH = 960, DESIGN_HEIGHT = 640;
constexpr float FINE_FROM = 4.0f / 3;                  // screens that would enlarge the usual pictures by so much get finer ones

// A phone may keep the process for weeks, and much comes only with its start: events, prices, gifts, what was paid for. Who was
// away for so long gets the game as a start brings it.
constexpr double LONG_AWAY = 4 * 3600;                 // seconds

// Before a game is loaded there is nothing of the player's to write. False when the disk lacks some of what was played.
bool saveGame() {
    return !VGGameLoader::sharedInstance()->getGameStatus() || game()->getGameStateHandler()->saveNow();
}

// What the settings hold is on the disk then, too.
void noteLeaving() {
    PLWaitLimits::noteLeaving();
    WTUserDefaults::sharedInstance()->flush();
}

}

Application* createApplication() { return new AppDelegate; }

AppDelegate::~AppDelegate() {
    PLSaveFile::shared().flush();                     // writes what waits
    MainThread::runPosted();                          // and answers
    endGame();
}

// The end: the screen goes first, then the game, then what lives as long as the process. Whatever goes still finds what
// it asks, and nothing is left to the order in which a process forgets. What is answered meanwhile waits for the next game: this
// one is saved already.
void AppDelegate::endGame() {
    TextureCache::endPreparing();
    TextureCache::noteSession();
    if (PLMainController* controller = PLMainController::getMainController()) {
        hud()->removeAllPopups();
        controller->flushMainController();
    }
    Director::shared()->leaveScenes();
    AutoreleasePool::drain();
    PLSaveFile::releaseShared();
    PLGameRestartManager::flushGame();
    AppHooks::shared() = {};
    VXNSocialWrapper::sharedInstance()->setDelegate(nullptr);
    PLInAppOverlay::releaseShared();
    PLInAppOffersManager::releaseShared();
    PLAdsManager::releaseShared();
    InMobiManager::releaseShared();
    PLGameRestartManager::releaseShared();
    PLGameLoader::releaseShared();
    PLJsonManager::releaseShared();
    PLDownloadHelper::releaseShared();
    PLDeltaManager::releaseShared();
    PLFacebookManager::releaseShared();
    PLProfileImageManager::releaseShared();
    PLSocialMessageManager::releaseShared();
    PLUserMessageManager::releaseShared();
    PLSocialManagerTwo::releaseShared();
    PLNotificationManager::releaseShared();
    PLGameDBManager::releaseShared();
    SoundManager::releaseShared();
    PLAnalyticsManager::releaseShared();
    PLEventManagerContainer::releaseShared();
    PLEventConfigManager::releaseShared();
    VGGameLoader::releaseShared();
    WTInAppCWrapper::releaseShared();
    WTUserDefaults::purge();
}

// Launch

bool AppDelegate::applicationDidFinishLaunching() {
    PLPromptManager::beginVisit();
    connectHooks();
    setUpScreen();
    PLJsonManager::sharedPLJsonManager()->downloadJsonFile(nullptr, "");
    if (EngineSettings::getBool(DISCLAIMER_SEEN)) {
        loadGameBeforeDisclamer();
    } else {
        PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Disclaimer Screen");
        Director::shared()->runWithScene(DisclaimerScene::getScene());
        EngineSettings::setBool(DISCLAIMER_SEEN, true);
    }
    TextureCache::prepareLastSession();               // while the game loads, or the player reads
    return true;
}

void AppDelegate::setUpScreen() {
    Director* director = Director::shared();
    Texture::setDefaultFormat(WTUtil::getTextureAlphaPixelSize() == 16 ? PixelFormat::Rgba4444 : PixelFormat::Rgba8888);
    // A desktop's window may grow at any time, and stays laid out as it was opened.
    Window* window = Window::shared();
    if (window) window->setTitle(AppHooks::shared().gameName());
    const Size frame = window ? window->getLayoutSize() : director->getFrameSize();
    const Size largest = window ? window->getLargestFrame() : frame;
    Image::preferFine(std::min(largest.width / DESIGN_WIDTH, largest.height / DESIGN_HEIGHT) >= FINE_FROM);
    Files::setSearchPaths({"ResourcesDunmeadow", "TrainOrder"});
    const bool usual = frame.height == 600 || frame.width <= DESIGN_WIDTH;
    director->setDesignSize(usual ? DESIGN_WIDTH : frame.width, usual ? DESIGN_HEIGHT : frame.height);
    director->setDisplayStats(false);
    director->setFrameInterval(1.0 / 60);
    PLUtil::calculateScalingFactors();
}

void AppDelegate::showLoadingScene() {
    PLGameRestartManager::getSharedInstance(true)->resetGameRestartCounter();
    PLGameLoader* loader = PLGameLoader::sharedPLGameLoader();
    Director::shared()->replaceScene(loader->getLoadingScene());
    loader->setWindowSize(Director::shared()->getWindowSize());
}

// What the bridge to Java passes on.
void AppDelegate::connectHooks() {
    AppHooks& hooks = AppHooks::shared();
    hooks.gameName = [] {
        return VGGameConfig::sharedInstance()->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode());
    };
    hooks.saveGame = saveGame;
    hooks.jsonDownloaded = [](const std::string& text) { PLDownloadHelper::sharedPLDownloadHelper()->writeJsonToFile(text); };
    hooks.videoAdResponse = [](int result) { PLAdsManager::sharedInstance()->onVideoAdResponse(result); };
    hooks.offerWallResponse = [](int total, int code) { PLAdsManager::sharedInstance()->onOfferWallResponse(total, code); };
    hooks.rewardNoted = [] { PLAdsManager::sharedInstance()->payFilms(); };
    hooks.isMunerisIntegrated = [] { return VGGameConfig::sharedInstance()->isMunerisIntegrated(); };
    hooks.munerisBuyProduct = [](const std::string& productId) { MunerisX::sharedInstance()->buyProduct(productId); };
    hooks.munerisRemovePending = [] { MunerisX::sharedInstance()->removePending(); };
    hooks.munerisConsumePendingItem = [] { MunerisX::sharedInstance()->consumePendingItem(); };
    // Without a receiver of logins no request would carry the player's key.
    VXNSocialWrapper::sharedInstance()->setDelegate(VGGameLoader::sharedInstance());
}

// Background and foreground

// What was answered meanwhile belongs to the game that asked. One that the disk does not take goes on in memory, and so does one
// that sent the player away itself: a film's reward, a purchase and a login come back to whoever waits for them. What else was paid
// for, or is a gift, comes with the new start: this game could neither thank for it nor tell the store that it is done.
bool AppDelegate::beginAnew() {
    WTInAppCWrapper* store = WTInAppCWrapper::sharedInstance();
    const bool wasHolding = store->isHoldingAwards();
    store->holdAwards(true);
    MainThread::runPosted();
    const bool expected = PLGameRestartManager::getSharedInstance(true)->wasSentAway(leftAt_);
    const bool recovered = PLGameState::isSavingSwitchedOff();          // the disk has the game that goes on
    if (expected || !(saveGame() || recovered) || !WTUserDefaults::sharedInstance()->flush()) {
        store->holdAwards(wasHolding);
        return false;
    }
    WTLog::log("\n LOG: after a long time the game begins anew");
    endGame();
    PLGameState::setPostingDisabled(false);
    PLGameConstants::releaseShared();
    VGGameConfig::releaseShared();
    return applicationDidFinishLaunching();
}

void AppDelegate::applicationDidEnterBackground() {
    WTLog::log("\n DEBUG: the game leaves the screen");
    SoundManager::sharedSoundManager()->pauseBackgroundMusicAndEffect();
    Director::shared()->pause();
    PLGameRestartManager* restart = PLGameRestartManager::getSharedInstance(true);
    const bool isLoggingIn = VXNSocialWrapper::sharedInstance()->getIsUserLoginScreen();
    leftAt_ = isLoggingIn ? NEVER : Clock::monotonic();
    if (!isLoggingIn) restart->gamePaused();
    if (PLMainController* controller = PLMainController::getMainController()) {
        // What is half done keeps the saver out, and the system may end the process before the player is back: also when the
        // game itself sent him to a film or to the store.
        if (!controller->getPurchaseObjectInfo()) controller->confirmMove();
        PLUIPllowPatch::finishHarvests(true);         // the stars fly when he is back
        PLPeddlerSpecialOrderPopUp::placePaidOrder();
        if (restart->getIsGameRestartable() >= 0) controller->performGamePauseTasks();
        PLNotificationManager::sharedNotificationManager(true)->scheduleLongDurationNotifications();
    }
    saveGame();
    if (PLMainController::getMainController()) PLPostTimes::postReminders();
    if (PLGameDBManager* database = PLGameDBManager::sharedInstance(false)) database->carryOver();
    TextureCache::noteSession();
    noteLeaving();
}

void AppDelegate::applicationWillEnterForeground() {
    WTLog::log("\n DEBUG: the game comes back to the screen");
    Director::shared()->resume();
    constexpr double ANOTHER_VISIT = 600;             // seconds: a phone goes dark while its player waits for his wheat
    PLGameRestartManager* restart = PLGameRestartManager::getSharedInstance(true);
    const double away = Clock::monotonic() - leftAt_;
    const bool wasSentAway = restart->wasSentAway(leftAt_);             // not any more once the answers that wait here are heard
    if (!wasSentAway && away >= LONG_AWAY && beginAnew()) return;
    if (wasSentAway || restart->wasSentAway(leftAt_)) PLPromptManager::leaveInPeace();
    else if (away > ANOTHER_VISIT) PLPromptManager::beginVisit();
    restart->forgetSendingAway();
    PLOutsideWait::playerIsBack();
    SoundManager::sharedSoundManager()->resumeBackgroundMusicAndEffect();
    PLJsonManager::sharedPLJsonManager()->downloadJsonFile(nullptr, "");
    PLNotificationManager::sharedNotificationManager(true)->unScheduleLongDurationNotifications();
    if (PLMainController::getMainController()) PLGameRestartManager::getSharedInstance(true)->performTimeSyncTasks(0);
}

void AppDelegate::applicationWasHeld() {
    if (PLMainController::getMainController()) PLGameRestartManager::getSharedInstance(true)->lookAtTime();
}

Box* AppDelegate::createMessage(const std::string& text, const std::string& title) { return PLMessageBox::getInstance(text, title); }
Box* AppDelegate::createLeaveQuestion() { return PLMessageBox::getLeaveQuestion(); }

void AppDelegate::applicationDidReceiveMemoryWarning() {
    WTLog::log("\n LOG: Memory warning received");
    TextureCache::endPreparing();
    Director::shared()->purgeCachedData();
}

void AppDelegate::applicationIsCutOff() {
    saveGame();
    noteLeaving();
}
