/*
 * Takes the game through its start as a chain of states: configuration, stores, parsing, porting
 * of the user, saved game. enter sets the state, tells the delegate and schedules runStep, which
 * starts the work of that state; a success callback or the step itself then enters the next one.
 * Failures go through handleFailed, which leaves the state as it is, so that startLoading can
 * resume there. configure must come first, and resetGameLoader returns to the beginning. The clock
 * methods compare two reference readings, taken together, with later ones to tell whether the
 * device's clock was moved.
 */
#undef BELOW_Classes     // the start-up loads the saved game too
#include "VGGameLoader.h"

#include "PLAnalyticsManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMarketingAPIManager.h"
#include "PLSaveFile.h"
#include "PLUser.h"
#include "VGCatalogueReading.h"
#include "VGConfigObject.h"
#include "VGConnectObject.h"
#include "VGGameConfig.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "VXNSocialWrapper.h"
#include "VXNUser.h"
#include "WTFileUtil.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

namespace {

Ref<VGGameLoader> theGameLoader;

// Stored settings of the last start's time difference; the names are those of existing installations.
constexpr const char* CONFIGURED_TIME = "gsg3f244f";
constexpr const char* DEVICE_TIME = "2adfj234jl";
constexpr const char* TIME_DIFFERENCE = "xrdif30fg";

}

// Clears the loader's pointer, so that a delegate destroyed during loading is not called
// afterwards.
VGGameLoaderDelegate::~VGGameLoaderDelegate() {
    if (theGameLoader && theGameLoader->delegate_ == this) theGameLoader->delegate_ = nullptr;
}

VGGameLoader* VGGameLoader::sharedInstance() {
    if (!theGameLoader) {
        theGameLoader = makeRef<VGGameLoader>();
        VXNSocialWrapper::sharedInstance()->setDelegate(theGameLoader);        // logins may come before the loading starts
    }
    return theGameLoader;
}

void VGGameLoader::releaseShared() { theGameLoader = nullptr; }

VGGameLoader::VGGameLoader() = default;

VGGameLoader::~VGGameLoader() {
    if (storesHandler_) storesHandler_->invalidate();
    if (portRequest_) portRequest_->invalidate();
    if (configHandler_) configHandler_->invalidate();
}

void VGGameLoader::configure(int language, WTMapI* liableStores, VGConfigObject* config, VGConnectObject* connect) {
    // Takes effect once; resetGameLoader clears the flag and so allows a further call.
    if (configured_) {
        WTLog::log("\n WARNING: Call Ignored... GameLoad class already configured...");
        return;
    }
    changeLanguage(language);
    connect_ = connect;
    configHandler_ = makeRef<VGConfigHandler>(this);
    configHandler_->setConfigObject(config);
    liableStores_ = liableStores;
    configured_ = true;
}

// Checks only and starts nothing; clearing reported_ lets an invalid configuration reach the new
// delegate.
bool VGGameLoader::loadGameConfiguraion(VGGameLoaderDelegate* delegate) {
    delegate_ = delegate;
    reported_ = false;
    const bool valid = VGGameConfig::sharedInstance()->isConfigurationValid();
    if (!valid) handleFailed("KG_L_CRITICAL", 6);
    return valid;
}

void VGGameLoader::startLoading(VGGameLoaderDelegate* delegate) {
    // Goes on only from the beginning or after a reported failure, so a second call cannot run two
    // chains at once.
    if (state_ == kVGGameLoaderState_Completed || (state_ != kVGGameLoaderState_None && !failed_)) return;
    delegate_ = delegate;
    failed_ = reported_ = false;
    if (state_ == kVGGameLoaderState_ParseStores) return WTUtil::quitGame();      // the copies are gone; only a new start brings them back
    // A configuration failure with code 1 moves to this state without passing
    // configHandlerSuccess, so the time difference is set here.
    if (state_ == kVGGameLoaderState_DownloadStores) setServerTimeDiff();
    enter(state_ == kVGGameLoaderState_None ? kVGGameLoaderState_GetConfig : state_);
}

