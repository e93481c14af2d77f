// The game's side of the login module, which runs on the Java side: who is logged in, friends who have the
// game, wall posts, invitations and profile pictures. Each request that takes a delegate replaces the last one, but for
// pictures: many may be on their way at once.
#pragma once

#include "VXNUser.h"
#include "WTObject.h"
#include "engine/Object.h"

#include <string>
#include <vector>

class VXNSocialWrapperDelegate;

class VXNSocialWrapper : public WTObject {
public:
    static VXNSocialWrapper* sharedInstance();

    // For the loader at start: a login reported before is handed over at once.
    void setDelegate(VXNSocialWrapperDelegate* delegate);
    void invalidateDelegate() { delegate_ = nullptr; }

    void initiateProcessWithDelegate(VXNSocialWrapperDelegate* delegate);
    void initiateFacebookLoginWithDelegate(VXNSocialWrapperDelegate* delegate);
    void logoutFB();
    void getFriendsListWithInstalledGameWithDelegate(VXNSocialWrapperDelegate* delegate);
    // The module's own list shows neither text.
    void loadFriendListWithDelegate(VXNSocialWrapperDelegate* delegate, const std::string& description, const std::string& footer);
    void inviteViaFBWithDelegate(VXNSocialWrapperDelegate* delegate);
    void postMessageOnWall(VXNSocialWrapperDelegate* delegate, const std::string& caption, const std::string& title,
                           const std::string& message, const std::string& picture);
    void getProfilePictureForUser(VXNSocialWrapperDelegate* delegate, const std::string& facebookId, int tag);

    // The module keeps the record for later logins.
    void saveUserData(const VXNUser* user);
    VXNUser* getUser() const { return user_; }           // null before the first login
    bool getIsExistingUser();                            // the account existed before this login
    bool getIsUserLoginScreen();
    bool getIsFacebookLoggedIn();

    // What the Java side reports, on the main thread.
    void onLoginSuccess(const std::string& json);
    void didGetInstalledFBFriends(const std::string& friends, const std::string& player);
    void facebookConnectionFailed(const std::string& reason);
    void socialProcessStarted();
    void socialProcessEnded();
    void onSocialInviteSuccess(const std::string& text);
    void onSocialProffileImageDownload(const std::string& path, int tag, const std::string& facebookId);
    void postOnWallSuccess();

private:
    friend VXNSocialWrapperDelegate;
    void socialDidSucceeded();
    template <class... P, class... A> void tell(void (VXNSocialWrapperDelegate::*event)(P...), const A&... arguments);

    struct PictureRequest {
        VXNSocialWrapperDelegate* delegate;
        int tag;
        std::string facebookId;
    };
    VXNSocialWrapperDelegate* delegate_ = nullptr;
    std::vector<PictureRequest> pictures_;
    Ref<VXNUser> user_;                                  // one object for every login
    bool undelivered_ = false;                           // a login that no delegate has heard of
};
