/*
 * Collects what the game reports and sends it out on two paths. An event arrives as a name and a
 * map, becomes JSON in logAnalyticsEvent, and goes to Muneris at once and to Flurry a moment later
 * through PLAnalyticsDto. A currency change is wrapped in a map by logCurrencyUpdateEvent, and its
 * PLAnalyticsDto later puts it into the queue of the PLEventLogManager kept here. The shared
 * instance is made on first use and lives until releaseShared.
 */
#include "PLAnalyticsManager.h"

#include "Game.h"
#include "MunerisX.h"
#include "PLAnalyticsDto.h"
#include "PLAnimalManager.h"
#include "PLBarnManager.h"
#include "PLEventLogManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLOrdersManager.h"
#include "PLSocialManagerTwo.h"
#include "PLStorageController.h"
#include "PLStorageManager.h"
#include "PLUser.h"
#include "VGGameConfig.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUtil.h"

namespace {

Ref<PLAnalyticsManager> theAnalyticsManager;

void addCapacities(WTMap* to) {
    const PLStorageController* storages = PLStorageController::sharedPLStorageController(true);
    to->setInt("silo_capacity", storages->getCurrentStorageCapacityByType(kStorageSilo));
    to->setInt("barn_capacity", storages->getCurrentStorageCapacityByType(kStorageBarn));
}

// The log server's name for a currency; "" for one that it does not count.
std::string subjectOf(kGPremiumItemType type) {
    switch (type) {
    case kPremiumGems: return "GEMS_UPDATE";
    case kPremiumCoins: return "COINS_UPDATE";
    case kPremiumVouchers: return "VOUCHERS_UPDATE";
    case kPremiumTrainPoints: return "TRAINPOINTS_UPDATE";
    // The empty name makes logCurrencyUpdateEvent return before it builds anything. A new currency
    // needs a case here to be logged.
    default: return {};
    }
}

}

PLAnalyticsManager* PLAnalyticsManager::sharedPLAnalyticsManager() {
    if (!theAnalyticsManager) theAnalyticsManager = makeRef<PLAnalyticsManager>();
    return theAnalyticsManager;
}

// The next call of sharedPLAnalyticsManager makes a new instance, so do not keep the plain pointer
// across this. A delayed PLAnalyticsDto that fires afterwards queues into the new one's currency
// log.
void PLAnalyticsManager::releaseShared() { theAnalyticsManager = nullptr; }

PLAnalyticsManager::PLAnalyticsManager() = default;
PLAnalyticsManager::~PLAnalyticsManager() = default;

// The way of an event

void PLAnalyticsManager::logAnalyticsEvent(const std::string& name, WTMap* values, bool force) {
    // A PLAnalyticsEvent without a name ends here, since its map is null.
    if (!values || name.empty()) return;
    // Written out now, so changes to the map after this call do not reach the delayed Flurry
    // event.
    const std::string json = WTJsonUtil::getStringFromMap(values);
    WTLog::log("\n LOG: Analytics %s:=%s", name.c_str(), json.c_str());
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    if (config->isMunerisIntegrated()) MunerisX::sharedInstance()->logEventWithParams(name, json);
    // force overrides only the switch in PLGameConstants. The config must still include Flurry,
    // and an empty map is still held back, though Muneris gets it.
    if (config->isFlurryIntegrated() && values->count() > 0 && (force || PLGameConstants::sharedGameConstants(true)->getIsFlurryEnable()))
        makeRef<PLAnalyticsDto>(name, json)->scheduleFlurry();
}

WTMap* PLAnalyticsManager::getCommonMapForLoggingR() const {
    const PLUser* player = game()->getUser();
    // Both branches give a map that belongs to the caller, who must adopt or release it. Without a
    // user it is empty but not null, so values can still be added.
    return player ? player->getLogMapR() : new WTMap();
}

