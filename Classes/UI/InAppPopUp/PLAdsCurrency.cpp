#include "PLAdsCurrency.h"

#include "Game.h"
#include "PLAdsManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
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

PLUserState* saved() { return game()->getUserStats(); }

}

// The saved game knows, for the settings do not survive a new installation. They count for games from before it did.
int PLAdsCurrency::getOfferWallRewardedGemCount() {
    const int total = saved()->getOfferWallGems();
    return total > 0 ? total : WTUserDefaults::sharedInstance()->getIntForKey(CREDITED, 0);
}

void PLAdsCurrency::updateOfferWallRewardedGemCount(int total) {
    saved()->setOfferWallGems(total);
    // The setting counts while the game has no total: it may not speak for gems that no save holds, or that of a farm which
    // may give way to the lost one.
    if (!game()->getGameStateHandler()->saveNow()) return;
    if (PLDeltaManager::sharedDeltaManager(true)->isFarmLost()) return;
    WTUserDefaults::sharedInstance()->setKeyValue(CREDITED, total);
    WTUserDefaults::sharedInstance()->persist();
}

PLFilmReward PLAdsCurrency::getFilmReward() const {
    return currencyType_ == kPremiumGems    ? PLFilmReward{GEMS_KEY, VIDEO_GEMS}
           : currencyType_ == kPremiumCoins ? PLFilmReward{COINS_KEY, VIDEO_COINS}
                                            : PLFilmReward();
}

void PLAdsCurrency::onVideoAdResponse(int result) {
    if (result == kVideoAdNone) MessageBox::show(text("WATCH_AD_MSG_TRY_AGAIN"), text("WATCH_AD_MSG_NO_VIDEO"));
    else if (result == kVideoAdWatched) currencyCredited();
}

void PLAdsCurrency::onOfferWallAdResponse(int total, int) {
    const int credited = getOfferWallRewardedGemCount();
    if (total <= credited) return;
    const int earned = total - credited;
    PLSavePause pause = PLSavePause::begin("gems of the offer wall are being credited");
    farm()->updateAndLogCurrency(earned, kOperationAdd, kPremiumGems, "OfferWallAdBucks");
    saved()->setOfferWallGems(total);
    pause.end();
    updateOfferWallRewardedGemCount(total);
    hud()->updatePlayerHud(0);
    MessageBox::show(
        WTLocaleManager::sharedInstance()->getValueForKey("OFFER_WALL_MSG_GEM_AWARDED", {earned}), text("CONGRATULATION_TEXT"));
    currencyCredited();
}
