// Upgrades of barn and silo.
#pragma once

#include "WTObject.h"

class PLUIObject;

class PLStorageController : public WTObject {
public:
    static PLStorageController* sharedPLStorageController(bool create);
    bool upgradeStorage(PLUIObject* view);
};
