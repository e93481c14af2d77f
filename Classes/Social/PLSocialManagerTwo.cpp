/*
 * Exchanges friends, followers, helpers and those in need with the server. Requests go through
 * send into a slot of their own, and the answer, sorted by tag, empties that slot. Updates come in
 * pages: getSocialUpdate notes the cursor and the time it asked with, and readUpdates stores the
 * users and uses both to decide about the next page. Unfriending has one slot per friend, so
 * several can run side by side. Timers are bound to this object, so releaseShared ends them before
 * it lets go.
 */
#include "PLSocialManagerTwo.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/NotificationCentre.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int NEEDY = 1, HELPERS = 2, FOLLOW = 3, UNFRIEND = 4, UNFOLLOW = 5, UPDATES = 6;          // tags of requests
constexpr int BLOCKED[] = {1025, 1026, 503};

Ref<PLSocialManagerTwo> theSocialManagerTwo;
int refreshTime() { return PLGameConstants::sharedGameConstants(true)->getNewsPaperRefreshTime(); }

void drop(Ref<VGRequestHandler>& request) {
    // The slot is emptied before invalidate runs, so whatever that sets off finds no request in
    // it. An empty slot is left alone.
    if (const Ref<VGRequestHandler> gone = std::exchange(request, nullptr)) gone->invalidate();
}

}

PLSocialManagerTwo* PLSocialManagerTwo::getSharedInstance(bool create) {
    if (!theSocialManagerTwo && create) theSocialManagerTwo = makeRef<PLSocialManagerTwo>();
    return theSocialManagerTwo;
}

void PLSocialManagerTwo::releaseShared() {
    if (theSocialManagerTwo) theSocialManagerTwo->unscheduelAllSelectors();
    theSocialManagerTwo = nullptr;
}

PLSocialManagerTwo::PLSocialManagerTwo() = default;

PLSocialManagerTwo::~PLSocialManagerTwo() {
    // The requests answer to this object, so those still running are invalidated before it is
    // gone.
    for (Ref<VGRequestHandler>* request : {&updateRequest_, &needyRequest_, &helpersRequest_, &followRequest_}) drop(*request);
    for (auto& [friendId, request] : unfriending_) drop(request);
}

void PLSocialManagerTwo::unscheduelAllSelectors() { timers()->unscheduleAll(this); }

// Requests

void PLSocialManagerTwo::send(Ref<VGRequestHandler>& slot, const std::string& what, int tag, WTMap* body) {
    const std::string& user = game()->getUser()->getUserId();
    // The old request is dropped even when there is no user id to send a new one with; the slot
    // then stays empty.
    drop(slot);
    if (user.empty()) return;
    slot = makeRef<VGRequestHandler>(
        this, "user/" + VGLoadUtil::encodeURLComponent(user) + what, tag, body ? kWTRequestMethodPost : kWTRequestMethodGet);
    // Started only once it is in its slot, so that an answer finds it there however early it
    // comes.
    slot->start(body);
}

void PLSocialManagerTwo::getSocialUpdate(const std::string& cursor) {
    cursor_ = cursor;
    // Kept so that readUpdates can tell whether the page brought anything newer than what was
    // stored when it was asked for.
    syncedUntil_ = getLastestTimeStamp();
    send(updateRequest_, "/social/updates?cursor=" + VGLoadUtil::encodeURLComponent(cursor) + "&timestamp=" + std::to_string(syncedUntil_),
        UPDATES);
}

// By the time in the saved game the server takes them for known, and says nothing until one of them changes.
void PLSocialManagerTwo::requestServerForLostFriends() {
    // A follower time in the saved game together with no stored timestamp means that there were
    // friends once and the local list is gone.
    if (game()->getUserStats()->getFollowerParsedTime() > 0 && getLastestTimeStamp() <= 0) requestServerForSocialUpdate();
}

void PLSocialManagerTwo::requestServerForNeedy(bool now) {
    timers()->schedule(BIND(this, getNeedyFromServer), static_cast<float>(refreshTime()));
    if (now) getNeedyFromServer(0);
}

