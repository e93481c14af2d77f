#include "PLJsonManager.h"

#include "engine/NotBuiltYet.h"

PLJsonManager* PLJsonManager::sharedPLJsonManager() {
    static Ref<PLJsonManager> shared = makeRef<PLJsonManager>();
    return shared;
}
void PLJsonManager::performLanguageChangeTasks() { NOT_BUILT_YET(); }
