// The pets' bowls.
#pragma once

#include "WTObject.h"

class WTArray;

class PLPetBowlManager : public WTObject {
public:
    bool loadPetsBowlsArrayFromServer(WTArray* bowls);
};
