// The peddler who sells goods to the player.
#pragma once

#include "WTObject.h"

class WTMap;

class PLPeddlerManager : public WTObject {
public:
    void loadPeddler();
    bool loadPeddlerFromServer(WTMap* peddler);
};
