// The multiplier pack.
#pragma once

#include "WTObject.h"

#include <cstdint>

class WTMap;

class PLMultiplierPkgManager : public WTObject {
public:
    void loadMultiPackModelFromServer(WTMap* model);
    bool shoulShowdMultiOfferPack();
    void showMultiplierPopUp();
    std::int64_t getPackageRemainingTime();
};
