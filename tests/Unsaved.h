// What the next start would bring otherwise than it is on the own farm: whoever changed it has not recorded that.
#pragma once

#include "KVDiscountManager.h"
#include "KVDiscountModel.h"
#include "PLAnimalManager.h"
#include "PLBarnManager.h"
#include "PLCustomOfferManager.h"
#include "PLDeltaManager.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLEventModel.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLGiftModel.h"
#include "PLInventoryManager.h"
#include "PLItemSaleModel.h"
#include "PLMaker.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOutputManager.h"
#include "PLMegaSaleModel.h"
#include "PLMoleMineManager.h"
#include "PLMultiplierModel.h"
#include "PLMultiplierPkgManager.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxModel.h"
#include "PLNpcVisitorManager.h"
#include "PLOfferPackManager.h"
#include "PLOfferPackModel.h"
#include "PLOrdersManager.h"
#include "PLOrdersTruckModel.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"
#include "PLPetBowl.h"
#include "PLPetBowlManager.h"
#include "PLPetManager.h"
#include "PLQuestManager.h"
#include "PLQuestModel.h"
#include "PLRoadSideShopManager.h"
#include "PLShopSlotModel.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLSpecialOfferManager.h"
#include "PLSpecialOfferModel.h"
#include "PLStarterPackManager.h"
#include "PLStarterPackModel.h"
#include "PLStorageManager.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>
#include <map>
#include <set>
#include <string>

// Compares the records that the live game objects would write now with those in the delta
// manager's document, and returns one line of text for each difference it finds. find() collects
// the live things and gives them to look(), which pairs them with saved entries by their "cid";
// compare() then goes through the fields of a pair, and isSame() and isPassing() decide which
// differences count. Only the inventory is compared by its total. The result gathers in found_,
// which is never cleared, so an instance serves for one find(); an empty string means that no
// difference was met.
class Unsaved {
public:
    // Each name given to look() is both the key under which the saved document is searched and the
    // first word of the message, so it must be spelled as the document spells it.
    std::string find() {
        const PLFarm* farm = game_->getFarmManager()->getCurrentFarm();
        look("patches", farm->getPatches());
        look("decorations", farm->getDecorations());
        look("obstacles", farm->getObstacles());
        look("featured_items", farm->getFeaturedItems());
        look("shop", farm->getroadsideShops());
        // The getters whose names end in R hand over a reference that the caller has to release.
        // The adopting Ref does so at the end of the statement, after look() has used the array.
        look("trees", Ref<WTArray>::adopt(farm->getTreesR()));
        look("makers", Ref<WTArray>::adopt(farm->getMakersR()));
        look("habitats", Ref<WTArray>::adopt(farm->getHabitatsR()));
        look("pet_houses", Ref<WTArray>::adopt(farm->getPetHousesR()));
        look("expansions", Ref<WTArray>::adopt(farm->getExpanionR()));
        look("barn", farm->getBarns());
        look("silo", farm->getSilos());
        look("barn_items", PLBarnManager::sharedBarnManager(true)->getStorageMap());
        look("silo_items", PLStorageManager::sharedStorageManager(true)->getStorageMap());
        look("animals", game_->getAnimalManager()->getAnimalsMap());
        look("pets", game_->getPetManager()->getAnimalsMap());
        look("maker_operations", game_->getMakerOperationManager()->getOperationsMap());
        look("maker_outputs", game_->getMakerOutputManager()->getOutputMap());
        look("orders", game_->getOrdersManager()->getOrdersMap());
        look("truck", game_->getOrdersManager()->getTruckOrder());
        look("train", game_->getTrainOrdersManager()->getTrainObject());
        look("train_orders", game_->getTrainOrdersManager()->getOrdersMap());
        look("tree_revival", game_->getTreeRevivalManager()->getHelpItems());
        look("npc_visitors", game_->getNPCVisitorManager()->getNPCVisitors());
        look("peddler", game_->getPeddlerManager()->getPeddlerModel());
        look("mystery_box", game_->getMysteryBoxManager()->getModel());
        lookAtBoxesAndBowls();
        countInventory();
        lookAtGoalsAndSales();
        lookAtOffers();
        lookAtPlayer();
        return found_;
    }

private:
    // What a record lacks is read as 0 or empty.
    static bool isSame(const WTObject* was, const WTObject* is) {
        // The kind of the present value decides how both are read, so it must not be null, while
        // the earlier one may be. The counts have to be compared first: without an earlier map
        // only an empty one passes, and then nothing is looked up through the null pointer.
        if (const auto* map = dynamic_cast<const WTMap*>(is)) {
            const auto* earlier = dynamic_cast<const WTMap*>(was);
            return map->count() == (earlier ? earlier->count() : 0) && std::ranges::all_of(*map, [earlier](const auto& member) {
                return isSame(earlier->getValueForKey(member.first), member.second);
            });
        }
        // Lists are compared place by place, so the same entries in another order are a
        // difference. A missing list equals an empty one.
        if (const auto* list = dynamic_cast<const WTArray*>(is)) {
            const auto* earlier = dynamic_cast<const WTArray*>(was);
            return list->count() == (earlier ? earlier->count() : 0) && (!earlier || std::ranges::equal(*earlier, *list, isSame));
        }
        // Single values are compared by their text: a number 5 equals a string "5". If nothing was
        // saved, "0" and "" pass, but "1" and "0.0" are differences.
        const std::string text = is->toStr();
        return was ? was->toStr() == text : text.empty() || text == "0";
    }

