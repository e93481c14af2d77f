/*
 * Takes the game from launch to a playable farm. Creating the shared loader puts up a loading
 * scene and hands the work to VGGameLoader, which answers through callbacks: progress moves the
 * bar, failure brings the report dialog, and success prepares data for a moment before
 * proceedToLoadUI builds the farm and goes on to prompts, ads and pending purchases. The language
 * is chosen twice, first for the loading texts and again once the configuration is read.
 * loadingView_ doubles as the mark that the farm is still to be built, and restarting_ holds back
 * banners and the featured prompt after a restart.
 */
#include "PLGameLoader.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "MunerisX.h"
#include "PLAnalyticsManager.h"
#include "PLConfigObject.h"
#include "PLConnectObject.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomShaderLoader.h"
#include "PLDeviceOwner.h"
#include "PLFacebookManager.h"
#include "PLGameConstants.h"
#include "PLGameDBManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLJsonManager.h"
#include "PLMainController.h"
#include "PLNewsPanelManager.h"
#include "PLNotificationManager.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLRateUsManager.h"
#include "PLRewardsManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUserMessageManager.h"
#include "PLUtil.h"
#include "PLVGStores.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "VGUtil.h"
#include "WTDialogView.h"
#include "WTIndicatorView.h"
#include "WTLoadingView.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTUserDefaults.h"
#include "marketingSdksX.h"
#include "engine/Application.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/SpriteFrameCache.h"
#include "engine/TextureCache.h"

namespace {

Ref<PLGameLoader> theGameLoader;

// The tags are how a popup, the busy mark or a dialog is found again for removal. addPopUp uses
// ten times the tag as the height: 20000 for a popup and 20010 for the busy mark, both above the
// loading view at 10000.
constexpr int POPUP_TAG = 2000, WAIT_TAG = 2001, DIALOG_TAG = 123;
constexpr int LOADING_Z = 10000, DIALOG_Z = 20000;
constexpr float FAREWELL = 2.5f;                      // seconds that the finished bar stays
constexpr const char* LANGUAGE = "currentLangCode";

// What the view shows for each state of the loader; states without a text change nothing.
struct Stage {
    kVGGameLoaderState state;
    // A key into the localized texts, not the text itself.
    const char* text;
    float progress;
};
// Ends at 25 before the jump to 100; the picture pass in downloadResources counts on from that 25.
constexpr Stage STAGES[] = {
    {kVGGameLoaderState_None, "INITIAL_STATE_TEXT", 2},         {kVGGameLoaderState_GetConfig, "GET_CONFIG_STATE_TEXT", 5},
    {kVGGameLoaderState_DownloadStores, "DOWNLOAD_SOTRES_STATE_TEXT", 10}, {kVGGameLoaderState_ParseStores, "PARSE_STORES_STATE_TEXT", 15},
    {kVGGameLoaderState_PortUser, "CONNECT_STATE_TEXT", 20},    {kVGGameLoaderState_Connect, "CONNECT_STATE_TEXT", 25},
    {kVGGameLoaderState_Completed, "COMPLETED_STATE_TEXT", 100},
};

int deviceLanguage() { return PLUtil::getLanguageCode(Application::getCurrentLanguage()); }

// The map is keyed by the decimal form of the language number. Without a map no language counts as
// supported, and chooseLanguage falls through to its last choice.
bool isSupported(int language) {
    const WTMap* languages = VGGameConfig::sharedInstance()->getSupportedLanguages();
    return languages && languages->getValueForKey(std::to_string(language));
}

// The player's choice, else the device's language, each where the game speaks it, else the configured one.
int chooseLanguage() {
    // With nothing stored this looks up "-1", which fails unless the configuration lists such a
    // key.
    const auto stored = static_cast<int>(WTUserDefaults::sharedInstance()->getLongForKey(LANGUAGE, -1));
    if (isSupported(stored)) return stored;
    if (isSupported(deviceLanguage())) return deviceLanguage();
    // The forced language is taken without asking isSupported; English stands in when none is set.
    const std::string forced = VGGameConfig::sharedInstance()->getForcedGameLanguageCode();
    return forced.empty() ? kLanguageEnglish : VGUtil::getLanguageCodeFromString(forced);
}

bool isShowingPopUp() {
    const PLPopUpManager* popUps = game()->getPopUpManager();
    return popUps->shouldRemovePopUp() || popUps->getshowingPopUpCount() > 0;
}

}

