// Hands each section of a loaded document to its owner, in the order in which later ones need earlier ones.
#include "PLGameState.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "PLAnimalManager.h"
#include "PLAwardManager.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomOfferManager.h"
#include "PLDeltaManager.h"
#include "PLDailyLoginManager.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLFarmManager.h"
#include "PLGiftManager.h"
#include "PLInventoryManager.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOutputManager.h"
#include "PLMultiplierPkgManager.h"
#include "PLJsonManager.h"
#include "PLMysteryBoxManager.h"
#include "PLNewsPanelManager.h"
#include "PLNpcVisitorManager.h"
#include "PLOfferPackManager.h"
#include "PLOrdersManager.h"
#include "PLOwedHelp.h"
#include "PLPeddlerManager.h"
#include "PLPetBowlManager.h"
#include "PLPetManager.h"
#include "PLQuestManager.h"
#include "PLRoadSideShopManager.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLSpecialOfferManager.h"
#include "PLStarterPackManager.h"
#include "PLStorageManager.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVoucherManager.h"
#include "PLWaitLimits.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"

#include <algorithm>

namespace {

// A section that is there must be taken; the log names the one that was not.
bool taken(bool result, const char* section) {
    if (!result) WTLog::warn("the saved game's section %s could not be read", section);
    return result;
}

template <class Receiver> bool list(const WTMap* data, const char* key, Receiver receiver) {
    WTArray* entries = listIn(data, key);
    return !entries || taken(receiver(entries), key);
}

template <class Receiver> bool single(const WTMap* data, const char* key, Receiver receiver) {
    WTMap* entry = mapIn(data, key);
    return !entry || taken(receiver(entry), key);
}

// A single offer of an older game becomes three, told apart by their client ids.
Ref<WTArray> offers(const WTMap* data, const char* listKey, const char* singleKey) {
    if (WTArray* entries = listIn(data, listKey)) return entries;
    WTMap* offer = mapIn(data, singleKey);
    if (!offer) return nullptr;
    const Ref<WTArray> three = makeRef<WTArray>();
    three->add(offer);
    for (const char* cid : {"2", "3"}) {
        const Ref<WTMap> copy = Ref<WTMap>::adopt(PLUtil::cloneMap(offer));
        copy->setString("cid", cid);
        three->add(copy);
    }
    return three;
}

}

// The recorder takes over the own game before its first section is loaded, for managers record while they load.
bool PLGameState::loadGameStateFromServer(WTMap* document) {
    if (!document) {
        initializeManagers();                         // those of the last farm may be gone already
        return false;
    }
    voidPauses();
    const bool own = getGameMode() == kModeOwnFarm;
    if (own) setHalfLoaded(false);
    initializeManagers();
    if (own) {
        // The game state may be older than the configuration, which a run reads after it.
        PLEventManagerContainer::getSharedEventManagerContainer(true)->initializeEventManager();
        getDailyLoginManager()->loadMetaModelFromServerJson();
    }
    const WTMap* data = mapIn(document, "data");
    if (!data || !mapIn(data, "user")) return false;
    PLOwedHelp::showOn(data);
    if (getGameMode() == kModeVisiting) return loadSections(data);
    PLDeltaManager::clearShelf(document);
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    const Ref<WTMap> before = Ref<WTMap>::adopt(recorder->getGameStateDeltaR());
    recorder->setgameStateData(document);
    if (loadSections(data)) {
        PLWaitLimits::apply();
        if (own) getAwardManager()->takeAnswer(document);
        // The news panel went with the last farm, and all that it showed.
        PLJsonManager::sharedPLJsonManager()->performLanguageChangeTasks();
        getNewsPanelmanager()->performLanguageChangedTasks();
        if (own) PLCentralStorageWrapper::sortGoods();
        return true;
    }
    if (own) setHalfLoaded(true);
    recorder->setgameStateData(before, false);        // the managers now hold parts of two games
    return false;
}

// What belongs to the farm of another.
bool PLGameState::loadNeighbour(const WTMap* data) {
    const auto number = [data](const char* key) { return data->getValueForKey(key) ? WTMap::getIntValueForKey(data, key, 0) : 0; };
    setNeighbourInfo(number("is_liked"), number("follow_count"), number("following"));
    return taken(getNeighborUser()->loadFromServerMap(mapIn(data, "user")), "user");
}

