// Where the change recorder puts the changes of each kind, and that they are there after a restart.
#include "farm/FarmWorld.h"

#include "PLDeltaManager.h"
#include "PLGameStateHandler.h"
#include "PLRecord.h"
#include "PLSaveFile.h"

#include <algorithm>
#include <sstream>
#include <thread>

namespace {

// Drives the recorder with small made-up models and reads the outcome back as JSON text. Most
// tests follow one path: a Model is added or removed under a kind number, at() walks the
// recorder's document or a parsed game to a section, and count() tells how often a piece of text
// stands there. The first two tests run over the table of kinds; later ones take snapshots of the
// document, or parse games of their own and let newer() choose between two. The recorder is
// shared, so a test must reckon with what its earlier steps recorded.
struct Model : PLRecord {
    std::string cid, note;
    explicit Model(std::string id, std::string text = "") : cid(std::move(id)), note(std::move(text)) {}
    // The map is detached, so the caller owns it and has to adopt it. An empty id leaves "cid" out
    // altogether, which is how a test makes an entry that cannot be found again.
    WTMap* getMapR() const override {
        Ref<WTMap> map = makeRef<WTMap>();
        if (!cid.empty()) map->setString("cid", cid);
        map->setString("note", note);
        map->setString("maker_id", "m1");
        map->setString("shop_id", "s1");
        return map.detach();
    }
};

class RecorderTest : public SavedWorld {
protected:
    // Asked for anew at each use, because a test releases the shared recorder midway and a kept
    // pointer would still mean the old one.
    static PLDeltaManager* recorder() { return PLDeltaManager::sharedDeltaManager(true); }
    // What stands at a path below "data", as JSON text; "" for nothing.
    static std::string at(const WTMap* document, const std::string& path) {
        // The walk begins below "data", so an empty path yields the whole of that section: getline
        // finds no part and the loop ends at once.
        const WTObject* value = document->getValueForKey("data");
        std::istringstream parts(path);
        // Goes down one key per part of the path. "grid_objs/trees" takes two steps; a missing
        // key, or a value that is no map with parts still to come, makes the value null and stops
        // the walk.
        for (std::string key; value && std::getline(parts, key, '/');)
            value = dynamic_cast<const WTMap*>(value) ? static_cast<const WTMap*>(value)->getValueForKey(key) : nullptr;
        // A leaf that is neither list nor map, such as a number, fails both casts and reads like a
        // missing one. Tests therefore ask for sections, not for single values.
        if (const auto* list = dynamic_cast<const WTArray*>(value)) return WTJsonUtil::getStringFromArray(list);
        return WTJsonUtil::getStringFromMap(dynamic_cast<const WTMap*>(value));
    }
    static std::string at(const std::string& path) { return at(recorder()->getDocument(), path); }
    // Counts plain text, not JSON entries, and moves on by one character after a hit. "t1" would
    // also be found in "t10", so a caller whose ids begin alike has to search with the quotes.
    static std::size_t count(const std::string& text, const std::string& part) {
        std::size_t found = 0;
        for (std::size_t place = text.find(part); place != std::string::npos; place = text.find(part, place + 1)) ++found;
        return found;
    }
};

// What a removal does: the entry stays with its last state, nothing happens, the entry goes, the section goes.
enum After { Stays, Ignored, Goes, GoesNoted, SectionGoes };
// One row of what the recorder has to do with a kind. If adds is false, adding leaves no entry at
// the path, and only the removal can be seen, in the delete map.
struct Kind {
    int kind;
    const char* path;
    After after;
    // The digits are the numbers of the game modes, compared as characters: "01" means that an
    // object added in mode 2 must not show up.
    const char* modes;               // 0 own farm, 1 on the way home, 2 visiting
    bool adds = true;
};
// Kinds 3 and 27 share the section of decorations. All rows have mode 0 among their modes, which
// the removal checks rely on, since they run in that mode.
constexpr Kind RECORDED_KINDS[] = {
    {1, "grid_objs/patches", Stays, "012"}, {2, "grid_objs/makers", Stays, "012"}, {3, "grid_objs/decorations", GoesNoted, "0"},
    {27, "grid_objs/decorations", GoesNoted, "0"}, {4, "grid_objs/habitats", Stays, "0"}, {5, "animals", Stays, "0"},
    {6, "grid_objs/barn", Stays, "012"}, {7, "grid_objs/silo", Stays, "012"}, {8, "grid_objs/trees", GoesNoted, "0"},
    {10, "grid_objs/obstacles", Goes, "0", false}, {11, "orders", Stays, "0"}, {12, "maker_outputs", Goes, "0"},
    {13, "silo_items", Stays, "012"}, {14, "barn_items", Stays, "012"}, {15, "maker_operations", Goes, "0"},
    {16, "grid_objs/shop", Stays, "0"}, {18, "shop_items", GoesNoted, "0"}, {19, "achievements", Goes, "0"}, {20, "truck", Stays, "012"},
    {21, "grid_objs/featured_items", Stays, "0"}, {22, "grid_objs/expansions", Goes, "0", false}, {24, "inventory", Stays, "012"},
    {28, "npc_visitors", Stays, "0"}, {29, "0/local_notifications", Goes, "012"}, {30, "mystery_box", Ignored, "012"},
    {32, "special_offer_list", Ignored, "012"}, {33, "gift_boxes", Goes, "0"}, {34, "tree_revival", GoesNoted, "012"},
    {35, "train_orders", Stays, "01"}, {36, "train", Stays, "01"}, {38, "grid_objs/mole_mine", Stays, "0"},
    {40, "special_item_list", Ignored, "012"}, {41, "peddler", Ignored, "0"}, {42, "event_model", Stays, "012"},
    {43, "starter_pack_model", SectionGoes, "0"}, {45, "grid_objs/pet_houses", Stays, "0"}, {46, "pets", Stays, "0"},
    {47, "pet_house_bowls", Stays, "0"}, {48, "kv_discount_model", SectionGoes, "0"}, {49, "offer_pack_model", SectionGoes, "0"},
    {50, "muliplier_pack", SectionGoes, "0"}, {52, "megasale_pack", SectionGoes, "0"}};

// Kinds whose section stands a second time below "0", for example "shop_items" and "0/shop_items".
// Both copies have to stay equal through adding and removing.
constexpr int TWICE[] = {18, 30, 33, 34, 40};

TEST_F(RecorderTest, EveryKindSurvivesASaveAndALoad) {
    // The quotes in the note show that escaping survives writing and reading. The kind's number in
    // the text tells which model an entry came from, since all share the id "new".
    for (const Kind& kind : RECORDED_KINDS)
        recorder()->addObject(makeRef<Model>("new", "text \"of\" " + std::to_string(kind.kind)), static_cast<pl_kObjectType>(kind.kind));
    // The save has to come before the releases: after them only the file can carry the objects
    // over.
    ASSERT_TRUE(state()->getGameStateHandler()->saveNow());
    PLSaveFile::releaseShared();
    PLDeltaManager::releaseShared();                  // the next start of the game
    // The loaded game goes to the recorder alone and no manager reads it. recorder() makes a new
    // one here, as the old one was released just before.
    EXPECT_TRUE(PLSaveFile::shared().load("", [](WTMap* game) {
        recorder()->setgameStateData(game);
        return true;
    }));
    ASSERT_TRUE(state()->getGameStateHandler()->saveNow());      // and what no manager knows is still there
    const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(PLSaveFile::shared().getPath()).value_or("")));
    for (const Kind& kind : RECORDED_KINDS) {
        // Kind 3 is added first, then 27 with the same id in the same section, and the later one
        // replaces it. So the text ending in 27 is sought for both rows.
        const int recorded = kind.kind == 3 ? 27 : kind.kind;      // one section and id for both
        EXPECT_EQ(count(at(game, kind.path), "text \\\"of\\\" " + std::to_string(recorded)), kind.adds ? 1u : 0u) << kind.kind;
    }
}

