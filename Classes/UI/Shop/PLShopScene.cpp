#include "PLShopScene.h"

#include "engine/NotBuiltYet.h"

PLShopScene* PLShopScene::getInstance(int) { NOT_BUILT_YET(); return nullptr; }
void PLShopScene::showShopPanel(bool, bool, bool) { NOT_BUILT_YET(); }
void PLShopScene::refreshTab() { NOT_BUILT_YET(); }
int PLShopScene::getSelectedTab() const { NOT_BUILT_YET(); return 0; }
void PLShopScene::setTabSelected(int, bool) { NOT_BUILT_YET(); }
void PLShopScene::scrollToSpecificItem(const std::string&) { NOT_BUILT_YET(); }
void PLShopScene::tabsMenuSetEnabled(int) { NOT_BUILT_YET(); }
void PLShopScene::hideAllShopTabCountForTab() { NOT_BUILT_YET(); }
