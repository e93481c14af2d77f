// Awards that wait to be shown at the start.
#pragma once

#include "WTObject.h"

class PLRewardsManager : public WTObject {
public:
    void checkAndAddStartUpPopUp(float dt);
    void setDisplayStartUpRewards(bool display);
    void unschedualAllSelectors();
};
