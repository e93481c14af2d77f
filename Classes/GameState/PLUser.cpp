/*
 * Reads the player record from a map, mends it and turns it back into one. Loading goes in a fixed
 * order: the shared field list fills the members, the checks refuse or repair them, then the
 * device, the language and the tickets have their say. Balances are computed in 64 bits and
 * brought back into the range of an int before they are stored. What passes through change() also
 * raises the flag that asks for a save.
 */
#include "PLUser.h"

#include "Game.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLNewsPanelManager.h"
#include "PLSavedFields.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "VGCategory.h"
#include "VGGameLoader.h"
#include "VGUtil.h"
#include "VXNSocialWrapper.h"
#include "VXNUser.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTPushNotificationWrapper.h"
#include "WTUtil.h"

#include <algorithm>

namespace {

constexpr int NEW_ACCOUNT = 1;                         // a type of action
constexpr int LAST_LEVEL = 9999;                       // far beyond any table, for records that are damaged
using WTConversion::saturated;

// Other operations change nothing.
std::int64_t applied(std::int64_t value, kGArithmaticOperationType operation, std::int64_t amount) {
    // The callers' ints arrive widened, so 2147483647 + 1 is a true sum here, and the caller
    // brings it back into range.
    return operation == kOperationAdd ? value + amount : operation == kOperationSubtract ? value - amount : value;
}

}

// Until a record from another platform is loaded, the previous platform is that of this device.
PLUser::PLUser() : previousPlatform_(WTUtil::getDevicePlatform()) {}
PLUser::~PLUser() = default;

// Currencies

void PLUser::setCoins(std::int64_t coins) { coins_ = saturated(coins, 0); }
// Like the coins, this sets the balance without raising the changed flag. The update methods raise
// it by way of the log count.
void PLUser::setBucks(std::int64_t bucks) { bucks_ = saturated(bucks, 0); }
void PLUser::setExperience(std::int64_t xp) { change(experience_, saturated(xp, 0)); }

void PLUser::updateCoins(kGArithmaticOperationType operation, int amount) {
    setCoins(applied(coins_, operation, amount));
    // Counted even for an amount of 0. This line also marks the record as changed, which setCoins
    // does not do, so it cannot be dropped as mere statistics.
    change(logCount_, saturated(static_cast<std::int64_t>(logCount_) + 1));
}

void PLUser::updateBucks(kGArithmaticOperationType operation, int amount) {
    setBucks(applied(bucks_, operation, amount));
    change(logCount_, saturated(static_cast<std::int64_t>(logCount_) + 1));
}

void PLUser::updateVouchers(kGArithmaticOperationType operation, int amount) {
    vouchers_ = saturated(applied(vouchers_, operation, amount));
    change(logCount_, saturated(static_cast<std::int64_t>(logCount_) + 1));
}

void PLUser::updatePurchasedBucks(kGArithmaticOperationType operation, int amount) {
    change(purchasedBucks_, saturated(applied(purchasedBucks_, operation, amount)));
}
void PLUser::updatePurchasedCoins(kGArithmaticOperationType operation, int amount) {
    change(purchasedCoins_, saturated(applied(purchasedCoins_, operation, amount)));
}

// No map, an empty key and an unknown key all count as 0 tickets.
int PLUser::getTicketsCountForMetaId(const std::string& key) const {
    return tickets_ && !key.empty() && tickets_->getValueForKey(key) ? WTMap::getIntValueForKey(tickets_, key, 0) : 0;
}

void PLUser::updateTicketsByMetaId(const std::string& key, kGArithmaticOperationType operation, int amount) {
    // Only an addition may create the map: taking from tickets that were never there does nothing.
    if (key.empty() || amount <= 0 || (!tickets_ && operation != kOperationAdd)) return;
    if (!tickets_) tickets_ = makeRef<WTMap>();
    tickets_->setInt(key, saturated(applied(getTicketsCountForMetaId(key), operation, amount)));
    // The map is altered in place and not through change(), so the flag must be raised by hand.
    changed_ = true;
}

// Sets each ticket of the catalogue's category to 0, over any count that is there, so it is meant
// for a record that brought none. Without the category no map is made and tickets_ may stay null.
// The cast is unchecked: the items of this category must be VGObjects.
void PLUser::initialiseTickets() {
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 11));
    if (!category || !category->getItems() || category->getItems()->count() == 0) return;
    if (!tickets_) tickets_ = makeRef<WTMap>();
    for (const auto& [id, ticket] : *category->getItems()) tickets_->setInt(static_cast<VGObject*>(ticket.get())->getKey(), 0);
}

// An equal or older version is turned down with false. A newer one is taken without raising the
// changed flag.
bool PLUser::updateJsonVersion(float version) {
    if (version <= jsonVersion_) return false;
    jsonVersion_ = version;
    return true;
}

// Saved form

