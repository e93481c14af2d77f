// A pet house's model.
#pragma once

#include "PLKeptObject.h"

class PLPetHouse : public PLKeptObject {
public:
    using PLKeptObject::PLKeptObject;
};
