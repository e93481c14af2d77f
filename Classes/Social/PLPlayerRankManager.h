// The player's rank in events.
#pragma once

#include "WTObject.h"

class PLPlayerRankManager : public WTObject {
public:
    bool isCurrentUserTopper();
};
