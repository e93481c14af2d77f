#include "PLCustomOfferManager.h"

#include "engine/NotBuiltYet.h"

void PLCustomOfferManager::populateOffersData(WTArray*, int) { NOT_BUILT_YET(); }
void PLCustomOfferManager::loadModelFromServer(WTMap*) { NOT_BUILT_YET(); }
bool PLCustomOfferManager::shouldShowOfferNotification() { NOT_BUILT_YET(); return false; }
void PLCustomOfferManager::checkAndPersistSalePackModel() { NOT_BUILT_YET(); }
bool PLCustomOfferManager::showLevelOfferForLevel(int) { NOT_BUILT_YET(); return false; }
WTArray* PLCustomOfferManager::getOffersData() { NOT_BUILT_YET(); return nullptr; }
void PLCustomOfferManager::updateNotificationStatus() { NOT_BUILT_YET(); }
void PLCustomOfferManager::handleCellTap(PLCustomOfferModel*) { NOT_BUILT_YET(); }
void PLCustomOfferManager::showMegaSalePopUp() { NOT_BUILT_YET(); }
std::vector<std::string> PLCustomOfferManager::getAllInAppIDs() { NOT_BUILT_YET(); return {}; }
bool PLCustomOfferManager::awardProduct(const std::string&) { NOT_BUILT_YET(); return false; }
