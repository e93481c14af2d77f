// A grown farm under a catalogue whose rows were removed, moved, resized and re-levelled since: the player still has all
// that was his, and can use it.
#include "farm/FarmWorld.h"

#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLLevelManager.h"
#include "PLMaker.h"
#include "PLOrdersManager.h"
#include "PLQuestManager.h"
#include "PLStorageItemModel.h"

#include <map>
#include <sqlite3.h>

namespace {

constexpr const char *WHEAT = "3_2_1", *EGG = "3_4_2", *CANDY = "3_1_12", *HARVEST = "2_3_1", *QUICK = "2_3_15", *LAND = "2_3_10";
constexpr int LEVEL = 40;                             // far above the last row of the table

// Fields, pens, makers and trees grew by a cell each way.
constexpr const char* CHANGES[] = {
    "update store1cat2prods set width = width + 1, height = height + 1; update store1cat5prods set width = width + 1, height = height + 1;"
    "update store1cat6prods set width = width + 1, height = height + 1;"
    "update store1cat6prods set total_slots = 4 where _id = 1; update store1cat6prods set available_slots = 3 where _id = 2;"
    "delete from store1cat1prods where _id = 3; delete from store1cat5prods where _id = 3; delete from store1cat6prods where _id = 5;",
    "update store2cat3items set stage_timer = '1,10|3,10' where _id = 15; update store2cat3items set count = '1,20|2,60|3,500' where _id = 1;",
    "update store3cat2prods set storage_type_ = 1 where _id = 1; update store3cat4prods set storage_type_ = 2 where _id = 2;"
    "delete from store3cat1prods where _id = 12; delete from store3cat2prods where _id = 8; update store3cat2prods set _visible_from_level = 30 where _id > 3;"};

struct ChangedContent : FarmWorld {
    // The saved game and the catalogue are both altered while the fixture is built, so each test
    // begins on a farm that has already met the new rows.
    ChangedContent() : FarmWorld({.change = save, .game = sourceFolder() + "/build/deployment/farms/level14.json", .catalogue = change}) {}

    // Runs with the number of a store. There are three sets of statements and the first belongs to
    // store 1, so only 1 to 3 are valid.
    static void change(int store) {
        sqlite3* file = nullptr;
        ASSERT_EQ(sqlite3_open(VGLoadUtil::getStorePathForId(store).c_str(), &file), SQLITE_OK);
        // sqlite3_exec runs the statements in order and stops at the first error. EXPECT lets the
        // function go on, so the file is closed even then.
        EXPECT_EQ(sqlite3_exec(file, CHANGES[store - 1], nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(file);
        sqlite3_close(file);
    }

    static void save(WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("level", LEVEL);
        for (const auto& maker : *data.getValueForKey<WTMap>("grid_objs")->getValueForKey<WTArray>("makers")) {
            auto* record = static_cast<WTMap*>(maker.get());
            const std::string kind = WTMap::getStringValueForKey(record, "meta_id", "");
            // One maker gets more places than its row now allows, 5 against 4. Another gets fewer
            // than a new one starts with, 2 against 3. The rest have 4.
            record->setInt("available_slots", kind == "1_6_1" ? 5 : kind == "1_6_2" ? 2 : 4);
        }
        // All three goals are in stage 2. The first finds no length for that stage in '1,10|3,10'.
        // The second has 70 where the new target is 60. The row of the third was left alone.
        data.set("achievements", Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(R"([
            {"cid":"2_3_15","meta_id":"2_3_15","stage":2,"count":4,"status":1,"started_at":1699999400},
            {"cid":"2_3_1","meta_id":"2_3_1","stage":2,"count":70,"status":1},{"cid":"2_3_10","meta_id":"2_3_10","stage":2,"count":1,"status":1}])")));
    }

    static Ref<WTMap> game() { return Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR()); }
    // What a section of the saved game says of a good or goal.
    static int saved(const char* section, const std::string& key, const char* field) {
        // Has to live until the end of the function, because the entries are plain pointers into
        // it.
        const Ref<WTMap> all = game();
        const auto* entries = all->getValueForKey<WTMap>("data")->getValueForKey<WTArray>(section);
        for (std::size_t i = 0; entries && i < entries->count(); ++i)
            if (const auto* entry = entries->getValueAtIndex<WTMap>(i); WTMap::getStringValueForKey(entry, "meta_id", "") == key)
                return WTMap::getIntValueForKey(entry, field, -1);
        return -1;
    }
    static int held(const std::string& key) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key); }
    // Null when no maker of that kind stands on the farm. The pointer outlives the list it was
    // found in, so it is good only as long as the farm keeps the maker.
    static PLMaker* maker(const char* key) {
        const Ref<WTArray> all = Ref<WTArray>::adopt(currentFarm()->getMakersR());
        for (const auto& maker : *all)
            if (static_cast<PLMaker*>(maker.get())->getStoreKey() == key) return static_cast<PLMaker*>(maker.get());
        return nullptr;
    }
};

