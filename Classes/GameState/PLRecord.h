// A model that writes itself into the saved game.
#pragma once

#include "WTObject.h"

class WTMap;

class PLRecord : public WTObject {
public:
    // A new map with the model's client id under "cid"; the caller owns it.
    virtual WTMap* getMapR() const = 0;
};
