// A pet house on the map.
#pragma once

#include "PLUIObject.h"

class Node;

class PLUIPetHouse : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    int getCurrentstate();
    int getPetLimitCount();
    void populatePetsFromServer(Node* layer);
    void populatePetBowls();
};
