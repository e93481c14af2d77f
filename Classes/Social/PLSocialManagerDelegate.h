// Told how a connection to the social network ended.
#pragma once

class PLSocialManagerDelegate {
public:
    virtual ~PLSocialManagerDelegate() = default;
    virtual void onFacebookConnectSuccess() {}
    virtual void onFacebookConnectFailed() {}
};