void VGGameLoader::enter(kVGGameLoaderState state) {
    state_ = state;
    stepBegun_ = Clock::monotonic();
    if (!delegate_) return;
    delegate_->gameLoaderProgress(this, state);
    // The step runs from the scheduler, not inside the caller, so the delegate's callback and the
    // previous step return first.
    Director::shared()->scheduler()->scheduleOnce(BIND(this, runStep), 0);
}

void VGGameLoader::runStep() {
    switch (state_) {
    case kVGGameLoaderState_GetConfig: return configHandler_ ? configHandler_->start() : void();
    case kVGGameLoaderState_DownloadStores: return checkStores();
    case kVGGameLoaderState_ParseStores: {
        const int result = parseStores(true);
        if (result == 1) return enter(kVGGameLoaderState_PortUser);
        // The damaged copy is gone: the app has a whole one. When that does not help either, the app itself is damaged.
        if (!std::exchange(storesRenewed_, true)) return enter(kVGGameLoaderState_DownloadStores);
        // Reached on the second failed parse only: the first sets storesRenewed_ and goes back to
        // the download.
        return handleFailed(result == 9 ? "KG_L_INVALID_META_DATA" : "KG_L_CRITICAL", 3);
    }
    case kVGGameLoaderState_PortUser: return portUser();
    case kVGGameLoaderState_Connect: return connect();
    default: return;
    }
}

void VGGameLoader::logDownload(const char* event, double begun, bool success) const {
    constexpr double TICKS = 1'000'000;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logGameDownloadProgress(event, delegate_ ? delegate_->getCurrentProgress() : 0,
        static_cast<std::int64_t>(begun * TICKS), static_cast<std::int64_t>(Clock::monotonic() * TICKS), success);
}

void VGGameLoader::resetGameLoader() {
    // Comes first, so that a step already scheduled does not run on the cleared state.
    Director::shared()->scheduler()->unscheduleAll(this);
    if (storesHandler_) storesHandler_->invalidate();
    if (portRequest_) portRequest_->invalidate();
    storesHandler_ = nullptr;
    portRequest_ = nullptr;
    if (configHandler_) configHandler_->freeMe();
    configured_ = failed_ = reported_ = gameLoaded_ = storesRenewed_ = false;
    delegate_ = nullptr;
    state_ = kVGGameLoaderState_None;
    referenceDevice_ = referenceBoot_ = 0;
}

void VGGameLoader::handleFailed(const std::string& message, int code, bool localised) {
    // One report for each attempt: further failures are dropped until startLoading or
    // loadGameConfiguraion clears the flag.
    if (!delegate_ || reported_) return;
    // Set before the delegate is called, which may call startLoading at once for a new attempt.
    failed_ = reported_ = true;
    const std::string text = localised ? WTLocaleManager::sharedInstance()->getValueForKey(message) : message;
    WTLog::warn("loading failed in state %d with code %d: %s", static_cast<int>(state_), code, text.c_str());
    delegate_->gameLoaderFailed(this, text, code);
}

// Configuration

void VGGameLoader::configHandlerSuccess(VGConfigHandler*) {
    setServerTimeDiff();
    PLAnalyticsManager::sharedPLAnalyticsManager()->startOtherAnalyticSessions();
    enter(kVGGameLoaderState_DownloadStores);
}

void VGGameLoader::configHandlerFailed(VGConfigHandler*, const std::string& message, int code) {
    // The retry then goes on with the stores instead of asking for the configuration again.
    if (code == 1) state_ = kVGGameLoaderState_DownloadStores;
    handleFailed(message, code, false);
}

VGConfigObject* VGGameLoader::getConfigObj() const { return configHandler_ ? configHandler_->getConfigObject() : nullptr; }
bool VGGameLoader::isStoreLiable(int store) const { return liableStores_ && liableStores_->getValueForKey(store); }

// Stores

void VGGameLoader::checkStores() {
    if (!storesHandler_) storesHandler_ = makeRef<VGStoresHandler>(this);
    storesHandler_->start();
}

void VGGameLoader::storeHandlerSuccess(VGStoresHandler*) { enter(kVGGameLoaderState_ParseStores); }