PLGameLoader* PLGameLoader::sharedPLGameLoader() {
    if (!theGameLoader) {
        // The pointer is set before start() runs. Otherwise a nested call to this method would
        // find it null, create a second loader and start that one too.
        theGameLoader = makeRef<PLGameLoader>();
        theGameLoader->start();                              // whoever is called meanwhile may ask for the scene
    }
    return theGameLoader;
}

void PLGameLoader::releaseShared() { theGameLoader = nullptr; }
PLGameLoader::PLGameLoader() = default;
// The downloaders were given this object as their delegate, so they must be invalidated before it
// goes.
PLGameLoader::~PLGameLoader() { stopDownloads(); }

// The order matters: the texts must be loaded before gameLoaderProgress looks one up, and the view
// must exist before it can show the first stage. Loading begins only if the configuration could be
// read.
void PLGameLoader::start() {
    PLCustomClassLoader::loadAllCCBCustomClasses();
    PLCustomShaderLoader::loadShader();
    loadFirstLanguage();
    displayLoadingView();
    gameLoaderProgress(nullptr, kVGGameLoaderState_None);
    if (initPLGameLoader()) VGGameLoader::sharedInstance()->startLoading(this);
    PLGameState::sharedGameState(true)->getSponsorPayManager()->invalidateInterstitialSessionDependencies();
}

// Shared by the first start and by a restart. A false result means that the loader was not
// configured and must not be started.
bool PLGameLoader::initPLGameLoader() {
    animations_.clear();
    VGGameLoader* loader = VGGameLoader::sharedInstance();
    // Has to come before chooseLanguage, which reads the supported and the forced language from
    // the configuration.
    if (!loader->loadGameConfiguraion(this)) return false;
    const Ref<WTMapI> stores = makeRef<WTMapI>();
    // Key and value are the same number: store 1 under 1, and so on.
    for (const int store : {1, 2, 3}) stores->setInt(store, store);
    loader->configure(chooseLanguage(), stores, makeRef<PLConfigObject>(), makeRef<PLConnectObject>());
    return true;
}

// Language

void PLGameLoader::loadFirstLanguage() { loadLocalizationFileForLanguageCode(VGUtil::getLanguageStringFromCode(chooseLanguage())); }

void PLGameLoader::loadLocalizationFileForLanguageCode(const std::string& code) {
    // Codes come with or without the leading underscore; "en" and "_en" both lead to
    // "wt_local_en".
    const std::string file = "wt_local" + std::string(code.starts_with('_') ? "" : "_") + code;
    WTLocaleManager::sharedInstance()->configure(PLUtil::getResourcePath("2/4/9/2", file));
}

// The scene

Scene* PLGameLoader::getLoadingScene() {
    // Asking for the scene is what starts the time limit. If the load has already failed, the
    // delay is zero and the dialog follows at once.
    scheduleReportingPopUp();
    return scene_;
}

Node* PLGameLoader::createBackground() {
    Sprite* background = Sprite::create("loading_bg.png");
    if (!background) return nullptr;
    background->setAnchorPoint({0, 0});
    PLUtil::coverScreen(background);
    return background;
}

// Creates just what is missing, so a restart gets a fresh scene and view by clearing both members
// first. The scene is made even when there is no view.
void PLGameLoader::displayLoadingView() {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Loading Screen");
    if (!loadingView_) loadingView_ = WTLoadingView::getInstance();
    if (!scene_) scene_ = Scene::create();
    if (!loadingView_) return;
    loadingView_->setPosition({0, 0});
    scene_->addChild(loadingView_, LOADING_Z);
    loadingView_->show();
}

