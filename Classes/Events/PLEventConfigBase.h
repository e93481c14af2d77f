// What the server's configuration says of the timed event: its times, texts, pictures and prizes. How far it has come
// follows from the server's time alone.
#pragma once

#include "PLEventTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

class PLEventIntroModel;
class WTMap;

class PLEventConfigBase : public WTObject {
public:
    PLEventConfigBase();
    ~PLEventConfigBase() override;
    // False at the first thing that is missing; what follows it keeps its default.
    virtual bool populate(const WTMap* event);

    // Times, in server seconds
    kPLEventStatus getEventStatus() const;
    bool isAnnouncementAboutToCome() const;
    double getRemainingTime() const;                  // below 0 once passed
    double getRemainingTimeForEventStart() const;
    double getRemainingTimeForEventAnnouncement() const;
    std::int64_t getStartTime() const { return start_; }
    std::int64_t getEventAnnouncementDisplayTime() const { return announcement_; }
    std::int64_t getEndTime() const { return end_; }
    std::int64_t getFinalRankCalculationEndtime() const { return ranksKnown_; }
    std::int64_t getRankDisplayEndTime() const { return ranksGone_; }

    const std::string& getEventId() const { return id_; }
    int getLastEventId() const { return lastId_; }
    kPLEventType getEventType() const { return type_; }
    int getLevelRequired() const { return level_; }
    int getFbShareReward() const { return shareReward_; }
    int getWinnersGemReward() const { return winnersReward_; }
    const std::string& getInfoUrl() const { return infoUrl_; }
    PLEventIntroModel* getIntroModel() const { return intro_; }
    // In the player's language
    std::string getEventName() const;
    std::string getEventDescription() const;
    std::string getEventRewardDescription() const;

    // Pictures: as configured, and where they lie on this device ("": not there)
    const std::string& getEventBannerImage() const { return banner_; }
    const std::string& getEventImage() const { return image_; }
    const std::string& getEventBannerImagePath() const { return bannerPath_; }
    void setEventBannerImagePath(const std::string& path) { bannerPath_ = path; }
    const std::string& getEventImagePath() const { return imagePath_; }
    void setEventImagePath(const std::string& path) { imagePath_ = path; }

private:
    std::string id_, banner_, image_, bannerPath_, imagePath_, infoUrl_;
    kPLEventType type_ = kEventNone;
    std::int64_t announcement_ = 0, start_ = 0, end_ = 0, ranksKnown_ = 0, ranksGone_ = 0;
    int shareReward_ = 0, winnersReward_ = 0, lastId_ = 0, level_ = 0;
    Ref<WTMap> names_, descriptions_, rewards_;
    Ref<PLEventIntroModel> intro_;
};
