#include "PLDeltaManager.h"

#include "PLGameState.h"
#include "PLRecord.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"

#include <map>
#include <unordered_map>

namespace {

Ref<PLDeltaManager> shared;

enum class Place { Data, Grid, ChangeSet };           // "data", "data"."grid_objs", "data"."0"
enum class Form { List, Single };                     // entries matched by "cid", or one object
enum class Removal {
    Keep,                                             // stays with its last state
    Nothing,
    Erase,                                            // leaves the list, and a note for the server
    EraseKey,                                         // the whole section goes
};
enum class Modes { Own, OwnOrReturning, All, OwnedOnly };     // OwnedOnly: on a neighbour's farm only what the own document holds

struct Section {
    const char* name;
    Place place;
    Form form;
    Removal removal;
    Modes modes;
    bool adds = true;
    const char* owner = nullptr;                      // a further field of the note for the server
};

const Section* sectionOf(pl_kObjectType kind) {
    using enum Place;
    using enum Form;
    static const std::map<int, Section> SECTIONS{
        {kObjectCrop, {"patches", Grid, List, Removal::Keep, Modes::OwnedOnly}},
        {kObjectMaker, {"makers", Grid, List, Removal::Keep, Modes::OwnedOnly}},
        {kObjectDecoration, {"decorations", Grid, List, Removal::Erase, Modes::Own}},
        {kObjectSpecialDecoration, {"decorations", Grid, List, Removal::Erase, Modes::Own}},
        {kObjectHabitat, {"habitats", Grid, List, Removal::Keep, Modes::Own}},
        {kObjectAnimal, {"animals", Data, List, Removal::Keep, Modes::Own}},
        {kObjectBarn, {"barn", Grid, Single, Removal::Keep, Modes::OwnedOnly}},
        {kObjectSilo, {"silo", Grid, Single, Removal::Keep, Modes::OwnedOnly}},
        {kObjectTree, {"trees", Grid, List, Removal::Erase, Modes::Own}},
        {kObjectObstacle, {"obstacles", Grid, List, Removal::Erase, Modes::Own, false}},
        {kObjectOrderBoard, {"orders", Data, List, Removal::Keep, Modes::Own}},
        {kObjectMakerOutput, {"maker_outputs", Data, List, Removal::Erase, Modes::Own, true, "maker_id"}},
        {kObjectSiloItem, {"silo_items", Data, List, Removal::Keep, Modes::All}},
        {kObjectBarnItem, {"barn_items", Data, List, Removal::Keep, Modes::All}},
        {kObjectMakerOperation, {"maker_operations", Data, List, Removal::Erase, Modes::Own, true, "maker_id"}},
        {kObjectRoadsideShop, {"shop", Grid, Single, Removal::Keep, Modes::Own}},
        {kObjectShopSlot, {"shop_items", Data, List, Removal::Erase, Modes::Own, true, "shop_id"}},
        {kObjectQuest, {"achievements", Data, List, Removal::Erase, Modes::Own}},
        {kObjectTruck, {"truck", Data, Single, Removal::Keep, Modes::All}},
        {kObjectFeaturedItem, {"featured_items", Grid, List, Removal::Keep, Modes::Own}},
        {kObjectExpansion, {"expansions", Grid, List, Removal::Erase, Modes::Own, false}},
        {kObjectInventoryItem, {"inventory", Data, List, Removal::Keep, Modes::All}},
        {kObjectNpcVisitor, {"npc_visitors", Data, List, Removal::Keep, Modes::Own}},
        {kObjectReminder, {"local_notifications", ChangeSet, List, Removal::Erase, Modes::All}},
        {kObjectMysteryBox, {"mystery_box", Data, Single, Removal::Nothing, Modes::All}},
        {kObjectSpecialOffer, {"special_offer_list", Data, List, Removal::Nothing, Modes::All}},
        {kObjectGiftBox, {"gift_boxes", Data, List, Removal::Erase, Modes::Own}},
        {kObjectTreeRevival, {"tree_revival", Data, List, Removal::Erase, Modes::All}},
        {kObjectTrainOrder, {"train_orders", Data, List, Removal::Keep, Modes::OwnOrReturning}},
        {kObjectTrain, {"train", Data, Single, Removal::Keep, Modes::OwnOrReturning}},
        {kObjectMoleMine, {"mole_mine", Grid, Single, Removal::Keep, Modes::Own}},
        {kObjectItemSale, {"special_item_list", Data, List, Removal::Nothing, Modes::All}},
        {kObjectPeddler, {"peddler", Data, Single, Removal::Nothing, Modes::Own}},
        {kObjectEvent, {"event_model", Data, Single, Removal::Keep, Modes::All}},
        {kObjectStarterPack, {"starter_pack_model", Data, Single, Removal::EraseKey, Modes::Own}},
        {kObjectPetHouse, {"pet_houses", Grid, List, Removal::Keep, Modes::Own}},
        {kObjectPet, {"pets", Data, List, Removal::Keep, Modes::Own}},
        {kObjectPetBowl, {"pet_house_bowls", Data, List, Removal::Keep, Modes::Own}},
        {kObjectDiscount, {"kv_discount_model", Data, Single, Removal::EraseKey, Modes::Own}},
        {kObjectOfferPack, {"offer_pack_model", Data, Single, Removal::EraseKey, Modes::Own}},
        {kObjectMultiplierPack, {"muliplier_pack", Data, Single, Removal::EraseKey, Modes::Own}},
        {kObjectMegaSale, {"megasale_pack", Data, Single, Removal::EraseKey, Modes::Own}}};
    const auto found = SECTIONS.find(kind);
    return found == SECTIONS.end() ? nullptr : &found->second;
}

std::string textIn(const WTObject* entry, std::string_view key) {
    const auto* map = dynamic_cast<const WTMap*>(entry);
    return map && map->getValueForKey(key) ? WTMap::getStringValueForKey(map, key, "") : "";
}

WTMap* madeMap(WTMap* owner, std::string_view key) {
    if (!dynamic_cast<WTMap*>(owner->getValueForKey(key))) owner->setKeyValue(key, makeRef<WTMap>());
    return static_cast<WTMap*>(owner->getValueForKey(key));
}

WTArray* madeList(WTMap* owner, std::string_view key) {
    if (!dynamic_cast<WTArray*>(owner->getValueForKey(key))) owner->setKeyValue(key, makeRef<WTArray>());
    return static_cast<WTArray*>(owner->getValueForKey(key));
}

}