TEST_F(RecorderTest, EachKindHasItsPlaceItsModesAndItsRemoval) {
    for (const Kind& kind : RECORDED_KINDS) {
        SCOPED_TRACE(kind.kind);
        const auto type = static_cast<pl_kObjectType>(kind.kind);
        // Mode 0 comes last on purpose: the loop leaves the game on the own farm, where the
        // changes and removals below take place.
        for (const int mode : {2, 1, 0}) {
            state()->setGameMode(static_cast<pl_kGameMode>(mode));
            const std::string id = "in" + std::to_string(mode), modes = kind.modes;
            recorder()->addObject(makeRef<Model>(id), type);
            // For kind 35 with modes "01", "in2" is expected 0 times, "in1" and "in0" once each.
            // The id differs by mode so that the counts do not mix.
            EXPECT_EQ(count(at(kind.path), id), kind.adds && modes.find(static_cast<char>('0' + mode)) != std::string::npos ? 1u : 0u)
                << mode;
        }
        // The same id again with another note has to replace the entry: still one "in0", now with
        // "changed".
        recorder()->addObject(makeRef<Model>("in0", "changed"), type);
        EXPECT_EQ(count(at(kind.path), "in0"), kind.adds ? 1u : 0u);
        EXPECT_EQ(count(at(kind.path), "changed"), kind.adds ? 1u : 0u);
        // What a server looks for among the changes stands there too, and goes with the other.
        const bool twice = std::ranges::find(TWICE, kind.kind) != std::end(TWICE);
        if (twice) { EXPECT_EQ(at("0/" + std::string(kind.path)), at(kind.path)); }
        // The note "last" tells the removals apart. Kind 1 keeps "in0" and takes over "last"; kind
        // 30 keeps "in0" as it was; kind 12 loses the entry.
        recorder()->removeObject(makeRef<Model>("in0", "last"), type);
        if (twice) { EXPECT_EQ(at("0/" + std::string(kind.path)), at(kind.path)); }
        const std::string after = at(kind.path), notes = WTJsonUtil::getStringFromMap(recorder()->getDeleteDelatMap());
        EXPECT_EQ(count(after, "in0"), kind.after == Stays || kind.after == Ignored ? 1u : 0u);
        EXPECT_EQ(count(after, "last"), kind.after == Stays ? 1u : 0u);
        if (kind.after == SectionGoes) { EXPECT_EQ(after, ""); }
        // A removed entry of a Goes kind leaves no note if it was recorded. Kinds 10 and 22 had
        // nothing recorded to take away, so their removal is noted.
        EXPECT_EQ(count(notes, "in0"), kind.after == GoesNoted || !kind.adds ? 1u : 0u);
        // Empties the delete map. Otherwise the "in0" of one kind would still be counted for the
        // next one.
        recorder()->resetDeltaManager();
        recorder()->removeObject(makeRef<Model>("unknown"), type);
        const std::string unknown = WTJsonUtil::getStringFromMap(recorder()->getDeleteDelatMap());
        // Removing what the recorder does not hold is noted for Goes and GoesNoted alike. Kind 12
        // thus gives 0 notes for "in0" above but 1 for "unknown" here.
        EXPECT_EQ(count(unknown, "unknown"), kind.after == Goes || kind.after == GoesNoted ? 1u : 0u);
        recorder()->resetDeltaManager();
    }
    const std::string before = WTJsonUtil::getStringFromMap(recorder()->getDocument());
    // These are the numbers from 0 to 53 that have no row in the table. Neither they nor a null
    // object may change the document; a new kind has to move from this list to the table.
    for (const int kind : {0, 9, 17, 23, 25, 26, 31, 37, 39, 44, 51, 53})
        recorder()->addObject(makeRef<Model>("x"), static_cast<pl_kObjectType>(kind));
    recorder()->addObject(nullptr, kObjectCrop);
    EXPECT_EQ(WTJsonUtil::getStringFromMap(recorder()->getDocument()), before);
}

