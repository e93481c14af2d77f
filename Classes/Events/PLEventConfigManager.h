// The timed event that the server's configuration describes, or none. Stays when the game restarts, for the configuration
// is read once a run.
#pragma once

#include "PLEventTypes.h"
#include "WTObject.h"

class PLEventConfigBase;
class WTMap;

class PLEventConfigManager : public WTObject {
public:
    static PLEventConfigManager* getSharedEventConfigManager(bool create);
    static void releaseShared();
    PLEventConfigManager();
    ~PLEventConfigManager() override;
    bool populateEventConfig(WTMap* config);          // false leaves no event
    PLEventConfigBase* getEventConfig() const { return config_; }
    kPLEventStatus getEventStatus() const;

private:
    Ref<PLEventConfigBase> config_;
};
