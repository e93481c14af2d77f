// The roadside shop on the map.
#pragma once

#include "PLUIObject.h"

class WTArray;

class PLUIRoadsideShop : public PLUIObject {
public:
    PLUIRoadsideShop(PLObject* model, Point position, int extraZ);
    bool handelClickOnObject() override;
    void itemsSoldedNotification(WTArray* soldItems);
};