TEST_F(RecorderTest, EntriesAreFoundByTheirIds) {
    // The pets hold the awkward cases: an id that occurs twice, a bare number among the maps and
    // an entry without an id. The search by id has to get past all of them.
    const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
        R"({"data":{"user":{"cid":"1"},"pets":[{"cid":"a"},{"cid":"b","n":1},7,{"cid":"b","n":2},{"n":3},{"cid":"c"}],"achievements":[{"cid":"q"}]}})"));
    recorder()->setgameStateData(game);
    recorder()->addObject(makeRef<Model>("", "first"), kObjectPet);
    recorder()->addObject(makeRef<Model>("", "second"), kObjectPet);
    EXPECT_EQ(count(at("pets"), "note"), 2u);         // without an id each is a new one
    // The entry is replaced whole, not merged: "n":1 vanishes with the first "b", while the second
    // "b" keeps its "n":2.
    recorder()->addObject(makeRef<Model>("b", "new"), kObjectPet);
    EXPECT_EQ(count(at("pets"), "\"n\":1"), 0u);      // of two with one id the first
    EXPECT_EQ(count(at("pets"), "\"n\":2"), 1u);
    // The entry was given without "time_slots". The recorder adds the empty list when it takes the
    // game over, before any achievement is added.
    EXPECT_EQ(at("achievements"), R"([{"cid":"q","time_slots":[]}])");
    recorder()->removeObject(makeRef<Model>("q"), kObjectQuest);
    EXPECT_EQ(at("achievements"), "");

    // Removals from the midst must not mix up what follows.
    for (int i = 0; i < 50; ++i) recorder()->addObject(makeRef<Model>("t" + std::to_string(i), "old"), kObjectTree);
    // Takes out 0, 3, 6 and so on up to 48, which is 17 of the 50. The next loop then replaces 33
    // entries and appends 17. If places were remembered and not moved up after a removal, a wrong
    // entry would be overwritten, leaving an "old" or a doubled id.
    for (int i = 0; i < 50; i += 3) recorder()->removeObject(makeRef<Model>("t" + std::to_string(i)), kObjectTree);
    for (int i = 0; i < 50; ++i) recorder()->addObject(makeRef<Model>("t" + std::to_string(i), "new" + std::to_string(i)), kObjectTree);
    const std::string trees = at("grid_objs/trees");
    EXPECT_EQ(count(trees, "old"), 0u);
    for (int i = 0; i < 50; ++i) EXPECT_EQ(count(trees, "\"t" + std::to_string(i) + "\""), 1u) << i;
}

