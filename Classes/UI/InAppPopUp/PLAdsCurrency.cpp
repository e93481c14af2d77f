#include "PLAdsCurrency.h"

#include "PLAdsManager.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMainController.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUserState.h"
#include "WTUserDefaults.h"
#include "engine/MessageBox.h"

namespace {

constexpr const char* CREDITED = "GemsOW";

PLUserState* saved() { return PLGameState::sharedGameState(true)->getUserStats(); }

void credit(int amount, kGPremiumItemType currency, const char* reason) {
    PLMainController::sharedMainController(true)->updateAndLogCurrency(amount, kOperationAdd, currency, reason);
    PLControlLayer::sharedControlLayer(true)->updatePlayerHud(0);
}

void congratulate(const char* message, int amount) {
    MessageBox::show(WTLocaleManager::sharedInstance()->getValueForKey(message, {amount}), text("CONGRATULATION_TEXT"));
}

}

// The saved game knows, for the settings do not survive a new installation. They count for games from before it did.
int PLAdsCurrency::getOfferWallRewardedGemCount() {
    const int total = saved()->getOfferWallGems();
    return total > 0 ? total : WTUserDefaults::sharedInstance()->getIntForKey(CREDITED, 0);
}

void PLAdsCurrency::updateOfferWallRewardedGemCount(int total) {
    saved()->setOfferWallGems(total);
    WTUserDefaults::sharedInstance()->setKeyValue(CREDITED, total);
    WTUserDefaults::sharedInstance()->persist();
}

void PLAdsCurrency::onVideoAdResponse(int result) {
    if (result == kVideoAdNone) return MessageBox::show(text("WATCH_AD_MSG_TRY_AGAIN"), text("WATCH_AD_MSG_NO_VIDEO"));
    const bool gems = currencyType_ == kPremiumGems;
    if (result != kVideoAdWatched || (!gems && currencyType_ != kPremiumCoins)) return;
    const int amount = gems ? VIDEO_GEMS : VIDEO_COINS;
    credit(amount, currencyType_, "RewardedVideoAdBucks");
    congratulate(gems ? "WATCH_AD_MSG_GEM_AWARDED" : "WATCH_AD_MSG_COIN_AWARDED", amount);
    currencyCredited();
}

void PLAdsCurrency::onOfferWallAdResponse(int total, int) {
    const int credited = getOfferWallRewardedGemCount();
    if (total <= credited) return;
    const int earned = total - credited;
    PLSavePause pause = PLSavePause::begin("gems of the offer wall are being credited");
    credit(earned, kPremiumGems, "OfferWallAdBucks");
    saved()->setOfferWallGems(total);
    pause.end();
    PLGameState::sharedGameState(true)->getGameStateHandler()->saveNow(); // before the setting, which counts while the game has no total
    updateOfferWallRewardedGemCount(total);
    congratulate("OFFER_WALL_MSG_GEM_AWARDED", earned);
    currencyCredited();
}
