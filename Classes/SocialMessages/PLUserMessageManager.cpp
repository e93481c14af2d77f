#include "PLUserMessageManager.h"

#include "engine/NotBuiltYet.h"

PLUserMessageManager* PLUserMessageManager::sharedInstance(bool) {
    static Ref<PLUserMessageManager> shared = makeRef<PLUserMessageManager>();
    return shared;
}
bool PLUserMessageManager::loadMetaFromServerJson(WTArray*) { NOT_BUILT_YET(); return true; }
void PLUserMessageManager::checkConditionsToShowPopUp(bool) { NOT_BUILT_YET(); }
WTArray* PLUserMessageManager::getResourcesToDownload() { NOT_BUILT_YET(); return nullptr; }
void PLUserMessageManager::updateMessagesWithImagePath() { NOT_BUILT_YET(); }
