// The mole mine on the map.
#pragma once

#include "PLTypes.h"
#include "PLUIObject.h"

class PLUIMoleMine : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    bool confirmToucheOnMine(GridPoint cell, Point touch);
};
