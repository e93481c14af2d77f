/*
 * Keeps the counts of goods in a map of maps, from storage id to meta id to record. Loading files
 * the records through addObject; later changes go through addItem and deleteObject, which hand the
 * changed record to the delta manager. A good that is used up keeps its record with a count of 0,
 * so readers test the count and not just the presence. The virtual methods supply the buildings to
 * search and the kind of storage; with their defaults no building is found and nothing is
 * persisted.
 */
#include "PLStorageBaseManager.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLOrdersManager.h"
#include "PLSavePause.h"
#include "PLStorage.h"
#include "PLStorageItemModel.h"
#include "PLUIObject.h"
#include "PLUIObjectFactory.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>

namespace {

// Runs after goods were added or consumed; without an orders manager nothing happens.
void refreshOrders() {
    if (PLOrdersManager* orders = game()->getOrdersManager()) orders->updateOrdersBoard();
}

}

PLStorageBaseManager::PLStorageBaseManager() : storages_(makeRef<WTMap>()) {}
PLStorageBaseManager::~PLStorageBaseManager() = default;

WTMap* PLStorageBaseManager::getMapforStorageId(const std::string& storageId) const { return storages_->getValueForKey<WTMap>(storageId); }

// Null when the storage has no map yet or the good has no record in it; the map keeps the
// ownership.
PLStorageItemModel* PLStorageBaseManager::recordOf(const std::string& storageId, const std::string& metaId) const {
    const WTMap* items = getMapforStorageId(storageId);
    return items ? items->getValueForKey<PLStorageItemModel>(metaId) : nullptr;
}

PLStorage* PLStorageBaseManager::firstStorage() const {
    const WTArray* buildings = getStorageObjects();
    return buildings && buildings->count() > 0 ? buildings->getValueAtIndex<PLStorage>(0) : nullptr;
}

// A record stays in the section from which it was read, wherever its good is kept by now.
void PLStorageBaseManager::persistData(PLStorageItemModel* item, const std::string& metaId) const {
    // Goods that the wrapper assigns to no storage change in memory but are not handed on.
    if (getStorageType() == kStorageNone || PLCentralStorageWrapper::getStorageType(metaId) == kStorageNone) return;
    PLDeltaManager::sharedDeltaManager(true)->addObject(item, getStorageType() == kStorageBarn ? kObjectBarnItem : kObjectSiloItem);
}

void PLStorageBaseManager::addItem(const std::string& metaId, int count, const std::string& storageId) {
    if (count < 1) return;
    Ref<PLStorageItemModel> item = recordOf(storageId, metaId);
    if (item) {
        // The added part is cut to MOST before the sum, so one call raises the count by MOST at
        // the most.
        item->setCount(item->getCount() + std::min(count, PLStorageItemModel::MOST));
    } else {
        item = makeRef<PLStorageItemModel>(metaId, count, storageId, game()->getClientId(false));
        Ref<WTMap> items = getMapforStorageId(storageId);
        // The first good of a storage creates its inner map, which is filed and kept in items in
        // one step.
        if (!items) storages_->setKeyValue(storageId, items = makeRef<WTMap>());
        items->setKeyValue(metaId, item);
    }
    persistData(item, metaId);
    refreshOrders();
}

// All or nothing: with 5 held, asking for 6 returns false and leaves 5. The orders board is not
// refreshed here; consumeItemForKey does that.
bool PLStorageBaseManager::deleteObject(const std::string& storageId, const std::string& metaId, int count) {
    PLStorageItemModel* item = recordOf(storageId, metaId);
    if (count < 1 || !item || item->getCount() < count) return false;
    item->setCount(item->getCount() - count);
    persistData(item, metaId);
    return true;
}

// The whole count comes out of the first building that holds enough of it. It is not split: with 3
// in one and 4 in another, asking for 5 fails.
bool PLStorageBaseManager::consumeItemForKey(const std::string& metaId, int count) {
    const WTArray* buildings = getStorageObjects();
    for (std::size_t i = 0; buildings && i < buildings->count(); ++i) {
        const auto* building = buildings->getValueAtIndex<PLStorage>(i);
        if (!building || !deleteObject(building->getClientId(), metaId, count)) continue;
        refreshOrders();
        return true;
    }
    return false;
}

int PLStorageBaseManager::getCountForStorageKey(const std::string& storageId, const std::string& metaId) const {
    const PLStorageItemModel* item = recordOf(storageId, metaId);
    return item ? item->getCount() : 0;
}

// Gives the count of the first building that has some, not a sum: 0, 4 and 7 give 4.
int PLStorageBaseManager::getCountForKey(const std::string& metaId) const {
    const WTArray* buildings = getStorageObjects();
    for (std::size_t i = 0; buildings && i < buildings->count(); ++i) {
        const auto* building = buildings->getValueAtIndex<PLStorage>(i);
        if (const int count = building ? getCountForStorageKey(building->getClientId(), metaId) : 0; count > 0) return count;
    }
    return 0;
}

