#include "nGageX.h"

#include "engine/NotBuiltYet.h"

nGageX* nGageX::sharedInstance() {
    static Ref<nGageX> shared = makeRef<nGageX>();
    return shared;
}
void nGageX::setDelegate(nGageXDelegate*) { NOT_BUILT_YET(); }
void nGageX::startnGageSession(const std::string&) { NOT_BUILT_YET(); }
void nGageX::shownGageAnaliticsPopup() { NOT_BUILT_YET(); }
void nGageX::completeAction(const std::string&) { NOT_BUILT_YET(); }
void nGageX::completeActionValue(const std::string&, const std::string&) { NOT_BUILT_YET(); }
int nGageX::getSavedReward() { NOT_BUILT_YET(); return 0; }
void nGageX::getPendingReward() { NOT_BUILT_YET(); }
void nGageX::removePendingReward() { NOT_BUILT_YET(); }
