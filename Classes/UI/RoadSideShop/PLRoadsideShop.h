// The model of the roadside shop building.
#pragma once

#include "PLObject.h"

class PLRoadsideShop : public PLObject {
public:
    using PLObject::PLObject;
};