// Needs scene_, so restartGame calls it before letting go of the old scene. Cancelling the report
// keeps the dialog from appearing once the load is over.
void PLGameLoader::hideLoadingView() {
    Director::shared()->scheduler()->unschedule(this, "showReportErrorPopUp");
    if (loadingView_) {
        loadingView_->hide();
        loadingView_->removeFromParent();
    }
    loadingView_ = nullptr;
    scene_->removeChildByTag(DIALOG_TAG);
}

void PLGameLoader::gameLoaderProgress(VGGameLoader*, kVGGameLoaderState state) {
    if (state == kVGGameLoaderState_GetConfig) SoundManager::sharedSoundManager()->playHomeScreenBackgroundMusic();
    for (const Stage& stage : STAGES) {
        if (stage.state != state || !loadingView_) continue;
        const std::string name =
            VGGameConfig::sharedInstance()->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode());
        // The first text has a place for the game's name; the others are plain lookups.
        loadingView_->setProgressText(
            state == kVGGameLoaderState_None ? WTLocaleManager::sharedInstance()->getValueForKey(stage.text, {name}) : text(stage.text));
        loadingView_->setProgressValue(stage.progress);
        // The 100 is shown but not kept in progress_. The picture pass moves the bar only beyond
        // progress_ plus its step, so with 100 kept, a picture that reaches 31 would have to beat
        // 105 and the bar would stand still.
        if (state == kVGGameLoaderState_Completed) loadingView_->loadTip();
        else progress_ = stage.progress;
    }
}

// While the finished bar stands, threads of their own do what would hold the farm up.
void PLGameLoader::gameLoaderSuccess(VGGameLoader*) {
    // The 2.5 seconds count from here, so the preparations below run within them.
    Director::shared()->scheduler()->scheduleOnce(BIND(this, proceedToLoadUI), FAREWELL);
    PLJsonManager::sharedPLJsonManager()->loadDataFromJson();
    TextureCache::prepareLastSession();
    SoundManager::sharedSoundManager()->prepareEffects();
    prepareDatabase();
}

void PLGameLoader::prepareDatabase() {
    PLGameDBManager* database = PLGameDBManager::sharedInstance(true);
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // For this game code the old database is deleted once. The mark 2 is written only after the
    // deletion reports success, so a failed attempt is repeated at the next start. The mark is
    // checked first, as the deletion is itself part of the condition, and all of this comes before
    // prepareGameDB opens the way for a new one.
    if (VGGameConfig::sharedInstance()->getGameCode() == "SNZ" && settings->getIntForKey("game_social_reset", 0) != 2 &&
        database->deletedGameDB()) {
        settings->setKeyValue("game_social_reset", 2);
        settings->persist();
    }
    database->prepareGameDB();
}

// Trouble

void PLGameLoader::gameLoaderFailed(VGGameLoader*, const std::string&, int) {
    // Stays set until restartGame clears it, and makes the delay in scheduleReportingPopUp zero.
    failed_ = true;
    scheduleReportingPopUp();
}

void PLGameLoader::scheduleReportingPopUp() {
    const double patience = failed_ ? 0 : VGGameConfig::sharedInstance()->getJsonThresholdTime();
    Director::shared()->scheduler()->scheduleOnce(BIND(this, showReportErrorPopUp), static_cast<float>(patience));
}

void PLGameLoader::showReportErrorPopUp() {
    game()->getPopUpManager()->removeCurrentPopUp();
    // Without a dialog there is nothing to show, and the loading scene stays as it is.
    WTDialogView* dialog = WTDialogView::getInstance(true);
    if (!dialog) return;
    dialog->setTitle(text("TEXT_LOADING_FAIL"), text("TEXT_REPORT_THIS_ISSUE"), text("TEXT_REPORT"), text("TEXT_RECOVER"));
    addDialog(dialog);
    dialog->showDialog();
}

