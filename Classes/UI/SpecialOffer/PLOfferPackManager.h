// The offer pack.
#pragma once

#include "WTObject.h"

#include <cstdint>

class WTMap;

class PLOfferPackManager : public WTObject {
public:
    void loadOfferPackModelFromServer(WTMap* model);
    bool shouldShowOfferPack();
    void showOfferPackPopUp();
    std::int64_t getPackageRemainingTime();
};
