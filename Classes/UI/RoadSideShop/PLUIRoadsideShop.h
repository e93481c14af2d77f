// The roadside shop on the map.
#pragma once

#include "PLUIObject.h"

class WTArray;

class PLUIRoadsideShop : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    bool handelClickOnObject() override;
    void itemsSoldedNotification(WTArray* soldItems);
};
