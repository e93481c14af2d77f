#include "PLEventManagerBase.h"

#include "engine/NotBuiltYet.h"

void PLEventManagerBase::downloadEventResources() { NOT_BUILT_YET(); }
WTArray* PLEventManagerBase::getResourcesToDownload() { NOT_BUILT_YET(); return nullptr; }
void PLEventManagerBase::updateEventImagesWithImagePath() { NOT_BUILT_YET(); }
bool PLEventManagerBase::populate(WTMap*) { NOT_BUILT_YET(); return true; }
PLEventConfigBase* PLEventManagerBase::getConfigBase() { NOT_BUILT_YET(); return nullptr; }
PLEventModel* PLEventManagerBase::getEventModel() { NOT_BUILT_YET(); return nullptr; }
int PLEventManagerBase::getCurrentEventType() { NOT_BUILT_YET(); return 0; }
bool PLEventManagerBase::isEventOnForSubType(int) { NOT_BUILT_YET(); return false; }
bool PLEventManagerBase::isCurrentEventActiveForUser() { NOT_BUILT_YET(); return false; }
bool PLEventManagerBase::isEventValidForUser() { NOT_BUILT_YET(); return false; }
bool PLEventManagerBase::isCurrentEventRunning() { NOT_BUILT_YET(); return false; }
bool PLEventManagerBase::canShowAnnouncement() { NOT_BUILT_YET(); return false; }
void PLEventManagerBase::addOrUpdateEventPoints(int, int, kGArithmaticOperationType) { NOT_BUILT_YET(); }
void PLEventManagerBase::confirmEventModelStatusTo(int) { NOT_BUILT_YET(); }
void PLEventManagerBase::playIntro() { NOT_BUILT_YET(); }
void PLEventManagerBase::logEventAnalyticsForLogType(int, const std::string&) { NOT_BUILT_YET(); }
