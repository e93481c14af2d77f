/*
 * Builds one report through chained calls and passes it to PLAnalyticsManager. The constructor
 * fetches the common values, the with methods add to that map, and send hands name and map to
 * logAnalyticsEvent. An empty name leaves the map null, which turns the additions into no-ops and
 * makes logAnalyticsEvent return at once.
 */
#include "PLAnalyticsEvent.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLEventManagerBase.h"
#include "PLGameState.h"
#include "PLSocialManagerTwo.h"
#include "PLStorageController.h"
#include "PLUserState.h"
#include "WTMap.h"

PLAnalyticsEvent::PLAnalyticsEvent(std::string name) : name_(std::move(name)) {
    // The hub returns a map that the caller owns; adopt takes over that reference, where an
    // ordinary Ref would add one and leak the map.
    if (!name_.empty()) values_ = Ref<WTMap>::adopt(PLAnalyticsManager::sharedPLAnalyticsManager()->getCommonMapForLoggingR());
}

PLAnalyticsEvent::~PLAnalyticsEvent() = default;

PLAnalyticsEvent& PLAnalyticsEvent::with(const char* key, std::int64_t value) {
    if (values_) values_->setLong(key, value);
    return *this;
}

PLAnalyticsEvent& PLAnalyticsEvent::with(const std::string& key, const std::string& value) {
    if (values_) values_->setString(key, value);
    return *this;
}

PLAnalyticsEvent& PLAnalyticsEvent::with(const char* key, WTObject* value) {
    if (values_) values_->set(key, value);
    return *this;
}

PLAnalyticsEvent& PLAnalyticsEvent::withCapacities() {
    if (!values_) return *this;
    const PLStorageController* storages = PLStorageController::sharedPLStorageController(true);
    return with("barn_capacity", storages->getCurrentStorageCapacityByType(kStorageBarn))
        .with("silo_capacity", storages->getCurrentStorageCapacityByType(kStorageSilo));
}

PLAnalyticsEvent& PLAnalyticsEvent::withFriends() {
    return values_ ? with("friends", PLSocialManagerTwo::getSharedInstance(true)->getFriendsCount()) : *this;
}
PLAnalyticsEvent& PLAnalyticsEvent::withFollowers() {
    return values_ ? with("followers", PLSocialManagerTwo::getSharedInstance(true)->getFollowersCount()) : *this;
}
PLAnalyticsEvent& PLAnalyticsEvent::withTrainPoints() {
    return with("points_balance", game()->getUserStats()->getTrainPoints());
}

PLAnalyticsEvent& PLAnalyticsEvent::during(const PLEventManagerBase* event) {
    if (!event || !values_) return *this;
    // CROPHARVEST becomes EVENTCROPHARVEST. The prefix is added on each call that has an event, so
    // call this once, and before send.
    name_ = "EVENT" + name_;
    return with("event_id", event->getEventIdForAnalyticsLoging())
        .with("event_points_balance", static_cast<std::int64_t>(event->getUserEventPoints()));
}

void PLAnalyticsEvent::send() { PLAnalyticsManager::sharedPLAnalyticsManager()->logAnalyticsEvent(name_, values_, false); }