void VGGameLoader::storeHandlerFailed(VGStoresHandler* handler) {
    if (handler->getErrorCode() == VGStoresHandler::CRITICAL) handleFailed("KG_L_CRITICAL", 3);
    else handleFailed("KG_L_FAILED_CONTENTS", 0);
}

// Has the delegate read the stores one by one and returns 1 on success. Without configuration,
// stores or delegate the result stays 0, which the callers treat as a failure.
int VGGameLoader::parseStores(bool starting) {
    VGCatalogueReading reading;
    const VGConfigObject* config = getConfigObj();
    const WTMap* stores = config ? config->getStores() : nullptr;
    int result = 0;
    if (stores && delegate_) {
        for (const auto& [id, store] : *stores) {
            const int number = std::atoi(id.c_str()), read = delegate_->startStorePopulateForStore(number);
            // Once a code other than 0 or 1 is in, it stays: reads of 1, 9 and 1 return 9.
            if (result == 0 || result == 1) result = read;
            if (read == 1) continue;
            WTLog::warn("store %d could not be read, code %d", number, read);
            // A language change stops at the first failure and leaves the files alone.
            if (!starting) break;
            // The others are read all the same: the copies are renewed once, and a power cut may have damaged all of them.
            WTUserDefaults::sharedInstance()->setKeyValue(VGStoresHandler::getDefaultKeyForStoreId(id), 0);
            // Written before the file is deleted, so that a stop in between does not leave the old
            // setting beside a missing file.
            WTUserDefaults::sharedInstance()->persist();
            WTFileUtil::deleteFileAtPath(VGLoadUtil::getStorePathForId(number));
        }
    }
    if (result == 1) reading.keep(starting);
    return result;
}

void VGGameLoader::changeLanguage(int language) {
    // The number and its suffix change together: French gives "_fr", English an empty one.
    language_ = language;
    languageSuffix_ = VGUtil::getLanguageCode(language);
}

bool VGGameLoader::startStoresParsingForLanguage() {
    const kVGGameLoaderState before = state_;
    // Set directly, not through enter, so that no progress is reported and no step scheduled; the
    // state before is put back below.
    state_ = kVGGameLoaderState_ParseStores;
    const int result = parseStores(false);
    state_ = before;
    return result == 1;
}

// User and saved game

void VGGameLoader::portUser() {
    const VGConfigObject* config = getConfigObj();
    const bool ported = WTUserDefaults::sharedInstance()->getIntForKey("game_ported", 0) == 2;
    const bool wanted = VGGameConfig::sharedInstance()->getGameCode() == "SNZ" && !ported && config && config->getIsPortingEnabled();
    const VXNUser* user = getSocialUser();
    // Without a logged-in user nothing is marked as ported, so a later start tries again.
    if (!wanted || !user) return enter(kVGGameLoaderState_Connect);
    if (!portRequest_)
        portRequest_ = makeRef<VGRequestHandler>(this, "user/" + user->getUserKey() + "/port_am_user", 3, kWTRequestMethodPost, false);
    portRequest_->start(nullptr);
}

void VGGameLoader::vgRequestSucess(VGRequestHandler*) {
    // Stored before going on, so that later starts skip the request.
    WTUserDefaults::sharedInstance()->setKeyValue("game_ported", 2);
    WTUserDefaults::sharedInstance()->persist();
    enter(kVGGameLoaderState_Connect);
}

void VGGameLoader::vgRequestFailed(VGRequestHandler* request, int) {
    logDownload("GAMESTAT_DOWNLOAD", stepBegun_, false);
    const VGResponse* reply = request ? request->getResponse() : nullptr;
    // The reply's message is already localised, so it is passed on as text; without a reply it is
    // empty.
    handleFailed(reply ? reply->getLocalizedMessage() : "", 0, false);
}

