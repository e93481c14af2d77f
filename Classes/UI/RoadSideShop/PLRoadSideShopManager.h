// The player's roadside shop and its slots.
#pragma once

#include "WTObject.h"

class PLRoadSideShopManager : public WTObject {
public:
    void showBlinkNotificationOnshop();
};
