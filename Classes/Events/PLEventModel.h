// The player's record of a timed event.
#pragma once

#include "WTObject.h"

class PLEventModel : public WTObject {
public:
    void incrementEventActionCount();
};
