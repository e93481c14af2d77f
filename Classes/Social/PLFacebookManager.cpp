#include "PLFacebookManager.h"

#include "engine/NotBuiltYet.h"

PLFacebookManager* PLFacebookManager::getSharedInstance(bool) {
    static Ref<PLFacebookManager> shared = makeRef<PLFacebookManager>();
    return shared;
}
void PLFacebookManager::facebookConnectWithDelegate(PLSocialManagerDelegate*) { NOT_BUILT_YET(); }
void PLFacebookManager::nullifySocialManagerDelegate() { NOT_BUILT_YET(); }
bool PLFacebookManager::getIsFacebookConnected() const { NOT_BUILT_YET(); return false; }
