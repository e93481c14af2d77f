// The roadside shop's part of the saved game.
#pragma once

#include "WTObject.h"

class PLShopGameStateManager : public WTObject {
public:
};