    // The writer takes an array, so the value is put into one of its own, and the message shows it
    // in the array's brackets.
    static std::string textOf(WTObject* value) {
        const Ref<WTArray> alone = makeRef<WTArray>();
        alone->addValue(value);
        return WTJsonUtil::getStringFromArray(alone);
    }

    // They lie in lists and maps, and these in each other.
    template <class T>
    static void eachIn(const WTObject* things, const auto& see) {
        // The wanted type is tried before the containers, and a match is not searched any deeper.
        // With T = WTMap the outermost map is therefore an entry itself, and maps within it are
        // not visited. Null matches none of the casts and yields nothing.
        if (const auto* one = dynamic_cast<const T*>(things)) {
            see(one);
        } else if (const auto* list = dynamic_cast<const WTArray*>(things)) {
            for (const auto& thing : *list) eachIn<T>(thing, see);
        } else if (const auto* map = dynamic_cast<const WTMap*>(things)) {
            for (const auto& [key, thing] : *map) eachIn<T>(thing, see);
        }
    }

    // Walkers go on, the server is told its owner's name with a sale, and the player's time and his configuration's version
    // come with each save.
    bool isPassing(const std::string& field, const WTMap* now) const {
        static const std::set<std::string> PASSING{
            "pets pos_x", "pets pos_y", "npc_visitors pos_x", "npc_visitors pos_y", "shop_items user_name", "user updated", "user jsonV"};
        // Only a maker that is built by now passes. One that has any other state now, and was
        // saved with a different one, is still reported.
        if (field == "makers state") return WTMap::getIntValueForKey(now, "state", 0) == PLMaker::BUILT;           // follows from the time
        if (field != "achievements started_at") return PASSING.contains(field);
        // The start of a goal matters only if the goal is bound to time. The model is used without
        // a check, so the quest manager has to know the record's "cid".
        return !game_->getQuestManager()->getModelForKey(WTMap::getStringValueForKey(now, "cid", ""))->isTimeBasedQuest();
    }

    // Goes through the fields that the thing would write now; a field that only the saved entry
    // has is not reported here.
    void compare(const std::string& kind, const WTMap* entry, const WTMap* now) {
        static const std::map<std::string, std::string> IF_MISSING{{"crop_id", "3_2_1"}, {"eventProcessingTimeFactor", "1"}};
        for (const auto& [key, value] : *now) {
            WTObject* was = entry->getValueForKey(key);
            // These defaults count only where the saved entry lacks the field. Without a saved
            // eventProcessingTimeFactor a present "1" is no difference, but a "2" is one; a saved
            // "2" against a present "1" is reported as well.
            const auto begun = was ? IF_MISSING.end() : IF_MISSING.find(key);
            if (isSame(was, value) || (begun != IF_MISSING.end() && begun->second == value->toStr())) continue;
            if (isPassing(kind + " " + key, now)) continue;
            found_ += kind + " " + WTMap::getStringValueForKey(now, "cid", "") + ": " + key + " would be " + textOf(was) + " again, not " +
                      textOf(value) + "\n";
        }
    }

    enum class Others { WouldBeBack, ArePlatforms };  // what the saved game has besides
    // Pairs live records with saved entries and reports what is left over on either side.
    void look(const std::string& kind, const WTObject* things, Others others = Others::WouldBeBack) {
        std::map<std::string, const WTMap*> saved;
        // A kind is sought in "grid_objs" first and in "data" only if it is not there. Entries
        // without a "cid" are filed under the empty string, so a single record that has none still
        // finds its counterpart. Of several entries with the same "cid" the last one counts. The
        // map only points into the document and owns nothing.
        eachIn<WTMap>((land_->getValueForKey(kind) ? land_ : data_)->getValueForKey(kind),
            [&saved](const WTMap* entry) { saved[WTMap::getStringValueForKey(entry, "cid", "")] = entry; });
        eachIn<PLRecord>(things, [&](const PLRecord* thing) {
            const Ref<WTMap> now = Ref<WTMap>::adopt(thing->getMapR());
            const std::string cid = WTMap::getStringValueForKey(now, "cid", "");
            // Taking the entry out of the map marks it as found, so what remains after the loop
            // belongs to no live thing. A second live thing with the same "cid" finds nothing any
            // more and is reported as gone.
            if (const auto entry = saved.extract(cid)) compare(kind, entry.mapped(), now);
            else if (kind != "featured_items") found_ += kind + " " + cid + " would be gone\n";       // some come with each start
        });
        if (others == Others::ArePlatforms) return;
        for (const auto& [cid, entry] : saved) found_ += kind + " " + cid + " would be back\n";
    }

