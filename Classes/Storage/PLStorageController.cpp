/*
 * Carries out the upgrade of a storage building and gathers the pictures and numbers shown for it.
 * A view is first turned into its PLStorage, whose current level then leads to the catalogue entry
 * of the next one. Testing, charging and display draw on the same entry and the same item map. A
 * view without a storage model gives false, an empty string or 0, and leaves the popup info
 * untouched.
 */
#include "PLStorageController.h"

#include "Game.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLSavePause.h"
#include "PLStorage.h"
#include "PLStorageManager.h"
#include "PLStoragePopUpInfo.h"
#include "PLUIObject.h"
#include "PLVGStorageProduct.h"
#include "PLVGUpgradeInfo.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTMap.h"
#include "engine/Sprite.h"

namespace {

Ref<PLStorageController> theStorageController;

// Null for a null view as well as for one that shows something other than a storage.
PLStorage* modelOf(const PLUIObject* view) { return view ? dynamic_cast<PLStorage*>(view->getobjectModel()) : nullptr; }

const PLVGUpgradeInfo* upgradeOf(const PLStorage* storage, int level) {
    const PLVGStorageProduct* product = storage ? storage->getMetaModel() : nullptr;
    return product ? product->getUpgradeForLevel(level) : nullptr;
}

const PLVGUpgradeInfo* nextUpgradeOf(const PLStorage* storage) {
    // The level is widened to 64 bits before 1 is added, so the largest int does not overflow.
    return storage ? upgradeOf(storage, WTConversion::saturated(std::int64_t{storage->getCurrentLevel()} + 1)) : nullptr;
}

std::string pictureOf(const PLStorage* storage, int level) { return storage->getFolderPath() + std::to_string(level) + "/1.png"; }

// What an upgrade takes, as it is shown, tested and charged.
Ref<WTMap> itemsOf(const PLVGUpgradeInfo* upgrade) {
    Ref<WTMap> items = makeRef<WTMap>();
    // Entries without a key or with a count below 1 are left out, so the test and the charge deal
    // with real amounts only.
    for (const PLVGUpgradeInfo::Item& item : upgrade->getItems())
        if (!item.key.empty() && item.count > 0) items->setInt(item.key, item.count);
    return items;
}

}

// Returns null when none exists yet and create is false.
PLStorageController* PLStorageController::sharedPLStorageController(bool create) {
    if (!theStorageController && create) theStorageController = makeRef<PLStorageController>();
    return theStorageController;
}

void PLStorageController::releaseShared() { theStorageController = nullptr; }

bool PLStorageController::upgradeStorage(PLUIObject* view) {
    PLStorage* storage = modelOf(view);
    const PLVGUpgradeInfo* upgrade = nextUpgradeOf(storage);
    if (!upgrade || !upgrade->isValid()) return false;
    PLCentralStorageWrapper* goods = PLCentralStorageWrapper::sharedStorageWrapper(true);
    const Ref<WTMap> items = itemsOf(upgrade);
    // Every good is tested before anything changes; charging inside this loop could take some
    // goods and then fail on a later one.
    for (const auto& [key, unused] : *items)
        if (goods->getCountForKey(key) < WTMap::getIntValueForKey(items, key, 0)) return false;

    const PLSavePause pause = PLSavePause::begin("a storehouse is being enlarged");
    // Has to come before the picture is set, because getImagesPath builds its path from this
    // level.
    if (upgrade->isImageUpdateRequired()) storage->setLastImageReplacedLevel(upgrade->getUpgradeLevel());
    if (auto* picture = dynamic_cast<Sprite*>(view->getImageNode())) picture->setPicture(storage->getImagesPath(storage->getOrientation()));
    storage->setUpgradeStartTime(0);
    // Matches the entry found above: a storage at level 3 was tested against the entry for 4 and
    // now becomes 4. That entry has to be fetched before this line, since a later lookup would
    // find the one for 5.
    storage->setCurrentLevel(storage->getCurrentLevel() + 1);
    storage->setCurrentCapacity(upgrade->getUpgradeCapacity());
    PLDeltaManager::sharedDeltaManager(true)->addObject(storage, view->getObjectType());
    // Charges the map that was tested above, so the amounts cannot differ from those checked.
    for (const auto& [key, unused] : *items) goods->consumeItemForKey(key, WTMap::getIntValueForKey(items, key, 0), {0, 0});
    return true;
}

std::string PLStorageController::getImageForCurrentLevel(PLUIObject* view) const {
    const PLStorage* storage = modelOf(view);
    return storage ? pictureOf(storage, storage->getLastImageReplacedLevel()) : "";
}

// Falls back to the present picture when there is no next level or it brings no new one: with
// picture 10 and a plain next level 12, folder 10 is used.
std::string PLStorageController::getNextUpgradeStorageImage(PLUIObject* view) const {
    const PLStorage* storage = modelOf(view);
    const PLVGUpgradeInfo* next = nextUpgradeOf(storage);
    return next && next->isImageUpdateRequired() ? pictureOf(storage, next->getUpgradeLevel()) : getImageForCurrentLevel(view);
}

int PLStorageController::getConsumedStorageCapacity(PLUIObject* view) const {
    const PLStorage* storage = modelOf(view);
    if (!storage) return 0;
    // The type of the view decides which book is asked; the storage's client id then picks the
    // building in it.
    switch (view->getObjectType()) {
    case kObjectBarn: return PLBarnManager::sharedBarnManager(true)->getConsumedSlotsCount(storage->getClientId());
    case kObjectSilo: return PLStorageManager::sharedStorageManager(true)->getConsumedSlotsCount(storage->getClientId());
    default: return 0;
    }
}

Ref<PLUIObject> PLStorageController::getStorageUIObject(int storageType) const {
    if (storageType == kStorageBarn) return PLBarnManager::sharedBarnManager(true)->getUIObject();
    return storageType == kStorageSilo ? PLStorageManager::sharedStorageManager(true)->getUIObject() : Ref<PLUIObject>();
}

// Reads the first building of the current farm. A type other than kStorageBarn is taken as the
// silo here, while getStorageUIObject returns an empty reference for unknown types.
int PLStorageController::getCurrentStorageCapacityByType(int storageType, bool) const {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const WTArray* buildings = !farm ? nullptr : storageType == kStorageBarn ? farm->getBarns() : farm->getSilos();
    const auto* storage = buildings && buildings->count() > 0 ? buildings->getValueAtIndex<PLStorage>(0) : nullptr;
    return storage ? storage->getCurrentCapacity() : 0;
}

void PLStorageController::populateStorageInfo(PLStoragePopUpInfo* info, PLUIObject* view, bool) const {
    const PLStorage* storage = modelOf(view);
    if (!info || !storage) return;
    const PLVGUpgradeInfo* upgrade = nextUpgradeOf(storage);
    // Set before the fallback below, which would otherwise make the top level look as if another
    // one followed.
    info->setNextLevelExist(upgrade != nullptr);
    // At the top level the entry of the current level supplies the items and the capacity instead.
    if (!upgrade) upgrade = upgradeOf(storage, storage->getCurrentLevel());
    // Without either entry the info has received the flag alone; its items and capacities stay as
    // they were.
    if (!upgrade) return;
    info->setUpgradeItemsMap(itemsOf(upgrade));
    info->setUpgradedCap(upgrade->getUpgradeCapacity());
    info->setStorageCap(storage->getCurrentCapacity());
    info->setUsedCap(getConsumedStorageCapacity(view));
}
