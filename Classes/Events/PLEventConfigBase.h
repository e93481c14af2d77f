// The rules and times of a timed event.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class PLEventConfigBase : public WTObject {
public:
    int getEventStatus();
    bool isAnnouncementAboutToCome();
    double getRemainingTime();
    double getRemainingTimeForEventStart();
    double getRemainingTimeForEventAnnouncement();
    std::int64_t getStartTime();
    std::string getEventId();
    std::string getEventBannerImagePath();
};
