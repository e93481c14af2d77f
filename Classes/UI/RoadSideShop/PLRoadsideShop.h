// The model of the roadside shop building.
#pragma once

#include "PLKeptObject.h"

class PLRoadsideShop : public PLKeptObject {
public:
    using PLKeptObject::PLKeptObject;
};
