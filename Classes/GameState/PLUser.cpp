#include "PLUser.h"

#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLNewsPanelManager.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "VGCategory.h"
#include "VGGameLoader.h"
#include "VGUtil.h"
#include "VXNSocialWrapper.h"
#include "VXNUser.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTFloat.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTPushNotificationWrapper.h"
#include "WTUtil.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int NEW_ACCOUNT = 1;                         // a type of action
constexpr std::int64_t MOST = std::numeric_limits<int>::max(), LEAST = std::numeric_limits<int>::min();

int saturated(std::int64_t value, std::int64_t least = LEAST) { return static_cast<int>(std::clamp(value, least, MOST)); }

// Other operations change nothing.
std::int64_t applied(std::int64_t value, kGArithmaticOperationType operation, std::int64_t amount) {
    return operation == kOperationAdd ? value + amount : operation == kOperationSubtract ? value - amount : value;
}

std::int64_t orZero(std::int64_t value) { return value == -1 ? 0 : value; }

}

PLUser::PLUser() : previousPlatform_(WTUtil::getDevicePlatform()) {}
PLUser::~PLUser() = default;

// Currencies

void PLUser::setCoins(std::int64_t coins) { coins_ = saturated(coins, 0); }
void PLUser::setBucks(std::int64_t bucks) { bucks_ = saturated(bucks, 0); }
void PLUser::setExperience(std::int64_t xp) { change(experience_, saturated(xp, 0)); }

void PLUser::updateCoins(kGArithmaticOperationType operation, int amount) {
    setCoins(applied(coins_, operation, amount));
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

void PLUser::updatePurchasedBucks(kGArithmaticOperationType operation, int amount) { change(purchasedBucks_, saturated(applied(purchasedBucks_, operation, amount))); }
void PLUser::updatePurchasedCoins(kGArithmaticOperationType operation, int amount) { change(purchasedCoins_, saturated(applied(purchasedCoins_, operation, amount))); }

int PLUser::getTicketsCountForMetaId(const std::string& key) const {
    return tickets_ && !key.empty() && tickets_->getValueForKey(key) ? WTMap::getIntValueForKey(tickets_, key, 0) : 0;
}

void PLUser::updateTicketsByMetaId(const std::string& key, kGArithmaticOperationType operation, int amount) {
    if (key.empty() || amount <= 0 || (!tickets_ && operation != kOperationAdd)) return;
    if (!tickets_) tickets_ = makeRef<WTMap>();
    tickets_->setInt(key, saturated(applied(getTicketsCountForMetaId(key), operation, amount)));
    changed_ = true;
}

void PLUser::initialiseTickets() {
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 11));
    if (!category || !category->getItems() || category->getItems()->count() == 0) return;
    if (!tickets_) tickets_ = makeRef<WTMap>();
    for (const auto& [id, ticket] : *category->getItems()) tickets_->setInt(static_cast<VGObject*>(ticket.get())->getKey(), 0);
}

bool PLUser::updateJsonVersion(float version) {
    if (version <= jsonVersion_) return false;
    jsonVersion_ = version;
    return true;
}

// Saved form

WTMap* PLUser::getMapR() {
    // Never back, though the device's clock may be: by it the newer of two games is told.
    updated_ = std::max(updated_, VGGameLoader::sharedInstance()->getServerTime());
    Ref<WTMap> map = makeRef<WTMap>();
    const std::pair<const char*, std::int64_t> longs[] = {
        {"xp", experience_}, {"coins", coins_}, {"bucks", bucks_}, {"log_count", logCount_}, {"vouchers", vouchers_}, {"updated", updated_},
        {"jsonV", WTConversion::whole(jsonVersion_)}, {"vouchers_ts", voucherTimeStamp_}, {"created", firstLogin_}, {"last_gem_purchase", lastGemPurchase_}};
    const std::pair<const char*, int> ints[] = {
        {"level", level_}, {"obj_max_id", objectMaxId_}, {"offerbucks", offerBucks_}, {"offercoins", offerCoins_}, {"platform", platform_},
        {"tutorial_step", tutorialStep_}, {"deductedbucks", deductedBucks_}, {"deductedcoins", deductedCoins_}, {"purchasedbucks", purchasedBucks_},
        {"purchasedcoins", purchasedCoins_}, {"tutorial_substep", tutorialCounter_}, {"tool_gen_count", toolGenerationCount_},
        {"tutorial_completion_flag", static_cast<int>(tutorialFlag_)}, {"tutorial_completion_flag2", static_cast<int>(tutorialFlag2_)},
        {"multi_factor", multiplicationFactor_}, {"is_facebook_connected", facebookConnected_ ? 1 : 0}, {"double_spin", doubleSpin_ ? 1 : 0},
        {"friend_incentive_rewarded", friendIncentives_}};
    const std::pair<const char*, std::string> texts[] = {
        {"cid", userId_}, {"user_name", userName_}, {"farm_name", farmName_}, {"facebook_id", facebookId_}, {"facebook_name", facebookName_},
        {"device_token", deviceToken_}, {"language", languageCode_}, {"invite_code", inviteCode_},
        {"country", PLGameConstants::sharedGameConstants(true)->getCountry()}};
    for (const auto& [key, value] : longs) map->setLong(key, value);
    for (const auto& [key, value] : ints) map->setInt(key, value);
    for (const auto& [key, value] : texts) map->setString(key, value);
    map->setKeyValue("game_version", makeRef<WTFloat>(gameVersion_));
    if (tickets_) map->setKeyValue("tickets", tickets_);
    return map.detach();
}