// Every field that is saved and read back as it is. Where the device or the catalogue has a say, the loader follows up.
template <class Fields>
void PLUser::showFields(Fields&& saved) {
    // These keys are the format of games that are already saved: under a renamed key the reader
    // finds nothing and leaves the field 0 or empty.
    saved("cid", userId_);
    saved("user_name", userName_);
    saved("farm_name", farmName_);
    saved("facebook_id", facebookId_);
    saved("facebook_name", facebookName_);
    saved("is_facebook_connected", facebookConnected_);
    saved("invite_code", inviteCode_);
    saved("device_token", deviceToken_);
    saved("language", languageCode_);
    saved("platform", platform_);
    saved("game_version", gameVersion_);

    saved("coins", coins_);
    saved("bucks", bucks_);
    saved("vouchers", vouchers_);
    saved("vouchers_ts", voucherTimeStamp_);
    saved("purchasedcoins", purchasedCoins_);
    saved("purchasedbucks", purchasedBucks_);
    saved("offercoins", offerCoins_);
    saved("offerbucks", offerBucks_);
    saved("deductedcoins", deductedCoins_);
    saved("deductedbucks", deductedBucks_);
    saved("last_gem_purchase", lastGemPurchase_);
    saved("log_count", logCount_);

    saved("level", level_);
    saved("xp", experience_);
    saved("multi_factor", multiplicationFactor_);
    saved("tutorial_step", tutorialStep_);
    saved("tutorial_substep", tutorialCounter_);
    saved("tutorial_completion_flag", tutorialFlag_);
    saved("tutorial_completion_flag2", tutorialFlag2_);
    saved("tool_gen_count", toolGenerationCount_);
    saved("obj_max_id", objectMaxId_);
    saved("double_spin", doubleSpin_);
    saved("friend_incentive_rewarded", friendIncentives_);
    // This key holds firstLogin_, not created_; adoptDevice copies it to created_ after reading.
    saved("created", firstLogin_);
    saved("updated", updated_);
}

// What is added after the shared list needs a reader of its own: "jsonV" has it in adoptDevice,
// the tickets in loadFromServerMap. The country comes from the constants and is not read back into
// the record.
WTMap* PLUser::getMapR() {
    // Never back, though the device's clock may be: by it the newer of two games is told.
    updated_ = std::max(updated_, now());
    Ref<WTMap> map = makeRef<WTMap>();
    showFields(PLFieldWriter(map));
    map->setLong("jsonV", WTConversion::whole(jsonVersion_));
    map->setString("country", PLGameConstants::sharedGameConstants(true)->getCountry());
    if (tickets_) map->setKeyValue("tickets", tickets_);
    return map.detach();
}

// Leaves the last-updated time alone, unlike getMapR, so writing a log does not make this game
// look newer than another copy.
WTMap* PLUser::getLogMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setInt("level", level_);
    map->setLong("act_date", now());
    map->setLong("reg_date", created_);
    map->setLong("gems_balance", bucks_);
    map->setString("player_id", userId_);
    map->setLong("coins_balance", coins_);
    return map.detach();
}

std::string PLUser::getAsJSON() const {
    const std::pair<const char*, int> numbers[] = {
        {"coins", coins_}, {"jsonV", saturated(WTConversion::whole(jsonVersion_))}, {"bucks", bucks_},
        {"multiFactor", multiplicationFactor_}, {"xp", experience_}, {"level", level_}, {"vouchers", vouchers_},
        {"obj_max_id", objectMaxId_}, {"purchasedBucks", purchasedBucks_}, {"purchasedCoins", purchasedCoins_}, {"offerBucks", offerBucks_},
        {"offerCoins", offerCoins_}, {"deductedBucks", deductedBucks_}, {"deductedCoins", deductedCoins_},
        {"tool_gen_count", toolGenerationCount_}};
    // The id is the only text that comes from data, so it alone is quoted; the keys are literals
    // and the values ints.
    std::string json = "{\"user_id\":" + WTJsonUtil::quoted(userId_);
    for (const auto& [key, value] : numbers) json += ",\"" + std::string(key) + "\":" + std::to_string(value);
    return json + "}";
}

// The first action that names a new id wins and is stored with the account at once, so it is there
// for the next fetch. A reply that lacks any part of the path, or a missing account, ends in
// false.
bool PLUser::followAccountChange(const WTMap* reply) {
    const auto* data = reply ? reply->getValueForKey<WTMap>("data") : nullptr;
    const auto* user = data ? data->getValueForKey<WTMap>("user") : nullptr;
    const auto* actions = user ? user->getValueForKey<WTArray>("actions") : nullptr;
    VXNUser* account = VGGameLoader::sharedInstance()->getSocialUser();
    for (std::size_t i = 0; actions && account && i < actions->count(); ++i) {
        const auto* action = actions->getValueAtIndex<WTMap>(i);
        const auto* content = action && WTMap::getIntValueForKey(action, "action_type", 0) == NEW_ACCOUNT
                                  ? action->getValueForKey<WTMap>("action_data")
                                  : nullptr;
        const std::string id = content ? WTMap::getStringValueForKey(content, "new_userid", "") : "";
        // An id equal to that of the record in the reply is no change. Without this test the same
        // game would be fetched again.
        if (id.empty() || id == WTMap::getStringValueForKey(user, "cid", "")) continue;
        account->setUserKey(id);
        VXNSocialWrapper::sharedInstance()->saveUserData(account);
        return true;
    }
    return false;
}

