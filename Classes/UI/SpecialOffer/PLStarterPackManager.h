// The starter pack.
#pragma once

#include "WTObject.h"

#include <cstdint>

class WTMap;

class PLStarterPackManager : public WTObject {
public:
    void loadStarterPackModelFromServer(WTMap* model);
    bool checkAndPersistStarterPackModel(int oldLevel, int newLevel);
    bool shouldShowStarterPack();
    void showStarterPackPopUp();
    std::int64_t getPackageRemainingTime();
};
