// The player's part in the timed event: keeps his record in step with the configuration, counts his points and tells the
// features whether the event concerns him. A game without an event has no manager. One subclass for each kind greets the
// player who joins.
#pragma once

#include "PLEventTypes.h"
#include "PLTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

class PLEventConfigBase;
class PLEventModel;
class PLResourceInfo;
class WTArray;
class WTMap;

class PLEventManagerBase : public WTObject {
public:
    PLEventManagerBase();
    ~PLEventManagerBase() override;
    bool populate(WTMap* event);                      // the saved record

    // The event
    PLEventConfigBase* getConfigBase() const { return config_; }
    int getCurrentEventType() const;                  // 0 without one
    int getCurrentEventSubType() const;
    bool isEventOnForSubType(int subType) const;
    bool isEventValidForUser() const;                 // his level is high enough, and the lessons are over
    bool isCurrentEventRunning() const;
    bool isCurrentEventActiveForUser() const { return isEventValidForUser() && isCurrentEventRunning(); }
    bool canShowAnnouncement() const;
    double getEventRemainingTime() const;

    // The record; null before the player takes part
    PLEventModel* getEventModel() const { return model_; }
    bool syncEventModel();
    void refreshEventModel();                         // begins anew, for another event
    void confirmEventModelStatusTo(int status);
    void recordModel();                               // after each change
    bool addOrUpdateEventPoints(int points, int eventType, kGArithmaticOperationType operation);
    std::uint64_t getUserEventPoints() const;
    bool hasPointsToRank() const;                     // the event is over, and its ranks are still being counted

    // The greeting
    virtual void playIntro() = 0;
    virtual void introEndCallback();
    bool isIntroAlreadyPlayed();
    bool userMeetsEventEntryRequirement();            // makes the record of who joins now

    // The server and the statistics
    int getLastEventId() const;
    std::string getEventCallsUrl(kEventUrlType type) const;
    std::string getEventIdForAnalyticsLoging() const;
    void logEventAnalyticsForLogType(int type, const std::string& name) const;

    // Pictures of the event, which the loader fetches
    void downloadEventResources();
    void addResourceToDownload(const std::string& path);
    WTArray* getResourcesToDownload() const;
    PLResourceInfo* getResourceInfoForMetaModel(const PLEventConfigBase* config, const std::string& path) const;
    void updateEventImagesWithImagePath();

private:
    Ref<PLEventConfigBase> config_;
    Ref<PLEventModel> model_;
    Ref<WTArray> resources_;
};
