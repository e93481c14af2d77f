// What the hub reports of the player himself: how he comes along, his friends, and what he wins and buys.
#include "Game.h"
#include "PLAnalyticsManager.h"

#include "PLAnalyticsEvent.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTMap.h"

#include <algorithm>

using Report = PLAnalyticsEvent;

namespace {


// Names the prize and adds the count only when the prize is a currency. With GEMS_KEY and 5 the
// report carries item_id and gems_amount 5; with some other item and 3 it carries item_id alone.
// The count goes under a key of its own for gems and for coins, so the two are never mixed.
void addPrize(Report& log, const std::string& itemKey, int count) {
    log.with("item_id", itemKey);
    if (itemKey == GEMS_KEY) log.with("gems_amount", count);
    if (itemKey == COINS_KEY) log.with("coins_amount", count);
}

}

// Sessions and progress

void PLAnalyticsManager::logCommonInfoForEventId(const std::string& event) { Report(event).send(); }
void PLAnalyticsManager::logSessionEvent(const std::string& event) { Report(event).withCapacities().send(); }
void PLAnalyticsManager::logUIOpenEventId(const std::string& event) { Report(event).withCapacities().send(); }
// Level-ups carry friends and followers on top of the capacities that session and screen events
// have.
void PLAnalyticsManager::logLevelUpEvent(const std::string& event) { Report(event).withCapacities().withFriends().withFollowers().send(); }

// While the game loads there is no player to tell of, nor has the server said which kits are on.
void PLAnalyticsManager::logGameDownloadProgress(
    const std::string& event, float progress, std::int64_t startTicks, std::int64_t endTicks, bool success) {
    // Filled by hand and passed straight to the hub, without a Report.
    const Ref<WTMap> values = makeRef<WTMap>();
    values->setDouble("bar_progress", progress);
    values->setString("status", success ? "Success" : "Failure");
    // Whole division drops the rest: from 1000 to 3500 ticks gives 2.
    values->setLong("time_taken", (endTicks - startTicks) / 1000);
    logAnalyticsEvent(event, values, true);
}

void PLAnalyticsManager::logForTutorials(const std::string& id) { Report("TUTORIAL").with("tutorial_id", id).send(); }

// The event's name is fixed here, as for tutorials; callers choose just the id and the stage.
void PLAnalyticsManager::logForAchievementComplete(const std::string& metaId, int stage) {
    Report("ACHIEVEMENTCOMPLETE").with("achievement_id", metaId).with("achievement_lv", stage).send();
}

// Prizes

void PLAnalyticsManager::logEventWithProductId(const std::string& event, const std::string& itemKey) {
    Report(event).with("product_id", itemKey).send();
}

void PLAnalyticsManager::logUnLockedMysteryBoxOpened(const std::string& event, const std::string& itemKey, int count) {
    // Kept in a variable because addPrize extends the report through a reference before it is
    // sent.
    Report log(event);
    addPrize(log, itemKey, count);
    log.send();
}

void PLAnalyticsManager::logLockedMysteryBoxOpened(const std::string& event, const std::string& itemKey, int count, int gems) {
    Report log(event);
    addPrize(log, itemKey, count);
    log.with("gems_cost", gems).send();
}

// An offer tells its price as gems_cost, while logPremiumLoginBonusUsed tells it as gems_paid,
// which keeps asked and paid gems apart.
void PLAnalyticsManager::logOfferedLoginBonus(const std::string& event, int gems) { Report(event).with("gems_cost", gems).send(); }

void PLAnalyticsManager::logPremiumLoginBonusUsed(const std::string& event, int gems, const std::string& itemKey, int count) {
    // Unlike addPrize, this sends the count for whatever item was won, under product_num.
    Report(event).with("gems_paid", gems).with("product_num", count).with("product_id", itemKey).send();
}

void PLAnalyticsManager::logFreeLoginBonusAvailed(const std::string& event, const std::string& itemKey, int count) {
    Report(event).with("product_num", count).with("product_id", itemKey).send();
}

