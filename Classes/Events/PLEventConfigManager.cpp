/*
 * Keeps the one configured event, in the class that fits its type. populateEventConfig picks the
 * class, lets it read the map and keeps it only if that succeeds; the status is then asked of
 * whatever is held.
 */
#include "PLEventConfigManager.h"

#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventConfigFacebookEvent.h"
#include "PLEventConfigTrainEvent.h"
#include "WTLog.h"
#include "WTMap.h"

static Ref<PLEventConfigManager> theEventConfigManager;

// Without create this returns null as long as no manager exists.
PLEventConfigManager* PLEventConfigManager::getSharedEventConfigManager(bool create) {
    if (!theEventConfigManager && create) theEventConfigManager = makeRef<PLEventConfigManager>();
    return theEventConfigManager;
}

void PLEventConfigManager::releaseShared() { theEventConfigManager = nullptr; }
PLEventConfigManager::PLEventConfigManager() = default;
PLEventConfigManager::~PLEventConfigManager() = default;

bool PLEventConfigManager::populateEventConfig(WTMap* config) {
    // The old event goes first, so an unknown type or a null map leaves none behind.
    config_ = nullptr;
    switch (config ? WTMap::getIntValueForKey(config, "event_type", kEventNone) : kEventNone) {
        case kEventTrain: config_ = makeRef<PLEventConfigTrainEvent>(); break;
        case kEventFacebook: config_ = makeRef<PLEventConfigFacebookEvent>(); break;
        case kEventDoubleCoins: config_ = makeRef<PLEventConfigDoubleCoinsEvent>(); break;
        default: return false;
    }
    if (config_->populate(config)) return true;
    WTLog::log("\n LOG: the configured event lacks something and is left out");
    config_ = nullptr;
    return false;
}

// With no event held this gives kEventStatusNone, which is distinct from an event that is over.
kPLEventStatus PLEventConfigManager::getEventStatus() const { return config_ ? config_->getEventStatus() : kEventStatusNone; }