struct PLDeltaManager::Impl {
    Ref<WTMap> document, data, deletions = makeRef<WTMap>();
    std::uint64_t changes = 0, saved = 0;

    // Where each client id stands in a long list. Lists are also changed elsewhere, so a place is only a guess
    // that is checked, and the list is read anew when it was wrong.
    std::unordered_map<const WTArray*, std::unordered_map<std::string, std::size_t>> places;

    std::size_t find(const WTArray* list, const std::string& cid) {
        constexpr std::size_t NONE = static_cast<std::size_t>(-1);
        if (cid.empty()) return NONE;
        auto& known = places[list];
        const auto isAt = [&](std::size_t place) { return place < list->count() && textIn(list->getValueAtIndex(place), "cid") == cid; };
        if (const auto found = known.find(cid); found != known.end() && isAt(found->second)) return found->second;
        if (known.size() == list->count() && !known.contains(cid)) return NONE;
        known.clear();
        for (std::size_t i = list->count(); i-- > 0;) known[textIn(list->getValueAtIndex(i), "cid")] = i;      // the first of equals wins
        const auto found = known.find(cid);
        return found == known.end() ? NONE : found->second;
    }

    void upsert(WTArray* list, WTMap* entry) {
        const std::string cid = textIn(entry, "cid");
        const std::size_t place = find(list, cid);
        if (place != static_cast<std::size_t>(-1)) return list->replaceValueAtIndex(place, entry);
        places[list][cid] = list->count();
        list->addValue(entry);
    }

    bool erase(WTArray* list, const std::string& cid) {
        const std::size_t place = list ? find(list, cid) : static_cast<std::size_t>(-1);
        if (place == static_cast<std::size_t>(-1)) return false;
        list->deleteValueAtIndex(place);
        places.erase(list);
        return true;
    }

    WTMap* home(Place place) {
        return place == Place::Grid ? madeMap(data, "grid_objs") : place == Place::ChangeSet ? madeMap(data, "0") : data.get();
    }

    bool ownsEntry(const Section& section, const std::string& cid) {
        const WTObject* found = home(section.place)->getValueForKey(section.name);
        if (section.form == Form::Single) return textIn(found, "cid") == cid;
        const auto* list = dynamic_cast<const WTArray*>(found);
        return list && find(list, cid) != static_cast<std::size_t>(-1);
    }
};

PLDeltaManager* PLDeltaManager::sharedDeltaManager(bool create) {
    if (!shared && create) shared = makeRef<PLDeltaManager>();
    return shared;
}

void PLDeltaManager::releaseShared() { shared = nullptr; }
PLDeltaManager::PLDeltaManager() : impl_(std::make_unique<Impl>()) {}
PLDeltaManager::~PLDeltaManager() = default;

// The document

void PLDeltaManager::setgameStateData(WTMap* document) {
    impl_->document = document;
    impl_->places.clear();
    impl_->saved = impl_->changes;
}

void PLDeltaManager::setPutData(WTMap* data) {
    impl_->data = data;
    impl_->places.clear();
}

WTMap* PLDeltaManager::getDocument() const { return impl_->document; }

