#include "PLJsonManager.h"

#include "engine/NotBuiltYet.h"

PLJsonManager* PLJsonManager::sharedPLJsonManager() {
    static Ref<PLJsonManager> shared = makeRef<PLJsonManager>();
    return shared;
}
void PLJsonManager::performLanguageChangeTasks() { NOT_BUILT_YET(); }
bool PLJsonManager::isDataPopulated() const { NOT_BUILT_YET(); return true; }
void PLJsonManager::loadDataFromJson() { NOT_BUILT_YET(); }
float PLJsonManager::getJsonVersion() const { NOT_BUILT_YET(); return 0; }
