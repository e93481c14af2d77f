/*
 * Keeps the player's record of the event in step with the configured event, and answers the
 * features from both. The configuration is taken once, at construction; the record is loaded by
 * populate() or made when the player comes to take part. Adding points and checking the greeting
 * both go through syncEventModel() first, so that a new event or a new status is taken in before
 * they judge. Changes are handed to PLDeltaManager by recordModel(), a step that
 * refreshEventModel() leaves to its caller.
 */
#include "PLEventManagerBase.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLDeltaManager.h"
#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventConfigManager.h"
#include "PLEventModel.h"
#include "PLGameState.h"
#include "PLResourceInfo.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGLoadUtil.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUtil.h"

// This is the one place where config_ is set, so a manager made before the configuration is read
// stays without an event.
PLEventManagerBase::PLEventManagerBase() {
    if (const PLEventConfigManager* configured = PLEventConfigManager::getSharedEventConfigManager(false))
        config_ = configured->getEventConfig();
}

PLEventManagerBase::~PLEventManagerBase() = default;

// The old record is replaced even if reading fails. What is left then has no event id, and
// syncEventModel() treats it as the record of another event if one is configured.
bool PLEventManagerBase::populate(WTMap* event) {
    model_ = makeRef<PLEventModel>();
    return model_->populate(event);
}

// The event

int PLEventManagerBase::getCurrentEventType() const { return config_ ? config_->getEventType() : kEventNone; }

int PLEventManagerBase::getCurrentEventSubType() const {
    // The cast gives null for the other kinds of event as well as for no event, so both answer 0.
    const auto* config = dynamic_cast<const PLEventConfigDoubleCoinsEvent*>(config_.get());
    return config ? config->getDoubleCoinsEventSubtype() : kDoubleCoinsNone;
}

bool PLEventManagerBase::isEventOnForSubType(int subType) const {
    return getCurrentEventType() == kEventDoubleCoins && getCurrentEventSubType() == subType;
}

bool PLEventManagerBase::isEventValidForUser() const {
    // The type must be tested first: it is kEventNone without a configuration, and only that keeps
    // the next test from using a null config_. canShowAnnouncement() relies on the same order.
    return getCurrentEventType() != kEventNone && playerLevel() >= config_->getLevelRequired() &&
           !game()->getTutorialManager()->isTutorialActive();
}

bool PLEventManagerBase::isCurrentEventRunning() const { return config_ && config_->getEventStatus() == kEventRunning; }
bool PLEventManagerBase::canShowAnnouncement() const { return isEventValidForUser() && config_->getEventStatus() == kEventAnnounced; }
double PLEventManagerBase::getEventRemainingTime() const { return config_ ? config_->getRemainingTime() : 0; }

// The record

void PLEventManagerBase::recordModel() {
    if (model_) PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectEvent);
}

void PLEventManagerBase::refreshEventModel() {
    if (!config_) return;
    const kPLEventStatus status = config_->getEventStatus();
    if (!model_) model_ = makeRef<PLEventModel>();
    // Points, actions and the sharing reward of the former event are wiped. A running event starts
    // as Joined, not Running, so that the greeting is still to come.
    model_->setEventModelData(config_->getEventId(), 0, status == kEventRunning ? kEventJoined : status, 0, kShareNotRewarded);
}

void PLEventManagerBase::confirmEventModelStatusTo(int status) {
    if (!model_ || model_->getEventStatus() == status) return;
    model_->setEventStatus(static_cast<kPLEventStatus>(status));
    recordModel();
}