TEST_F(ChangedContent, EverythingOnTheFarmIsFoundWhereItStands) {
    const auto* grid = controller()->getGridController();
    const Ref<WTMap> all = game();
    int objects = 0;
    for (const auto& [section, list] : *all->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs")) {
        // A section that is not an array gives null here, and the loop below then passes over it.
        const auto* records = dynamic_cast<const WTArray*>(list.get());
        for (std::size_t i = 0; records && section != "expansions" && section != "obstacles" && i < records->count(); ++i) {
            const auto* record = records->getValueAtIndex<WTMap>(i);
            // An absent coordinate reads as -1.
            const GridPoint cell{WTMap::getIntValueForKey(record, "pos_x", -1), WTMap::getIntValueForKey(record, "pos_y", -1)};
            if (!PLGridController::isPointInsideGridArea(cell)) continue;
            const PLUIObject* view = grid->getUIObjectAtModelPoint(cell);
            // Stops the test before a missing view is dereferenced below.
            ASSERT_TRUE(view) << section << " at " << cell.x << "," << cell.y;
            // The ids are compared because finding some view is not enough: a grown neighbour
            // could cover the cell.
            EXPECT_EQ(view->getobjectModel()->getClientId(), WTMap::getStringValueForKey(record, "cid", ""))
                << section << " at " << cell.x << "," << cell.y;
            ++objects;
        }
    }
    // Without this the test would pass even if every record had been skipped.
    EXPECT_GT(objects, 100);
}

TEST_F(ChangedContent, AFieldThatGrewOverAFenceLeavesItAlone) {
    PLGridController* grid = controller()->getGridController();
    // The free cell lies between the fence and the field. Three cells wide, the field reaches from
    // x = 9 over 8 to 7, where the fence stands.
    constexpr GridPoint FIELD{9, 18}, FENCE{7, 18}, FREE{8, 18}, PLACE{18, 27};
    // Holding references keeps the views alive after they leave the grid, so their parents can
    // still be asked for below.
    const Ref<PLUIObject> field = viewAt(FIELD), fence = viewAt(FENCE);
    ASSERT_EQ(field->getObjectSize().width, 3);
    EXPECT_EQ(viewAt(FREE), field.get());
    // Moving the field must clear only the cells that are its own: the free cell becomes empty,
    // and the fence keeps the one they both claim.
    grid->movePLUIObjectInObjectAreaGrid(FIELD, PLACE, controller()->getBackgroundTMXLayer());
    EXPECT_EQ(viewAt(FENCE), fence.get());
    EXPECT_FALSE(viewAt(FREE));
    // The fold reaches over the edge of the map since it grew.
    const Ref<PLUIObject> fold = viewAt({3, 13});
    EXPECT_EQ(viewAt({0, 10}), fold.get());
    // Cells of the fold beyond the edge must not disturb its removal. Both cells are empty
    // afterwards and the view is off the scene, while the fence from before stays.
    grid->removeObject(fold->getobjectModel());
    EXPECT_FALSE(viewAt({3, 13}) || viewAt({0, 10}) || fold->getParent());
    EXPECT_TRUE(fence->getParent());
}

TEST_F(ChangedContent, GoodsMoveWithTheirStorageOnce) {
    // The second round runs on a game saved after the first load. Goods moved or added again on
    // each load would show as other numbers there.
    for (int load = 0; load < 2; ++load) {
        EXPECT_EQ(held(WHEAT), 16);
        EXPECT_EQ(held(EGG), 14);
        // The storage of this good did not change, so it serves as the control.
        EXPECT_EQ(held("3_2_2"), 14);
        // Zero and not -1: the old storage still has an entry for the good, only with nothing in
        // it.
        EXPECT_EQ(saved("silo_items", WHEAT, "count"), 0);
        EXPECT_EQ(saved("barn_items", WHEAT, "count"), 16);
        EXPECT_EQ(saved("barn_items", EGG, "count"), 0);
        EXPECT_EQ(saved("silo_items", EGG, "count"), 14);
        // Its row was deleted from the catalogue, so it cannot be shown, yet its count has to stay
        // in the saved game.
        EXPECT_EQ(saved("barn_items", CANDY, "count"), 3) << "kept for a version that knows it";
        int inBarn = 0;
        const Ref<WTArray> shown = Ref<WTArray>::adopt(PLBarnManager::sharedBarnManager(true)->getAllStorageItemsForStorageIdR("3"));
        // Adds up what the barn shows. The room taken must be the same number, so the three goods
        // without a row may not count.
        for (const auto& item : *shown)
            inBarn += static_cast<const PLStorageItemModel*>(item.get())->getCount();
        EXPECT_EQ(PLBarnManager::sharedBarnManager(true)->getConsumedSlotsCount("3"), inBarn) << "what is not shown takes no room";
        const Ref<WTMap> again = game();
        ASSERT_TRUE(state()->loadGameStateFromServer(again));
    }
}