// Popups

void PLGameLoader::addPopUp(PLBasePopUp* popUp, bool waitAlert) {
    if (!popUp) return;
    const int tag = waitAlert ? WAIT_TAG : POPUP_TAG;
    // A popup takes the place of a dialog, while the busy mark leaves what lies under it alone.
    if (!waitAlert) scene_->removeChildByTag(DIALOG_TAG);
    scene_->addChild(popUp, tag * 10, tag);
    // A popup can be asked for while another scene is on the screen; the loading scene is then
    // brought back, or it would be added unseen.
    if (Director::shared()->getRunningScene() != scene_) Director::shared()->replaceScene(scene_);
}

void PLGameLoader::removePopUp(bool waitAlert) { scene_->removeChildByTag(waitAlert ? WAIT_TAG : POPUP_TAG); }

// Popup and dialog share the height 20000, so whichever was there is removed first. Unlike
// addPopUp, this does not change the running scene.
void PLGameLoader::addDialog(PLBasePopUp* dialog) {
    removePopUp(false);
    scene_->removeChildByTag(DIALOG_TAG);
    scene_->addChild(dialog, DIALOG_Z, DIALOG_TAG);
}

// Empties the scene completely, the loading view included. loadingView_ keeps its reference, so
// proceedToLoadUI can still go on afterwards.
void PLGameLoader::removeAllPopUp() { scene_->removeAllChildren(); }

void PLGameLoader::showWaitAlert(bool show) {
    // The old mark goes first, so repeated calls do not pile up; with show false, that is all that
    // happens.
    removePopUp(true);
    WTIndicatorView* indicator = show ? WTIndicatorView::getInstance() : nullptr;
    if (!indicator) return;
    addPopUp(indicator, true);
    indicator->show(false);
    indicator->updateStatus(text("VISITOR_WAIT_BUTTON_TEXT"));
}

// The catalogue

int PLGameLoader::startStorePopulateForStore(int storeId) { return PLVGStores::populate(storeId); }

// The farm

void PLGameLoader::loadAnimalsPlist() {
    // Each animal is split over numbered sheets: "1_4_2" with 5 sheets loads the files ending in
    // "1_4_2_1.plist" to "1_4_2_5.plist". One sheet that loads is enough for isAnimation to know
    // the key.
    constexpr struct { const char* key; int sheets; } ANIMALS[] = {{"1_4_2", 5}, {"1_4_1", 6}, {"1_4_3", 6}, {"1_4_4", 7}, {"1_4_5", 4}};
    for (const auto& [key, sheets] : ANIMALS) {
        const std::string sheet = PLUtil::getResourceFolderPath(key, 2) + key + "_";
        for (int number = 1; number <= sheets; ++number)
            if (SpriteFrameCache::addSheet(sheet + std::to_string(number) + ".plist")) animations_.insert(key);
    }
}

void PLGameLoader::prepareStartUpPopUps() {
    game()->getTutorialManager()->performLanguageChangedTasks();
    game()->getNewsPanelmanager()->performLanguageChangedTasks();
    game()->getRateUsManager()->checkConditionsToShowPopUp();
    game()->getSpecialItemsSaleManager()->checkIfSpecialItemSaleAvailable();
    game()->getKVDiscountManager()->shouldShowDiscountOffer();        // one that is over goes
    game()->getRewardsManager()->checkAndAddStartUpPopUp(0);
    PLUserMessageManager::sharedInstance(true)->checkConditionsToShowPopUp(false);
}

