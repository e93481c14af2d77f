// Marks a JSON null.
#pragma once

#include "WTObject.h"

class WTNull final : public WTObject {
public:
    int getCID() const override { return WTClassId::NIL; }
};
