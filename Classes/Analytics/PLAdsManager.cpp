#include "PLAdsManager.h"

#include "engine/NotBuiltYet.h"

PLAdsManager* PLAdsManager::sharedInstance() {
    static Ref<PLAdsManager> shared = makeRef<PLAdsManager>();
    return shared;
}
void PLAdsManager::onOfferWallResponse(int, int) { NOT_BUILT_YET(); }
void PLAdsManager::onVideoAdResponse(int) { NOT_BUILT_YET(); }
bool PLAdsManager::showSpcialItemPopUp() { NOT_BUILT_YET(); return false; }