// Whoever takes the document to post it may add to it, and what models hold goes on changing: the game on disk
// sees neither.
TEST_F(RecorderTest, SnapshotsStandAlone) {
    player()->updateTicketsByMetaId("2_11_1", kOperationAdd, 3);
    const auto before = Ref<WTMap>::adopt(recorder()->getGameStateDeltaR());
    const std::string text = WTJsonUtil::getStringFromMap(before);
    // The additions go in at both levels, beside "data" and inside it, and stay there while the
    // game changes. A map shared with the recorder would show up either here or in the last check.
    before->setString("user_id", "x");
    before->getValueForKey<WTMap>("data")->setString("social_data", "x");
    player()->updateTicketsByMetaId("2_11_1", kOperationAdd, 3);
    recorder()->addObject(makeRef<Model>("a"), kObjectCrop);
    recorder()->addObject(makeRef<Model>("b"), kObjectBarnItem);
    before->deleteValueForKey("user_id");
    before->getValueForKey<WTMap>("data")->deleteValueForKey("social_data");
    // With the additions taken out again the snapshot must read as on the first day: neither the
    // new tickets nor the two new models may have reached it.
    EXPECT_EQ(WTJsonUtil::getStringFromMap(before), text);
    EXPECT_EQ(at("").find("social_data"), std::string::npos);
}

