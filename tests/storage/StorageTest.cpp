/*
 * Checks that goods reach the right store, keep to its limits and end up in the saved game. Most
 * tests go through the shared wrapper, which passes a good on to silo or barn by its key, and
 * compare its answer with the store's own count or the saved record. The shared stores already
 * hold goods, so counts are read first and compared afterwards; tests that need a bare store make
 * a barn of their own. Storage upgrades, the limit of the inventory and the deletion of a placed
 * object follow the same rule: a refusal leaves everything as it was.
 */
#include "StorageWorld.h"

#include "PLBarnManager.h"
#include "PLDeleteObjectConfirm.h"
#include "PLDeltaManager.h"
#include "PLInventoryManager.h"
#include "PLStorage.h"
#include "PLStorageController.h"
#include "PLStorageFullPopUpLayer.h"
#include "PLStorageItemModel.h"
#include "PLStorageManager.h"
#include "PLText.h"
#include "PLVGStorageProduct.h"
#include "PLVGUpgradeInfo.h"
#include "engine/Label.h"

namespace {

class StorageTest : public StorageWorld {
protected:
    // The count of a key in a section of the saved game; -1 when it is not there.
    static int saved(const char* section, const char* id, const std::string& key) {
        // Reads the document that is to be saved and not the manager's own count, so a change that
        // was never written shows. A missing section gives -1 like a missing key.
        const WTMap* data = PLDeltaManager::sharedDeltaManager(true)->getDocument()->getValueForKey<WTMap>("data");
        const WTArray* records = data->getValueForKey<WTArray>(section);
        for (std::size_t i = 0; records && i < records->count(); ++i)
            if (const auto* record = records->getValueAtIndex<WTMap>(i); WTMap::getStringValueForKey(record, id, "") == key)
                return WTMap::getIntValueForKey(record, "count", -1);
        return -1;
    }
};

TEST_F(StorageTest, GoodsGoWhereTheyBelongAndAreSaved) {
    // The game starts with some wheat but no bread, so wheat is compared with its first count and
    // bread with plain numbers.
    const int wheat = goods()->getCountForKey(WHEAT);
    EXPECT_TRUE(goods()->addItem(WHEAT, 3));
    EXPECT_TRUE(goods()->addItem(BREAD, 2));
    EXPECT_EQ(PLStorageManager::sharedStorageManager(true)->getCountForKey(WHEAT), wheat + 3);
    EXPECT_EQ(PLBarnManager::sharedBarnManager(true)->getCountForKey(BREAD), 2);
    EXPECT_EQ(saved("silo_items", "meta_id", WHEAT), wheat + 3);
    EXPECT_EQ(saved("barn_items", "meta_id", BREAD), 2);

    // None of these may change a count: adding nothing, an unknown key, taking more than there is,
    // and a negative number, which would turn taking into adding.
    EXPECT_FALSE(goods()->addItem(WHEAT, 0));
    EXPECT_FALSE(goods()->addItem("9_9_9", 1));
    EXPECT_FALSE(goods()->consumeItemForKey(BREAD, 3, {0, 0})) << "more than there are";
    EXPECT_FALSE(goods()->consumeItemForKey(BREAD, -1, {0, 0})) << "taking nothing would add";
    EXPECT_EQ(goods()->getCountForKey(BREAD), 2);
    EXPECT_TRUE(goods()->consumeItemForKey(BREAD, 2, {0, 0}));
    // The record stays with a count of 0; -1 would mean that it had vanished.
    EXPECT_EQ(saved("barn_items", "meta_id", BREAD), 0);
    EXPECT_EQ(goods()->getCountForKey("9_9_9"), PLCentralStorageWrapper::UNKNOWN);
    EXPECT_EQ(goods()->getCountForKey("1_7_1"), 0) << "known, but no good";
}

// As players know them from the shop and the makers, not as texts are sorted.
TEST_F(StorageTest, GoodsStandInTheOrderOfTheCatalogue) {
    const auto barn = makeRef<PLBarnManager>();
    // Added out of order on purpose. Sorted as text, 3_1_10 would come before 3_1_2; by numbers it
    // follows 3_1_9.
    for (const char* key : {"3_4_1", "3_1_10", "3_1_2", "3_1_1", "3_1_9"}) barn->addItem(key, 1, "3");
    const Ref<WTArray> items = Ref<WTArray>::adopt(barn->getAllStorageItemsForStorageIdR("3"));
    std::string order;
    for (const auto& item : *items)
        order += static_cast<const PLStorageItemModel*>(item.get())->getMetaId() + " ";
    EXPECT_EQ(order, "3_1_1 3_1_2 3_1_9 3_1_10 3_4_1 ");
}

// Whatever the order in which a saved game lists a good twice, and however large a number is, nothing is lost.
TEST_F(StorageTest, DoubledRecordsKeepTheLargerCount) {
    struct Case { std::int64_t first, second; int kept; };
    // Larger first, larger last and a zero on either side. 70000 does not fit into 16 bits and
    // must be cut to 65535, not wrapped to 4464.
    for (const Case& c : {Case{5, 8, 8}, {8, 5, 8}, {8, 0, 8}, {0, 8, 8}, {70000, 1, 65535}}) {
        const Ref<PLBarnManager> barn = makeRef<PLBarnManager>();
        const Ref<WTArray> records = makeRef<WTArray>();
        for (const std::int64_t count : {c.first, c.second}) {
            const Ref<WTMap> record = need({});
            // Each record has its own id, x0 and x1, so the two are doubles only by the key of
            // their good.
            record->setString("cid", "x" + std::to_string(records->count()));
            record->setString("meta_id", BREAD);
            record->setString("storage_id", "3");
            record->setLong("count", count);
            records->addValue(record);
        }
        EXPECT_TRUE(barn->loadFromServer(records));
        EXPECT_EQ(barn->getCountForKey(BREAD), c.kept) << c.first << ", " << c.second;
        // Added without a stop, 8 and 65535 would wrap round to 7 in 16 bits.
        barn->addItem(BREAD, 65535, "3");
        EXPECT_EQ(barn->getCountForKey(BREAD), 65535) << "a full count stays full";
    }
}

TEST_F(StorageTest, FullSiloRefusesAndSaysSo) {
    const PLStorageManager* silo = PLStorageManager::sharedStorageManager(true);
    const int room = silo->getAvailableStorageCount(), held = goods()->getCountForKey(WHEAT);
    ASSERT_GT(room, 1);
    // One more than there is room for is refused whole: the part that would fit is not added
    // either.
    EXPECT_FALSE(goods()->checkAndAddItem(WHEAT, room + 1, {0, 0}, false));
    EXPECT_EQ(goods()->getCountForKey(WHEAT), held);
    ASSERT_TRUE(popUp<PLStorageFullPopUpLayer>(kPopUpStorageFull));
    popUp<PLStorageFullPopUpLayer>(kPopUpStorageFull)->closeByButton();
    EXPECT_FALSE(popUp<PLStorageFullPopUpLayer>(kPopUpStorageFull));
    EXPECT_TRUE(goods()->checkAndAddItem(WHEAT, room, {0, 0}, false));
    EXPECT_TRUE(goods()->addItem(WHEAT, 5)) << "rewards go in beyond the capacity";
    // The silo was filled to the last place, so five more give a room of -5. Callers must expect a
    // negative number here.
    EXPECT_EQ(silo->getAvailableStorageCount(), -5);
}

TEST_F(StorageTest, AFullStorageNamesWhatItsButtonOpens) {
    for (const auto& [type, name] : {std::pair{kStorageBarn, "BARN_UI_TITLE"}, {kStorageSilo, "SILO_UI_TITLE"}}) {
        auto* storage = dynamic_cast<PLStorage*>(
            PLStorageController::sharedPLStorageController(true)->getStorageUIObject(type)->getobjectModel());
        // Asks for the pop-up anew at each call, so that it shows the level the storage has then.
        // A visible grow sign is written as "+ " before the label.
        const auto button = [type = type] {
            const Ref<PLStorageFullPopUpLayer> full = PLStorageFullPopUpLayer::getInstance(type);
            return (memberOf(full, "growSign")->isVisible() ? "+ " : "") + dynamic_cast<Label*>(memberOf(full, "tickLabel"))->getString();
        };
        EXPECT_EQ(button(), "+ " + text("UPGRADE_LABEL"));
        // Climbs until no upgrade is listed for the next level. From there the button has to open
        // the storage itself.
        while (storage->getMetaModel()->getUpgradeForLevel(storage->getCurrentLevel() + 1))
            storage->setCurrentLevel(storage->getCurrentLevel() + 1);
        EXPECT_EQ(button(), text(name)) << "it cannot get any bigger";
    }
}

// Over an open maker window a line of text does, and one at a time.
TEST_F(StorageTest, FullBarnIsALineOfTextWhileAMakerIsOpen) {
    // Only the type matters: with a selected object of this type, the full barn must not open its
    // pop-up.
    struct Maker : PLUIObject { pl_kObjectType getObjectType() const override { return kObjectMaker; } };
    const Ref<Maker> maker = makeRef<Maker>();
    controller()->setSelectedObject(maker);
    const int room = PLBarnManager::sharedBarnManager(true)->getAvailableStorageCount();
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(goods()->checkAndAddItem(BREAD, room + 1, {0, 0}, true));
    EXPECT_FALSE(popUp<PLStorageFullPopUpLayer>(kPopUpStorageFull));
    // Refused twice, yet one child: the second line must not pile up on the first.
    EXPECT_EQ(PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildrenCount(), 1u);
    // Lets go of the maker made here before the test ends.
    controller()->setSelectedObject(nullptr);
}

TEST_F(StorageTest, UpgradeTakesItsGoodsOrChangesNothing) {
    PLStorageController* controller = PLStorageController::sharedPLStorageController(true);
    PLUIObject* barn = controller->getStorageUIObject(kStorageBarn);
    ASSERT_TRUE(barn);
    auto* storage = dynamic_cast<PLStorage*>(barn->getobjectModel());
    const PLVGUpgradeInfo* next = storage->getMetaModel()->getUpgradeForLevel(2);
    ASSERT_TRUE(next);
    const auto held = [&] { int sum = 0; for (const auto& item : next->getItems()) sum += goods()->getCountForKey(item.key); return sum; };
    // Empties the store of everything the upgrade needs, so the sums below hold only what this
    // test adds.
    for (const auto& item : next->getItems()) goods()->consumeItemForKey(item.key, goods()->getCountForKey(item.key), {0, 0});
    // The first two goods in full and nothing of the third. An upgrade that took goods one by one
    // before checking them all would lose these two.
    for (std::size_t i = 0; i < 2; ++i) goods()->addItem(next->getItems()[i].key, next->getItems()[i].count);
    const int before = held();
    EXPECT_FALSE(controller->upgradeStorage(barn));
    EXPECT_EQ(storage->getCurrentLevel(), 1);
    EXPECT_EQ(held(), before);
    goods()->addItem(next->getItem3Key(), next->getItem3Count());
    EXPECT_TRUE(controller->upgradeStorage(barn));
    EXPECT_EQ(storage->getCurrentLevel(), 2);
    EXPECT_EQ(controller->getCurrentStorageCapacityByType(kStorageBarn, true), next->getUpgradeCapacity());
    // Exactly what the upgrade asks for was there, so nothing may remain.
    EXPECT_EQ(held(), 0);
    EXPECT_EQ(unsaved(), "");
}

TEST_F(StorageTest, InventoryHasALimitThatRewardsPass) {
    PLInventoryManager* inventory = state()->getInventoryManager();
    constexpr const char* FENCE = "1_1_1";
    EXPECT_TRUE(inventory->addItemForKey(FENCE, 98, {0, 0}, false));
    // 98 and 1 make 99, and the next one is refused although it is another key: the limit counts
    // all things together.
    EXPECT_TRUE(inventory->addItemForKey("1_1_2", 1, {0, 0}, false));
    EXPECT_FALSE(inventory->addItemForKey(FENCE, 1, {0, 0}, false));
    EXPECT_TRUE(inventory->addItemForKey(FENCE, 5, {0, 0}, true));
    EXPECT_EQ(inventory->getTotalInventoryCount(), 104);
    // The total is 104, but one of them is the other key. Only 103 fences are there, so this is
    // refused and takes none.
    EXPECT_FALSE(inventory->consumeItemForKey(FENCE, 104));
    EXPECT_TRUE(inventory->consumeItemForKey(FENCE, 103));
    EXPECT_FALSE(inventory->isItemExistInInventory(FENCE));
    EXPECT_EQ(saved("inventory", "cid", FENCE), 0);
}

// A farm with a bench on it, which may be deleted.
class DeletionTest : public StorageWorld {
protected:
    static constexpr GridPoint CELL{17, 21};
    // The bench is written into the game data before the farm is built. need() is static, so it
    // can be called before the fixture itself exists.
    DeletionTest() : StorageWorld({.change = [](WTMap& data) {
        const Ref<WTMap> bench = need({{"pos_x", CELL.x}, {"pos_y", CELL.y}, {"orientation", 0}});
        bench->setString("cid", "1001_99");
        bench->setString("meta_id", "1_1_3");
        const Ref<WTArray> decorations = makeRef<WTArray>();
        decorations->addValue(bench);
        data.getValueForKey<WTMap>("grid_objs")->set("decorations", decorations);
    }}) {}
};

TEST_F(DeletionTest, OnlyAConfirmedOneRemoves) {
    PLUIObject* bench = viewAt(CELL);
    ASSERT_TRUE(bench);
    // Refusing comes first, because the confirmed round removes the bench for good.
    for (const bool confirm : {false, true}) {
        PLDeleteObjectConfirm* popup = PLDeleteObjectConfirm::getInstance(nullptr);
        popUps()->addAndShowPopUp(popup);
        // The pop-up is given no object, so the bench is known to it only as the moving object. It
        // must be set before a button is pressed.
        controller()->setMovingObject(bench);
        confirm ? popup->confirmButtonPressed() : popup->closeByButton();
        EXPECT_EQ(currentFarm()->getDecorations()->count(), confirm ? 0u : 1u);
        // Either way the hand must be empty afterwards, or the bench would still hang on the
        // finger.
        EXPECT_FALSE(controller()->getMovingObject());
        EXPECT_FALSE(popUps()->shouldRemovePopUp());
    }
    EXPECT_FALSE(viewAt(CELL));
    EXPECT_EQ(unsaved(), "");
}

}
