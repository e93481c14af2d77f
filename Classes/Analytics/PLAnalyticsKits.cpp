// The hub's part with the kits themselves. Keys and secrets go to the kits alone, never into the log.
#include "PLAnalyticsManager.h"

#include "FlurryBridge.h"
#include "Game.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLMarketingAPIManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLUser.h"
#include "VGGameConfig.h"
#include "WTUtil.h"
#include "marketingSdksX.h"
#include "nGageX.h"

namespace {

const VGGameConfig* config() { return VGGameConfig::sharedInstance(); }
const PLGameConstants* constants() { return PLGameConstants::sharedGameConstants(true); }

}

// Sessions

void PLAnalyticsManager::startOtherAnalyticSessions() {
    startnGageSession();
    startgrowMobileSession();
}

void PLAnalyticsManager::startnGageSession() {
    if (!config()->isNGageIntegrated()) return;
    // Forgets a reward noted earlier, so that the next onDeltaPostSuccess does not remove anything
    // from the kit on its account.
    pendingReward_ = 0;
    nGageX::sharedInstance()->startnGageSession(config()->getNGageAppKey());
    nGageX::sharedInstance()->setDelegate(this);
}

void PLAnalyticsManager::startgrowMobileSession() {
    // Two switches must agree: VGGameConfig says whether the kit is built in, PLGameConstants
    // whether it is enabled.
    if (config()->isGrowMobileIntegrated() && constants()->getIsgrowMobileEnable())
        marketingSdksX::sharedInstance()->startgrowMobileSession(config()->getGrowMobileAppKey(), config()->getGrowMobileAppSecret());
}

void PLAnalyticsManager::startAnalyticsSessions() {
    // The session starts on the config alone. The switch in PLGameConstants is asked later, by
    // logAnalyticsEvent for each event that is not forced.
    if (config()->isFlurryIntegrated()) FlurryBridge::startSession(config()->getFlurryAppKey());
}

void PLAnalyticsManager::setFlurryUserId() {
    if (config()->isFlurryIntegrated() && constants()->getIsFlurryEnable())
        FlurryBridge::setUserId(game()->getUser()->getUserId());
}

// The engagement kit

bool PLAnalyticsManager::isnGageOn() const { return config()->isNGageIntegrated() && constants()->getIsnGageEnable(); }

void PLAnalyticsManager::completenGageAction(const std::string& action) {
    if (isnGageOn()) nGageX::sharedInstance()->completeAction(action);
}

void PLAnalyticsManager::completenGageActionValue(const std::string& action, const std::string& value) {
    if (isnGageOn()) nGageX::sharedInstance()->completeActionValue(action, value);
}

void PLAnalyticsManager::getnGagePendingReward() { if (isnGageOn()) nGageX::sharedInstance()->getPendingReward(); }
// Gives 0 when the kit is off, the same as when nothing is saved.
int PLAnalyticsManager::getnGageSavedReward() { return isnGageOn() ? nGageX::sharedInstance()->getSavedReward() : 0; }
void PLAnalyticsManager::shownGageAnaliticsPopup() { nGageX::sharedInstance()->shownGageAnaliticsPopup(); }

// First half of a reward: the gems are awarded here, but the kit goes on holding them as pending
// until onDeltaPostSuccess. An amount of zero or less is ignored and does not disturb one noted
// before.
void PLAnalyticsManager::onReceivenGageReward(int gems) {
    if (gems <= 0) return;
    // A later reward replaces the number instead of adding to it. That is enough, because
    // onDeltaPostSuccess only asks whether it is above 0.
    pendingReward_ = gems;
    PLInAppOverlay::sharedInstance(true)->awardFreeCurrency(0, gems, "");
}

// Second half of a reward: only after a successful post is the kit told to drop it. Dropping it
// earlier would leave nothing to fall back on if the post failed.
void PLAnalyticsManager::onDeltaPostSuccess() {
    if (pendingReward_ > 0 && isnGageOn()) {
        // Set back first, so that the next success does not remove a reward that was not given
        // yet.
        pendingReward_ = 0;
        nGageX::sharedInstance()->removePendingReward();
    }
    // Not bound to the kit above: the sponsor's pending gems are cleared after each successful
    // post, with or without a reward.
    game()->getSponsorPayManager()->clearPendingGems();
}

// Interstitials and installs

// The kit opens its screen by itself when it is on.
bool PLAnalyticsManager::showChartBoostInterstitial() { return config()->isChartBoostIntegrated() && constants()->getIsChartBoostEnable(); }

void PLAnalyticsManager::showInterstetialAd() {
    // exchange returns the old value and stores its opposite, so the calls take turns: false shows
    // AdMob and leaves true, and the next call shows ChartBoost.
    if (std::exchange(secondInterstitial_, !secondInterstitial_)) WTUtil::showChartBoost();
    else WTUtil::showAdmobInter();
}

void PLAnalyticsManager::trackMatInAppActionWithParams(
    const std::string& a, const std::string& b, const std::string& c, const std::string& d) {
    // The four texts pass through unchanged, and the last two parameters are sent empty.
    if (config()->isMatIntegrated()) PLMarketingAPIManager::trackMatActionInApp(a, b, c, d, "", "");
}
