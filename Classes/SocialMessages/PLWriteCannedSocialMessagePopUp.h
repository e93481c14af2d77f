// Asks a friend for something.
#pragma once

#include "PLBasePopUp.h"

class PLSocialModelTwo;

class PLWriteCannedSocialMessagePopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLWriteCannedSocialMessagePopUp* getInstance(PLSocialModelTwo* friendModel);
};
