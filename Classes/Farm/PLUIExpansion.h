// A locked plot on the map.
#pragma once

#include "PLUIObject.h"

class PLUIExpansion : public PLUIObject {
public:
    PLUIExpansion(PLObject* model, Point position, int extraZ);
    bool getIsMovable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    bool handelClickOnObject() override;
};
