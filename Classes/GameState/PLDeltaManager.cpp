/*
 * Keeps the player's game as one tree of maps and lists, the document, and writes changed records
 * into the sections their kinds belong to. setgameStateData has to bring a played game first;
 * until then updateObject drops what it gets. Snapshots for saving and sending share their lists
 * and entries with the document, so a list is copied before its first change after a snapshot, and
 * entries are replaced instead of changed. A counter of changes tells what is not saved yet. The
 * rest decides whether the own or the server's game goes on, and puts waiting sales back on the
 * shelf of a game that is sent.
 */
#include "PLDeltaManager.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLRecord.h"
#include "PLSaveFile.h"
#include "PLShopSlotModel.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGGameLoader.h"
#include "VXNUser.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTString.h"
#include "engine/Clock.h"

#include <algorithm>
#include <map>
#include <set>
#include <unordered_map>
#include <vector>

namespace {

Ref<PLDeltaManager> theDeltaManager;

// "data", "data"."grid_objs", "data"."0", or for what the load reads in "data" and the server in "0" both
enum class Place { Data, Grid, ChangeSet, Both };
enum class Form { List, Single };                     // entries matched by "cid", or one object
enum class Removal {
    Keep,                                             // stays with its last state
    Nothing,
    Erase,                                            // leaves the list; what was not there leaves a note
    EraseNoted,                                       // leaves the list and always a note
    EraseKey,                                         // the whole section goes
};
enum class Modes { Own, OwnOrReturning, All };        // a neighbour's objects never come here: their views record nothing

// One row of the table in sectionOf: where the records of a kind lie and what updateObject does
// when one is removed. With adds false a record is not written at all, and only its removal has an
// effect.
struct Section {
    const char* name;
    Place place;
    Form form;
    Removal removal;
    Modes modes;
    bool adds = true;
    const char* owner = nullptr;                      // a further field of the note for the server
};

// Null for a kind without a row, which updateObject takes as nothing to record. The rows are
// static, so the pointer stays good. getGameToSendR and clearShelf use the row of kObjectShopSlot
// without a check, so it has to stay.
const Section* sectionOf(pl_kObjectType kind) {
    using enum Place;
    using enum Form;
    static const std::map<int, Section> SECTIONS{
        {kObjectCrop, {"patches", Grid, List, Removal::Keep, Modes::All}},
        {kObjectMaker, {"makers", Grid, List, Removal::Keep, Modes::All}},
        {kObjectDecoration, {"decorations", Grid, List, Removal::EraseNoted, Modes::Own}},
        {kObjectSpecialDecoration, {"decorations", Grid, List, Removal::EraseNoted, Modes::Own}},
        {kObjectHabitat, {"habitats", Grid, List, Removal::Keep, Modes::Own}},
        {kObjectAnimal, {"animals", Data, List, Removal::Keep, Modes::Own}},
        {kObjectBarn, {"barn", Grid, Single, Removal::Keep, Modes::All}},
        {kObjectSilo, {"silo", Grid, Single, Removal::Keep, Modes::All}},
        {kObjectTree, {"trees", Grid, List, Removal::EraseNoted, Modes::Own}},
        {kObjectObstacle, {"obstacles", Grid, List, Removal::Erase, Modes::Own, false}},
        {kObjectOrderBoard, {"orders", Data, List, Removal::Keep, Modes::Own}},
        {kObjectMakerOutput, {"maker_outputs", Data, List, Removal::Erase, Modes::Own, true, "maker_id"}},
        {kObjectSiloItem, {"silo_items", Data, List, Removal::Keep, Modes::All}},
        {kObjectBarnItem, {"barn_items", Data, List, Removal::Keep, Modes::All}},
        {kObjectMakerOperation, {"maker_operations", Data, List, Removal::Erase, Modes::Own, true, "maker_id"}},
        {kObjectRoadsideShop, {"shop", Grid, Single, Removal::Keep, Modes::Own}},
        {kObjectShopSlot, {"shop_items", Both, List, Removal::EraseNoted, Modes::Own, true, "shop_id"}},
        {kObjectQuest, {"achievements", Data, List, Removal::Erase, Modes::Own}},
        {kObjectTruck, {"truck", Data, Single, Removal::Keep, Modes::All}},
        {kObjectFeaturedItem, {"featured_items", Grid, List, Removal::Keep, Modes::Own}},
        {kObjectExpansion, {"expansions", Grid, List, Removal::Erase, Modes::Own, false}},
        {kObjectInventoryItem, {"inventory", Data, List, Removal::Keep, Modes::All}},
        {kObjectNpcVisitor, {"npc_visitors", Data, List, Removal::Keep, Modes::Own}},
        {kObjectReminder, {"local_notifications", ChangeSet, List, Removal::Erase, Modes::All}},
        {kObjectMysteryBox, {"mystery_box", Both, Single, Removal::Nothing, Modes::All}},
        {kObjectSpecialOffer, {"special_offer_list", Data, List, Removal::Nothing, Modes::All}},
        {kObjectGiftBox, {"gift_boxes", Both, List, Removal::Erase, Modes::Own}},
        {kObjectTreeRevival, {"tree_revival", Both, List, Removal::EraseNoted, Modes::All}},
        {kObjectTrainOrder, {"train_orders", Data, List, Removal::Keep, Modes::OwnOrReturning}},
        {kObjectTrain, {"train", Data, Single, Removal::Keep, Modes::OwnOrReturning}},
        {kObjectMoleMine, {"mole_mine", Grid, Single, Removal::Keep, Modes::Own}},
        {kObjectItemSale, {"special_item_list", Both, List, Removal::Nothing, Modes::All}},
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

// The reference points into the entry, or to the static empty text when the entry is no map or
// lacks the key. Use it only while the entry lives.
const std::string& textIn(const WTObject* entry, std::string_view key) {
    static const std::string NONE;
    const auto* map = dynamic_cast<const WTMap*>(entry);
    const auto* text = map ? map->getValueForKey<WTString>(key) : nullptr;
    return text ? text->getValue() : NONE;
}

// The owner holds the map, so the pointer is good only until something else is set under that key.
WTMap* madeMap(WTMap* owner, std::string_view key) {
    if (!owner->getValueForKey<WTMap>(key)) owner->setKeyValue(key, makeRef<WTMap>());
    return owner->getValueForKey<WTMap>(key);
}

WTArray* madeList(WTMap* owner, std::string_view key) {
    if (!owner->getValueForKey<WTArray>(key)) owner->setKeyValue(key, makeRef<WTArray>());
    return owner->getValueForKey<WTArray>(key);
}

// Copies whose maps and lists nobody else holds, or only the entries of lists are still shared. Boxed values
// never change.
Ref<WTObject> copied(WTObject* value, bool withEntries);

Ref<WTMap> copied(const WTMap& map, bool withEntries) {
    Ref<WTMap> copy = makeRef<WTMap>();
    for (const auto& [key, member] : map) copy->setKeyValue(key, copied(member, withEntries));
    return copy;
}

Ref<WTObject> copied(WTObject* value, bool withEntries) {
    if (const auto* map = dynamic_cast<const WTMap*>(value)) return copied(*map, withEntries);
    const auto* list = dynamic_cast<const WTArray*>(value);
    if (!list) return value;
    const Ref<WTArray> copy = makeRef<WTArray>(list->count());
    // Without withEntries a list {a: [m]} becomes a new map with a new list in it, but m is the
    // same object in both.
    for (const auto& entry : *list) copy->addValue(withEntries ? copied(entry, true) : entry);
    return copy;
}

Ref<WTMap> withSameMembers(const WTMap& map) {
    const Ref<WTMap> copy = makeRef<WTMap>();
    for (const auto& [key, member] : map) copy->setKeyValue(key, member);
    return copy;
}

// The recorder changes the maps that hold the sections; all that stands in them it replaces, so that is shared.
Ref<WTMap> snapshotOf(const WTMap& document) {
    // Renewed are the document, "data", "grid_objs" and "0". When a barn is recorded later, the
    // live "grid_objs" gets another map under "barn" while the snapshot keeps the old one. Lists
    // are shared, which is why listToChange has to copy them.
    const Ref<WTMap> copy = withSameMembers(document);
    const WTMap* data = mapIn(copy, "data");
    if (!data) return copy;
    const Ref<WTMap> sections = withSameMembers(*data);
    for (const char* inner : {"grid_objs", "0"})
        if (const WTMap* map = mapIn(sections, inner)) sections->setKeyValue(inner, withSameMembers(*map));
    copy->setKeyValue("data", sections);
    return copy;
}

// The server expects it in every quest.
void addTimeSlots(WTMap* quest) {
    if (quest && !quest->getValueForKey("time_slots")) quest->setKeyValue("time_slots", makeRef<WTArray>());
}

// Two sales of one place share their client id.
bool isSameSale(const WTMap* one, const WTMap* other) {
    // The id names the place, so the time has to tell the sales apart: s1 created at 5 and s1
    // created at 9 are two sales.
    const auto created = [](const WTMap* sale) { return WTMap::getLongLongValueForKey(sale, "created_at", -1); };
    return one && other && textIn(one, "cid") == textIn(other, "cid") && created(one) == created(other);
}

constexpr const char* BEHIND = "behind";              // of a sale in a game that was sent: the one that lies in its place by now

constexpr std::size_t NOWHERE = static_cast<std::size_t>(-1);

// Finds the entries of one list by client id. Each entry has a number that grows along the list, so its place is
// still known after others were removed.
struct Index {
    std::unordered_map<std::string, std::uint64_t> numbers;
    // Stays sorted, because append adds growing numbers and erase keeps the order; the binary
    // search in find needs that. With a, b, c as 0, 1, 2 and b removed, the order is 0, 2, and c
    // with its number 2 is found at place 1.
    std::vector<std::uint64_t> order;                 // the number of each entry
    std::uint64_t next = 0;
    bool repeated = false;                            // an id stands there twice: the first one counts
    // True at first, so a list whose index was just made is copied before its first change.
    bool shared = true;                               // a snapshot may have the list

    explicit Index(const WTArray& list) {
        for (const auto& entry : list) append(textIn(entry, "cid"));
    }
    void append(const std::string& cid) {
        // An entry without an id still gets a number, which keeps order as long as the list, but
        // find will not return it.
        if (!cid.empty() && !numbers.try_emplace(cid, next).second) repeated = true;
        order.push_back(next++);
    }
    std::size_t find(const std::string& cid) const {
        const auto found = cid.empty() ? numbers.end() : numbers.find(cid);
        return found == numbers.end()
                   ? NOWHERE
                   : static_cast<std::size_t>(std::lower_bound(order.begin(), order.end(), found->second) - order.begin());
    }
};

}

struct PLDeltaManager::Impl {
    // data is the map under "data" in the document, and null when the game is not played; then
    // nothing is recorded. deletions lies outside the document, so snapshots do not have it.
    Ref<WTMap> document, data, deletions = makeRef<WTMap>();
    Ref<const WTMap> whole;
    // changes grows with what is recorded, saved is the highest revision known to be written, and
    // wholeChanges is the revision at which whole was kept.
    std::uint64_t changes = 0, saved = 0, wholeChanges = 0;
    double wholeTime = 0;
    // The key is the address of a list. An index has to go together with its list, or a new list
    // at the same address would be searched with the old numbers.
    std::unordered_map<const WTArray*, Index> indexes;
    Ref<const WTArray> serversSales;
    // A place comes in when updateObject fills it while it is empty, and goes out when
    // getGameToSendR has made a game that shows its sale.
    std::set<std::string> unsentSales;                // by their places

    // The list is walked only when it has no index yet.
    Index& indexOf(const WTArray* list) { return indexes.try_emplace(list, *list).first->second; }

    // The list there, to be changed. Another thread may be writing a snapshot that has it: then a copy takes its place.
    WTArray* listToChange(WTMap* owner, std::string_view key) {
        // Held here because the owner lets go of the old list when the copy takes its place.
        const Ref<WTArray> list = madeList(owner, key);
        if (!indexOf(list).shared) return list;
        const Ref<WTArray> copy = makeRef<WTArray>(list->count() + 1);
        for (const auto& entry : *list) copy->addValue(entry);
        // Numbers belong to ids and not to the address, so the index moves to the copy and the
        // list need not be walked again. With shared now false, ten changes between two snapshots
        // cost one copy.
        Index index = std::move(indexOf(list));
        index.shared = false;
        indexes.erase(list);
        indexes.insert_or_assign(copy, std::move(index));
        owner->setKeyValue(key, copy);
        return copy;
    }

    void upsert(WTArray* list, WTMap* entry) {
        const std::string& cid = textIn(entry, "cid");
        Index& index = indexOf(list);
        // Replacing keeps the place and its number, so the index needs no change. An entry without
        // an id is not found and is added each time.
        if (const std::size_t place = index.find(cid); place != NOWHERE) return list->replaceValueAtIndex(place, entry);
        index.append(cid);
        list->addValue(entry);
    }

    // The caller's id must not be the text inside the removed entry, since it is read again after
    // the entry has left the list.
    bool erase(WTArray* list, const std::string& cid) {
        if (!list) return false;
        Index& index = indexOf(list);
        const std::size_t place = index.find(cid);
        if (place == NOWHERE) return false;
        list->deleteValueAtIndex(place);
        index.order.erase(index.order.begin() + static_cast<std::ptrdiff_t>(place));
        index.numbers.erase(cid);
        // Of two entries with id a only the first had a number, and that is gone now. A new index,
        // built at the next search, finds the second one.
        if (index.repeated) indexes.erase(list);
        return true;
    }

    void eraseSection(WTMap* owner, std::string_view key) {
        // The index goes first, while the owner still has the list whose address is the key.
        indexes.erase(owner->getValueForKey<WTArray>(key));
        owner->deleteValueForKey(key);
    }

    WTMap* home(Place place) {
        // For Data and Both this is "data" itself; the other two are made when they are missing,
        // so data must not be null.
        return place == Place::Grid ? madeMap(data, "grid_objs") : place == Place::ChangeSet ? madeMap(data, "0") : data.get();
    }

    WTMap* find(const WTMap* home, const char* section, const std::string& cid) {
        auto* list = home ? home->getValueForKey<WTArray>(section) : nullptr;
        const std::size_t place = list ? indexOf(list).find(cid) : NOWHERE;
        return place == NOWHERE ? nullptr : list->getValueAtIndex<WTMap>(place);
    }

    // Null for a section that has but one place.
    WTMap* secondHome(const Section& section) { return section.place == Place::Both ? home(Place::ChangeSet) : nullptr; }

    void record(const Section& section, WTMap* entry) {
        // A section in Both gets the same entry object in "data" and in "0", but each list has its
        // own index.
        for (WTMap* owner : {home(section.place), secondHome(section)}) {
            if (!owner) continue;
            if (section.form == Form::Single) owner->setKeyValue(section.name, entry);
            else upsert(listToChange(owner, section.name), entry);
        }
    }

    // An emptied section outside the grid goes as a whole.
    bool remove(WTMap* home, std::string_view section, const std::string& cid, bool keepEmpty) {
        auto* list = home->getValueForKey<WTArray>(section);
        // Looked up before listToChange, so that a list without the id is not copied for nothing.
        if (!list || indexOf(list).find(cid) == NOWHERE) return false;
        list = listToChange(home, section);
        erase(list, cid);
        if (list->count() == 0 && !keepEmpty) eraseSection(home, section);
        return true;
    }
};

// Without create this is null as long as nobody has made the manager.
PLDeltaManager* PLDeltaManager::sharedDeltaManager(bool create) {
    if (!theDeltaManager && create) theDeltaManager = makeRef<PLDeltaManager>();
    return theDeltaManager;
}

void PLDeltaManager::releaseShared() { theDeltaManager = nullptr; }
PLDeltaManager::PLDeltaManager() : impl_(std::make_unique<Impl>()) {}
PLDeltaManager::~PLDeltaManager() = default;

// The document

void PLDeltaManager::setgameStateData(const WTMap* document, bool played) {
    // A full copy, so the caller's document and this one do not change each other.
    impl_->document = document ? copied(*document, true) : nullptr;
    impl_->data = document && played ? madeMap(impl_->document, "data") : nullptr;
    impl_->whole = nullptr;
    // These indexes belong to lists of the game before.
    impl_->indexes.clear();
    impl_->serversSales = nullptr;
    impl_->unsentSales.clear();
    // With changes at 7 both become 8: whoever remembers revision 7 sees a change, yet the new
    // game itself has nothing to save. A late markSaved(7) has no effect.
    impl_->saved = ++impl_->changes;                  // another game than the one before
    if (const auto* quests = impl_->data ? impl_->data->getValueForKey<WTArray>("achievements") : nullptr)
        for (const auto& quest : *quests) addTimeSlots(dynamic_cast<WTMap*>(quest.get()));
}

const WTMap* PLDeltaManager::getDocument() const { return impl_->document; }

// The user and his statistics carry flags of their own and do not count in changes until
// getGameStateDeltaR has copied them into the document.
static bool areRecordsChanged() {
    const PLGameState* state = PLGameState::sharedGameState(false);
    return state && ((state->getUser() && state->getUser()->getIsUserChanged()) ||
                        (state->getUserStats() && state->getUserStats()->isStatsChanged()));
}

bool PLDeltaManager::isChangedSince(std::uint64_t revision) const { return impl_->changes != revision || areRecordsChanged(); }
bool PLDeltaManager::isDeltaAvailable() const { return isChangedSince(impl_->saved); }

// First brings the player's changed records into the document, then returns a snapshot that the
// caller owns; null without a document. The call itself may raise the revision, so the number that
// fits the snapshot is the one read after it.
WTMap* PLDeltaManager::getGameStateDeltaR() {
    if (!impl_->document) return nullptr;
    const PLGameState* state = PLGameState::sharedGameState(false);
    PLUser* user = state ? state->getUser() : nullptr;
    // While the game restarts, the records are new and say nothing yet.
    if (impl_->data && user && !user->getUserId().empty() && isDeltaAvailable()) {
        // With every change goes the player's time stamp, by which the newer of two games is told.
        impl_->data->setKeyValue("user", copied(*Ref<WTMap>::adopt(user->getMapR()), true));
        // Cleared once the data is in the document; otherwise the game would count as changed for
        // ever.
        user->setIsUserChanged(false);
        if (PLUserState* record = state->getUserStats(); record && record->isStatsChanged()) {
            impl_->data->setKeyValue("user_info", copied(*Ref<WTMap>::adopt(record->getMapR()), true));
            record->setStatsFlag(false);
        }
        ++impl_->changes;
    }
    // The snapshot has all these lists from now on, so the next change to each has to make a copy.
    for (auto& [list, index] : impl_->indexes) index.shared = true;
    return snapshotOf(*impl_->document).detach();
}

void PLDeltaManager::keepWholeState(const WTMap* saved) {
    impl_->whole = saved;
    // The present revision is noted, so the snapshot has to be of the present state. The call
    // without arguments keeps to this, since its snapshot is made before this runs.
    impl_->wholeChanges = impl_->changes;
    impl_->wholeTime = Clock::monotonic();
}

// Changes come in swarms, and each copy visits every entry of the game.
void PLDeltaManager::keepWholeState() {
    // A new copy is made when there is none, or when something changed and the last is at least a
    // second old. After changes at 0.2 and 0.9 seconds the old copy stays, and it is renewed only
    // by a later call.
    const bool current = impl_->wholeChanges == impl_->changes && !areRecordsChanged();
    if (!impl_->whole || (!current && Clock::monotonic() - impl_->wholeTime >= 1)) keepWholeState(Ref<WTMap>::adopt(getGameStateDeltaR()));
}

const WTMap* PLDeltaManager::getWholeState() const { return impl_->whole; }
// The reader may add to and take from the lists of the copy, but their entries are still those of
// the snapshot and must not be changed.
WTMap* PLDeltaManager::copyToLoadR(const WTMap* snapshot) { return snapshot ? copied(*snapshot, false).detach() : nullptr; }

std::uint64_t PLDeltaManager::getRevision() const { return impl_->changes; }

void PLDeltaManager::markSaved(std::uint64_t revision) {
    // Goes forward only: when the report for revision 5 comes after that for 8, it stays at 8.
    if (revision > impl_->saved) impl_->saved = revision;
}

// Which of two games goes on

static std::int64_t numberOfUser(const WTMap* document, const char* key) {
    return WTMap::getLongValueForKey(mapIn(mapIn(document, "data"), "user"), key, 0);
}

// The store tells of a finished order no more.
static bool lacksPurchase(const WTMap* copy, const WTMap* own) {
    const WTArray *orders = listIn(mapIn(own, "user_info"), "inapp_orders"), *copied = listIn(mapIn(copy, "user_info"), "inapp_orders");
    // Without an own order there is nothing to lose.
    if (!orders || orders->count() == 0) return false;
    const std::string newest = orders->getStringValueAtIndex(orders->count() - 1, "");
    // The whole list is searched, as the copy may have later orders. For own orders a, b a copy
    // with a, b, c passes, and one with only a, or with no list, lacks the purchase.
    for (std::size_t i = 0; copied && i < copied->count(); ++i)
        if (copied->getStringValueAtIndex(i, "") == newest) return false;
    return true;
}

// What a copy lacks would be gone from the farm, and the next save would keep it so. On the map a player may have sold the
// last of a kind, which leaves an empty list; what he owns beside it keeps its entries for ever.
static bool lacksSections(const WTMap* copy, const WTMap* own) {
    const auto isFilled = [](const WTObject* section) {
        const auto* collection = dynamic_cast<const WTCollection*>(section);
        return collection && collection->count() > 0;
    };
    const WTMap *map = mapIn(own, "grid_objs"), *copiedMap = mapIn(copy, "grid_objs");
    if (isFilled(map) && !copiedMap) return true;
    // In these an empty list in the copy is as bad as none.
    for (const char* section : {"animals", "pets", "inventory", "barn_items", "silo_items"})
        if (isFilled(listIn(own, section)) && !isFilled(listIn(copy, section))) return true;
    // On the map an empty list will do, but a section that is a single object has to be filled. If
    // the own game has three trees, a copy with an empty "trees" passes and one without "trees"
    // does not.
    if (map)
        for (const auto& [section, objects] : *map)
            if (isFilled(objects) && !listIn(copiedMap, section) && !isFilled(mapIn(copiedMap, section))) return true;
    return false;
}

// Whether the copy came of the own game, and not of a farm that was begun anew or of a time before a purchase.
static bool continues(const WTMap* copy, const WTMap* own) {
    if (!PLSaveFile::isWholeGame(copy)) return false;
    const WTMap *data = mapIn(own, "data"), *copiedData = mapIn(copy, "data"), *user = mapIn(data, "user"),
                *copiedUser = mapIn(copiedData, "user");
    if (!user || WTMap::getStringValueForKey(user, "cid", "") != WTMap::getStringValueForKey(copiedUser, "cid", "")) return false;
    // A currency that the own game has must be in the copy and not below zero; -1 stands for a
    // missing one.
    for (const char* currency : {"coins", "bucks"})
        if (user->getValueForKey(currency) && WTMap::getLongValueForKey(copiedUser, currency, -1) < 0) return false;
    // The level decides first and the experience only at the same level. Against level 5 with 900,
    // a copy at level 6 with 10 goes on, while one at level 5 with 800 is refused.
    for (const char* progress : {"level", "xp"}) {
        const std::int64_t reached = numberOfUser(own, progress), copied = numberOfUser(copy, progress);
        if (copied < reached) return false;
        if (copied > reached) break;
    }
    return !lacksPurchase(copiedData, data) && !lacksSections(copiedData, data);
}

// The new farm in a lost one's place is no player's yet: the account says whose it was.
bool PLDeltaManager::isOfAnotherAccount(const WTMap* copy) {
    // Without an account, or when the copy is no whole game, the answer is no.
    const VXNUser* account = VGGameLoader::sharedInstance()->getSocialUser();
    return account && PLSaveFile::isWholeGame(copy) &&
           WTMap::getStringValueForKey(mapIn(mapIn(copy, "data"), "user"), "cid", "") != account->getUserKey();
}

// Returns one of the two as it is, without a copy. In doubt the own game stays; the server's is
// taken unseen only when there is no own one.
WTMap* PLDeltaManager::newer(WTMap* own, WTMap* server) {
    if (!own) return server;
    // A lost farm cannot be compared by continues, as it has little left to compare. Here the
    // server's game must be whole, of this account and of a higher level.
    if (PLSaveFile::isFarmLost(own))
        return PLSaveFile::isWholeGame(server) && !isOfAnotherAccount(server) && numberOfUser(server, "level") > numberOfUser(own, "level")
                   ? server
                   : own;
    if (!continues(server, own)) return own;
    // The count decides only when the times are equal: with the same "updated" and counts of 7 and
    // 9 the server's game is taken. If both are equal the own one stays.
    for (const char* key : {"updated", "log_count"})
        if (const std::int64_t here = numberOfUser(own, key), there = numberOfUser(server, key); here != there)
            return here > there ? own : server;
    return own;
}

// A lost farm

bool PLDeltaManager::isFarmLost() const { return PLSaveFile::isFarmLost(impl_->document); }

void PLDeltaManager::endSearchForFarm() {
    if (!isFarmLost()) return;
    impl_->document->deleteValueForKey(PLSaveFile::FARM_LOST);
    // Counted, so that the document without the mark is saved.
    ++impl_->changes;
}

// What waits for the server

// The entries themselves: by them a request says what it settles.
static Ref<WTArray> makeListOf(const WTArray& entries) {
    const Ref<WTArray> list = makeRef<WTArray>(entries.count());
    for (const Ref<WTObject>& entry : entries) list->addValue(entry);
    return list;
}

const WTArray* PLDeltaManager::getWaiting(const char* section) const { return listIn(impl_->data, section); }

void PLDeltaManager::replaceWaiting(const char* section, const WTArray* entries) {
    if (!impl_->data) return;
    // A new list takes the old one's place, because a snapshot may still have the old one. When
    // nothing waits the section goes.
    if (entries && entries->count() > 0) impl_->data->setKeyValue(section, makeListOf(*entries));
    else impl_->data->deleteValueForKey(section);
    ++impl_->changes;
}

// Makes the game for a request, in which a waiting sale lies on the shelf again. If A waits and B
// lies in its place by now, the sent game shows A there and B hangs on A's waiting entry.
// clearShelf turns this round. The settled entry is left out, and a lost farm is sent as an empty
// map.
WTMap* PLDeltaManager::getGameToSendR(const WTMap* settled) {
    if (isFarmLost()) return makeRef<WTMap>().detach();
    // A second Impl works on the snapshot. Its indexes start as shared, so record copies the shelf
    // first and the live document keeps its own.
    Impl game;
    game.document = Ref<WTMap>::adopt(getGameStateDeltaR());
    game.data = mapIn(game.document, "data");
    if (!game.data) return game.document.detach();
    std::set<std::string> behind;
    for (const char* section : {SALES_TO_END, HELP_OWED}) {
        const Ref<WTArray> waiting = makeRef<WTArray>();
        std::set<std::string> filled;
        if (const WTArray* entries = listIn(game.data, section))
            for (const Ref<WTObject>& entry : *entries) {
                auto* sale = dynamic_cast<WTMap*>(entry.get());
                // Compared by address, which works because a snapshot has the same entries as the
                // document.
                if (!sale || sale == settled) continue;
                // Of two that were thrown away in one place the server knows the first one.
                const std::string& cid = textIn(sale, "cid");
                if (section != SALES_TO_END || !filled.insert(cid).second) {
                    waiting->addValue(sale);
                    continue;
                }
                // The note about the newer sale goes on a copy, as the entry itself is still in
                // the live document.
                const Ref<WTMap> sent = copied(*sale, false);
                // Looked up before record below, which puts the old sale over it.
                if (WTMap* newer = game.find(game.data, "shop_items", cid)) {
                    sent->set(BEHIND, newer);
                    behind.insert(cid);
                }
                waiting->addValue(sent);
                game.record(*sectionOf(kObjectShopSlot), sale);
            }
        if (waiting->count() > 0) game.data->set(section, waiting);
        else game.data->deleteValueForKey(section);
    }
    // Sales that this game shows are no longer unsent. One that had to make room for a waiting
    // sale was not on the shelf, so its place stays.
    std::erase_if(impl_->unsentSales, [&behind](const std::string& cid) { return !behind.contains(cid); });
    return game.document.detach();
}

void PLDeltaManager::clearShelf(WTMap* document) {
    Impl game;
    game.data = mapIn(document, "data");
    // Held, because the last line of this method puts another list in its place.
    const Ref<const WTArray> entries = listIn(game.data, SALES_TO_END);
    if (!entries) return;
    const Ref<WTArray> waiting = makeRef<WTArray>();
    const Section& shelf = *sectionOf(kObjectShopSlot);
    for (const Ref<WTObject>& entry : *entries) {
        const auto* sale = dynamic_cast<const WTMap*>(entry.get());
        if (!sale) continue;
        const std::string& cid = textIn(sale, "cid");
        const Ref<WTMap> newer = mapIn(sale, BEHIND);
        // The place is cleared only when the sent sale still lies there. A sale with another time
        // of creation came later and stays.
        if (isSameSale(game.find(game.data, shelf.name, cid), sale)) {
            for (WTMap* home : {game.data.get(), game.secondHome(shelf)}) game.remove(home, shelf.name, cid, false);
            if (newer) game.record(shelf, newer);
        }
        // The key is taken from a copy, so that the entry, which others may hold, stays as it was.
        const Ref<WTMap> kept = copied(*sale, false);
        kept->deleteValueForKey(BEHIND);
        waiting->addValue(kept);
    }
    game.data->set(SALES_TO_END, waiting);
}

void PLDeltaManager::noteServersSales(const WTArray* sales) { impl_->serversSales = sales; }

// False as long as no list of the server has been noted for this game.
bool PLDeltaManager::isOnServer(const WTMap* sale) const {
    const WTArray* sales = impl_->serversSales;
    return sales && std::ranges::any_of(
                        *sales, [sale](const Ref<WTObject>& one) { return isSameSale(dynamic_cast<const WTMap*>(one.get()), sale); });
}

bool PLDeltaManager::isSent(const PLShopSlotModel* sale) const { return !impl_->unsentSales.contains(sale->getClientId()); }

// Changes

void PLDeltaManager::updateObject(const PLRecord* model, pl_kObjectType kind, bool remove) {
    const Section* section = sectionOf(kind);
    if (!section || !model || !impl_->data) return;
    const pl_kGameMode mode = game()->getLoadedMode();
    // Sections marked Own are recorded only on the own farm, and OwnOrReturning everywhere but on
    // a visit.
    if (section->modes == Modes::Own && mode != kModeOwnFarm) return;
    if (section->modes == Modes::OwnOrReturning && mode == kModeVisiting) return;
    // Copied in full, because snapshots share the entry: later changes to the model must not reach
    // it.
    const Ref<WTMap> entry = copied(*Ref<WTMap>::adopt(model->getMapR()), true);
    const std::string cid = textIn(entry, "cid");

    WTMap* home = impl_->home(section->place);
    // A removed object whose section says Keep is written like a changed one, with its last state.
    if (!remove || section->removal == Removal::Keep) {
        if (!section->adds) return;
        if (kind == kObjectQuest) addTimeSlots(entry);
        // Asked before record fills the place. A new state of a sale that lies there already does
        // not make it unsent again.
        if (kind == kObjectShopSlot && !impl_->find(home, section->name, cid)) impl_->unsentSales.insert(cid);
        impl_->record(*section, entry);
        // What is there again must not stay noted as removed.
        if (auto* notes = madeMap(impl_->deletions, "0")->getValueForKey<WTArray>(section->name)) impl_->erase(notes, cid);
    } else if (section->removal == Removal::EraseKey) {
        home->deleteValueForKey(section->name);
    } else if (section->removal == Removal::Erase || section->removal == Removal::EraseNoted) {
        // In the grid an emptied list stays, and by it lacksSections tells that the last of a kind
        // was sold from a copy that lost the section.
        const bool erased = impl_->remove(home, section->name, cid, section->place == Place::Grid);
        if (WTMap* second = impl_->secondHome(*section)) impl_->remove(second, section->name, cid, false);
        // A quest that was in its list goes without a note, while a tree leaves one in any case.
        if (!erased || section->removal == Removal::EraseNoted) {
            const Ref<WTMap> note = makeRef<WTMap>();
            note->setString("cid", cid);
            if (section->owner) note->setString(section->owner, textIn(entry, section->owner));
            // By upsert a second removal of the same id replaces the first note.
            impl_->upsert(madeList(madeMap(impl_->deletions, "0"), section->name), note);
        }
    } else {
        // Leaves before the count, so that a removal without effect makes no save due.
        return;
    }
    ++impl_->changes;
}

void PLDeltaManager::notePostedUser(const std::string& id) {
    // Stands beside "data" and is not counted, so this alone makes no save due.
    if (impl_->data) impl_->document->setString("user_id", id);
}

void PLDeltaManager::updateVouchersTimeStamp(std::int64_t time) {
    if (!impl_->data) return;
    impl_->home(Place::ChangeSet)->setLong("vouchers_ts", time);
    ++impl_->changes;
}

void PLDeltaManager::deleteArrayObjectFromPutData(const std::string& category, const std::string& cid) {
    if (!impl_->data) return;
    // Both removals run before the results are joined; written in one condition, a hit in the
    // first would leave the entry in "0".
    const bool erased = impl_->remove(impl_->data, category, cid, false),
               second = impl_->remove(impl_->home(Place::ChangeSet), category, cid, false);
    if (erased || second) ++impl_->changes;
}

const WTMap* PLDeltaManager::getDeleteDelatMap() const { return impl_->deletions; }

void PLDeltaManager::resetDeltaManager() {
    impl_->deletions = makeRef<WTMap>();
    // The indexes of the dropped notes have to go with their lists. Those of the document go too
    // and are built again when needed.
    impl_->indexes.clear();
}
