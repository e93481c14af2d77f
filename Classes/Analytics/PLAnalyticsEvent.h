// One event on its way to the kits: begins with what is common to all and takes one value after the other. Without a name
// it collects nothing and sends nothing.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class PLEventManagerBase;
class WTMap;

class PLAnalyticsEvent {
public:
    explicit PLAnalyticsEvent(std::string name);
    ~PLAnalyticsEvent();
    PLAnalyticsEvent(const PLAnalyticsEvent&) = delete;
    PLAnalyticsEvent& operator=(const PLAnalyticsEvent&) = delete;

    PLAnalyticsEvent& with(const char* key, std::int64_t value);
    PLAnalyticsEvent& with(const std::string& key, const std::string& value);
    PLAnalyticsEvent& with(const char* key, WTObject* value);
    PLAnalyticsEvent& withCapacities();      // of barn and silo
    PLAnalyticsEvent& withFriends();
    PLAnalyticsEvent& withFollowers();
    PLAnalyticsEvent& withTrainPoints();
    // Reported as part of the running timed event, under a name of its own. Nothing changes without one.
    PLAnalyticsEvent& during(const PLEventManagerBase* event);
    void send();

private:
    std::string name_;
    Ref<WTMap> values_;
};
