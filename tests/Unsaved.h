// What the next start would bring otherwise than it is on the own farm: whoever changed it has not recorded that.
#pragma once

#include "PLAnimalManager.h"
#include "PLBarnManager.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOutputManager.h"
#include "PLMoleMineManager.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxModel.h"
#include "PLNpcVisitorManager.h"
#include "PLOrdersManager.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"
#include "PLPetManager.h"
#include "PLQuestManager.h"
#include "PLQuestModel.h"
#include "PLRoadSideShopManager.h"
#include "PLShopSlotModel.h"
#include "PLStorageManager.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersManager.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <map>
#include <set>
#include <string>

// They lie in lists and maps, and these in each other.
template <class T>
void eachIn(const WTObject* things, const auto& see) {
    if (const auto* one = dynamic_cast<const T*>(things)) {
        see(one);
    } else if (const auto* list = dynamic_cast<const WTArray*>(things)) {
        for (const auto& thing : *list) eachIn<T>(thing, see);
    } else if (const auto* map = dynamic_cast<const WTMap*>(things)) {
        for (const auto& [key, thing] : *map) eachIn<T>(thing, see);
    }
}

inline std::string unsaved() {
    // Some walk about, some follow from the time, and the last six stand in no farm that the content makes.
    static const std::set<std::string> PASSING{"pets pos_x", "pets pos_y", "npc_visitors pos_x", "npc_visitors pos_y", "makers state",
        "achievements started_at", "patches crop_id", "patches associated_event_id", "patches eventProcessingTimeFactor",
        "barn upgraded_at", "silo upgraded_at", "shop_items user_name"};
    const PLGameState* game = PLGameState::sharedGameState(true);
    const WTMap *data = mapIn(PLDeltaManager::sharedDeltaManager(true)->getDocument(), "data"), *land = mapIn(data, "grid_objs");
    std::string found;
    const auto textOf = [](WTObject* value) {
        const Ref<WTArray> alone = makeRef<WTArray>();
        alone->addValue(value);
        return WTJsonUtil::getStringFromArray(alone);
    };
    const auto look = [&](const std::string& kind, const WTObject* things) {
        std::map<std::string, const WTMap*> saved;
        eachIn<WTMap>((land->getValueForKey(kind) ? land : data)->getValueForKey(kind),
            [&saved](const WTMap* entry) { saved[WTMap::getStringValueForKey(entry, "cid", "")] = entry; });
        eachIn<PLRecord>(things, [&](const PLRecord* thing) {
            const Ref<WTMap> now = Ref<WTMap>::adopt(thing->getMapR());
            const std::string cid = WTMap::getStringValueForKey(now, "cid", ""), name = kind + " " + cid;
            const auto entry = saved.extract(cid);
            if (!entry) {
                found += name + " would be gone\n";
                return;
            }
            for (const auto& [key, value] : *now)
                if (const std::string was = textOf(entry.mapped()->getValueForKey(key)), is = textOf(value);
                    was != is && !PASSING.contains(kind + " " + key))
                    found += name + ": " + key + " would be " + was + " again, not " + is + "\n";
        });
        for (const auto& [cid, entry] : saved) found += kind + " " + cid + " would be back\n";
    };

    const PLFarm* farm = game->getFarmManager()->getCurrentFarm();
    look("patches", farm->getPatches());
    look("decorations", farm->getDecorations());
    look("obstacles", farm->getObstacles());
    look("trees", Ref<WTArray>::adopt(farm->getTreesR()));
    look("makers", Ref<WTArray>::adopt(farm->getMakersR()));
    look("habitats", Ref<WTArray>::adopt(farm->getHabitatsR()));
    look("pet_houses", Ref<WTArray>::adopt(farm->getPetHousesR()));
    look("expansions", Ref<WTArray>::adopt(farm->getExpanionR()));
    look("barn", farm->getBarns());
    look("silo", farm->getSilos());
    look("barn_items", PLBarnManager::sharedBarnManager(true)->getStorageMap());
    look("silo_items", PLStorageManager::sharedStorageManager(true)->getStorageMap());
    look("animals", game->getAnimalManager()->getAnimalsMap());
    look("pets", game->getPetManager()->getAnimalsMap());
    look("maker_operations", game->getMakerOperationManager()->getOperationsMap());
    look("maker_outputs", game->getMakerOutputManager()->getOutputMap());
    look("orders", game->getOrdersManager()->getOrdersMap());
    look("train", game->getTrainOrdersManager()->getTrainObject());
    look("train_orders", game->getTrainOrdersManager()->getOrdersMap());
    look("npc_visitors", game->getNPCVisitorManager()->getNPCVisitors());
    look("peddler", game->getPeddlerManager()->getPeddlerModel());
    look("mystery_box", game->getMysteryBoxManager()->getModel());
    // It is recorded with its first dynamite.
    const PLMoleMineModel* mine = game->getMoleMineManager()->getMineModelObject();
    if (land->getValueForKey("mole_mine") || (mine && mine->getState() >= kMineDigging)) look("mole_mine", mine);
    const Ref<WTArray> goals = makeRef<WTArray>(), sales = makeRef<WTArray>();
    for (const auto& goal : *game->getQuestManager()->getOrderedVGItems())
        goals->addValue(game->getQuestManager()->getModelForKey(static_cast<const VGObject*>(goal.get())->getKey()));
    look("achievements", goals);
    for (const auto& place : *game->getRoadsideShopMananger()->getShopSlots())
        if (static_cast<const PLShopSlotModel*>(place.get())->getStatus() != kShopSlotEmpty) sales->addValue(place);
    look("shop_items", sales);
    return found;
}