// Nothing follows a clock that is not to be believed: who was greeted would be greeted again.
bool PLEventManagerBase::syncEventModel() {
    if (!isTimeKnown()) return true;
    if (!config_) {
        confirmEventModelStatusTo(kEventOver);
        return true;
    }
    // A record of another event is overwritten before the level is looked at, so old points cannot
    // count for the new event even if the player may not join it yet.
    if (model_ && model_->getEventId() != config_->getEventId()) {
        refreshEventModel();
        recordModel();
        return true;
    }
    if (playerLevel() < config_->getLevelRequired()) return true;
    const kPLEventStatus status = config_->getEventStatus();
    bool changed = false;
    // Announced is 6 and the ended states are 3 to 5, so none of them makes a record here; a
    // running event makes one that waits for the greeting.
    if (!model_ && status <= kEventRunning) {
        model_ = makeRef<PLEventModel>(config_->getEventId(), 0, status == kEventRunning ? kEventJoined : status);
        changed = true;
    } else if (model_ && status == kEventRunning && model_->getEventStatus() > kEventRunning) {
        // Whoever saw the announcement alone has not been greeted yet.
        model_->setEventStatus(model_->getEventStatus() == kEventAnnounced ? kEventJoined : kEventRunning);
        changed = true;
    }
    if (model_ && model_->getEventStatus() != status) {
        // Joined exists only in the record, so a running event must not push it on to Running
        // unseen. With the event at 2, a record at -1 becomes 1 and one at 1 stays; with the event
        // at 3, a record at 2 becomes 3.
        const kPLEventStatus next = status == kEventRunning && model_->getEventStatus() <= kEventJoined ? kEventJoined : status;
        changed = changed || next != model_->getEventStatus();
        model_->setEventStatus(next);
    }
    // Saved only after a real change, since this runs at each query about the greeting and each
    // gain of points.
    if (changed) recordModel();
    return true;
}

// The greeting may still wait for what lies over the farm; what the player does meanwhile counts.
bool PLEventManagerBase::addOrUpdateEventPoints(int points, int eventType, kGArithmaticOperationType operation) {
    syncEventModel();
    // The sync may have returned early, with no record or an old one, so both are tested again.
    // Status 6, Announced, is refused by the same comparison as the ended states.
    if (!model_ || !config_ || points <= 0 || config_->getEventStatus() > kEventRunning || model_->getEventId() != config_->getEventId() ||
        eventType != config_->getEventType())
        return false;
    model_->addOrUpdateEventPoints(points, operation);
    recordModel();
    return true;
}

std::uint64_t PLEventManagerBase::getUserEventPoints() const { return model_ ? model_->getEventPoints() : 0; }

bool PLEventManagerBase::hasPointsToRank() const {
    return config_ && config_->getEventStatus() == kEventRanksCalculated && model_ && model_->getEventId() == config_->getEventId() &&
           model_->getEventPoints() > 0;
}

// The greeting

void PLEventManagerBase::introEndCallback() { confirmEventModelStatusTo(kEventRunning); }

bool PLEventManagerBase::isIntroAlreadyPlayed() {
    syncEventModel();                                 // it may have begun while the player was away
    // A record at Announced is 6 and would pass for greeted; when the event runs, the sync above
    // has first set it back to Joined.
    return model_ && config_ && model_->getEventStatus() > kEventJoined;
}

bool PLEventManagerBase::userMeetsEventEntryRequirement() {
    if (!config_ || isIntroAlreadyPlayed() || playerLevel() < config_->getLevelRequired() || config_->getEventStatus() != kEventRunning)
        return false;
    // The sync inside isIntroAlreadyPlayed() has normally made the record by now. It is still null
    // only if the time is not known, for then the sync does nothing.
    if (!model_) {
        model_ = makeRef<PLEventModel>(config_->getEventId(), 0, kEventJoined);
        recordModel();
    }
    return true;
}

// The server and the statistics

int PLEventManagerBase::getLastEventId() const {
    if (!config_) return 0;
    const kPLEventStatus status = config_->getEventStatus();
    // A Facebook event answers the configured last id whatever its status, the others do so from 1
    // to 3 and before the announcement. At 4 or 5 the event's own id is the answer, as its ranks
    // are the latest.
    if (config_->getEventType() == kEventFacebook || status == kEventNotAnnounced ||
        (status >= kEventJoined && status <= kEventRanksCalculated))
        return config_->getLastEventId();
    return status == kEventAnnounced ? 0 : WTUtil::stringToInt(config_->getEventId());
}

