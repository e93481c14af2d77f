/*
 * Keeps textures by id and brings each download to those who wait for it. A delegate registers
 * first and then asks with its tag: a kept texture is returned at once and ends the registration,
 * otherwise the tag is queued in waiting_. When the download comes, the queue is emptied and the
 * tags that are still registered are told.
 */
#include "PLProfileImageManager.h"

#include "PLProfileImageDelegate.h"
#include "VXNSocialWrapper.h"
#include "engine/Texture.h"

#include <utility>

static Ref<PLProfileImageManager> theProfileImageManager;

PLProfileImageDelegate::~PLProfileImageDelegate() {
    // One delegate may hold several tags, so all entries are searched. The derived object is
    // already gone here, and only its address is compared.
    if (theProfileImageManager)
        std::erase_if(theProfileImageManager->registrations_, [this](const auto& one) { return one.second.delegate == this; });
}

PLProfileImageManager* PLProfileImageManager::getSharedInstance(bool create) {
    if (!theProfileImageManager && create) theProfileImageManager = makeRef<PLProfileImageManager>();
    return theProfileImageManager;
}

void PLProfileImageManager::releaseShared() { theProfileImageManager = nullptr; }
PLProfileImageManager::PLProfileImageManager() = default;
PLProfileImageManager::~PLProfileImageManager() = default;

int PLProfileImageManager::setDelegateAndGetTag(PLProfileImageDelegate* delegate, const std::string& info) {
    // Tags count up from 1, so the -1 that PLPortrait uses for none is not among them.
    registrations_[++lastTag_] = {delegate, info};
    return lastTag_;
}

void PLProfileImageManager::resetDelegateForTag(int tag) { registrations_.erase(tag); }

void PLProfileImageManager::removeAllDelegates() {
    registrations_.clear();
    waiting_.clear();
}

Texture* PLProfileImageManager::getTextureForId(const std::string& id, int tag) {
    if (const auto known = pictures_.find(id); known != pictures_.end()) {
        resetDelegateForTag(tag);
        return known->second;
    }
    if (id.empty()) return nullptr;
    std::vector<int>& waiting = waiting_[id];
    waiting.push_back(tag);
    // Only the first in the queue starts a download; a second asker for the same id makes the size
    // 2 and just waits.
    if (waiting.size() == 1) VXNSocialWrapper::sharedInstance()->getProfilePictureForUser(this, id, tag);
    return nullptr;
}

void PLProfileImageManager::onSocialProffileImageDownload(const std::string& path, int, const std::string& id) {
    const std::vector<int> waiting = std::exchange(waiting_[id], {});
    // The entry goes even if the file can't be read: the next asker then makes the size 1 again
    // and so starts a new download.
    waiting_.erase(id);
    const Ref<Texture> picture(Texture::createFromFile(path));
    if (!picture) return;                             // whoever asks next has it fetched again
    pictures_[id] = picture;
    for (const int tag : waiting) {
        const auto found = registrations_.find(tag);
        if (found == registrations_.end()) continue;
        // Copied and erased before the call, because the delegate may register or cancel others
        // while it is being told. For the same reason each tag is looked up afresh.
        const Registration one = found->second;
        registrations_.erase(found);
        if (one.delegate) one.delegate->updateImageTextureForId(id, one.info, picture);
    }
}
