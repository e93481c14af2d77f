// Shows the picture of a player whom this one knows: his own as soon as the social network has it, until then the one for
// everybody. Bots have theirs in the app. Cards and popups derive from it; PLProfileImageManager fetches the pictures.
#pragma once

#include "PLProfileImageDelegate.h"
#include "engine/Sprite.h"

class PLSocialModelTwo;

class PLPortrait : public PLProfileImageDelegate {
public:
    void showPortrait(Sprite* place, Size size, const PLSocialModelTwo* who);
    void setUserFacebookImage(const std::string& facebookId, const std::string& userId);
    void updateImageTextureForId(const std::string&, const std::string&, Texture* picture) override;
    void resetProfilePictureDelegate();

private:
    Ref<Sprite> place_;
    Size size_;
    int pictureTag_ = -1;
};
