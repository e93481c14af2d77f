// The rotating discount.
#pragma once

#include "WTObject.h"

class WTMap;

class KVDiscountManager : public WTObject {
public:
    void loadStarterPackModelFromServer(WTMap* model);
};
