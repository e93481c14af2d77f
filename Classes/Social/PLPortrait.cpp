/*
 * Draws a player's stock picture into a sprite at once and replaces it when the network's picture
 * is there. Each showPortrait first cancels the registration of the player before, then may
 * register anew; the answer comes through updateImageTextureForId, at once or later. pictureTag_
 * links these steps, and -1 means there is nothing to cancel.
 */
#include "PLPortrait.h"

#include "PLProfileImageManager.h"
#include "PLSocialModelTwo.h"
#include "PLUtil.h"

#include <utility>

void PLPortrait::showPortrait(Sprite* place, Size size, const PLSocialModelTwo* who) {
    resetProfilePictureDelegate();                    // a picture that still comes belongs to the player shown before
    place_ = place;
    size_ = size;
    PLUtil::setPictureWithin(place, who->getPictureName(), size);
    if (who->getRelationType() > kRelationBot) setUserFacebookImage(who->getFacebookId(), who->getUserId());
}

void PLPortrait::setUserFacebookImage(const std::string& facebookId, const std::string& userId) {
    if (facebookId.empty()) return;
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    // The tag is needed for the lookup itself: a picture already kept ends the registration under
    // it, while a null result leaves the sprite as it is until the download comes.
    pictureTag_ = pictures->setDelegateAndGetTag(this, userId);
    updateImageTextureForId(facebookId, userId, pictures->getTextureForId(facebookId, pictureTag_));
}

void PLPortrait::updateImageTextureForId(const std::string&, const std::string&, Texture* picture) {
    if (picture) PLUtil::setPictureWithin(place_, picture, size_);
}

void PLPortrait::resetProfilePictureDelegate() {
    if (const int tag = std::exchange(pictureTag_, -1); tag >= 0) PLProfileImageManager::getSharedInstance(true)->resetDelegateForTag(tag);
}