void PLAnalyticsManager::populateCommonLogInfo(WTMap* info) const {
    if (!info) return;
    // The lists come as new ones, which the map then holds alone.
    const auto add = [info](const char* key, WTArray* list) { info->set(key, list ? Ref<WTArray>::adopt(list) : makeRef<WTArray>()); };
    // Without a farm the trees and makers go out as empty lists and patches as 0, so the keys are
    // present in either case.
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    add("trees", farm ? farm->getTreesJsonR() : nullptr);
    add("makers", farm ? farm->getMakersJsonR() : nullptr);
    add("animals", game()->getAnimalManager()->getAllAnimalsJsonR());
    add("silo_inventory", PLStorageManager::sharedStorageManager(true)->getAllStorageItemsLogMapForStorageIdR("2"));
    add("barn_inventory", PLBarnManager::sharedBarnManager(true)->getAllStorageItemsLogMapForStorageIdR("3"));
    add("orders", game()->getOrdersManager()->getOrdersJsonR());
    info->setInt("patches", farm ? farm->getPatchesCount() : 0);
    info->setInt("friends", PLSocialManagerTwo::getSharedInstance(true)->getFriendsCount());
    info->setInt("followers", PLSocialManagerTwo::getSharedInstance(true)->getFollowersCount());
    addCapacities(info);
}

// Several kinds share a key, such as habitat and pet house under pen_id. A kind that is not listed
// gives an empty text.
std::string PLAnalyticsManager::getLogKeyForObjectType(int kind) {
    switch (kind) {
    case kObjectCrop: return "crop_id";
    case kObjectMaker: return "maker_id";
    case kObjectDecoration:
    case kObjectSpecialDecoration: return "decoration_id";
    case kObjectHabitat:
    case kObjectPetHouse: return "pen_id";
    case kObjectAnimal:
    case kObjectPet: return "animal_id";
    case kObjectTree: return "tree_id";
    default: return {};
    }
}

void PLAnalyticsManager::GAlogScreenName(const std::string& name) { WTUtil::GAlogScreenName(name); }

// The currency log

PLEventLogManager* PLAnalyticsManager::getCurrencyUpdateLogManager() {
    // Made when first asked for, so a game that logs no currency change does not create the queue
    // through here.
    if (!currencyLog_) currencyLog_ = makeRef<PLEventLogManager>();
    return currencyLog_;
}

// Called after the change, so balances and count are the new ones.
void PLAnalyticsManager::logCurrencyUpdateEvent(
    int amount, kGArithmaticOperationType operation, kGPremiumItemType type, const std::string& action) {
    const std::string subject = subjectOf(type);
    // Checked before anything is collected: an uncounted currency or a disabled log costs no map
    // and no delayed call.
    if (subject.empty() || !PLGameConstants::sharedGameConstants(true)->getIsCurrencyAnalyticsEnabled()) return;
    constexpr int IOS = 1;
    const PLUser* player = game()->getUser();
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    // The change starts from the user's own log map, so a user must exist by now. body is the
    // envelope around it.
    const Ref<WTMap> change = Ref<WTMap>::adopt(player->getLogMapR()), body = makeRef<WTMap>();
    // Spending 50 is logged as -50; other operations keep the sign they came with. Widening to 64
    // bits before the minus matters for the lowest int, whose negative does not fit in an int.
    change->setLong("amount", operation == kOperationSubtract ? -std::int64_t{amount} : amount);
    change->setString("action_performed", action);
    addCapacities(change);
    change->setLong("vouchers_balance", player->getVouchers());
    change->setLong("log_count", player->getLogCount());
    change->setString("meid", "");
    change->setString("build_number", WTUtil::getBuildNumber());
    // Any platform number other than 1 is reported as Android.
    change->setString("device_type", WTUtil::getDevicePlatform() == IOS ? "IOS" : "Android");
    change->setString("os_version", WTUtil::getOSVersion());
    change->setString("version_number", WTUtil::floatToString(WTUtil::getBundledVersion()));
    body->setString("game", config->getGameName() + (config->isAmazonBuild() ? "-Amazon" : ""));
    body->set("log_batch", change);
    // The count stands both in the envelope and in the change inside it, read from the same user.
    body->setLong("log_count", player->getLogCount());
    body->setString("subject", subject);
    body->setString("udid", player->getUserId());
    // The delayed object holds its own reference to body, so the map outlives this method until it
    // is queued.
    makeRef<PLAnalyticsDto>(subject, body)->scheduleCurrencyLog();
}
