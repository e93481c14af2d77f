/*
 * Chooses the manager class that fits the type of the configured event and holds it for the rest
 * of the game. The manager fetches the configuration itself when it is constructed, so the
 * configuration must be populated before initializeEventManager() runs.
 */
#include "PLEventManagerContainer.h"

#include "PLEventConfigBase.h"
#include "PLEventConfigManager.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLEventManagerFacebookEvent.h"
#include "PLEventManagerTrainEvent.h"

static Ref<PLEventManagerContainer> theEventManagerContainer;

PLEventManagerContainer* PLEventManagerContainer::getSharedEventManagerContainer(bool create) {
    if (!theEventManagerContainer && create) theEventManagerContainer = makeRef<PLEventManagerContainer>();
    return theEventManagerContainer;
}

void PLEventManagerContainer::releaseShared() { theEventManagerContainer = nullptr; }
PLEventManagerContainer::PLEventManagerContainer() = default;
PLEventManagerContainer::~PLEventManagerContainer() = default;

PLEventManagerBase* PLEventManagerContainer::getConfiguredEvent() {
    PLEventManagerBase* event = getSharedEventManagerContainer(true)->getEventManager();
    // A manager without a configuration is reported as none, so callers may use getConfigBase()
    // unchecked.
    return event && event->getConfigBase() ? event : nullptr;
}

void PLEventManagerContainer::initializeEventManager() {
    // Dropped first, so that no manager of a former event survives if there is no event now or its
    // type is unknown.
    manager_ = nullptr;
    const PLEventConfigManager* configured = PLEventConfigManager::getSharedEventConfigManager(false);
    const PLEventConfigBase* config = configured ? configured->getEventConfig() : nullptr;
    switch (config ? config->getEventType() : kEventNone) {
        case kEventTrain: manager_ = makeRef<PLEventManagerTrainEvent>(); break;
        case kEventFacebook: manager_ = makeRef<PLEventManagerFacebookEvent>(); break;
        case kEventDoubleCoins: manager_ = makeRef<PLEventManagerDoubleCoinsEvent>(); break;
        case kEventNone: break;
    }
}
