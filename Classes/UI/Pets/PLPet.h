// A pet's model.
#pragma once

#include "PLObject.h"

class PLPet : public PLObject {
public:
    using PLObject::PLObject;
};