bool PLUser::loadFromServerMap(const WTMap* map) {
    if (!map) return false;
    showFields(PLFieldReader(map));
    // After the reader ran, a missing number and a stored 0 look alike in the members, so the map
    // itself is asked. A stored -1 counts as missing too.
    const auto lacks = [map](const char* key) { return WTMap::getIntValueForKey(map, key, -1) == -1; };
    // This serves a visited farm, which may lack the number. On a farm that is played the same gap
    // is refused below.
    if (lacks("obj_max_id")) objectMaxId_ = 1000;
    if (userId_.empty() || lacks("level")) return false;
    // A visitor is shown the farm; only who plays it needs its lessons and the next free number.
    const bool plays = !isVisiting();
    if (plays && (lacks("obj_max_id") || lacks("tutorial_step") || lacks("tutorial_substep"))) return false;
    // The reader made 0 of the missing factor; 1 is the neutral one.
    if (lacks("multi_factor")) multiplicationFactor_ = 1;
    // A level of 0 becomes 1, and one of 20000 becomes 9999.
    level_ = std::clamp(level_, 1, LAST_LEVEL);
    for (int* balance : {&coins_, &bucks_, &experience_}) *balance = std::max(0, *balance);
    // A game that was played before there were lessons: its player needs none.
    if (tutorialFlag_ == 0 && (level_ > 1 || experience_ > 0)) change(tutorialFlag_, ~std::uint32_t{0});
    // Must come after the reader, for it compares the members just read with what the device says.
    adoptDevice(map);
    adoptLanguage();

    const auto* tickets = map->getValueForKey<WTMap>("tickets");
    if (!tickets || tickets->count() == 0) {
        initialiseTickets();
        return true;
    }
    if (!tickets_) tickets_ = makeRef<WTMap>();
    // Copied one by one into the record's own map, so that later updates do not alter the document
    // that was loaded.
    for (const auto& [key, value] : *tickets)
        if (!key.empty()) tickets_->setInt(key, WTMap::getIntValueForKey(tickets, key, 0));
    return true;
}

// What the device knows better than the record.
void PLUser::adoptDevice(const WTMap* map) {
    if (const int device = WTUtil::getDevicePlatform(); platform_ != device) {
        // A record of platform 1 on a device of platform 2 leaves 1 as the previous one. Without
        // the key, the 0 that was read tells nothing and is not taken over.
        if (WTMap::getIntValueForKey(map, "platform", -1) != -1) previousPlatform_ = platform_;
        change(platform_, device);
    }
    if (deviceToken_.empty()) change(deviceToken_, WTPushNotificationWrapper::sharedInstance()->getToken());
    // One reading serves both times below. The local name hides the function, hence the colons.
    const std::int64_t now = ::now();
    if (updated_ == 0) change(updated_, now);
    created_ = firstLogin_;
    if (created_ == 0) change(created_, now);
    // Not in the shared list, so it is read here; a missing or zero number counts as the first
    // session.
    sessionNumber_ = WTMap::getIntValueForKey(map, "session_num", 0);
    if (sessionNumber_ == 0) change(sessionNumber_, 1);
    // Compared first, so that an unchanged version does not ask for a save.
    if (gameVersion_ != WTUtil::getBundledVersion()) change(gameVersion_, WTUtil::getBundledVersion());
    // The configuration may have raised it before the game was read.
    jsonVersion_ = std::max(jsonVersion_, static_cast<float>(WTMap::getDoubleValueForKey(map, "jsonV", 0)));
}

// On the own farm the record's language becomes the game's. A record without one, or with one that the catalogue
// lacks, takes the game's.
void PLUser::adoptLanguage() {
    // A visited record carries its owner's language, which must not switch the visitor's game.
    if (!isAtHome()) return;
    const int current = VGGameLoader::sharedInstance()->getLangugeCodeNum(), stored = VGUtil::getLanguageCodeFromString(languageCode_);
    if (!languageCode_.empty() && stored == current) return;
    // The call is test and switch in one; with an empty code it is not made at all.
    const bool adopted = !languageCode_.empty() && PLUtil::changeCurrentLanguageWith(stored);
    if (!adopted) {
        setLanguageCode(VGUtil::getLanguageStringFromCode(current));
        PLUtil::changeCurrentLanguageWith(current);
    }
    if (game()->getTutorialManager()) game()->getTutorialManager()->performLanguageChangedTasks();
    if (!adopted && game()->getNewsPanelmanager()) game()->getNewsPanelmanager()->performLanguageChangedTasks();
}