// The writer reads a snapshot while the game goes on; what it reads has the same lists as the game.
TEST_F(RecorderTest, AGameIsWrittenAsItWasWhenItWasGivenAway) {
    static constexpr pl_kObjectType LISTED[] = {kObjectCrop, kObjectTree, kObjectPet, kObjectGiftBox};     // the last one has two places
    const auto change = [](int round) {
        for (const pl_kObjectType kind : LISTED)
            for (int i = 0; i < 40; ++i) {
                const auto model = makeRef<Model>(std::to_string(i), std::to_string(round));
                // The removed ids shift with the round: 0, 7, 14 and so on in round 0, then 6, 13,
                // 20 in round 1, while those removed before come back. So lists shrink, grow and
                // change in the middle.
                if ((i + round) % 7 == 0) recorder()->removeObject(model, kind);
                else recorder()->addObject(model, kind);
            }
    };
    std::vector<std::pair<Ref<WTMap>, std::string>> given;
    std::vector<std::thread> writers;
    // Sized before the first thread starts, because each writer keeps a reference to its own
    // element and the vector must not move them.
    std::vector<std::string> written(20);
    for (int round = 0; round < 20; ++round) {
        change(round);
        const auto snapshot = Ref<WTMap>::adopt(recorder()->getGameStateDeltaR());
        given.emplace_back(snapshot, WTJsonUtil::getStringFromMap(snapshot));
        EXPECT_EQ(at("grid_objs/trees"), at(snapshot, "grid_objs/trees"));
        // The writer holds its own reference to the snapshot, since the vector of given games may
        // move its elements as it grows. Five passes make it likely that reading and changing
        // overlap.
        writers.emplace_back([game = snapshot, &text = written[static_cast<std::size_t>(round)]] {
            for (int i = 0; i < 5; ++i) text = WTJsonUtil::getStringFromMap(game);
        });
        // The first change after a snapshot meets lists that the snapshot still shares, so the
        // recorder has to part from them here, while the writer may be reading.
        change(round + 1);
        change(round + 2);                            // the lists are the recorder's own by now
    }
    // All writers must be joined before their texts are compared, and before the vector goes, as
    // destroying a running std::thread ends the program.
    for (std::thread& writer : writers) writer.join();
    for (std::size_t i = 0; i < given.size(); ++i) {
        EXPECT_EQ(written[i], given[i].second) << i;
        EXPECT_EQ(WTJsonUtil::getStringFromMap(given[i].first), given[i].second) << i;
    }
}

TEST_F(RecorderTest, EveryChangeRenewsThePlayersTime) {
    state()->getGameStateHandler()->saveNow();
    frames(1);
    // Without the step in time, a stamp left from the save could equal the present and the check
    // would prove nothing.
    Clock::advance(100);
    recorder()->addObject(makeRef<Model>("a"), kObjectCrop);
    EXPECT_TRUE(recorder()->isDeltaAvailable());
    const auto game = Ref<WTMap>::adopt(recorder()->getGameStateDeltaR());
    EXPECT_EQ(PLSaveFile::getTime(game), Clock::now());

    // A player who sets his clock back must not lose to an older copy on the server.
    Clock::setWallClock(Clock::nowExact() - 86400);
    player()->updateCoins(kOperationAdd, 1);
    const auto later = Ref<WTMap>::adopt(recorder()->getGameStateDeltaR());
    // Asked in both orders because a tie goes to the first argument. Only a game that really
    // counts as newer wins from either side, though the clock now stands a day (86400 seconds)
    // earlier.
    EXPECT_EQ(PLDeltaManager::newer(later, game), later.get());
    EXPECT_EQ(PLDeltaManager::newer(game, later), later.get());
}

TEST_F(RecorderTest, TheNewerOfTwoGamesWins) {
    const auto game = [](const std::string& data) {
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString("{\"data\":{" + data + "}}"));
    };
    struct Case { const char *local, *server; bool localWins; };
    // The time decides first: 5 beats 4 in spite of a log_count of 9. At equal times the higher
    // log_count wins, 2 over 1, and a full tie stays with the local game. A missing time counts as
    // older than 5.
    const Case cases[] = {{R"("updated":5,"log_count":1)", R"("updated":4,"log_count":9)", true},
        {R"("updated":5,"log_count":1)", R"("updated":6,"log_count":0)", false},
        {R"("updated":5,"log_count":1)", R"("updated":5,"log_count":2)", false},
        {R"("updated":5,"log_count":1)", R"("updated":5,"log_count":1)", true}, {R"("updated":5)", R"("coins":1)", true},
        {R"("coins":1)", R"("coins":1,"updated":5)", false}};
    for (const Case& c : cases) {
        const Ref<WTMap> local = game(R"("user":{"cid":"7",)" + std::string(c.local) + "}"),
                         server = game(R"("user":{"cid":"7",)" + std::string(c.server) + "}");
        EXPECT_EQ(PLDeltaManager::newer(local, server), c.localWins ? local.get() : server.get()) << c.local << c.server;
    }
    const Ref<WTMap> only = game("");
    EXPECT_EQ(PLDeltaManager::newer(nullptr, only), only.get()) << "after a change of account there is no own game";
    EXPECT_EQ(PLDeltaManager::newer(only, nullptr), only.get());
}

