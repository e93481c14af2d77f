/*
 * Reads the event's settings from the server's map and derives its stage from the clock. populate
 * takes the fields in a fixed order and stops at the first required one that is missing, so the
 * order decides what is filled after a failure. The stage is never stored: each question compares
 * the times with now() afresh.
 */
#include "PLEventConfigBase.h"

#include "Game.h"
#include "PLEventIntroModel.h"
#include "PLUtil.h"
#include "WTMap.h"
#include "engine/Clock.h"

#include <algorithm>

PLEventConfigBase::PLEventConfigBase() = default;
PLEventConfigBase::~PLEventConfigBase() = default;

bool PLEventConfigBase::populate(const WTMap* event) {
    const auto number = [event](const char* key) { return WTMap::getIntValueForKey(event, key, 0); };
    const auto time = [event](const char* key) {
        // Negative times become 0, which the checks below treat as missing, and later ones are cut
        // to the latest the clock allows.
        return std::clamp<std::int64_t>(WTMap::getLongValueForKey(event, key, 0), 0, Clock::LATEST);
    };
    const auto word = [event](const char* key) { return WTMap::getStringValueForKey(event, key, ""); };
    const auto texts = [event](const char* key) { return Ref<WTMap>(event->getValueForKey<WTMap>(key)); };
    // Each condition stores its value and tests it at once; the first failure keeps the rest from
    // being read.
    if ((id_ = word("event_id")).empty() || (type_ = static_cast<kPLEventType>(number("event_type"))) == kEventNone ||
        !(names_ = texts("event_name")))
        return false;
    // These three are not tested: with an announcement time of 0 the event counts as announced
    // from the outset.
    announcement_ = time("announcement_start_time");
    shareReward_ = number("facebook_share_reward");
    winnersReward_ = number("winner_gems_reward");
    if (!(start_ = time("start_ts")) || !(end_ = time("end_ts")) || !(ranksKnown_ = time("rank_calculation_end_ts")) ||
        !(ranksGone_ = time("rank_display_end_ts")))
        return false;
    banner_ = word("event_banner_image");
    image_ = word("event_image");
    lastId_ = number("last_event_id");
    if (!(descriptions_ = texts("event_desc")) || !(rewards_ = texts("reward_desc")) || (infoUrl_ = word("info_url")).empty() ||
        !(level_ = number("level_required")))
        return false;
    const Ref<WTMap> intro = texts("intro_info");
    if (!intro) return false;
    intro_ = makeRef<PLEventIntroModel>();
    return intro_->populate(intro);
}

// The first limit not yet passed decides, so the times must ascend. With start 200, end 300 and
// ranks known at 400, the event is announced at 199, running from 200 through 300, and its ranks
// are calculated from 301 through 400.
kPLEventStatus PLEventConfigBase::getEventStatus() const {
    const std::int64_t time = now();
    return time < announcement_  ? kEventNotAnnounced
           : time < start_       ? kEventAnnounced
           : time <= end_        ? kEventRunning
           : time <= ranksKnown_ ? kEventRanksCalculated
           : time <= ranksGone_  ? kEventRanksShown
                                 : kEventOver;
}

bool PLEventConfigBase::isAnnouncementAboutToCome() const { return now() < announcement_; }
double PLEventConfigBase::getRemainingTime() const { return static_cast<double>(end_ - now()); }
double PLEventConfigBase::getRemainingTimeForEventStart() const { return static_cast<double>(start_ - now()); }
double PLEventConfigBase::getRemainingTimeForEventAnnouncement() const { return static_cast<double>(announcement_ - now()); }

std::string PLEventConfigBase::getEventName() const { return PLUtil::getTextInPlayersLanguage(names_); }
std::string PLEventConfigBase::getEventDescription() const { return PLUtil::getTextInPlayersLanguage(descriptions_); }
std::string PLEventConfigBase::getEventRewardDescription() const { return PLUtil::getTextInPlayersLanguage(rewards_); }