TEST_F(ChangedContent, MakersKeepTheirPlaces) {
    PLMaker *bakery = maker("1_6_1"), *mill = maker("1_6_2");
    EXPECT_EQ(bakery->getAvailableSlots(), 4) << "five were bought, four are allowed";
    // The allowed four are already open, so no further one can be had, although the saved number
    // is five.
    EXPECT_FALSE(bakery->addSlot());
    // The limit applies to what is used, not to what is saved. Writing 4 back would lose the fifth
    // place for good.
    EXPECT_EQ(WTMap::getIntValueForKey(Ref<WTMap>::adopt(bakery->getMapR()), "available_slots", 0), 5)
        << "for the day when five are allowed again";
    EXPECT_EQ(mill->getAvailableSlots(), 3) << "a new one has three";
    // The reverse case: the maker works with three places while the record still says two.
    EXPECT_EQ(WTMap::getIntValueForKey(Ref<WTMap>::adopt(mill->getMapR()), "available_slots", 0), 2);
    // Asks for the place whose index equals the number available, just before one more is added.
    EXPECT_TRUE(mill->getSlotInfoForIndex(mill->getAvailableSlots()));
    EXPECT_TRUE(mill->addSlot());
    // Adding counts from the three in use and not from the two that were saved, which would have
    // given three again.
    EXPECT_EQ(mill->getAvailableSlots(), 4);
    EXPECT_EQ(maker("1_6_3")->getAvailableSlots(), 4);
}

TEST_F(ChangedContent, AboveTheLastLevelItsRowHolds) {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    // Gives the row that stands in for a level beyond the table. The next check makes sure that 40
    // really lies beyond it.
    const int last = levels->getTableLevel(LEVEL);
    ASSERT_LT(last, LEVEL);
    EXPECT_FALSE(levels->isLevelExist(LEVEL));
    EXPECT_EQ(levels->getRequiredXpsForLevel(LEVEL), 0);
    // These values are taken at level 40 first and compared at the end with those of the last row
    // itself.
    const int orders = levels->getOrdersCountForLevel(LEVEL),
              fields = levels->getStoreItemCountForItemAndLevel("1_2_1", LEVEL, "storeItems");
    const int wait = levels->getOrderDeleteTimeForLevel(LEVEL);
    PLOrdersManager* board = state()->getOrdersManager();
    // Tries to add four orders. However many of the tries succeed, the board has to end with
    // exactly the number that the level allows.
    for (int i = 0; i < 4; ++i) board->addOrderToMapIfAvailable(Ref<WTMap>::adopt(board->getFilledPosMapR()));
    EXPECT_EQ(static_cast<int>(board->getOrdersMap()->count()), orders);
    // The player must be at the last level before the table is brought up to date from there, so
    // that the values below are those of an ordinary player of that level.
    player()->setLevel(last);
    levels->updateJsonFromServerFromLevel(last);
    EXPECT_EQ(levels->getOrdersCountForLevel(last), orders);
    EXPECT_EQ(levels->getOrderDeleteTimeForLevel(last), wait);
    EXPECT_EQ(levels->getStoreItemCountForItemAndLevel("1_2_1", last, "storeItems"), fields);
    // Equal numbers alone would also come from two empty answers. This shows that a real count was
    // found.
    EXPECT_GT(fields, 6);
}

TEST_F(ChangedContent, GoalsGoOn) {
    PLQuestManager* goals = state()->getQuestManager();
    EXPECT_FALSE(goals->getModelForKey(QUICK)) << "its stage has no length any more";
    // The goal has no model to play with, but its progress is still written out.
    EXPECT_EQ(saved("achievements", QUICK, "count"), 4);
    ASSERT_TRUE(goals->getModelForKey(HARVEST) && goals->getModelForKey(LAND));
    // It was saved as in progress with 70, and the target of stage 2 is now 60, so loading alone
    // has to move it to reached.
    EXPECT_EQ(goals->getModelForKey(HARVEST)->getStatus(), kQuestStageReached) << "the target fell";
    EXPECT_EQ(goals->getModelForKey(LAND)->getStatus(), kQuestInProgress);
    EXPECT_EQ(goals->getCompletedAchievementsCount(), 3);
    EXPECT_GE(goals->getFirstClaimableQuestIndex(), 0);
    // The new status is also what gets saved, so it does not depend on the next load finding it
    // again.
    EXPECT_EQ(saved("achievements", HARVEST, "status"), kQuestStageReached);
}

}