// Each copy is the own game with one thing changed, posted a minute later.
TEST_F(RecorderTest, ACopyReplacesOnlyTheGameThatItContinues) {
    // The game that all copies are measured against, with the time 100. Its trees are empty on
    // purpose, so that a copy without that section can be tried too.
    const std::string own = R"({"data":{"user":{"cid":"7","level":14,"xp":500,"coins":9500,"bucks":0,"updated":100},)"
                            R"("user_info":{"inapp_orders":["a","b"]},)"
                            R"("grid_objs":{"patches":[1],"makers":[1],"habitats":[1],"trees":[],"barn":{"cid":"b"}},)"
                            R"("animals":[1],"pets":[1],"inventory":[1],"barn_items":[1],"silo_items":[1]}})";
    const auto parsed = [](const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); };
    // Replaces the first occurrence only, and reports a piece that is not there, so that a row
    // with a slip in it cannot pass as an unchanged copy.
    const auto changed = [](std::string text, const std::string& from, const std::string& to) {
        const std::size_t at = text.find(from);
        EXPECT_NE(at, std::string::npos) << from;
        return text.replace(at, from.size(), to);
    };
    struct Copy { const char *from, *to; bool replaces, replacesLostFarm = false; };
    // A row says what is changed, whether the copy then replaces the own game, and whether it
    // replaces a lost one. Xp counts only within a level: level 15 with xp 3 wins, level 14 with
    // 499 loses. Coins may fall, as they can be spent. Two orders with other names are enough for
    // two, one is not. For a lost farm only the higher level wins.
    const Copy copies[] = {{"", "", true}, {"\"level\":14", "\"level\":15", true, true}, {"\"xp\":500", "\"xp\":501", true},
        {"\"level\":14,\"xp\":500", "\"level\":15,\"xp\":3", true, true}, {"\"coins\":9500", "\"coins\":0", true},
        // Begun anew on a second phone, or from before
        {"\"level\":14,\"xp\":500", "\"level\":1,\"xp\":900", false}, {"\"xp\":500", "\"xp\":499", false},
        {"\"level\":14,", "", false}, {"\"updated\":100", "\"updated\":99", false},
        // Another player's, or no whole game
        {"\"cid\":\"7\"", "\"cid\":\"8\"", false}, {"\"cid\":\"7\",", "", false}, {"\"user\":", "\"player\":", false},
        {"\"coins\":9500,", "", false}, {"\"bucks\":0", "\"bucks\":null", false},
        // Without a purchase
        {"\"a\",\"b\"", "\"b\",\"c\"", true}, {"\"a\",\"b\"", "\"a\"", false}, {"[\"a\",\"b\"]", "[]", false},
        {"\"user_info\":", "\"info\":", false},
        // The last of a kind may have been sold. A section that is not there was never written.
        {"\"makers\":[1]", "\"makers\":[]", true}, {"\"trees\":[],", "", true}, {"\"makers\":[1],", "", false},
        {"\"patches\":[1],", "", false}, {"\"habitats\":[1]", "\"habitats\":null", false}, {"{\"cid\":\"b\"}", "{}", false},
        {"\"grid_objs\":", "\"objs\":", false}, {"\"animals\":[1],", "", false}, {"\"pets\":[1],", "", false},
        {"\"inventory\":[1],", "", false}, {"\"barn_items\":[1],", "", false}, {"\"silo_items\":[1]", "\"silo_items\":[]", false}};
    // "farm_lost" goes in after the very first brace, so it stands beside "data" and not inside
    // it.
    const Ref<WTMap> here = parsed(own), lost = parsed(changed(own, "{", "{\"farm_lost\":1,"));
    for (const Copy& copy : copies) {
        SCOPED_TRACE(std::string(copy.from) + " -> " + copy.to);
        const std::string later = *copy.from == '\0' ? own : changed(own, copy.from, copy.to);
        // The row that sets the time to 99 keeps it and is older than the own game. The other rows
        // still hold 100 and get 160, so that only their change can speak against them.
        const bool dated = later.find("\"updated\":100") != std::string::npos;
        const Ref<WTMap> server = parsed(dated ? changed(later, "\"updated\":100", "\"updated\":160") : later);
        EXPECT_EQ(PLDeltaManager::newer(here, server) == server, copy.replaces);
        EXPECT_EQ(PLDeltaManager::newer(lost, server) == server, copy.replacesLostFarm);
    }
    // The other way round: a copy with two orders against an own game with none. More purchases
    // are no obstacle.
    const Ref<WTMap> unpaid = parsed(changed(own, "[\"a\",\"b\"]", "[]"));
    const Ref<WTMap> bought = parsed(changed(own, "\"updated\":100", "\"updated\":160"));
    EXPECT_EQ(PLDeltaManager::newer(unpaid, bought), bought.get());
    // For a lost farm neither the player nor the time nor what the new one has counts.
    const Ref<WTMap> old = parsed(R"({"data":{"user":{"cid":"8","level":15,"updated":1}}})");
    EXPECT_EQ(PLDeltaManager::newer(lost, old), old.get());
    // The same old copy has no chance against a farm that is not lost, in spite of its higher
    // level.
    EXPECT_EQ(PLDeltaManager::newer(here, old), here.get());
}

