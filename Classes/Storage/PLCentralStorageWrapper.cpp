#include "PLCentralStorageWrapper.h"

#include "engine/NotBuiltYet.h"

PLCentralStorageWrapper* PLCentralStorageWrapper::sharedStorageWrapper(bool) {
    static Ref<PLCentralStorageWrapper> shared = makeRef<PLCentralStorageWrapper>();
    return shared;
}
int PLCentralStorageWrapper::getCountForKey(const std::string&) { NOT_BUILT_YET(); return 0; }
int PLCentralStorageWrapper::addItem(const std::string&, int) { NOT_BUILT_YET(); return 1; }
int PLCentralStorageWrapper::addItem(const std::string&, int, Point, bool, float) { NOT_BUILT_YET(); return 1; }
bool PLCentralStorageWrapper::checkAndAddItem(const std::string&, int, Point, bool) { NOT_BUILT_YET(); return false; }
bool PLCentralStorageWrapper::consumeItemForKey(const std::string&, int, Point) { NOT_BUILT_YET(); return false; }
void PLCentralStorageWrapper::playAnimation(VGObject*, int, Point, int, float) { NOT_BUILT_YET(); }
