/*
 * Keeps the counts in items_, one entry for each catalogue key. Loading and addObject only fill
 * that map, while taking and adding also pass the changed entry to the delta manager. An entry
 * whose count falls to 0 stays in the map, so presence alone does not mean that the player has the
 * object.
 */
#include "PLInventoryManager.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLInventoryItemModel.h"
#include "PLMainController.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTMap.h"


PLInventoryManager::PLInventoryManager() : items_(makeRef<WTMap>()) {}
PLInventoryManager::~PLInventoryManager() = default;

PLInventoryItemModel* PLInventoryManager::entryOf(const std::string& key) const {
    return items_->getValueForKey<PLInventoryItemModel>(key);
}
void PLInventoryManager::persistModelItem(PLInventoryItemModel* item) {
    PLDeltaManager::sharedDeltaManager(true)->addObject(item, kObjectInventoryItem);
}
void PLInventoryManager::addObject(PLInventoryItemModel* item) { if (item) items_->setKeyValue(item->getClientId(), item); }

// A null list loads nothing and succeeds. After a bad entry, those read before it remain in the
// map.
bool PLInventoryManager::loadFromServer(const WTArray* items) {
    for (std::size_t i = 0; items && i < items->count(); ++i) {
        const Ref<PLInventoryItemModel> item = makeRef<PLInventoryItemModel>();
        if (!item->populate(items->getValueAtIndex<WTMap>(i))) return false;
        addObject(item);
    }
    return true;
}

int PLInventoryManager::getInventoryCountForItem(const std::string& key) const {
    const PLInventoryItemModel* entry = entryOf(key);
    return entry ? entry->getCount() : 0;
}

// Summed in 64 bits, since many int counts together may exceed an int.
std::int64_t PLInventoryManager::getTotalInventoryCount() const {
    std::int64_t total = 0;
    for (const auto& [key, item] : *items_) total += static_cast<const PLInventoryItemModel*>(item.get())->getCount();
    return total;
}

bool PLInventoryManager::consumeItemForKey(const std::string& key, int count) {
    PLInventoryItemModel* entry = entryOf(key);
    if (count < 1 || !entry || entry->getCount() < count) return false;
    entry->setCount(entry->getCount() - count);
    persistModelItem(entry);
    return true;
}

bool PLInventoryManager::addItemForKey(const std::string& key, int count, Point point, bool force) {
    if (key.empty() || count < 1) return false;
    // The limit is for all keys together: with 48 held and a limit of 50, 2 more fit and 3 are
    // refused whole.
    if (!force && getTotalInventoryCount() + count > PLGameConstants::sharedGameConstants(true)->getInventoryLimit()) {
        farm()->addStandardBubbleLabel(WTLocaleManager::sharedInstance()->getValueForKey("INVENTORY_MAX_LIMIT"), point);
        return false;
    }
    // A new key starts at 0, so the addition below serves old and new entries alike.
    if (!entryOf(key)) addObject(makeRef<PLInventoryItemModel>(key, 0));
    PLInventoryItemModel* entry = entryOf(key);
    entry->setCount(WTConversion::saturated(std::int64_t{entry->getCount()} + count));
    persistModelItem(entry);
    WTLog::log("\n LOG: stored %s: +%d, now %d", key.c_str(), count, entry->getCount());
    return true;
}
