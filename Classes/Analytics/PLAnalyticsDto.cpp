/*
 * Holds one message for a tenth of a second and then hands it on, either as name and payload to
 * Flurry or as a map to the queue of the currency log. The constructor must match the schedule
 * method: the one that takes a payload leaves body_ null, and logCurrencyEvent then queues
 * nothing.
 */
#include "PLAnalyticsDto.h"

#include "FlurryBridge.h"
#include "PLAnalyticsManager.h"
#include "PLEventLogHandler.h"
#include "PLEventLogManager.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

namespace { constexpr float DELAY = 0.1f; }

PLAnalyticsDto::PLAnalyticsDto(std::string event, std::string payload) : event_(std::move(event)), payload_(std::move(payload)) {}
PLAnalyticsDto::PLAnalyticsDto(std::string event, WTMap* body) : event_(std::move(event)), body_(body) {}
PLAnalyticsDto::~PLAnalyticsDto() = default;

void PLAnalyticsDto::scheduleFlurry() { Director::shared()->scheduler()->scheduleOnce(BIND(this, logAnalyticsFlurry), DELAY); }
void PLAnalyticsDto::scheduleCurrencyLog() { Director::shared()->scheduler()->scheduleOnce(BIND(this, logCurrencyEvent), DELAY); }

void PLAnalyticsDto::logAnalyticsFlurry() { FlurryBridge::logEvent(event_, payload_); }

void PLAnalyticsDto::logCurrencyEvent() {
    // Emptied as it is read, so a second call finds null and cannot queue the same change twice.
    if (const Ref<WTMap> body = std::exchange(body_, nullptr))
        PLAnalyticsManager::sharedPLAnalyticsManager()->getCurrencyUpdateLogManager()->updateHandlerQueue(makeRef<PLEventLogHandler>(body));
}
