// A mystery box on the map.
#pragma once

#include "PLUIObject.h"

class PLUIMysteryBox : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    void handleTouch();
};
