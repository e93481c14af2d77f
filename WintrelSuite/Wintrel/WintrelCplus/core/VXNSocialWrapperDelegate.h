// Receives what the login module reports, on the main thread. A delegate that goes away is forgotten by the
// wrapper by itself.
#pragma once

#include <string>

class VXNUser;

class VXNSocialWrapperDelegate {
public:
    virtual ~VXNSocialWrapperDelegate();
    virtual void SLSocialWrapperSuccess(VXNUser*) {}
    // Two JSON texts: the friends who have the game, and what the module says of the player.
    virtual void SLSocialWrapperInstalledFriendsSuccess(const std::string& /*friends*/, const std::string& /*player*/) {}
    virtual void facebookConnectionFailed(const std::string& /*reason*/) {}
    virtual void socialProcessStarted() = 0;
    virtual void socialProcessEnded() = 0;
    virtual void onSocialInviteSuccess(const std::string& /*text*/) {}
    virtual void onSocialProfileImageSuccess(
        const std::string& /*facebookId*/, int /*tag*/, int* /*pixels*/, int /*width*/, int /*height*/, int /*size*/) {}
    virtual void onSocialProffileImageDownload(const std::string& /*path*/, int /*tag*/, const std::string& /*facebookId*/) {}
    virtual void onSocialPostOnWallSuccess() {}
};
