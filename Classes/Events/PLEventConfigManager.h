// The timed event that the server configured.
#pragma once

#include "WTObject.h"

class PLEventConfigBase;
class WTMap;

class PLEventConfigManager : public WTObject {
public:
    static PLEventConfigManager* getSharedEventConfigManager(bool create);
    bool populateEventConfig(WTMap* config);
    PLEventConfigBase* getEventConfig();
};
