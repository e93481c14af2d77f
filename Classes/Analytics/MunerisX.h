// The bridge to the second service kit.
#pragma once

#include "WTObject.h"

#include <string>

class MunerisWrapperDelegate;

class MunerisX : public WTObject {
public:
    static MunerisX* sharedInstance();
    void setDelegate(MunerisWrapperDelegate* delegate);
    void logEvent(const std::string& name);
    void logEventWithParams(const std::string& name, const std::string& json);
    void buyProduct(const std::string& productId);
    void consumePendingItem();
    void removePending();
    void getFacebookInstalledFriendsWithDelegate(MunerisWrapperDelegate* delegate);
    void inviteFacebookFriendsWithDelegate(MunerisWrapperDelegate* delegate);
    void postMsgOnFacebookWallWithDelegate(MunerisWrapperDelegate* delegate, const std::string& footer, const std::string& message,
                                           const std::string& title, const std::string& picture);
};