void PLGameLoader::proceedToLoadUI() {
    // hideLoadingView clears the view, so a second scheduled call ends here instead of building
    // the farm twice.
    if (!loadingView_) return;
    restartInProgress_ = false;
    hideLoadingView();
    loadAnimalsPlist();
    const std::string language = VGGameLoader::sharedInstance()->getCurrentLanguageCode();
    // The language may have changed since loadFirstLanguage, which ran before the configuration
    // was read. The popups and objects below take their texts from this file.
    loadLocalizationFileForLanguageCode(language.empty() ? "_en" : language);
    PLGameDBManager::sharedInstance(true)->populateGameDB();
    PLDeviceOwner::follow();
    prepareStartUpPopUps();
    PLSocialManagerTwo::getSharedInstance(true)->requestServerForNeedy(true);
    PLSocialManagerTwo::getSharedInstance(true)->requestServerForLostFriends();
    PLSocialMessageManager::getSharedInstance(true)->requestServerForMessages();
    PLMainController::sharedMainController(true)->loadObjects();
    hud()->checkAndShowSeeionBasedPopUps();           // they count starts; a return to the same game counts with it

    // Read once and used for both checks below. During the tutorial there are no prompts or ad
    // popups, and pending purchases wait.
    const bool tutorial = game()->getTutorialManager()->isTutorialActive();
    if (!tutorial) {
        initMunerisProcess(restarting_);
        // An ad popup must not cover one that is already up; then just the pending reward is
        // fetched.
        if (isShowingPopUp()) PLAnalyticsManager::sharedPLAnalyticsManager()->getnGagePendingReward();
        else loadnGagePopup();
    }
    PLNotificationManager::sharedNotificationManager(true)->loadNotificationsFromDb();
    startBannerAds();
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    if (!tutorial) PLInAppOverlay::sharedInstance(true)->consumeAllPendingPurchases();
}

// Service kits

void PLGameLoader::startBannerAds() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    const std::string code = config->getGameCode();
    if (restarting_ || !config->shouldShowAds() || (code != "SN" && code != "SNZ" && code != "DM")) return;
    const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    marketingSdksX::sharedInstance()->loadAdViewForCountry(constants->getCountry(), constants->getAmazonAdRefreshInterval());
}

static bool wantsOfferWall() {
    return VGGameConfig::sharedInstance()->isMunerisIntegrated() &&
           PLGameConstants::sharedGameConstants(true)->getIsMunerisOfferWallPopupEnable();
}

void PLGameLoader::initMunerisProcess(bool restarting) {
    // Kept because the answer to the connection arrives later in facebookConnected, which has to
    // know it too.
    restarting_ = restarting;
    PLFacebookManager* network = PLFacebookManager::getSharedInstance(true);
    // Success and failure both lead to facebookConnected, so the start goes on either way.
    if (network->isLoggedIn()) return network->facebookConnectWithDelegate(this);
    if (wantsOfferWall() && !restarting) game()->getPromptManager()->callFor(kPromptFeatured);
}

void PLGameLoader::facebookConnected() {
    // Without the offer wall, purchases are handled right away. With it they wait for
    // finishMunerisProcess, after the kit's page has closed.
    if (!wantsOfferWall() || restarting_) return PLInAppOverlay::sharedInstance(true)->consumeAllPendingPurchases();
    // Set before the prompt is called, so that the start and end of the kit's page are reported
    // here.
    MunerisX::sharedInstance()->setDelegate(this);
    game()->getPromptManager()->callFor(kPromptFeatured);
}

// The kit's own page, of which it may have none to show.
void PLGameLoader::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false); }
// Puts the rest off to the scheduler, so that popups are not opened from inside the kit's
// callback.
void PLGameLoader::munerisProcessEnded() { Director::shared()->scheduler()->scheduleOnce(BIND(this, finishMunerisProcess), 0); }

void PLGameLoader::finishMunerisProcess() {
    PLInAppOverlay::sharedInstance(true)->consumeAllPendingPurchases();
    if (!isShowingPopUp()) loadnGagePopup();
}

void PLGameLoader::loadnGagePopup() { game()->getPopUpManager()->showAdsPopUp(); }