WTMap* PLUser::getLogMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setInt("level", level_);
    map->setLong("act_date", VGGameLoader::sharedInstance()->getServerTime());
    map->setLong("reg_date", created_);
    map->setLong("gems_balance", bucks_);
    map->setString("player_id", userId_);
    map->setLong("coins_balance", coins_);
    return map.detach();
}

std::string PLUser::getAsJSON() const {
    const std::pair<const char*, int> numbers[] = {
        {"coins", coins_}, {"jsonV", saturated(WTConversion::whole(jsonVersion_))}, {"bucks", bucks_}, {"multiFactor", multiplicationFactor_}, {"xp", experience_},
        {"level", level_}, {"vouchers", vouchers_}, {"obj_max_id", objectMaxId_}, {"purchasedBucks", purchasedBucks_}, {"purchasedCoins", purchasedCoins_},
        {"offerBucks", offerBucks_}, {"offerCoins", offerCoins_}, {"deductedBucks", deductedBucks_}, {"deductedCoins", deductedCoins_},
        {"tool_gen_count", toolGenerationCount_}};
    std::string json = "{\"user_id\":" + WTJsonUtil::quoted(userId_);
    for (const auto& [key, value] : numbers) json += ",\"" + std::string(key) + "\":" + std::to_string(value);
    return json + "}";
}

bool PLUser::followAccountChange(const WTMap* reply) {
    const auto* data = reply ? reply->getValueForKey<WTMap>("data") : nullptr;
    const auto* user = data ? data->getValueForKey<WTMap>("user") : nullptr;
    const auto* actions = user ? user->getValueForKey<WTArray>("actions") : nullptr;
    VXNUser* account = VGGameLoader::sharedInstance()->getSocialUser();
    for (std::size_t i = 0; actions && account && i < actions->count(); ++i) {
        const auto* action = actions->getValueAtIndex<WTMap>(i);
        const auto* content = action && WTMap::getIntValueForKey(action, "action_type", 0) == NEW_ACCOUNT ? action->getValueForKey<WTMap>("action_data") : nullptr;
        const std::string id = content ? WTMap::getStringValueForKey(content, "new_userid", "") : "";
        if (id.empty() || id == WTMap::getStringValueForKey(user, "cid", "")) continue;
        account->setUserKey(id);
        VXNSocialWrapper::sharedInstance()->saveUserData(account);
        return true;
    }
    return false;
}

