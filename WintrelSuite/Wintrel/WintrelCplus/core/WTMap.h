// Objects by text key: every JSON object, request parameter and record of a save.
#pragma once

#include "WTKeyed.h"

class WTMap : public WTKeyed<std::string> {
public:
    int getCID() const override { return WTClassId::MAP; }
};

// What lies in a map that may be absent itself; null when it is not there or of another kind.
WTMap* mapIn(const WTMap* map, std::string_view key);
WTArray* listIn(const WTMap* map, std::string_view key);