// A slot is taken by each single piece, not by each kind: 3 of one good and 2 of another fill 5.
int PLStorageBaseManager::getConsumedSlotsCount(const std::string& storageId) const {
    int count = 0;
    if (const WTMap* items = getMapforStorageId(storageId))
        for (const auto& [key, item] : *items)
            if (VGObject::getObjectForKey(key)) count += static_cast<const PLStorageItemModel*>(item.get())->getCount();
    return count;
}

// Looks at the first building alone: a capacity of 50 with 60 pieces inside gives -10. Without a
// building the answer is 0.
int PLStorageBaseManager::getAvailableStorageCount() const {
    const PLStorage* storage = firstStorage();
    return storage ? storage->getCurrentCapacity() - getConsumedSlotsCount(storage->getClientId()) : 0;
}

bool PLStorageBaseManager::loadFromServer(const WTArray* items) {
    const PLSavePause pause =
        PLSavePause::begin("the stored goods are being read"); // one for all, for each first one copies the saved game
    // A null list counts as read. When a record fails, those before it stay filed.
    for (std::size_t i = 0; items && i < items->count(); ++i) {
        const Ref<PLStorageItemModel> item = makeRef<PLStorageItemModel>();
        if (!item->populate(dynamic_cast<const WTMap*>(items->getValueAtIndex(i)))) return false;
        addObject(item);
    }
    return true;
}

// Two records of one good keep the larger count; the second never takes the place of the first.
void PLStorageBaseManager::addObject(PLStorageItemModel* item) {
    Ref<WTMap> items = getMapforStorageId(item->getStorageId());
    if (!items) storages_->setKeyValue(item->getStorageId(), items = makeRef<WTMap>());
    auto* filed = items->getValueForKey<PLStorageItemModel>(item->getMetaId());
    if (!filed) return items->setKeyValue(item->getMetaId(), item);
    // An empty second record cannot raise the count, so nothing needs writing.
    if (item->getCount() == 0) return;
    const PLSavePause pause = PLSavePause::begin("two records of one good become one");
    // With 5 filed and 8 in the second record, the filed one becomes 8 and the other 0; adding
    // them up would give 13.
    filed->setCount(std::max(filed->getCount(), item->getCount()));
    item->setCount(0);
    // The emptied record is written too, so that its old count does not come back with the next
    // load. When both share a client id, the zero would stand against the same id as the kept
    // count, so it is left out.
    if (item->getClientId() != filed->getClientId()) persistData(item, item->getMetaId());
    persistData(filed, filed->getMetaId());
}

void PLStorageBaseManager::emptyStorage() { storages_->emptyMap(); }

void PLStorageBaseManager::handOverMovedGoods() {
    // The pause spans the adding there and the zeroing here, which belong together.
    const PLSavePause pause = PLSavePause::begin("goods go to their new storage");
    for (const auto& [storageId, items] : *storages_) {
        for (const auto& [key, record] : *static_cast<const WTMap*>(items.get())) {
            auto* item = static_cast<PLStorageItemModel*>(record.get());
            const kGStorageType type = PLCentralStorageWrapper::getStorageType(key);
            // Skips what is empty, unknown to the wrapper or already in the right place. Moved
            // records end at 0, so a second run passes over them.
            if (item->getCount() == 0 || type == kStorageNone || type == getStorageType()) continue;
            PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, item->getCount());
            // The record is emptied but not removed, which leaves the map unchanged under the
            // running loop.
            item->setCount(0);
            persistData(item, key);
        }
    }
}

// The list holds the records themselves, not copies, so a change to one of them changes the book.
WTArray* PLStorageBaseManager::getAllStorageItemsForStorageIdR(const std::string& storageId) const {
    auto* list = new WTArray();
    if (const WTMap* items = getMapforStorageId(storageId))
        for (const std::string& key : VGObject::getKeysInOrder(*items))
            if (getCountForStorageKey(storageId, key) > 0 && VGObject::getObjectForKey(key)) list->addValue(items->getValueForKey(key));
    return list;
}

WTArray* PLStorageBaseManager::getAllStorageItemsLogMapForStorageIdR(const std::string& storageId) const {
    auto* list = new WTArray();
    // Adopting takes over the list that the caller would otherwise have to release.
    const Ref<WTArray> items = Ref<WTArray>::adopt(getAllStorageItemsForStorageIdR(storageId));
    for (const auto& item : *items) list->addValue(Ref<WTMap>::adopt(static_cast<const PLStorageItemModel*>(item.get())->getLogMapR()));
    return list;
}

Ref<PLUIObject> PLStorageBaseManager::getUIObject() const {
    PLStorage* storage = firstStorage();
    if (!storage) return {};
    if (isVisiting()) return Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(storage, PLMainController::getTiles()));
    return PLGridController::sharedPLGridController()->getUIObjectAtModelPoint(storage->getLocation());
}
