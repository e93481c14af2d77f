#include "InMobiManager.h"

#include "engine/NotBuiltYet.h"

InMobiManager* InMobiManager::sharedInstance() {
    static const Ref<InMobiManager> shared = makeRef<InMobiManager>();
    return shared;
}
void InMobiManager::reloadNativeAds(int) { NOT_BUILT_YET(); }
void InMobiManager::removeAllAds() { NOT_BUILT_YET(); }
bool InMobiManager::isNativeAdLocation(int) { NOT_BUILT_YET(); return false; }
bool InMobiManager::isNativeAdLoaded(int) { NOT_BUILT_YET(); return false; }
int InMobiManager::covertAdLocationToIndex(int) { NOT_BUILT_YET(); return -1; }
WTMap* InMobiManager::getNativeAdforIndex(int) { NOT_BUILT_YET(); return nullptr; }
void InMobiManager::nativeAdAtached(int) { NOT_BUILT_YET(); }
