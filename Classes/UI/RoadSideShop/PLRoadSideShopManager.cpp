#include "PLRoadSideShopManager.h"

#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLRoadsideShop.h"
#include "PLUser.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/NotBuiltYet.h"

namespace {

// Tried on a sale of its own first, so that a record which breaks off leaves the place as it was.
bool take(PLShopSlotModel* slot, const WTMap* sale) { return makeRef<PLShopSlotModel>()->populate(sale) && slot->populate(sale); }

}

PLRoadsideShop* PLRoadSideShopManager::getRoadSideShopModel() {
    const PLFarm* farm = PLGameState::sharedGameState(true)->getFarmManager()->getCurrentFarm();
    const WTArray* shops = farm ? farm->getroadsideShops() : nullptr;
    return shops ? shops->getValueAtIndex<PLRoadsideShop>(0) : nullptr;
}

PLShopSlotModel* PLRoadSideShopManager::getSlotAtIndex(int index) const {
    return index < 0 ? nullptr : slots_->getValueAtIndex<PLShopSlotModel>(static_cast<std::size_t>(index));
}

void PLRoadSideShopManager::loadAvaliableSoltsFromModel() {
    const PLRoadsideShop* shop = getRoadSideShopModel();
    const std::string& seller = PLGameState::sharedGameState(true)->getUser()->getFacebookId();
    for (int n = 0; shop && n < shop->getAvaliableSlotsCount(); ++n)
        slots_->addValue(makeRef<PLShopSlotModel>(std::to_string(n + 1), "", n, 0, 0, kShopSlotEmpty, 0, seller));
}

void PLRoadSideShopManager::loadSavedSales(const WTArray* sales) {
    slots_->emptyVector();
    loadAvaliableSoltsFromModel();
    for (std::size_t i = 0; sales && i < sales->count(); ++i) {
        const auto* sale = sales->getValueAtIndex<WTMap>(i);
        PLShopSlotModel* slot = sale ? getSlotAtIndex(WTMap::getIntValueForKey(sale, "position", -1)) : nullptr;
        if (!slot || !take(slot, sale)) WTLog::warn("sale %zu of the roadside shop could not be read", i + 1);
    }
}

void PLRoadSideShopManager::updateFromServer(const WTArray* sold) {
    if (!sold || sold->count() > slots_->count()) return;
    for (std::size_t i = 0; i < sold->count(); ++i) {
        const auto* sale = sold->getValueAtIndex<WTMap>(i);
        const int position = sale ? WTMap::getIntValueForKey(sale, "position", -1) : -1;
        if (position == -1) return;
        PLShopSlotModel* slot = getSlotAtIndex(position);
        // The player may have put up something else since.
        if (!slot || slot->getStatus() == kShopSlotSold || slot->getcreatedAtTime() != WTMap::getLongLongValueForKey(sale, "created_at", -1)) continue;
        if (!take(slot, sale)) return;
        if (slot->getStatus() == kShopSlotSold) PLDeltaManager::sharedDeltaManager(true)->addObject(slot, kObjectShopSlot);
    }
}

void PLRoadSideShopManager::showBlinkNotificationOnshop() { NOT_BUILT_YET(); }
