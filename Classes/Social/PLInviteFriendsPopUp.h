// Invites friends to the game.
#pragma once

#include "PLBasePopUp.h"

class PLInviteFriendsPopUp : public PLBasePopUp {
public:
    void removePopUp() override { removeFromParent(); }
    static PLInviteFriendsPopUp* getInstance(bool atStart);
};
