// Links the game to the player's account in the social network: registers it with the game server once, and keeps the list
// of friends who play in step with the network's. Who asked for the connection hears how it ended.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLAlertLayer.h"
#include "VGRequestHandlerDelegate.h"
#include "VXNSocialWrapperDelegate.h"
#include "WTObject.h"

#include <set>
#include <string>

class PLSocialManagerDelegate;
class VGRequestHandler;
class WTArray;
class WTMap;

class PLFacebookManager : public WTObject,
                          public PLAlertLayerDelegate,
                          public MunerisWrapperDelegate,
                          public VXNSocialWrapperDelegate,
                          public VGRequestHandlerDelegate {
public:
    static PLFacebookManager* getSharedInstance(bool create);
    static void releaseShared();
    PLFacebookManager();
    ~PLFacebookManager() override;

    void facebookConnectWithDelegate(PLSocialManagerDelegate* delegate);
    void nullifySocialManagerDelegate() { delegate_ = nullptr; }
    bool getIsFacebookConnected() const { return connected_; }
    void setIsFacebookConnected(bool connected);
    void requestServerForFriends();
    // The kit may take a while for it: until the player connects anew, he counts as logged out.
    void logOut();
    bool isLoggedIn() const;

    // Answers of the network, through either kit
    void SLSocialWrapperInstalledFriendsSuccess(const std::string& friends, const std::string& player) override {
        onFacebookConnectSuccess(friends, player);
    }
    void munerisWrapperInstalledFriendsSuccess(const std::string& friends, const std::string& player) override {
        onFacebookConnectSuccess(friends, player);
    }
    void facebookConnectionFailed(const std::string& reason) override;
    void socialProcessStarted() override;
    void socialProcessEnded() override {}
    void munerisProcessStarted() override { socialProcessStarted(); }

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    void onAlertOkButtonPressed() override { answer(false); }
    void onAlertTickButtonPressed() override {}

private:
    friend PLSocialManagerDelegate;
    void onFacebookConnectSuccess(const std::string& friends, const std::string& player);
    void linkPlayer(const std::string& id, const std::string& name);
    void showErrorPopUpAndFBLogout(float dt);
    void answer(bool connected);
    void noteConnected(bool connected);
    void registered();
    void send(const std::string& path, int tag, WTMap* body);
    void endRequest();
    bool connected_ = false, knowsFriends_ = false, loggedOut_ = false;
    std::string error_, friends_, id_, name_;
    std::set<std::string> current_;                   // ids in the network of the friends who play
    Ref<WTArray> removed_;                            // social ids that the running sync takes out
    Ref<VGRequestHandler> request_;
    Ref<PLAlertLayer> alert_;
    PLSocialManagerDelegate* delegate_ = nullptr;
};