bool PLUser::loadFromServerMap(const WTMap* map) {
    if (!map) return false;
    const auto text = [map](const char* key) { return WTMap::getStringValueForKey(map, key, ""); };
    const auto number = [map](const char* key, int fallback = 0) { return WTMap::getIntValueForKey(map, key, fallback); };
    const auto longNumber = [map](const char* key, std::int64_t fallback = 0) { return WTMap::getLongValueForKey(map, key, fallback); };
    userId_ = text("cid");
    if (userId_.empty()) return false;
    userName_ = text("user_name");
    farmName_ = text("farm_name");
    facebookId_ = text("facebook_id");
    facebookName_ = text("facebook_name");
    inviteCode_ = text("invite_code");
    firstLogin_ = orZero(longNumber("created"));
    lastGemPurchase_ = orZero(longNumber("last_gem_purchase"));
    multiplicationFactor_ = number("multi_factor", -1) == -1 ? 1 : number("multi_factor");
    setCoins(longNumber("coins"));
    setBucks(longNumber("bucks"));
    vouchers_ = saturated(orZero(longNumber("vouchers")));
    logCount_ = saturated(orZero(longNumber("log_count")));
    voucherTimeStamp_ = orZero(longNumber("vouchers_ts"));
    experience_ = saturated(longNumber("xp"), 0);

    level_ = number("level", -1);
    if (level_ == -1) return false;
    level_ = std::max(1, level_);
    objectMaxId_ = number("obj_max_id", -1);
    if (objectMaxId_ == -1) { objectMaxId_ = 1000; return false; }
    for (const auto& [key, field] : {std::pair{"offerbucks", &offerBucks_}, {"offercoins", &offerCoins_}, {"purchasedbucks", &purchasedBucks_},
             {"purchasedcoins", &purchasedCoins_}, {"deductedbucks", &deductedBucks_}, {"deductedcoins", &deductedCoins_}, {"tool_gen_count", &toolGenerationCount_}})
        *field = static_cast<int>(orZero(number(key)));
    tutorialStep_ = number("tutorial_step", -1);
    if (tutorialStep_ == -1) { tutorialStep_ = 0; return false; }
    tutorialFlag_ = static_cast<std::uint32_t>(number("tutorial_completion_flag"));
    tutorialFlag2_ = static_cast<std::uint32_t>(number("tutorial_completion_flag2"));
    tutorialCounter_ = number("tutorial_substep", -1);
    if (tutorialCounter_ == -1) { tutorialCounter_ = 0; return false; }

    adoptDevice(map);
    adoptLanguage();
    friendIncentives_ = number("friend_incentive_rewarded");

    const auto* tickets = dynamic_cast<const WTMap*>(map->getValueForKey("tickets"));
    if (!tickets || tickets->count() == 0) {
        initialiseTickets();
        return true;
    }
    if (!tickets_) tickets_ = makeRef<WTMap>();
    for (const auto& [key, value] : *tickets)
        if (!key.empty()) tickets_->setInt(key, WTMap::getIntValueForKey(tickets, key, 0));
    return true;
}

// What the device knows better than the record.
void PLUser::adoptDevice(const WTMap* map) {
    const auto text = [map](const char* key) { return WTMap::getStringValueForKey(map, key, ""); };
    const auto number = [map](const char* key, int fallback = 0) { return WTMap::getIntValueForKey(map, key, fallback); };
    const int stored = number("platform", -1), device = WTUtil::getDevicePlatform();
    if (stored != device) {
        if (stored != -1) previousPlatform_ = stored;
        change(platform_, device);
    } else {
        platform_ = stored;
    }
    deviceToken_ = text("device_token");
    if (deviceToken_.empty()) change(deviceToken_, WTPushNotificationWrapper::sharedInstance()->getToken());
    const std::int64_t now = VGGameLoader::sharedInstance()->getServerTime();
    updated_ = WTMap::getLongValueForKey(map, "updated", 0);
    if (updated_ == 0) change(updated_, now);
    created_ = WTMap::getLongValueForKey(map, "created", 0);
    if (created_ == 0) change(created_, now);
    doubleSpin_ = WTMap::getBoolValueForKey(map, "double_spin", false);
    sessionNumber_ = number("session_num");
    if (sessionNumber_ == 0) change(sessionNumber_, 1);
    facebookConnected_ = WTMap::getBoolValueForKey(map, "is_facebook_connected", false);
    languageCode_ = text("language");
    gameVersion_ = static_cast<float>(WTMap::getDoubleValueForKey(map, "game_version", 0));
    if (gameVersion_ != WTUtil::getBundledVersion()) change(gameVersion_, WTUtil::getBundledVersion());
    // The configuration may have raised it before the game was read.
    jsonVersion_ = std::max(jsonVersion_, static_cast<float>(WTMap::getDoubleValueForKey(map, "jsonV", 0)));
}

// On the own farm the record's language becomes the game's. A record without one, or with one that the catalogue
// lacks, takes the game's.
void PLUser::adoptLanguage() {
    const PLGameState* state = PLGameState::sharedGameState(true);
    if (state->getGameMode() != kModeOwnFarm) return;
    const int current = VGGameLoader::sharedInstance()->getLangugeCodeNum(), stored = VGUtil::getLanguageCodeFromString(languageCode_);
    if (!languageCode_.empty() && stored == current) return;
    const bool adopted = !languageCode_.empty() && PLUtil::changeCurrentLanguageWith(stored);
    if (!adopted) {
        setLanguageCode(VGUtil::getLanguageStringFromCode(current));
        PLUtil::changeCurrentLanguageWith(current);
    }
    if (state->getTutorialManager()) state->getTutorialManager()->performLanguageChangedTasks();
    if (!adopted && state->getNewsPanelmanager()) state->getNewsPanelmanager()->performLanguageChangedTasks();
}
