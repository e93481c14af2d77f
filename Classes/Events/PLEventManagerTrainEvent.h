// The event in which the train's points count.
#pragma once

#include "PLEventManagerShownOnMap.h"

class PLEventManagerTrainEvent : public PLEventManagerShownOnMap {
public:
    void playIntro() override;
};
