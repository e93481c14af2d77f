#include "PLSponsorPayOffersManager.h"

#include "PLGameState.h"
#include "PLMysteryBoxManager.h"
#include "WTUserDefaults.h"
#include "engine/NotBuiltYet.h"

static constexpr const char* FILM_FOR_BOX = "should_open_locked_item";

PLSponsorPayOffersManager::PLSponsorPayOffersManager() = default;
PLSponsorPayOffersManager::~PLSponsorPayOffersManager() = default;

void PLSponsorPayOffersManager::awardPendingGems() { NOT_BUILT_YET(); }
void PLSponsorPayOffersManager::clearPendingGems() { NOT_BUILT_YET(); }
bool PLSponsorPayOffersManager::shouldShowOfferWallOffer() { NOT_BUILT_YET(); return false; }
void PLSponsorPayOffersManager::incrementTruckUiOpenCountSession() { NOT_BUILT_YET(); }
bool PLSponsorPayOffersManager::shouldShowInterstitialOffer() { NOT_BUILT_YET(); return false; }
void PLSponsorPayOffersManager::setIsInterstitialDisplayedSession(bool) { NOT_BUILT_YET(); }
void PLSponsorPayOffersManager::incrementInterstitialDisplayedCountDay(std::int64_t) { NOT_BUILT_YET(); }
bool PLSponsorPayOffersManager::shouldShowRewardedVideoOffer(int) { NOT_BUILT_YET(); return false; }
void PLSponsorPayOffersManager::checkAvailabilityOfSponsorPayActivity(int) { NOT_BUILT_YET(); }
void PLSponsorPayOffersManager::invalidateInterstitialSessionDependencies() { NOT_BUILT_YET(); }

// The locked mystery box

void PLSponsorPayOffersManager::SetshouldOpenLocked(bool open) {
    WTUserDefaults::sharedInstance()->setKeyValue(FILM_FOR_BOX, open ? 1 : 0);
    WTUserDefaults::sharedInstance()->persist();
}

bool PLSponsorPayOffersManager::shouldOpenLockedItem() {
    const bool open = WTUserDefaults::sharedInstance()->getIntForKey(FILM_FOR_BOX, 0) != 0;
    if (open) SetshouldOpenLocked(false);
    return open;
}

PLMysteryBoxModel* PLSponsorPayOffersManager::getMysteryBoxModelCopy() {
    return box_ = Ref<PLMysteryBoxModel>::adopt(PLGameState::sharedGameState(true)->getMysteryBoxManager()->getValidMysteryBoxModelCopy());
}

void PLSponsorPayOffersManager::releaseMysteryBoxModelCopy() { box_ = nullptr; }
