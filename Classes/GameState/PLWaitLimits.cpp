#include "PLWaitLimits.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLHarvestable.h"
#include "PLItemSaleModel.h"
#include "PLLevelManager.h"
#include "PLMaker.h"
#include "PLMultiplierPkgManager.h"
#include "PLOfferPackManager.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLPetManager.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLStarterPackManager.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersManager.h"
#include "PLUser.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>
#include <initializer_list>

namespace {

void record(const PLRecord* changed, pl_kObjectType kind) { PLDeltaManager::sharedDeltaManager(true)->addObject(changed, kind); }

void limitHarvest(const WTArray* models) {
    for (std::size_t i = 0; models && i < models->count(); ++i) {
        auto* model = models->getValueAtIndex<PLHarvestable>(i);
        if (!model || model->getHarvestTime() <= now()) continue;
        model->setHarvestTime(now());
        record(model, model->getStoredKind());
    }
}

void limitMakers(const WTArray* makers) {
    for (std::size_t i = 0; makers && i < makers->count(); ++i) {
        auto* maker = makers->getValueAtIndex<PLMaker>(i);
        if (!maker || std::max({maker->getStartTime(), maker->getCreationTime(), maker->getBoostUpStartTime()}) <= now()) continue;
        maker->setStartTime(std::min(maker->getStartTime(), now()));
        maker->setCreationTime(std::min(maker->getCreationTime(), now()));
        maker->setBoostUpStartTime(std::min(maker->getBoostUpStartTime(), now()));
        record(maker, maker->getStoredKind());
    }
}

void limitFeeding(const WTMap* byHabitat) {
    if (!byHabitat) return;
    for (const auto& [habitat, list] : *byHabitat) {
        const auto* animals = dynamic_cast<const WTArray*>(list.get());
        for (std::size_t i = 0; animals && i < animals->count(); ++i) {
            auto* animal = animals->getValueAtIndex<PLAnimal>(i);
            if (!animal || animal->getFeedTime() <= now()) continue;
            animal->setFeedTime(now());
            record(animal, animal->getStoredKind());
        }
    }
}

void limitOrders(const WTMap* orders) {
    if (!orders) return;
    const std::int64_t latest = now() + PLLevelManager::sharedPLLevelManager(true)->getOrderDeleteTimeForLevel(game()->getUser()->getLevel());
    for (const auto& [key, value] : *orders) {
        auto* order = dynamic_cast<PLOrdersModel*>(value.get());
        if (!order || order->getPublishTime() <= latest) continue;
        order->setPublishTime(latest);
        record(order, kObjectOrderBoard);
    }
}

void limitTrain(PLTrainModel* train) {
    const std::int64_t latest = now() + game()->getTrainOrdersManager()->getTrainArrivalInterval();
    if (!train || (train->getTrainArrivedAt() <= latest && train->getTrainRepairStartTime() <= now())) return;
    train->setTrainArrivedAt(std::min(train->getTrainArrivedAt(), latest));
    train->setTrainRepairStartTime(std::min(train->getTrainRepairStartTime(), now()));        // of the station
    record(train, kObjectTrain);
}

}

void PLWaitLimits::apply() {
    // A neighbour's waits are his own affair, and on the way home most changes are not recorded yet.
    const PLFarm* farm = game()->getGameMode() == kModeOwnFarm ? game()->getFarmManager()->getCurrentFarm() : nullptr;
    if (!farm) return;
    limitHarvest(farm->getPatches());
    limitHarvest(Ref<WTArray>::adopt(farm->getTreesR()));
    limitMakers(Ref<WTArray>::adopt(farm->getMakersR()));
    limitFeeding(game()->getAnimalManager()->getAnimalsMap());
    limitFeeding(game()->getPetManager()->getAnimalsMap());
    limitOrders(game()->getOrdersManager()->getOrdersMap());
    limitTrain(game()->getTrainOrdersManager()->getTrainObject());
    for (PLPackManager* packs : std::initializer_list<PLPackManager*>{game()->getStarterPackManager(), game()->getOfferPackManager(),
                                                                      game()->getMuliplicationOfferManager(), game()->getKVDiscountManager()})
        packs->limitStart();
    game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(true)->limitStart();
}
