#include "PLPopUpManager.h"

#include "engine/NotBuiltYet.h"

void PLPopUpManager::addAndShowPopUp(PLBasePopUp*) { NOT_BUILT_YET(); }
bool PLPopUpManager::canAdd() { NOT_BUILT_YET(); return true; }
bool PLPopUpManager::hasPopUps() { NOT_BUILT_YET(); return false; }
bool PLPopUpManager::canRemoveCurrentPopUp() { NOT_BUILT_YET(); return false; }
void PLPopUpManager::removeCurrentPopUp() { NOT_BUILT_YET(); }
bool PLPopUpManager::canRemoveCurrentStartUpPopUp() { NOT_BUILT_YET(); return false; }
void PLPopUpManager::removeStartUpPopUp() { NOT_BUILT_YET(); }
bool PLPopUpManager::isShowingStartupPopUp() { NOT_BUILT_YET(); return false; }
void PLPopUpManager::showStartUpPopUpIfAvailable() { NOT_BUILT_YET(); }
