// The record of a character that walks onto the farm: a visitor, the peddler.
#pragma once

#include "PLObject.h"

class PLWalkModel : public PLObject {
public:
    using PLObject::PLObject;
};
