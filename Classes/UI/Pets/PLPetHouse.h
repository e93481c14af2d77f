// A pet house's model.
#pragma once

#include "PLObject.h"

class PLPetHouse : public PLObject {
public:
    using PLObject::PLObject;
};