void PLSocialManagerTwo::requestServerForLastHelpers() {
    // With a refresh time of 300 and a request at 1000, nothing is sent at 1300, but at 1301 it
    // is. Setting helpersAskedAt_ back to 0 lifts the wait.
    if (isPast(helpersAskedAt_) && now() - helpersAskedAt_ <= refreshTime()) return;
    helpersAskedAt_ = now();
    send(helpersRequest_, "/helpers", HELPERS);
}

void PLSocialManagerTwo::sendFollow(bool follow) {
    const PLUser* neighbour = game()->getNeighborUser();
    if (!neighbour) return;
    // The id and the bubble's text are taken now, because another farm may be open when the answer
    // comes.
    followedUser_ = neighbour->getUserId();
    bubble_ = text(follow ? "IS_FOLLOWED" : "IS_UNFOLLOWED") + " " + neighbour->getUserName();
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("cid", followedUser_);
    // Following and unfollowing share a slot, so the later wish drops a request for the earlier
    // one that is still running.
    send(followRequest_, follow ? "/v2/follow" : "/v2/unfollow", follow ? FOLLOW : UNFOLLOW, body);
}

void PLSocialManagerTwo::unfriend(const std::string& userId) {
    if (isUnfriending(userId)) return;
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setString("friend_id", userId);
    send(unfriending_[userId], "/invite_unfriend", UNFRIEND, body);
}

bool PLSocialManagerTwo::isUnfriending(const std::string& userId) const {
    const auto found = unfriending_.find(userId);
    // The entry alone proves nothing: send leaves an empty slot behind when there is no user id.
    return found != unfriending_.end() && found->second;
}

// Answers

void PLSocialManagerTwo::vgRequestSucess(VGRequestHandler* request) {
    // Emptying the slot may give up the last other reference, yet the tag and the answer are still
    // read from the request afterwards.
    const Ref<VGRequestHandler> alive(request);
    const WTMap* answer = request->getResponseMap();
    switch (request->getTag()) {
    case UPDATES:
        updateRequest_ = nullptr;
        readUpdates(answer);
        break;
    case NEEDY:
        needyRequest_ = nullptr;
        if (const auto* needy = answer ? answer->getValueForKey<WTArray>("needy") : nullptr) {
            // The old flags are cleared only when the answer has a list, so an answer without one
            // leaves them standing.
            resetNeedyFlag();
            updateNeedyFlagInDB(needy);
            if (PLControlLayer* open = PLControlLayer::sharedControlLayer(false)) open->showSocialUnreadMessageCount();     // in the panel
        }
        break;
    case HELPERS:
        helpersRequest_ = nullptr;
        if (const auto* helpers = answer ? answer->getValueForKey<WTArray>("helpers") : nullptr) {
            helpers_ = makeRef<WTArray>();            // a panel may still show the old list
            for (std::size_t i = 0; i < helpers->count(); ++i) {
                const Ref<PLSocialModelTwo> helper = makeRef<PLSocialModelTwo>();
                helper->populate(helpers->getValueAtIndex<WTMap>(i));
                helpers_->addValue(helper);
            }
        }
        helpersAnswered(true);
        break;
    case UNFRIEND: return unfriendAnswered(request, true);
    // FOLLOW and UNFOLLOW both end here, and the tag tells them apart.
    default:
        followRequest_ = nullptr;
        followed(request->getTag() == FOLLOW);
        break;
    }
}

void PLSocialManagerTwo::vgRequestFailed(VGRequestHandler* request, int code) {
    const Ref<VGRequestHandler> alive(request);
    if (request->getTag() == UNFRIEND) return unfriendAnswered(request, false);
    // Slots are matched by the request itself and not by its tag, so a newer one in the same slot
    // is left alone.
    for (Ref<VGRequestHandler>* slot : {&updateRequest_, &needyRequest_, &helpersRequest_, &followRequest_})
        if (*slot == request) *slot = nullptr;
    // Nothing else would ask again for those that are lost.
    if (request->getTag() == UPDATES) timers()->scheduleOnce(BIND(this, requestServerForLostFriends), static_cast<float>(refreshTime()));
    if (request->getTag() == HELPERS) return helpersAnswered(false);
    const WTMap* answer = request->getResponseMap();
    // Only a refused follow with one of the listed codes and an answer to read is explained to the
    // player; the other failures that come this far end silently.
    if (request->getTag() != FOLLOW || !answer || std::ranges::find(BLOCKED, code) == std::end(BLOCKED)) return;
    blocker_ = WTMap::getStringValueForKey(answer->getValueForKey<WTMap>("action_data"), "user_name", "this");
    timers()->scheduleOnce(BIND(this, showServerResponseMessage), 0);
}

