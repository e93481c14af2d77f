// Holds the manager of the configured event, if there is one. Each load of the own farm makes it anew.
#pragma once

#include "WTObject.h"

class PLEventManagerBase;

class PLEventManagerContainer : public WTObject {
public:
    static PLEventManagerContainer* getSharedEventManagerContainer(bool create);
    static void releaseShared();
    PLEventManagerContainer();
    ~PLEventManagerContainer() override;
    void initializeEventManager();
    PLEventManagerBase* getEventManager() const { return manager_; }
    // The manager of the event whose configuration is there; null: none.
    static PLEventManagerBase* getConfiguredEvent();

private:
    Ref<PLEventManagerBase> manager_;
};
