// Visits to neighbours and the way home.
#pragma once

#include "WTObject.h"

#include <string>

class Scene;

class PLNeighborVisitManager : public WTObject {
public:
    bool visitNeighbor(const std::string& userId);    // false when it is refused
    void setIsFBFriend(bool friendOnFacebook);
    int getInternalMode();
    void postStateSuccessCb();
    void postSocialDataSuccessCb();
    void unschedualAllSelectors();
    void setUserStateChangedAtNeighbour(bool changed);
    bool shouldPostGameOnCrossStoragePopup();
    Scene* getLoadingScene();
    void loadHome();
    void likeNeighborFarm();
};
