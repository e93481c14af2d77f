#include "PLInviteFriendsPopUp.h"

#include "engine/NotBuiltYet.h"

PLInviteFriendsPopUp* PLInviteFriendsPopUp::getInstance(bool) { NOT_BUILT_YET(); return nullptr; }
