// Awards given by the server.
#pragma once

#include "WTObject.h"

#include <cstdint>

class WTArray;

class PLAwardManager : public WTObject {
public:
    bool loadAwardsFromServerArray(WTArray* awards, std::int64_t since);
};