void PLSocialManagerTwo::unfriendAnswered(const VGRequestHandler* request, bool success) {
    const auto found = std::ranges::find_if(unfriending_, [request](const auto& one) { return one.second == request; });
    if (found == unfriending_.end()) return;
    // The id is copied because the entry that holds it is erased next. The notification comes
    // after that, so a listener who asks isUnfriending gets false.
    const std::string friendId = found->first;
    unfriending_.erase(found);
    if (success) updateRelation(friendId, kRelationUnfriended);
    NotificationCentre::post(UNFRIEND_ANSWERED);
}

void PLSocialManagerTwo::helpersAnswered(bool fetched) {
    // Set before the notification, so that whoever hears it can already tell a failed fetch from
    // an empty list.
    helpersUnknown_ = !fetched;
    if (!fetched) helpersAskedAt_ = 0;                // or the panel would go on saying so when there is a connection again
    NotificationCentre::post(HELPERS_ANSWERED);
}

// The next page is only asked for when this one led on, or a server that repeats itself would be asked for ever.
void PLSocialManagerTwo::readUpdates(const WTMap* answer) {
    if (!answer) return;
    const auto* users = answer->getValueForKey<WTArray>("social_users");
    if (users && users->count() > 0) {
        if (!populateSocialTable(users)) return;      // later pages would hide that these are missing
        PLSocialMessageManager::getSharedInstance(true)->loadUnreadMsgCount();
        getNeedyFromServer(0);                        // the new ones may need help
    }
    if (isReskin() && isAtHome()) timers()->scheduleOnce(BIND(this, checkFriendsAchievmentStatus), 0);
    const std::string next = WTMap::getStringValueForKey(answer, "cursor", "");
    // Asked with cursor "a", a page that promises more and names "b" leads on. If it names "a"
    // again, it does so only when the stored timestamp has grown since the request.
    if (WTMap::getBoolValueForKey(answer, "has_more", false) && (next != cursor_ || getLastestTimeStamp() > syncedUntil_))
        getSocialUpdate(next);
}

void PLSocialManagerTwo::checkFriendsAchievmentStatus() {
    // This runs from a timer, and the player may have left home since it was set.
    if (isAtHome() && game()->getQuestManager())
        game()->getQuestManager()->checkQuestAction(kQuestFriendsCounted, kQuestAnyItem, getFBAndInviteFriendsCount());
}

// The player may be on another farm by now.
void PLSocialManagerTwo::followed(bool follow) {
    const PLUser* neighbour = isVisiting() ? game()->getNeighborUser() : nullptr;
    // The flag and the button belong to the farm that is open, so they change only if it is still
    // the one the request was about. The update and the bubble follow in either case.
    if (neighbour && neighbour->getUserId() == followedUser_) {
        game()->setIsFollowing(follow ? 1 : 0);
        hud()->setSelectedFollowButton(follow, true);
    }
    requestServerForSocialUpdate();
    timers()->scheduleOnce(BIND(this, addBubbleMessage), 0);
}

void PLSocialManagerTwo::addBubbleMessage() {
    const Size window = Director::shared()->getWindowSize();
    // Neither coordinate goes below 480. A window of 800 by 600 would give 400 and about 451, so
    // both become 480; one of 1920 by 1080 gives 960 and about 812.
    const Point middle{std::max(window.width / 2, 480.0f), std::max(window.height / 1.33f, 480.0f)};
    if (PLMainController* farm = PLMainController::getMainController())
        farm->addBubbleLabel(bubble_, middle, 0, 150, true, {255, 255, 255}, false);
}

void PLSocialManagerTwo::showServerResponseMessage() {
    // blocker_ was filled by vgRequestFailed before it set the timer for this call; "this" stands
    // in when the answer has no name.
    const std::string message = WTLocaleManager::sharedInstance()->getValueForKey("SOCIAL_FOLLOW_BLOCKED_TEXT", {blocker_});
    game()->getPopUpManager()->addAndShowPopUp(PLAlertLayer::getInstance(text("NETWORK_INFORMATION"), message, nullptr));
}