// Friends

void PLAnalyticsManager::logFriendRequestEvent(const std::string& event) { Report(event).withFriends().withFollowers().send(); }
void PLAnalyticsManager::logInviteCodeEvent(const std::string& event) { Report(event).withFriends().send(); }
void PLAnalyticsManager::logForTreeRevive(const std::string& event) { Report(event).withFriends().send(); }

void PLAnalyticsManager::logMessagesEvent(const std::string& event, bool toFriend, const std::string& userId, const std::string& itemKey) {
    Report log(event);
    // The same id goes under friend_id or user_id, depending on whom the message concerns.
    log.withFriends().withFollowers().with(toFriend ? "friend_id" : "user_id", userId);
    // A message without an item leaves product_id out instead of sending it empty.
    if (!itemKey.empty()) log.with("product_id", itemKey);
    log.send();
}

void PLAnalyticsManager::logVistFriendOrFollowerForm(const std::string& event, const std::string& userId, int kind) {
    // The kind is the index into this table, so the order of the names matters. Entry 0 is only a
    // filler, for kind 0 names nobody.
    constexpr const char* KEYS[] = {nullptr, "follower_id", "friends_id", "helper_id", "help_requester_id"};
    Report log(event);
    log.withFriends().withFollowers();
    // Keeps the index inside the table and off the null entry. Kind 2 sends the id as friends_id;
    // kinds 0, 5 and -1 still send the event, but without an id.
    if (kind > 0 && kind < static_cast<int>(std::size(KEYS))) log.with(KEYS[kind], userId);
    log.send();
}

void PLAnalyticsManager::logForGiftCatalog(const std::string& event, const std::string& packKey, const std::string& itemKey) {
    Report log(event);
    // The balance is read at the moment of the call, so it matters whether the caller reports
    // before or after changing the vouchers.
    log.withFriends().with("giftcard_balance", game()->getUser()->getVouchers());
    // The event's name decides which of the two keys is used; with other names both are ignored.
    if (event == "GIFTCATALOGSHOP") log.with("giftpack_id", packKey);
    if (event == "GIFTOPEN") log.with("giftitem_id", itemKey);
    log.send();
}

// The store

void PLAnalyticsManager::logNotEnoughGems(const std::string& event, const std::string& productId) {
    Report(event).with("gems_bundle_id", productId).withCapacities().send();
}

// The purchase that is told of is counted already.
void PLAnalyticsManager::logInApp(const std::string& event, const std::string& productId, bool coins) {
    // Tells how many purchases came before this one: a count of 1 is sent as 0, and 5 as 4. The
    // lower bound keeps a count of 0 from being sent as -1.
    Report(event)
        .with(coins ? "coins_bundle_id" : "gems_bundle_id", productId)
        .with("iap_count", std::max(0, game()->getUserStats()->getInappCount() - 1))
        .withCapacities()
        .send();
}

void PLAnalyticsManager::logInAppStarterPack(
    const std::string& event, const std::string& productId, int coins, int gems, const std::string& decoration) {
    // A pack has its own key, bundle_id, and lists its contents as the caller gives them; the
    // purchase count and capacities of logInApp are not added.
    Report(event)
        .with("bundle_id", productId)
        .with("gems_amount", gems)
        .with("coins_amount", coins)
        .with("decoration_id", decoration)
        .send();
}

void PLAnalyticsManager::logForSpecialOffer(const std::string& event, const std::string& productId, std::int64_t timeLeft) {
    Report(event).with("gems_bundle_id", productId).with("time_left", timeLeft).withCapacities().send();
}

void PLAnalyticsManager::logGemsCreditedEvent(const std::string& event, int gems) { Report(event).with("gems_credited", gems).send(); }
// Here the gems come as text, but share the key of logGemsCreditedEvent; the event's name tells
// the two sources apart.
void PLAnalyticsManager::logMOfferWallGems(const std::string& event, const std::string& gems) {
    Report(event).with("gems_credited", gems).send();
}
