// The bridge to the second maker's service kit: a social network through it, its store, its events. It keeps no
// rules: callers ask VGGameConfig::isMunerisIntegrated first. There is one delegate, so whoever came last hears the
// next report.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "WTObject.h"

#include <string>

class MunerisX : public WTObject {
public:
    static MunerisX* sharedInstance();                // lives as long as the process
    void setDelegate(MunerisWrapperDelegate* delegate);       // borrowed

    void logEvent(const std::string& name);
    void logEventWithParams(const std::string& name, const std::string& json);
    void loadGooglePlus(const std::string& name);
    void hideGooglePlusBtn();
    bool munerisIsTakeoversOffersAvailable();

    void buyProduct(const std::string& productId);
    void consumePendingItem();
    void removePending();

    void getFacebookInstalledFriendsWithDelegate(MunerisWrapperDelegate* delegate);
    void inviteFacebookFriendsWithDelegate(MunerisWrapperDelegate* delegate);
    void postMsgOnFacebookWallWithDelegate(MunerisWrapperDelegate* delegate, const std::string& caption, const std::string& message,
                                           const std::string& title, const std::string& picture);
    void logoutFromFacebook();
    void socialInstalledFriendsDidSucceeded() {}

    // What the Java side reports, on the main thread.
    void onMonerisProcessStarted();
    void onMonerisProcessEnded();
    void onGetFacebookInstallGameFriendsSuccess(const std::string& friends, const std::string& player);

private:
    friend MunerisWrapperDelegate;
    MunerisWrapperDelegate* delegate_ = nullptr;
};

// The bridge that hears the Java side's reports: none until something was asked.
void setMunerisWrapperDelegate(MunerisX* bridge);
MunerisX* currentMunerisBridge();

std::string munerisIsBuyAnyPending();                 // the product of an unfinished purchase, else ""
bool munerisIsCheckPoint();
