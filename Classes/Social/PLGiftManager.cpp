#include "PLGiftManager.h"

#include "engine/NotBuiltYet.h"

void PLGiftManager::placeAlreadyRecievedGiftBoxes() { NOT_BUILT_YET(); }
bool PLGiftManager::isAnyNewGiftCard() { NOT_BUILT_YET(); return false; }
int PLGiftManager::getNewGiftCardCount() { NOT_BUILT_YET(); return 0; }
void PLGiftManager::addBlinkingSpriteOnPosition() { NOT_BUILT_YET(); }
void PLGiftManager::reloadGiftMeta() { NOT_BUILT_YET(); }
bool PLGiftManager::loadFromServer(WTArray*) { NOT_BUILT_YET(); return true; }
void PLGiftManager::handlePurchaseForPendingGift() { NOT_BUILT_YET(); }
