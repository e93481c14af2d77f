#include "PLSocialScene.h"

#include "engine/NotBuiltYet.h"

PLSocialScene* PLSocialScene::getInstance() { NOT_BUILT_YET(); return nullptr; }
bool PLSocialScene::getIsClickable() { NOT_BUILT_YET(); return true; }
void PLSocialScene::removeSocialPanel() { NOT_BUILT_YET(); }
