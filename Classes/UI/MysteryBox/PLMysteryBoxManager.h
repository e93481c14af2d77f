// When and where a mystery box appears.
#pragma once

#include "WTObject.h"

class WTMap;

class PLMysteryBoxManager : public WTObject {
public:
    bool loadModelFromServer(WTMap* box);
    void unscheduleAllSchedulers();
    void loadMetaFromServerJson();
    void checkAndRunScheduleForMysteryBox();
};
