// The running timed event.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>

class PLEventConfigBase;
class PLEventModel;
class WTArray;
class WTMap;

class PLEventManagerBase : public WTObject {
public:
    void downloadEventResources();
    WTArray* getResourcesToDownload();
    void updateEventImagesWithImagePath();
    bool populate(WTMap* event);
    PLEventConfigBase* getConfigBase();
    PLEventModel* getEventModel();
    int getCurrentEventType();
    bool isEventOnForSubType(int subType);
    bool isCurrentEventActiveForUser();
    bool isEventValidForUser();
    bool isCurrentEventRunning();
    bool canShowAnnouncement();
    void addOrUpdateEventPoints(int points, int eventType, kGArithmaticOperationType operation);
    void confirmEventModelStatusTo(int status);
    void playIntro();
    void logEventAnalyticsForLogType(int type, const std::string& name);
};
