// Banners of offers, and prompts counted over the starts of the game.
#include "PLControlLayer.h"

#include "engine/NotBuiltYet.h"

void PLControlLayer::checkAndShowAllPopups() { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowStarterPackOffer(bool) { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowPackOffer(bool) { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowMultiplierOffer(bool) { NOT_BUILT_YET(); }
void PLControlLayer::hideStarterPackOffer() { NOT_BUILT_YET(); }
void PLControlLayer::hidePackOffer() { NOT_BUILT_YET(); }
void PLControlLayer::hideMultiplierOffer() { NOT_BUILT_YET(); }
bool PLControlLayer::isEnableStarterPackOffer() const { NOT_BUILT_YET(); return false; }
void PLControlLayer::showOfferBanner() { NOT_BUILT_YET(); }
void PLControlLayer::checkAndShowSeeionBasedPopUps() { NOT_BUILT_YET(); }
void PLControlLayer::updateSeesionCountForPopUpType(int, int) { NOT_BUILT_YET(); }
void PLControlLayer::offerPackPressed() { NOT_BUILT_YET(); }
void PLControlLayer::staterPackPressed() { NOT_BUILT_YET(); }
void PLControlLayer::muliplierPackPressed() { NOT_BUILT_YET(); }
void PLControlLayer::specialOfferBannerClicked() { NOT_BUILT_YET(); }
