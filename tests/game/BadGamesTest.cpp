// Saved games that no version of the game wrote: each is repaired or refused, and the farm stands afterwards.
#include "farm/FarmWorld.h"

#include "PLAnimal.h"
#include "PLDeltaManager.h"
#include "PLGameStateHandler.h"
#include "PLTrees.h"

namespace {

// Hands back the array under the key and first puts an empty one there when none is found, so
// callers can append without a null check. The pointer stays owned by the map.
WTArray* list(WTMap& owner, const char* key) {
    if (!owner.getValueForKey<WTArray>(key)) owner.setKeyValue(key, makeRef<WTArray>());
    return owner.getValueForKey<WTArray>(key);
}

Ref<WTMap> object(const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }

// Numbers out of any range, ids that stand there twice, cells beyond the grid, keys that nobody knows.
void spoil(WTMap& data) {
    // The player record and the grid section are used without a null check, so the saved game
    // handed in must carry both.
    auto* user = data.getValueForKey<WTMap>("user");
    for (const char* key : {"coins", "bucks", "xp", "vouchers"}) user->setLong(key, -5);
    user->setLong("log_count", 9'000'000'000'000);
    user->setDouble("jsonV", 1e300);
    // The largest 32-bit int: counting one further from here would overflow. The test below asks
    // for two ids in a row and expects them to differ.
    user->setLong("obj_max_id", 2147483647);
    data.setString("nobody knows", "this");
    data.setKeyValue("truck", makeRef<WTArray>());
    data.setKeyValue("pets", makeRef<WTMap>());
    auto* grid = data.getValueForKey<WTMap>("grid_objs");
    for (const char* key : {"patches", "trees", "decorations", "obstacles", "habitats", "makers"}) {
        auto* entries = list(*grid, key);
        // Only a section whose first entry names a meta_id is spoilt, since the copies need a
        // kind. An absent section has been added by now and stays as an empty array.
        const std::string meta = entries->count() ? WTMap::getStringValueForKey(entries->getValueAtIndex<WTMap>(0), "meta_id", "") : "";
        if (meta.empty()) continue;
        // The very same object is appended, so one cid stands in the section twice.
        const Ref<WTObject> first = entries->at(0);
        entries->addValue(first);
        // One negative coordinate on either axis, a cell just past the far corner, the two ends of
        // int and a far but harmless number.
        for (const char* cell : {"-7,3", "3,-7", "38,68", "2147483647,5", "-2147483648,-2147483648", "1000000,1000000"}) {
            const auto entry = makeRef<WTMap>();
            for (const auto& [name, value] : *static_cast<const WTMap*>(first.get())) entry->setKeyValue(name, value);
            const std::string text = cell;
            // Section and cell make the id, as in "trees-7,3", so these copies collide with
            // nothing and are judged by their position alone.
            entry->setString("cid", std::string(key) + text);
            // atoi stops at the comma: "-7,3" gives -7 here, and the text after the comma gives 3
            // below.
            entry->setInt("pos_x", std::atoi(text.c_str()));
            entry->setInt("pos_y", std::atoi(text.substr(text.find(',') + 1).c_str()));
            entries->addValue(entry);
        }
    }
    // Each kind in the section of every other one
    const auto first = [grid](const char* section) { return list(*grid, section)->getValueAtIndex<WTMap>(0); };
    // Every pair is made, a section with itself too, which adds six entries to each section. New
    // ones go to the end, so the first entry stays the unspoilt pattern. Each section needs at
    // least one entry to begin with.
    constexpr const char* SECTIONS[] = {"patches", "trees", "habitats", "featured_items", "expansions", "obstacles"};
    for (const char* section : SECTIONS)
        for (const char* other : SECTIONS) {
            const auto entry = makeRef<WTMap>();
            for (const auto& [name, value] : *first(section)) entry->setKeyValue(name, value);
            entry->setString("cid", std::string(other) + " among " + section);
            // The record keeps the members of its own section and only claims the kind of another:
            // "trees among patches" is a patch record with the meta_id of a tree.
            entry->setString("meta_id", WTMap::getStringValueForKey(first(other), "meta_id", ""));
            list(*grid, section)->addValue(entry);
        }
    for (const char* storage : {"barn_items", "silo_items"}) {
        auto* items = list(data, storage);
        // An empty storage ends the function here, because the next line needs an entry to spoil.
        ASSERT_GT(items->count(), 0u);
        static_cast<WTMap*>(items->at(0))->setInt("count", -40);
        // The count is beyond 32 bits, besides the kind and storage being unknown.
        items->addValue(object(R"({"cid":"odd","meta_id":"no such thing","storage_id":"?","count":99999999999})"));
    }
}

class SpoiltFarm : public FarmWorld {
protected:
    SpoiltFarm() : FarmWorld({.change = spoil}) {}
};

TEST_F(SpoiltFarm, StandsAndCanBePlayedAndSaved) {
    // These were saved as -5 and are expected to be raised to zero.
    EXPECT_EQ(player()->getCoins(), 0);
    EXPECT_EQ(player()->getBucks(), 0);
    EXPECT_EQ(player()->getExperience(), 0);
    EXPECT_GE(player()->getLogCount(), 0);
    EXPECT_NE(state()->getClientId(false), state()->getClientId(false));
    // Starts one cell before the grid and may end one past it. The views are thrown away: the
    // lookup only has to survive cells that the spoilt records claimed.
    for (int x = -1; x <= kFarmWidth; x += 3)
        for (int y = -1; y <= kFarmHeight; y += 3) (void)viewAt({x, y});
    for (const GridPoint cell : {GridPoint{9, 19}, PEN, TREE}) {
        lookAt(cell);
        tapCell(cell);
        seconds(0.2f);
    }
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
    // Reads the state that would be saved now: a key the game does not know must still be in it.
    const Ref<WTMap> again = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    EXPECT_TRUE(again->getValueForKey<WTMap>("data")->getValueForKey("nobody knows"));
}

class EmptyFarm : public SavedWorld {};

TEST_F(EmptyFarm, GamesOfAnotherShapeAreRefusedOrRepaired) {
    struct Case { const char* data; bool loads; };
    // The smallest player record that loads by itself. A leading "$" in the cases stands for it,
    // so each case shows only what differs.
    const std::string user = R"("user":{"cid":"1001","level":3,"obj_max_id":5,"tutorial_step":1,"tutorial_substep":0,"language":"en"})";
    // Whole sections of the wrong type are put right, as with pets being 7. An entry that cannot
    // be used, like the 7 in barn_items or a tree with nothing but a cid, refuses the game, and so
    // does a player without cid or level.
    const Case cases[] = {{"$", true}, {R"($,"grid_objs":[],"barn_items":{},"pets":7,"achievements":"x")", true},
        {R"($,"gift_boxes":[])", true}, {R"($,"barn_items":[7])", false}, {R"($,"grid_objs":{"trees":[{"cid":"a"}]})", false},
        {R"($,"grid_objs":{"patches":"x","barn":{}}})", false}, {R"("user":{"cid":"1001"})", false}, {R"("user":{"level":3})", false},
        {R"("user":[])", false}, {R"("grid_objs":{})", false}};
    for (const Case& c : cases) {
        std::string text = c.data;
        // Drops the "$" and keeps the rest: "$,x" becomes the player record followed by ",x".
        if (text.starts_with('$')) text = user + text.substr(1);
        const Ref<WTMap> game = object("{\"data\":{" + text + "}}");
        ASSERT_TRUE(game) << text;
        EXPECT_EQ(state()->loadGameStateFromServer(game), c.loads) << text;
    }
    EXPECT_FALSE(state()->loadGameStateFromServer(nullptr));
}

// Whoever reckons with them later finds numbers that do not wrap round.
TEST_F(EmptyFarm, ExtremeNumbersAreHeldWhereTheyAreRead) {
    // Adds the ids to the members under test and expects the record to be accepted: extreme
    // numbers are held, not refused.
    const auto read = [](PLObject& record, const std::string& members) {
        EXPECT_TRUE(record.populate(object(R"({"cid":"1","meta_id":"1_5_1","habitat_id":"2",)" + members + "}"))) << members;
    };
    PLAnimal animal;
    read(animal, R"("pos_x":2147483647,"pos_y":-2147483648,"last_feed_time":9223372036854775807)");
    // Each axis is held at 10'000 either way, far from where adding a size to it could overflow.
    EXPECT_EQ(animal.getLocation(), (GridPoint{10'000, -10'000}));
    EXPECT_EQ(animal.getFeedTime(), 100'000'000'000);
    // A cell in the ordinary range has to come through unchanged, while the negative time becomes
    // zero.
    read(animal, R"("pos_x":37,"pos_y":67,"last_feed_time":-9223372036854775807)");
    EXPECT_EQ(animal.getLocation(), (GridPoint{37, 67}));
    EXPECT_EQ(animal.getFeedTime(), 0);
    PLTrees tree;
    // Both counters stand at the largest int, so adding to either would overflow. As they are
    // equal, the tree counts as not withered.
    read(tree, R"("pos_x":3,"pos_y":3,"started_at":1,"harvest_count":2147483647,"revive_count":2147483647)");
    EXPECT_EQ(tree.getState(), PLTrees::READY) << "revived as often as it withered";
}

TEST_F(EmptyFarm, AMillionEntriesAreNoCrash) {
    const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    auto* items = list(*game->getValueForKey<WTMap>("data"), "silo_items");
    const Ref<WTObject> first = items->at(0);
    const Ref<WTMap> odd = object(R"({"cid":"odd","meta_id":"2_1_999","storage_id":"1_8_1","count":3})");
    // Only two objects exist, appended in turn: the odd one at even steps, the first entry at odd
    // ones. The list grows by a million entries without a million maps.
    for (int i = 0; i < 1'000'000; ++i) items->addValue(i % 2 ? first.get() : odd.get());
    EXPECT_TRUE(state()->loadGameStateFromServer(game));
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
}

}