bool PLDeltaManager::isDeltaAvailable() const {
    const PLGameState* state = PLGameState::sharedGameState(false);
    const bool records = state && ((state->getUser() && state->getUser()->getIsUserChanged()) || (state->getUserStats() && state->getUserStats()->isStatsChanged()));
    return records || impl_->changes != impl_->saved;
}

WTMap* PLDeltaManager::getGameStateDeltaR() {
    if (!impl_->document || !impl_->data) return nullptr;
    const PLGameState* state = PLGameState::sharedGameState(false);
    if (state && isDeltaAvailable()) {
        PLUser* user = state->getUser();
        PLUserState* record = state->getUserStats();
        // With every change goes the player's time stamp, by which the newer of two games is told.
        if (user && !user->getUserId().empty()) {
            impl_->data->setKeyValue("user", Ref<WTMap>::adopt(user->getMapR()));
            user->setIsUserChanged(false);
            ++impl_->changes;
        }
        if (record && record->isStatsChanged()) {
            impl_->data->setKeyValue("user_info", Ref<WTMap>::adopt(record->getMapR()));
            record->setStatsFlag(false);
        }
    }
    impl_->document->setKeyValue("data", impl_->data);
    return impl_->document;
}

std::uint64_t PLDeltaManager::getRevision() const { return impl_->changes; }

void PLDeltaManager::markSaved(std::uint64_t revision) {
    if (revision > impl_->saved) impl_->saved = revision;
}

WTMap* PLDeltaManager::newer(WTMap* a, WTMap* b) {
    const auto stamp = [](const WTMap* document, const char* key) -> std::int64_t {
        const auto* data = document ? dynamic_cast<const WTMap*>(document->getValueForKey("data")) : nullptr;
        const auto* user = data ? dynamic_cast<const WTMap*>(data->getValueForKey("user")) : nullptr;
        return user && user->getValueForKey(key) ? WTMap::getLongValueForKey(user, key, 0) : 0;
    };
    for (const char* key : {"updated", "log_count"})
        if (stamp(a, key) != stamp(b, key)) return stamp(a, key) > stamp(b, key) ? a : b;
    return a ? a : b;
}

// Changes

void PLDeltaManager::updateObject(WTObject* model, pl_kObjectType kind, bool remove) {
    const Section* section = sectionOf(kind);
    const auto* record = dynamic_cast<const PLRecord*>(model);
    if (!section || !record || !impl_->data) return;
    const pl_kGameMode mode = PLGameState::sharedGameState(true)->getGameMode();
    if (section->modes == Modes::Own && mode != kModeOwnFarm) return;
    if (section->modes == Modes::OwnOrReturning && mode == kModeVisiting) return;
    const Ref<WTMap> entry = Ref<WTMap>::adopt(record->getMapR());
    const std::string cid = textIn(entry, "cid");
    if (section->modes == Modes::OwnedOnly && mode == kModeVisiting && !impl_->ownsEntry(*section, cid)) return;

    WTMap* home = impl_->home(section->place);
    if (!remove || section->removal == Removal::Keep) {
        if (!remove && !section->adds) return;
        if (section->form == Form::Single) home->setKeyValue(section->name, entry);
        else impl_->upsert(madeList(home, section->name), entry);
    } else if (section->removal == Removal::EraseKey) {
        home->deleteValueForKey(section->name);
    } else if (section->removal == Removal::Erase) {
        auto* list = dynamic_cast<WTArray*>(home->getValueForKey(section->name));
        // An emptied section outside the grid goes as a whole.
        if (impl_->erase(list, cid) && list->count() == 0 && section->place != Place::Grid) home->deleteValueForKey(section->name);
        const Ref<WTMap> note = makeRef<WTMap>();
        note->setString("cid", cid);
        if (section->owner) note->setString(section->owner, textIn(entry, section->owner));
        impl_->upsert(madeList(madeMap(impl_->deletions, "0"), section->name), note);
    } else {
        return;
    }
    ++impl_->changes;
}

void PLDeltaManager::updateVouchersTimeStamp(std::int64_t time) {
    if (!impl_->data) return;
    impl_->home(Place::ChangeSet)->setLong("vouchers_ts", time);
    ++impl_->changes;
}

void PLDeltaManager::deleteArrayObjectFromPutData(const std::string& category, const std::string& cid) {
    if (!impl_->data) return;
    auto* list = dynamic_cast<WTArray*>(impl_->data->getValueForKey(category));
    if (!impl_->erase(list, cid)) return;
    if (list->count() == 0) impl_->data->deleteValueForKey(category);
    ++impl_->changes;
}

WTMap* PLDeltaManager::getDeleteDelatMap() const { return impl_->deletions; }

void PLDeltaManager::resetDeltaManager() {
    impl_->deletions = makeRef<WTMap>();
    impl_->places.clear();
}
