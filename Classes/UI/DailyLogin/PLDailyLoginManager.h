// The daily prize wheel's state.
#pragma once

#include "WTObject.h"

class PLDailyLoginManager : public WTObject {
public:
    bool GetIsFreeBonusAvailed();
    void SetIsFreeBonusAvailed(bool availed);
    void setIsDoubleSpinAwarded(bool awarded);
};