    // All bowls are gathered before look() is called once for them. A call for each house would
    // report the bowls of the other houses as coming back.
    void lookAtBoxesAndBowls() {
        const Ref<WTArray> boxes = makeRef<WTArray>(), bowls = makeRef<WTArray>();
        for (const auto& box : game_->getGiftManager()->getBoxes()) boxes->addValue(box);
        eachIn<PLObject>(Ref<WTArray>::adopt(game_->getFarmManager()->getCurrentFarm()->getPetHousesR()), [&](const PLObject* house) {
            for (const auto& bowl : game_->getPetBowlManager()->getBowlsForPetHouse(house->getClientId())) bowls->addValue(bowl);
        });
        look("gift_boxes", boxes);
        look("pet_house_bowls", bowls);
    }

    // Its entries are not to be had, but whoever forgets one changes their sum.
    void countInventory() {
        // An entry without a count adds 0. Saved counts of 3 and 4 against a present total of 5
        // give "would hold 7 things again, not 5".
        std::int64_t saved = 0;
        eachIn<WTMap>(data_->getValueForKey("inventory"),
            [&saved](const WTMap* entry) { saved += WTMap::getIntValueForKey(entry, "count", 0); });
        if (const std::int64_t now = game_->getInventoryManager()->getTotalInventoryCount(); saved != now)
            found_ += "inventory would hold " + std::to_string(saved) + " things again, not " + std::to_string(now) + "\n";
    }

    void lookAtGoalsAndSales() {
        const PLMoleMineModel* mine = game_->getMoleMineManager()->getMineModelObject();
        // It is recorded with its first dynamite.
        if (land_->getValueForKey("mole_mine") || (mine && mine->getState() >= kMineDigging)) look("mole_mine", mine);
        const Ref<WTArray> goals = makeRef<WTArray>(), sales = makeRef<WTArray>();
        // The ordered items serve only for their keys; the models found by these are what is
        // compared.
        for (const auto& goal : *game_->getQuestManager()->getOrderedVGItems())
            goals->addValue(game_->getQuestManager()->getModelForKey(static_cast<const VGObject*>(goal.get())->getKey()));
        look("achievements", goals);
        // Empty slots are left out on the live side. A slot that was saved with goods and has been
        // emptied since is thus reported as coming back, and one that was empty all along is not
        // called gone.
        for (const auto& place : *game_->getRoadsideShopMananger()->getShopSlots())
            if (static_cast<const PLShopSlotModel*>(place.get())->getStatus() != kShopSlotEmpty) sales->addValue(place);
        look("shop_items", sales);
    }

    void lookAtOffers() {
        // A model that is null needs no check here: look() finds no live record then and reports
        // whatever is saved under the name.
        look("starter_pack_model", game_->getStarterPackManager()->getStarterPackModel());
        look("muliplier_pack", game_->getMuliplicationOfferManager()->getMultiplierPackModel());
        look("offer_pack_model", game_->getOfferPackManager()->getOfferPackModel());
        look("kv_discount_model", game_->getKVDiscountManager()->getStarterPackModel());
        look("megasale_pack", game_->getCustomOfferManager()->getMegaSale());
        lookAtOffer("special_offer_list", game_->getSpecialOfferManager()->getOfferModel());
        lookAtOffer("special_item_list", game_->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(true));
        // Without an event manager the saved event is not looked at either, so nothing is said of
        // it.
        if (const PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager())
            look("event_model", event->getEventModel());
    }

    // One that never began has no id.
    void lookAtOffer(const char* kind, const PLPlatformOffer* offer) {
        // Here a missing offer skips the whole comparison, and saved entries that match no live
        // offer are not reported.
        if (offer && !offer->getCid().empty()) look(kind, offer, Others::ArePlatforms);
    }

    // Their own marks say whether the next save renews them.
    void lookAtPlayer() {
        PLUser* user = game_->getUser();
        PLUserState* record = game_->getUserStats();
        // There is just one such record, so it goes straight to compare() without a search by
        // "cid", and can be neither gone nor back.
        if (!user->getIsUserChanged()) compare("user", mapIn(data_, "user"), Ref<WTMap>::adopt(user->getMapR()));
        if (!record->isStatsChanged()) compare("user_info", mapIn(data_, "user_info"), Ref<WTMap>::adopt(record->getMapR()));
    }

    const PLGameState* game_ = PLGameState::sharedGameState(true);
    // Members are initialized in the order of their declaration, and land_ is read out of data_,
    // so data_ has to stay in front of it. Both point into the delta manager's document as it is
    // when the instance is made.
    const WTMap* data_ = mapIn(PLDeltaManager::sharedDeltaManager(true)->getDocument(), "data");
    const WTMap* land_ = mapIn(data_, "grid_objs");
    std::string found_;
};

// A new instance for each call starts with an empty text and fetches the document's maps anew.
inline std::string unsaved() { return Unsaved().find(); }
