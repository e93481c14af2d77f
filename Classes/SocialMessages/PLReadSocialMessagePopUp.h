// The messages of one player.
#pragma once

#include "PLBasePopUp.h"

class PLSocialModelTwo;

class PLReadSocialMessagePopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLReadSocialMessagePopUp* getInstance(PLSocialModelTwo* friendModel);
};
