// The link to the social network.
#pragma once

#include "WTObject.h"

class PLSocialManagerDelegate;

class PLFacebookManager : public WTObject {
public:
    static PLFacebookManager* getSharedInstance(bool create);
    void facebookConnectWithDelegate(PLSocialManagerDelegate* delegate);
    void nullifySocialManagerDelegate();
    bool getIsFacebookConnected() const;
};
