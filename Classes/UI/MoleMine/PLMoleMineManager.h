// The mole mine beside the farm.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

class WTMap;

class PLMoleMineManager : public WTObject {
public:
    void loadMoleMine();
    void loadModelFromServer(WTMap* mine);
    void handleTouchOnMoleMine(Point touch);
    int getMoleMineUnlockLevel();
    void unlockMoleMine();
};
