#include "PLInAppOverlay.h"

#include "PLInAppOverlayDelegate.h"
#include "engine/NotBuiltYet.h"

PLInAppOverlay* PLInAppOverlay::sharedInstance(bool) {
    static Ref<PLInAppOverlay> shared = makeRef<PLInAppOverlay>();
    return shared;
}
void PLInAppOverlay::buyItem(const std::string&, PLInAppOverlayDelegate* delegate, bool) {
    NOT_BUILT_YET();
    if (delegate) delegate->inAppFailedForIdentifier();
}
void PLInAppOverlay::removeDelegate() { NOT_BUILT_YET(); }
void PLInAppOverlay::setDelegateNil() { NOT_BUILT_YET(); }
void PLInAppOverlay::consumeAllPendingPurchases() { NOT_BUILT_YET(); }
void PLInAppOverlay::populateInAppItems() { NOT_BUILT_YET(); }
void PLInAppOverlay::configureProducts(const std::string&) { NOT_BUILT_YET(); }
void PLInAppOverlay::showIndicatorDialog() { NOT_BUILT_YET(); }
void PLInAppOverlay::hideIndicatorDialog() { NOT_BUILT_YET(); }
