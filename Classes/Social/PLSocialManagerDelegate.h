// Told how a connection to the social network ended. PLFacebookManager forgets it when it goes.
#pragma once

class PLSocialManagerDelegate {
public:
    virtual ~PLSocialManagerDelegate();
    virtual void onFacebookConnectSuccess() {}
    virtual void onFacebookConnectFailed() {}
};
