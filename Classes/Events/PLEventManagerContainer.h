// Holds the manager of the configured event, if there is one.
#pragma once

#include "WTObject.h"

class PLEventManagerBase;

class PLEventManagerContainer : public WTObject {
public:
    static PLEventManagerContainer* getSharedEventManagerContainer(bool create);
    void initializeEventManager();
    PLEventManagerBase* getEventManager();
};