std::string PLEventManagerBase::getEventCallsUrl(kEventUrlType type) const {
    if (!config_) return {};
    const std::string event = VGLoadUtil::encodeURLComponent(config_->getEventId()) + "/",
                      user = VGLoadUtil::encodeURLComponent(game()->getUser()->getUserId());
    switch (type) {
        // Points can be posted only up to Running; later, and while merely announced, the path is
        // empty. Event 12 and user u7 give 12/u7/event/post_points.
        case kEventUrlPostPoints: return config_->getEventStatus() <= kEventRunning ? event + user + "/event/post_points" : "";
        case kEventUrlGlobalRanks: return event + user + "/event/rank/global/1";
        case kEventUrlTopper: return event + std::to_string(getLastEventId()) + "/event/rank/topper";
    }
    return {};
}

std::string PLEventManagerBase::getEventIdForAnalyticsLoging() const {
    if (getCurrentEventType() == kEventNone) return {};
    // Event 12, paying double for crops, gives 12_3_2; a train event with that id gives 12_1_0.
    return config_->getEventId() + "_" + std::to_string(getCurrentEventType()) + "_" + std::to_string(getCurrentEventSubType());
}

void PLEventManagerBase::logEventAnalyticsForLogType(int type, const std::string& name) const {
    if (type == kEventLogNone || getCurrentEventType() == kEventNone) return;
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    // The map is adopted because its reference passes to the caller. Without a common map an empty
    // one is used, so the event's own values are still logged.
    Ref<WTMap> values = Ref<WTMap>::adopt(analytics->getCommonMapForLoggingR());
    if (!values) values = makeRef<WTMap>();
    values->setString("event_id", getEventIdForAnalyticsLoging());
    if (type == kEventLogShared) values->setString("event_gems_amount", std::to_string(config_->getFbShareReward()));
    if (type == kEventLogShared || type == kEventLogOpened) {
        values->setString("event_time_left", std::to_string(static_cast<std::int64_t>(getEventRemainingTime())));
        values->setString("event_points_balance", std::to_string(static_cast<std::uint32_t>(getUserEventPoints())));
    }
    analytics->logAnalyticsEvent(name, values, false);
}

// Pictures

void PLEventManagerBase::downloadEventResources() {
    if (!config_) return;
    // Starting from no list keeps a second call from entering the same pictures twice.
    resources_ = nullptr;
    addResourceToDownload(config_->getEventBannerImage());
    addResourceToDownload(config_->getEventImage());
}

void PLEventManagerBase::addResourceToDownload(const std::string& path) {
    // The list is made only for a real path, so an event without pictures leaves it null.
    if (path.empty()) return;
    if (!resources_) resources_ = makeRef<WTArray>();
    resources_->addValue(PLResourceInfo::inStorage(path));
}

WTArray* PLEventManagerBase::getResourcesToDownload() const { return config_ ? resources_.get() : nullptr; }

PLResourceInfo* PLEventManagerBase::getResourceInfoForMetaModel(const PLEventConfigBase* config, const std::string& path) const {
    return config ? PLResourceInfo::find(resources_, path) : nullptr;
}

void PLEventManagerBase::updateEventImagesWithImagePath() {
    if (!config_) return;
    // A picture that is not in the list gets an empty path, which replaces any path set before.
    const auto pathOf = [this](const std::string& image) {
        const PLResourceInfo* picture = getResourceInfoForMetaModel(config_, image);
        return picture ? picture->getSavedPath() : std::string();
    };
    config_->setEventBannerImagePath(pathOf(config_->getEventBannerImage()));
    config_->setEventImagePath(pathOf(config_->getEventImage()));
}
