#include "PLEventManagerDoubleCoinsEvent.h"

#include "PLEventManagerContainer.h"
#include "engine/NotBuiltYet.h"

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forCrop(const std::string& cropKey) {
    constexpr int CROP_EVENT = 3, HARVESTS = 2;           // kind of an event, and its part
    auto* event = dynamic_cast<PLEventManagerDoubleCoinsEvent*>(PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager());
    const bool covered = event && event->getConfigBase() && event->getCurrentEventType() == CROP_EVENT && event->isCurrentEventActiveForUser() &&
                         event->isEventOnForSubType(HARVESTS) && event->isCropEventActiveWithMetaId(cropKey);
    return covered ? event : nullptr;
}

bool PLEventManagerDoubleCoinsEvent::isCropEventActiveWithMetaId(const std::string&) { NOT_BUILT_YET(); return false; }
int PLEventManagerDoubleCoinsEvent::getEventPointsPerAction() { NOT_BUILT_YET(); return 0; }
std::string PLEventManagerDoubleCoinsEvent::getEventCropDescription(const std::string&) { NOT_BUILT_YET(); return {}; }
