/*
 * Keeps the player's counters, name lists and time stamps between a load and a save.
 * loadFromServerMap fills the fields through showFields, then limits some of them and builds the
 * per-platform maps where a record has none; getMapR runs the same showFields with a writer. In
 * between, changed_ collects whether a save is due, and only setStatsFlag lowers it again.
 * Messages are kept by the device's platform, while rate-us answers go by ratePlatform, which can
 * differ from it.
 */
#include "PLUserState.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLSavedFields.h"
#include "PLUser.h"
#include "PLWaitLimits.h"
#include "WTMap.h"
#include "WTOwedRewards.h"
#include "WTUtil.h"

#include <algorithm>
#include <limits>

namespace {

constexpr const char* TOTAL = "total_used_count";
constexpr std::size_t REMEMBERED = 100;               // of a list of names: as many as may come up once more

bool isAmong(const std::vector<std::string>& list, const std::string& name) {
    return !name.empty() && std::ranges::find(list, name) != list.end();
}

// The newest last. The oldest go, but none that still waits: it would count as a new one.
bool addNewest(std::vector<std::string>& list, const std::string& name, const WTMap* waiting = nullptr) {
    // An empty name is refused, and a known one keeps its place instead of moving to the end.
    // False tells the caller that there is nothing new to save.
    if (name.empty() || isAmong(list, name)) return false;
    list.push_back(name);
    // Goes from the oldest and stops once 100 are left. With 101 names, of which the oldest waits
    // and the second does not, the second goes. If too many wait, the list stays longer than
    // REMEMBERED.
    for (auto old = list.begin(); list.size() > REMEMBERED && old != list.end();)
        old = waiting && waiting->getValueForKey(*old) ? old + 1 : list.erase(old);
    return true;
}

std::string devicePlatform() { return std::to_string(WTUtil::getDevicePlatform()); }

// The platform whose answers count: where the record was last written.
std::string ratePlatform() {
    const PLUser* user = game()->getUser();
    return user ? std::to_string(user->getPreviousPlatform()) : devicePlatform();
}

// A null map and an absent key both read as 0, so the result of mapIn can be passed in unchecked.
std::int64_t longIn(const WTMap* map, std::string_view key) {
    return map && map->getValueForKey(key) ? WTMap::getLongValueForKey(map, key, 0) : 0;
}
}

// Both message maps exist from the start because updateUserMessageId and updateUserMessageCount
// write to them without a null check.
PLUserState::PLUserState() : messageIds_(makeRef<WTMap>()), messageCounts_(makeRef<WTMap>()) {}
PLUserState::~PLUserState() = default;

// setTrainPoints stops at 0, so 5 points less 8 leave 0, not -3. It does not raise changed_
// itself, which is why that is done here.
void PLUserState::addAndUpdateTrainPoints(int points, kGArithmaticOperationType operation) {
    if (operation == kOperationAdd) setTrainPoints(trainPoints_ + points);
    else if (operation == kOperationSubtract) setTrainPoints(trainPoints_ - points);
    changed_ = true;
}

// Purchases

bool PLUserState::isOrderAwarded(const std::string& order) const { return isAmong(orders_, order); }
// The |= matters: a name that is known already yields false, and a plain assignment would then
// wipe out a change still to be saved.
void PLUserState::noteOrderAwarded(const std::string& order) { changed_ |= addNewest(orders_, order); }
bool PLUserState::isFilmPaid(const std::string& film) const { return isAmong(filmsPaid_, film); }
void PLUserState::noteFilmPaid(const std::string& film) { changed_ |= addNewest(filmsPaid_, film, WTOwedRewards::getAll()); }

// Doubles are kept on purpose of the count: a pack given twice stands here twice, and each
// takePackGiven uses up one entry.
void PLUserState::notePackGiven(const std::string& productId) {
    packsGiven_.push_back(productId);
    changed_ = true;
}

bool PLUserState::takePackGiven(const std::string& productId) {
    const auto found = std::ranges::find(packsGiven_, productId);
    if (found == packsGiven_.end()) return false;
    packsGiven_.erase(found);
    return changed_ = true;
}

// Only firstAwardMark_ is corrected, never awardMark_. The setter is called just for a different
// time, so a mark that was right does not cause a save.
void PLUserState::limitFirstAwardMark() {
    if (const std::int64_t right = PLWaitLimits::getRightTime(firstAwardMark_); right != firstAwardMark_) setFirstAwardMark(right);
}

