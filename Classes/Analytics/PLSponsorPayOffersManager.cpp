#include "PLSponsorPayOffersManager.h"

#include "engine/NotBuiltYet.h"

void PLSponsorPayOffersManager::awardPendingGems() { NOT_BUILT_YET(); }
bool PLSponsorPayOffersManager::shouldOpenLockedItem() { NOT_BUILT_YET(); return false; }
bool PLSponsorPayOffersManager::shouldShowOfferWallOffer() { NOT_BUILT_YET(); return false; }
PLMysteryBoxModel* PLSponsorPayOffersManager::getMysteryBoxModelCopy() { NOT_BUILT_YET(); return nullptr; }
void PLSponsorPayOffersManager::invalidateInterstitialSessionDependencies() { NOT_BUILT_YET(); }
