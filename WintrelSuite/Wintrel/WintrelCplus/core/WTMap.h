// Objects by text key: every JSON object, request parameter and record of a save.
#pragma once

#include "WTKeyed.h"

class WTMap : public WTKeyed<std::string> {
public:
    int getCID() const override { return WTClassId::MAP; }
};
