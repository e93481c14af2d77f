#include "PLProfileImageManager.h"

#include "engine/NotBuiltYet.h"

PLProfileImageManager* PLProfileImageManager::getSharedInstance(bool) {
    static Ref<PLProfileImageManager> shared = makeRef<PLProfileImageManager>();
    return shared;
}
void PLProfileImageManager::onSocialProffileImageDownload(const std::string&, int, const std::string&) { NOT_BUILT_YET(); }
void PLProfileImageManager::removeAllDelegates() { NOT_BUILT_YET(); }
void PLProfileImageManager::resetDelegateForTag(int) { NOT_BUILT_YET(); }
int PLProfileImageManager::setDelegateAndGetTag(PLProfileImageDelegate*, const std::string&) { NOT_BUILT_YET(); return -1; }
Texture* PLProfileImageManager::getTextureForId(const std::string&, int) { NOT_BUILT_YET(); return nullptr; }
