// A pet on the map.
#pragma once

#include "PLTypes.h"
#include "PLUIObject.h"

class PLUIPet : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
};
