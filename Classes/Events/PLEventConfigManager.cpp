#include "PLEventConfigManager.h"

#include "engine/NotBuiltYet.h"

PLEventConfigManager* PLEventConfigManager::getSharedEventConfigManager(bool) {
    static Ref<PLEventConfigManager> shared = makeRef<PLEventConfigManager>();
    return shared;
}
bool PLEventConfigManager::populateEventConfig(WTMap*) { NOT_BUILT_YET(); return false; }
PLEventConfigBase* PLEventConfigManager::getEventConfig() { NOT_BUILT_YET(); return nullptr; }
