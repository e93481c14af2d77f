// Visits to neighbours and the way home.
#pragma once

#include "WTObject.h"

class Scene;

class PLNeighborVisitManager : public WTObject {
public:
    int getInternalMode();
    void postStateSuccessCb();
    void unschedualAllSelectors();
    void setUserStateChangedAtNeighbour(bool changed);
    bool shouldPostGameOnCrossStoragePopup();
    Scene* getLoadingScene();
    void loadHome();
    void likeNeighborFarm();
};