// Reward codes and picks

bool PLUserState::isRewardedAlready(const std::string& code) const {
    return rewardCodes_ && rewardCodes_->getValueForKey(code) && !WTMap::getStringValueForKey(rewardCodes_, code, "").empty();
}

void PLUserState::updateRewardMap(const std::string& code) {
    if (!rewardCodes_) rewardCodes_ = makeRef<WTMap>();
    // The code is its own value because isRewardedAlready asks for a string that is not empty, not
    // merely for the key.
    rewardCodes_->setString(code, code);
    changed_ = true;
}

std::int64_t PLUserState::getItemsProbablityTotalUsedCount(const std::string& feature) const {
    return longIn(mapIn(picks_, feature), TOTAL);
}

// The counts lie two levels deep, by feature and then by item, with the sum under TOTAL beside the
// items. Adding 2 for one item and 1 for another gives 2, 1 and a total of 3. Both must grow
// together, as the total is read and not summed up anew.
void PLUserState::updateItemsProbablityUsedCount(const std::string& feature, const std::string& item, std::int64_t count) {
    if (!picks_) picks_ = makeRef<WTMap>();
    if (!mapIn(picks_, feature)) picks_->setKeyValue(feature, makeRef<WTMap>());
    WTMap* counts = mapIn(picks_, feature);
    counts->setLong(item, longIn(counts, item) + count);
    counts->setLong(TOTAL, longIn(counts, TOTAL) + count);
    changed_ = true;
}

void PLUserState::forgetItemsProbablityUsedCount(const std::string& feature) {
    if (!mapIn(picks_, feature)) return;
    // The total lies in the same inner map, so it goes together with the counts of the items.
    picks_->deleteValueForKey(feature);
    changed_ = true;
}

// Messages

int PLUserState::getUserMessageCount() const { return static_cast<int>(longIn(messageCounts_, devicePlatform())); }

std::string PLUserState::getUserMessageId() const {
    return messageIds_ && messageIds_->getValueForKey(devicePlatform())
        ? WTMap::getStringValueForKey(messageIds_, devicePlatform(), "0")
        : "0";
}

void PLUserState::updateUserMessageId(const std::string& id, int platform) {
    messageIds_->setString(std::to_string(platform), id);
    changed_ = true;
}

void PLUserState::updateUserMessageCount(int count, int platform) {
    messageCounts_->setInt(std::to_string(platform), count);
    changed_ = true;
}

// Rate-us

int PLUserState::rateValue(const char* key) const { return static_cast<int>(longIn(mapIn(rateUs_, ratePlatform()), key)); }

void PLUserState::setRateValue(const char* key, int value) {
    if (!rateUs_) rateUs_ = makeRef<WTMap>();
    if (!mapIn(rateUs_, ratePlatform())) rateUs_->setKeyValue(ratePlatform(), makeRef<WTMap>());
    mapIn(rateUs_, ratePlatform())->setInt(key, value);
    changed_ = true;
}

void PLUserState::incRateCount(int limit) {
    const int count = getRateCount();
    // With a limit of 5, 4 becomes 5 and 5 becomes 0. A negative count also starts over, as does
    // the 10000 that legacyRateCount_ begins with.
    setRateCount(count < 0 || count >= limit ? 0 : count + 1);
}

// Replaces the whole map, with the answers of all platforms, so call it only while there is none.
// The old single values go to ratePlatform's entry, and setRateValue raises changed_.
void PLUserState::createRateUsMap() {
    rateUs_ = makeRef<WTMap>();
    setRateValue("rated", legacyRated_);
    setRateValue("rate_count", legacyRateCount_);
    setRateValue("rate_popup_count", legacyPopUpCount_);
}

void PLUserState::checkAndCreateRateMapForPlatform(int platform) {
    const std::string key = std::to_string(platform);
    // Without any map this does nothing, since createRateUsMap has to carry over the old values
    // first. A platform that is merely new starts with zeros instead.
    if (!rateUs_ || mapIn(rateUs_, key)) return;
    const Ref<WTMap> values = makeRef<WTMap>();
    for (const char* name : {"rated", "rate_count", "rate_popup_count"}) values->setInt(name, 0);
    rateUs_->setKeyValue(key, values);
}

