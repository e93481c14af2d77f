#include "PLEventConfigBase.h"

#include "engine/NotBuiltYet.h"

int PLEventConfigBase::getEventStatus() { NOT_BUILT_YET(); return -1; }
bool PLEventConfigBase::isAnnouncementAboutToCome() { NOT_BUILT_YET(); return false; }
double PLEventConfigBase::getRemainingTime() { NOT_BUILT_YET(); return 0; }
double PLEventConfigBase::getRemainingTimeForEventStart() { NOT_BUILT_YET(); return 0; }
double PLEventConfigBase::getRemainingTimeForEventAnnouncement() { NOT_BUILT_YET(); return 0; }
std::int64_t PLEventConfigBase::getStartTime() { NOT_BUILT_YET(); return 0; }
std::string PLEventConfigBase::getEventId() { NOT_BUILT_YET(); return {}; }
std::string PLEventConfigBase::getEventBannerImagePath() { NOT_BUILT_YET(); return {}; }