TEST_F(RecorderTest, AVisitLeavesTheOwnGameAlone) {
    // The own game gets a change and is saved before the visit, so the sections noted next are
    // what has to be found again.
    player()->updateCoins(kOperationAdd, 11);
    ASSERT_TRUE(state()->getGameStateHandler()->saveNow());
    const std::string patches = at("grid_objs/patches"), barn = at("grid_objs/barn");
    const std::string own = player()->getUserId();

    const auto neighbour = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read("SampleGameState.json").value_or("")));
    // Borrowed from the neighbour's game, which has to outlive it.
    auto* data = neighbour->getValueForKey<WTMap>("data");
    data->getValueForKey<WTMap>("user")->setString("cid", "2001");
    data->getValueForKey<WTMap>("user")->setInt("coins", 999999);
    data->setInt("follow_count", 12);
    // The mode has to be set before the load: it decides that the loaded user becomes the
    // neighbour and the player stays who he was.
    state()->setGameMode(kModeVisiting);
    state()->resetGameState();
    ASSERT_TRUE(state()->loadGameStateFromServer(neighbour));
    EXPECT_EQ(player()->getUserId(), own);
    EXPECT_EQ(state()->getNeighborUser()->getUserId(), "2001");
    EXPECT_EQ(state()->getFollowCount(), 12);

    // Coins earned on a visit belong to the own player, so this save must go through while the
    // farm sections stay the own ones.
    player()->updateCoins(kOperationAdd, 5);
    ASSERT_TRUE(state()->getGameStateHandler()->saveNow());
    const auto saved = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(PLSaveFile::shared().getPath()).value_or("")));
    EXPECT_EQ(at(saved, "grid_objs/patches"), patches);
    EXPECT_EQ(at(saved, "grid_objs/barn"), barn);
    EXPECT_EQ(WTMap::getStringValueForKey(saved->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user"), "cid", ""), own);

    // The way home loads what the recorder holds.
    const int coins = player()->getCoins();
    state()->setGameMode(kModeReturningHome);
    state()->resetGameState();
    ASSERT_TRUE(state()->loadGameStateFromServer(Ref<WTMap>::adopt(recorder()->getGameStateDeltaR())));
    // The own farm's mode returns only after the load, which runs as the way home.
    state()->setGameMode(kModeOwnFarm);
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(at("grid_objs/patches"), patches);
}

}
