#include "PLInAppOffersManager.h"

#include "PLInAppOfferModel.h"
#include "engine/NotBuiltYet.h"

PLInAppOffersManager* PLInAppOffersManager::sharedInstance() {
    static Ref<PLInAppOffersManager> shared = makeRef<PLInAppOffersManager>();
    return shared;
}
void PLInAppOffersManager::populate(WTMap*) { NOT_BUILT_YET(); }
PLInAppOfferModel* PLInAppOffersManager::getOfferDataForInAppItemR(const PLVGInAppItem*) { NOT_BUILT_YET(); return new PLInAppOfferModel(); }