void VGGameLoader::connect() {
    logDownload("GAMESTAT_DOWNLOAD", stepBegun_, true);
    const bool loaded = PLSaveFile::shared().load(Files::read("SampleGameState.json").value_or(""), [this](WTMap* game) {
        gameState_ = game;
        // A false here, also when no connect object was configured, tells the load that the game
        // could not be taken over.
        return connect_ && connect_->populate(game);
    });
    if (!loaded) return handleFailed("KG_S_CRITICAL", 4);
    gameLoaded_ = true;
    raiseJsonVersion();
    state_ = kVGGameLoaderState_Completed;
    if (delegate_) delegate_->gameLoaderProgress(this, state_);
    reported_ = true;
    // The delegate is checked again because the progress call may have cleared it.
    if (delegate_) delegate_->gameLoaderSuccess(this);
}

void VGGameLoader::raiseJsonVersion() const {
    PLUser* user = PLGameState::sharedGameState(true)->getUser();
    if (user && configHandler_) user->updateJsonVersion(configHandler_->getJsonVersion());
}

VXNUser* VGGameLoader::getSocialUser() const { return VXNSocialWrapper::sharedInstance()->getUser(); }

// The wrapper keeps the user. A login never starts a step: during play the running game goes on.
void VGGameLoader::SLSocialWrapperSuccess(VXNUser* user) {
    const bool existing = VXNSocialWrapper::sharedInstance()->getIsExistingUser();
    if (VGGameConfig::sharedInstance()->isMatIntegrated() && user)
        PLMarketingAPIManager::measureMATLoginAction(existing ? "LOGIN" : "REGISTRATION", user, existing);
}

// Clock

std::int64_t VGGameLoader::getServerTime() const { return Clock::now(); }

void VGGameLoader::setCurrentServerTime(std::int64_t time) {
    if (time <= 0) return;                            // a reply without a time says nothing
    // Nor does one forgive a clock that was moved before it came.
    if (isClockMoved()) return;
    // The given time is not stored; it only permits a fresh pair of readings, from which drift is
    // counted anew.
    referenceDevice_ = Clock::nowExact();
    referenceBoot_ = Clock::monotonic();
}

void VGGameLoader::setServerTimeDiff() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const std::int64_t configured = getConfigObj() ? getConfigObj()->getTime() : 0;
    const std::int64_t before = settings->getLongForKey(CONFIGURED_TIME, 0);
    const auto noted = [settings](const char* key) { return std::clamp(settings->getLongForKey(key, 0), -Clock::LATEST, Clock::LATEST); };
    const std::int64_t lastDifference = noted(TIME_DIFFERENCE), lastDevice = noted(DEVICE_TIME);
    const std::int64_t now = getServerTime();
    std::int64_t difference = configured - now;
    // A restart counts as quick when the configuration brings no later time than before and the
    // device's clock has gone on by 1 to 90. Example: 1000 configured at device time 990 stored a
    // difference of 10. Started again at 1030 with 1000 still configured, the new difference would
    // be -30; the old one is 40 larger, within 180, and so 10 is kept.
    const bool quickRestart =
        before && lastDifference && lastDevice && configured <= before && now - lastDevice >= 1 && now - lastDevice <= 90;
    if (!quickRestart) settings->setKeyValue(CONFIGURED_TIME, configured);
    else if (lastDifference > difference && lastDifference - difference <= 180) difference = lastDifference;
    settings->setKeyValue(DEVICE_TIME, now);
    settings->setKeyValue(TIME_DIFFERENCE, difference);
    settings->persist();
    referenceDevice_ = Clock::nowExact();
    referenceBoot_ = Clock::monotonic();
}

// Moved means: the device's clock went another way than the time since boot. Waiting alone never counts.
bool VGGameLoader::isDeviceTimeModified(std::int64_t limit) const {
    if (referenceDevice_ <= 0) return false;
    // Device time going from 1000 to 1600 while the boot clock goes from 50 to 60 gives a drift of
    // 590; were both to advance by 600, it would be 0.
    const double drift = (Clock::nowExact() - referenceDevice_) - (Clock::monotonic() - referenceBoot_);
    return std::abs(drift) > static_cast<double>(limit);
}

bool VGGameLoader::isClockMoved() const {
    return isDeviceTimeModified(PLGameConstants::sharedGameConstants(true)->getForceRestartTime());
}