// Saved form

template <class Fields>
void PLUserState::showFields(Fields&& saved) {
    // One list serves both directions, so a field added here is read and written under the same
    // key. The legacy fields pass through unchanged; the live values are in the maps by platform.
    saved("rated", legacyRated_);
    saved("rate_count", legacyRateCount_);
    saved("rate_popup_count", legacyPopUpCount_);
    saved("message_counter", legacyMessageCount_);
    saved("inapp_count", inAppCount_);
    saved("maxpurchasedgems", maxGems_);
    saved("maxpurchasedcoins", maxCoins_);
    saved("order_index", orderIndex_);
    saved("train_points", trainPoints_);
    saved("server_vouchers", serverVouchers_);
    saved("last_liked_time", liked_);
    saved("last_free_ad_usage", lastFreeAd_);
    saved("last_login_bonus_time", dailyLogin_);
    saved("social_msgs_ts", socialMessages_);
    saved("social_update_ts", socialUpdate_);
    saved("last_reward_ts", lastReward_);
    saved("message_ids_list", messageIds_);
    saved("message_counter_list", messageCounts_);
    saved("rate_us_map", rateUs_);
    saved("user_rewards", rewardCodes_);
    saved("items_probablity_map", picks_);
    saved("inapp_orders", orders_);
    saved("inapp_packs_given", packsGiven_);
    saved("offer_wall_gems", offerWallGems_);
    saved("advertised_gems", advertisedGems_);
    saved("award_mark", awardMark_);
    saved("award_first_mark", firstAwardMark_);
    saved("like_paid", likePaid_);
    saved("films_paid", filmsPaid_);
}

bool PLUserState::loadFromServerMap(const WTMap* map) {
    showFields(PLFieldReader(map));
    // This field, celebrated_level and stall_coins_to_count are not in showFields, because getMapR
    // writes them only above 0. Another of that sort needs a line in both methods.
    PLFieldReader{map}("paid_spins", paidSpins_);
    paidSpins_ = std::max(0, paidSpins_);
    // addAdvertisedGems adds an int without a check for overflow; starting at no more than half
    // the range leaves it ample room.
    advertisedGems_ = std::clamp<std::int64_t>(advertisedGems_, 0, std::numeric_limits<std::int64_t>::max() / 2);        // more are added
    PLFieldReader{map}("celebrated_level", celebratedLevel_);
    PLFieldReader{map}("stall_coins_to_count", stallCoinsToCount_);
    stallCoinsToCount_ = std::max(0, stallCoinsToCount_);
    // Sends the loaded number through the setter, so that a negative one becomes 0.
    setTrainPoints(trainPoints_);
    // followerParsed_ has no key of its own and starts from the saved social_update_ts, so this
    // must come after showFields.
    followerParsed_ = socialUpdate_;
    // From before each platform was kept for itself
    if (!rateUs_) createRateUsMap();
    else checkAndCreateRateMapForPlatform(WTUtil::stringToInt(ratePlatform()));
    // A record with one id for all platforms hands it to the platform of this device; without one
    // the id is "0".
    if (!messageIds_) {
        messageIds_ = makeRef<WTMap>();
        messageIds_->setString(
            devicePlatform(), map && map->getValueForKey("message_id") ? WTMap::getStringValueForKey(map, "message_id", "0") : "0");
    }
    // Needs legacyMessageCount_, which showFields has read by now.
    if (!messageCounts_) {
        messageCounts_ = makeRef<WTMap>();
        messageCounts_->setInt(devicePlatform(), legacyMessageCount_);
    }
    return true;
}

WTMap* PLUserState::getMapR() {
    // Must come before showFields, which would otherwise write the record without its rate-us map.
    // It can raise changed_ even while saving.
    if (!rateUs_) createRateUsMap();
    Ref<WTMap> map = makeRef<WTMap>();
    map->setInt("cid", 1);
    showFields(PLFieldWriter(map));
    if (paidSpins_ > 0) map->setInt("paid_spins", paidSpins_);
    if (celebratedLevel_ > 0) map->setInt("celebrated_level", celebratedLevel_);
    if (stallCoinsToCount_ > 0) map->setInt("stall_coins_to_count", stallCoinsToCount_);
    return map.detach();
}