// What the player has wherever he is: himself, his offers and his storages.
bool PLGameState::loadPlayer(const WTMap* data) {
    const bool loaded = getUser()->loadFromServerMap(mapIn(data, "user"));
    if (WTMap* box = mapIn(data, "mystery_box")) getMysteryBoxManager()->loadModelFromServer(box);
    if (WTMap* pack = mapIn(data, "starter_pack_model")) getStarterPackManager()->loadStarterPackModelFromServer(pack);
    if (WTMap* pack = mapIn(data, "muliplier_pack")) getMuliplicationOfferManager()->loadMultiPackModelFromServer(pack);
    if (WTMap* pack = mapIn(data, "offer_pack_model")) getOfferPackManager()->loadOfferPackModelFromServer(pack);
    getCustomOfferManager()->loadModelFromServer(mapIn(data, "megasale_pack"));     // it outlives the games, so it hears of none too
    if (WTMap* discount = mapIn(data, "kv_discount_model")) getKVDiscountManager()->loadStarterPackModelFromServer(discount);
    if (const Ref<WTArray> special = offers(data, "special_offer_list", "special_offer"))
        getSpecialOfferManager()->loadModelFromServer(special);
    if (const Ref<WTArray> sales = offers(data, "special_item_list", "special_item_sale"))
        getSpecialItemsSaleManager()->loadModelFromServer(sales);
    if (WTArray* gifts = listIn(data, "gift_boxes")) getGiftManager()->loadFromServer(gifts);
    if (!taken(loaded, "user")) return false;

    PLBarnManager* barn = PLBarnManager::sharedBarnManager(true);
    PLStorageManager* silo = PLStorageManager::sharedStorageManager(true);
    barn->emptyStorage();
    silo->emptyStorage();
    return list(data, "barn_items", [&](WTArray* items) { return barn->loadFromServer(items); }) &&
           list(data, "silo_items", [&](WTArray* items) { return silo->loadFromServer(items); }) &&
           single(data, "peddler", [&](WTMap* peddler) { return getPeddlerManager()->loadPeddlerFromServer(peddler); });
}

// What only the own farm has.
bool PLGameState::loadHome(const WTMap* data) {
    const Ref<WTMap> info = mapIn(data, "user_info") ? Ref<WTMap>(mapIn(data, "user_info")) : makeRef<WTMap>();
    getUserStats()->loadFromServerMap(info);
    // Fixed once, for the player's own time moves on with every save. A game that was never saved has had no award yet.
    if (getUserStats()->getAwardMark() == 0)
        getUserStats()->setFirstAwardMark(std::max<std::int64_t>(1, WTMap::getLongValueForKey(mapIn(data, "user"), "updated", 0)));
    if (WTArray* vouchers = listIn(data, "vouchers")) {
        getVoucherManager()->loadFromServer(vouchers);
        getVoucherManager()->updateUserVoucherInfo(getUser()->getVoucherTimeStamp());
    }
    if (!list(data, "orders", [&](WTArray* orders) { return getOrdersManager()->loadArrayFromServer(orders, false); }) ||
        !single(data, "truck", [&](WTMap* truck) { return getOrdersManager()->populateTruckOrder(truck); }) ||
        !list(data, "inventory", [&](WTArray* items) { return getInventoryManager()->loadFromServer(items); }))
        return false;
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    if (!event) return true;
    event->downloadEventResources();
    if (!single(data, "event_model", [&](WTMap* model) { return event->populate(model); })) return false;
    if (event->hasPointsToRank()) getTrainOrdersManager()->postPastEventWithNextConnection();       // these are totals: twice does no harm
    return true;
}

bool PLGameState::loadSections(const WTMap* data) {
    const pl_kGameMode mode = getGameMode();
    if (!(mode == kModeVisiting ? loadNeighbour(data) : loadPlayer(data))) return false;
    if (mode == kModeOwnFarm && !loadHome(data)) return false;

    if (!listIn(data, "achievements")) getQuestManager()->populateSortedVGItems();
    return list(data, "achievements", [&](WTArray* quests) { return getQuestManager()->loadFromServer(quests); }) &&
           single(data, "train", [&](WTMap* train) { return getTrainOrdersManager()->populateTrainModel(train); }) &&
           list(data, "train_orders", [&](WTArray* orders) { return getTrainOrdersManager()->populateTrainOrders(orders); }) &&
           list(data, "gift_boxes", [&](WTArray* gifts) { return gifts->count() == 0 || getGiftManager()->loadFromServer(gifts); }) &&
           list(data, "pets", [&](WTArray* pets) { return getPetManager()->loadPetsArrayFromServer(pets); }) &&
           list(data, "pet_house_bowls", [&](WTArray* bowls) { return getPetBowlManager()->loadPetsBowlsArrayFromServer(bowls), true; }) &&
           list(data, "animals", [&](WTArray* animals) { return getAnimalManager()->loadAnimalsArrayFromServer(animals); }) &&
           list(data, "maker_operations",
               [&](WTArray* operations) { return getMakerOperationManager()->loadArrayFromServer(operations); }) &&
           list(data, "maker_outputs", [&](WTArray* outputs) { return getMakerOutputManager()->loadArrayFromServer(outputs); }) &&
           single(data, "grid_objs", [&](WTMap* grid) { return getFarmManager()->loadGridObjectsFromServer(grid); }) &&
           (getRoadsideShopMananger()->loadSavedSales(listIn(data, "shop_items")), true) &&
           list(data, "npc_visitors", [&](WTArray* visitors) { return getNPCVisitorManager()->loadArrayFromServer(visitors); }) &&
           list(data, "tree_revival", [&](WTArray* requests) { return getTreeRevivalManager()->loadFromServer(requests); });
}
