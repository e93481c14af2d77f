// What is to be told a little later, so that the player's action is not held up: an event for a kit, or a change of a
// currency for the log server. The engine's scheduler keeps it alive until then.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class PLAnalyticsDto : public WTObject {
public:
    PLAnalyticsDto(std::string event, std::string payload);
    PLAnalyticsDto(std::string event, WTMap* body);
    ~PLAnalyticsDto() override;
    void scheduleFlurry();
    void scheduleCurrencyLog();
    void logAnalyticsFlurry();
    void logCurrencyEvent();

private:
    std::string event_, payload_;
    Ref<WTMap> body_;
};
