#include "PLEventManagerDoubleCoinsEvent.h"

#include "PLEventManagerContainer.h"
#include "engine/NotBuiltYet.h"

namespace { enum Part : int { TruckOrders = 1, Harvests = 2, Visitors = 3 }; }

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::payingFor(int part) {
    constexpr int DOUBLE_COINS = 3;                       // a kind of event
    auto* event = dynamic_cast<PLEventManagerDoubleCoinsEvent*>(PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager());
    const bool pays = event && event->getConfigBase() && event->getCurrentEventType() == DOUBLE_COINS && event->isCurrentEventActiveForUser() && event->isEventOnForSubType(part);
    return pays ? event : nullptr;
}

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forTruckOrders() { return payingFor(TruckOrders); }

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forCrop(const std::string& cropKey) {
    PLEventManagerDoubleCoinsEvent* event = payingFor(Harvests);
    return event && event->isCropEventActiveWithMetaId(cropKey) ? event : nullptr;
}

int PLEventManagerDoubleCoinsEvent::getIncrementFactor() { NOT_BUILT_YET(); return 1; }
bool PLEventManagerDoubleCoinsEvent::isCropEventActiveWithMetaId(const std::string&) { NOT_BUILT_YET(); return false; }
int PLEventManagerDoubleCoinsEvent::getEventPointsPerAction() { NOT_BUILT_YET(); return 0; }
std::string PLEventManagerDoubleCoinsEvent::getEventCropDescription(const std::string&) { NOT_BUILT_YET(); return {}; }
PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forVisitors() { return payingFor(Visitors); }
int PLEventManagerDoubleCoinsEvent::getNPCTimeReducingFactor() { NOT_BUILT_YET(); return 1; }
