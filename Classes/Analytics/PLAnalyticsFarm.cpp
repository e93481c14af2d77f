// What the player does on the farm, as the hub reports it.
#include "PLAnalyticsManager.h"

#include "PLAnalyticsEvent.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"

#include <set>

using Report = PLAnalyticsEvent;

// Any type other than coins is reported as paid in gems.
static const char* getPaidWith(kGPremiumItemType type) { return type == kPremiumCoins ? "coins_paid" : "gems_paid"; }

// Counts up item by item until logHarvestOrFeedEvent takes the whole batch. The first argument is
// not used.
void PLAnalyticsManager::updateCountforHarvestOrFeedLog(int, const std::string& itemKey) {
    if (!counts_) counts_ = makeRef<WTMap>();
    // A key not yet in the map starts from 0, so three calls with the same key leave 3.
    const int before = counts_->getValueForKey(itemKey) ? WTMap::getIntValueForKey(counts_, itemKey, 0) : 0;
    counts_->setInt(itemKey, before + 1);
}

void PLAnalyticsManager::logHarvestOrFeedEvent(const std::string& event, const std::string& idKey, const std::string& countKey) {
    // Taking the map out of the member ends the batch: the next count starts a new map, and a
    // second report without new counts returns on the line below.
    const Ref<WTMap> counts = std::exchange(counts_, nullptr);
    // The counting method creates the map and puts an entry in it straight away, so a map that
    // exists here has a last entry for std::prev further down.
    if (!counts) return;
    const Ref<WTArray> items = makeRef<WTArray>();
    // Turns the map into a list of small maps, one for each key. Counts of 2 for one key and 1 for
    // another give two items, each with its key under idKey and its number under countKey.
    for (const auto& [key, count] : *counts) {
        const Ref<WTMap> item = makeRef<WTMap>();
        item->setString(idKey, key);
        item->set(countKey, count);
        items->addValue(item);
    }
    // Only these two events can belong to the double coins event. For others during gets null and
    // leaves name and values as they are.
    const bool crops = event == "CROPPLANT" || event == "CROPHARVEST";
    // An event may pay for some crops alone; the last one speaks for all that a finger passed.
    Report(event)
        .with("items", items)
        .during(crops ? PLEventManagerDoubleCoinsEvent::forCrop(std::prev(counts->end())->first) : nullptr)
        .send();
}

void PLAnalyticsManager::logClearForm(const std::string& itemKey) { Report("CLEARFARM").with("item_id", itemKey).send(); }
void PLAnalyticsManager::logTreeDieAndChop(const std::string& event, const std::string& treeKey) {
    Report(event).with("tree_id", treeKey).send();
}

// Makers

void PLAnalyticsManager::logMakerCollectAndAddProduct(
    const std::string& event, const std::string& makerKey, const std::string& productKey) {
    // Without a product there is nothing to report, so an empty key sends no event.
    if (!productKey.empty()) Report(event).with("product_id", productKey).with("maker_id", makerKey).send();
}

void PLAnalyticsManager::logMakerQueueFull(const std::string& event, int size, const std::string& makerKey) {
    Report(event).with("queue_size", size).with("maker_id", makerKey).send();
}

void PLAnalyticsManager::logProductionQueueSlotAdded(
    const std::string& event, const std::string& makerKey, int slot, kGPremiumItemType type, int amount) {
    Report(event).with("marker_id", makerKey).with("slot_num", slot).with(getPaidWith(type), amount).send();
}

// Time and goods for gems

void PLAnalyticsManager::logSpeedupForEventId(const std::string& event, int gems, std::int64_t timeLeft, int objectType,
    const std::string& itemKey, bool used, const std::string& storeKey) {
    // A named report rather than one chain, because the values that follow depend on the kind of
    // object.
    Report log(event);
    // The same amount goes under gems_paid when it was spent and under gems_cost when it was only
    // the price.
    log.with(used ? "gems_paid" : "gems_cost", gems);
    switch (objectType) {
    case kObjectMoleMine:
    // These two kinds carry no id; without their own cases they would fall to default and send an
    // item_id.
    case kObjectAnimal: break;
    case kObjectMaker: log.with("product_id", itemKey).with("maker_id", storeKey); break;
    case kObjectCrop: log.with("crop_id", itemKey); break;
    case kObjectTree: log.with("tree_id", itemKey); break;
    // A habitat goes out as animal_id here, while getLogKeyForObjectType gives pen_id for it.
    // Replacing this switch with that method would change the key.
    case kObjectHabitat: log.with("animal_id", itemKey); break;
    default: log.with("item_id", itemKey);
    }
    // A crop that the running event pays for gets the event's id and points instead of time_left.
    // Other kinds leave running null and report the time.
    if (const auto* running = objectType == kObjectCrop ? PLEventManagerDoubleCoinsEvent::forCrop(itemKey) : nullptr) log.during(running);
    else log.with("time_left", timeLeft);
    log.send();
}

