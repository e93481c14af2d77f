// A received gift box on the map.
#pragma once

#include "PLUIObject.h"

class PLUIGiftBox : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    void handleTouch();
};
