// Restarts the game after a long absence; brings timers up to date after a short one.
#pragma once

#include "WTObject.h"

class PLGameRestartManager : public WTObject {
public:
    static PLGameRestartManager* getSharedInstance(bool create);
    void gameShouldNotRestartOnResume();
    void gameCanRestartOnResume();
    int getIsGameRestartable();
    void resetGameRestartCounter();
    void removeAllDelegates();
    void requestServerForSocialUpdate();
    void restartGame(float delay);
};
