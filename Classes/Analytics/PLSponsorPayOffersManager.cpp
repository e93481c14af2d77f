#include "PLSponsorPayOffersManager.h"

#include "engine/NotBuiltYet.h"

void PLSponsorPayOffersManager::awardPendingGems() { NOT_BUILT_YET(); }
bool PLSponsorPayOffersManager::shouldOpenLockedItem() { NOT_BUILT_YET(); return false; }
bool PLSponsorPayOffersManager::shouldShowOfferWallOffer() { NOT_BUILT_YET(); return false; }
void PLSponsorPayOffersManager::incrementTruckUiOpenCountSession() { NOT_BUILT_YET(); }
bool PLSponsorPayOffersManager::shouldShowInterstitialOffer() { NOT_BUILT_YET(); return false; }
void PLSponsorPayOffersManager::setIsInterstitialDisplayedSession(bool) { NOT_BUILT_YET(); }
void PLSponsorPayOffersManager::incrementInterstitialDisplayedCountDay(std::int64_t) { NOT_BUILT_YET(); }
PLMysteryBoxModel* PLSponsorPayOffersManager::getMysteryBoxModelCopy() { NOT_BUILT_YET(); return nullptr; }
void PLSponsorPayOffersManager::invalidateInterstitialSessionDependencies() { NOT_BUILT_YET(); }