void PLAnalyticsManager::logSpeedupUseForEventId(const std::string& event, int gems, std::int64_t timeLeft) {
    Report(event).with("time_left", timeLeft).with("gems_paid", gems).send();
}

void PLAnalyticsManager::logUpgradeStartForEventId(const std::string& event, kGPremiumItemType type, int amount) {
    Report(event).with(getPaidWith(type), amount).send();
}

void PLAnalyticsManager::logShortCutOfferOrUseForEventId(const std::string& type, const std::string& itemKey, const std::string& suffix,
                                                         const std::string& costName, int gems, WTArray* items) {
    // For these types the report names no single thing, so itemKey is left out.
    static const std::set<std::string> WITHOUT_ID{"ORDER", "CROP", "TRAINORDER", "MINE"};
    if (type.empty()) return;
    // Type CROP with suffix SHORTCUTUSE gives CROPSHORTCUTUSE, one of the two names compared
    // below. The comparison needs the name before during puts its prefix on it.
    const std::string event = type + suffix;
    Report log(event);
    log.with(costName.c_str(), gems);
    // The id key is made from the type: NPC gives npc_id.
    if (!WITHOUT_ID.contains(type)) log.with(PLUtil::makeLower(type) + "_id", itemKey);
    const bool crop = event == "CROPSHORTCUTUSE";
    // Only the two use events look for a running event; an offer is reported as an ordinary one.
    const PLEventManagerBase* running = crop ? PLEventManagerDoubleCoinsEvent::payingFor(kDoubleCoinsCrops)
        : event == "NPCSHORTCUTUSE" ? PLEventManagerDoubleCoinsEvent::forVisitors() : nullptr;
    // The list is left out in just one case, a visitor's shortcut during the event. A crop
    // shortcut keeps it with or without an event.
    if (!running || crop) log.with("items_needed", items);
    log.during(running).send();
}

void PLAnalyticsManager::logCoinsShortCutOfferOrUseForEventId(
    const std::string& event, int coinsShortage, int gems, const std::string& costName) {
    Report(event).with(costName.c_str(), gems).with("coins_shortage", coinsShortage).send();
}

void PLAnalyticsManager::logCoinsShortCutOfferForEventIdAndObj(
    const std::string& event, int coinsShortage, int gems, const std::string& itemKey, int objectType) {
    // The key for the id follows the kind of object: a tree gives tree_id, a maker maker_id.
    Report(event).with("coins_shortage", coinsShortage).with("gems_cost", gems).with(getLogKeyForObjectType(objectType), itemKey).send();
}

// Land and buildings

void PLAnalyticsManager::logExpansionStatus(const std::string& event, const std::string& area) {
    Report(event).with("area_name", area).send();
}

void PLAnalyticsManager::logPurchasedExpansionItem(
    const std::string& event, const std::string& area, const std::string& itemKey, int gems) {
    Report(event).with("area_name", area).with("item_id", itemKey).with("gems_paid", gems).send();
}

void PLAnalyticsManager::logStorageFullEventId(const std::string& event, int storageType, const std::string& itemKey) {
    // Any storage other than the barn counts as one for crops. The capacities of both go along,
    // whichever is full.
    Report(event).with(storageType == kStorageBarn ? "product_id" : "crop_id", itemKey).withCapacities().send();
}

// The capacities are read at the moment of this call, so it depends on the caller whether they are
// those before or after the upgrade.
void PLAnalyticsManager::logStorageUpgrade(const std::string& event) { Report(event).withCapacities().send(); }

void PLAnalyticsManager::logPurchasedStorageUpgradeItem(const std::string& event, const std::string& itemKey, int gems) {
    Report(event).with("item_id", itemKey).with("gems_paid", gems).withCapacities().send();
}

void PLAnalyticsManager::logEventWithPetHouseId(const std::string& event, const std::string& houseKey) {
    Report(event).with("pethouse_id", houseKey).send();
}
