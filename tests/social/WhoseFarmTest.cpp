// The farm that is loaded stays its owner's to the last moment: whatever happens to it once the player is on his way
// elsewhere is saved as if he had stayed, and what belongs to a neighbour never reaches the player's own game.
#include "VisitWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLOperation.h"
#include "PLResourceChecker.h"
#include "PLStorage.h"
#include "PLStorageController.h"
#include "PLStorageFullPopUpLayer.h"
#include "PLStoragePopUp.h"
#include "PLStoragePopUpInfo.h"
#include "PLStorageUpgradePopUp.h"
#include "PLTrainOrdersManager.h"
#include "PLUIObstacle.h"
#include "PLUserState.h"
#include "WTJsonUtil.h"

namespace {

// The tests do something on the way to or from a neighbour, or at his farm, and compare what is on
// the disk afterwards with what a player at home would have, or had before.
class WhoseFarmTest : public VisitWorld {
protected:
    explicit WhoseFarmTest(const std::string& farm = "level10") : VisitWorld(farm) {}
    // Those with these names, on the disk after the game was left.
    Sections sections(const std::vector<std::string>& names) {
        // The game is left to get it saved, so whoever wants to go on playing calls comeBack()
        // afterwards. An empty result fails, because two empty ones would compare as equal.
        leave();
        Sections found = onDisk();
        std::erase_if(found, [&](const auto& section) { return std::ranges::find(names, section.first) == names.end(); });
        EXPECT_FALSE(found.empty());
        return found;
    }
    static PLStorageController* storages() { return PLStorageController::sharedPLStorageController(true); }
    static PLStorage* barn() { return state()->getFarmManager()->getCurrentFarm()->getBarns()->getValueAtIndex<PLStorage>(0); }
    template <class T> static T* open(int tag) { return PLControlLayer::sharedControlLayer(true)->getChildByTag<T>(tag); }
};

// Each event runs twice from the same file and the same time, once staying at home and once with a
// visit begun. An hour later both saved games must be alike.
TEST_F(WhoseFarmTest, LeftOnTheWayOutItIsSavedAsIfThePlayerHadStayed) {
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    const auto clear = [] {
        // Takes the first obstacle that lets itself be cleared, as others may lack their tool. If
        // none does, the test fails instead of comparing two games in which nothing happened.
        for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
            if (auto* each = dynamic_cast<PLUIObstacle*>(child.get()); each && each->handleCollisionOnObject(nullptr) == kResultDone)
                return;
        FAIL() << "no tool for any";
    };
    for (const auto& [moment, begin] : std::vector<Event>{{"goods get ready", [] {}}, {"an obstacle is being cleared away", clear}}) {
        SCOPED_TRACE(moment);
        Sections stayed;
        for (const bool leaves : {false, true}) {
            end();
            Clock::pin(LEFT);
            WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
            start();
            begin();
            pass(0.1f);
            // The run that stays never calls visitNeighbor(), since && stops at false; the other
            // needs it to return true. The farm is not answered, so leave() meets the player still
            // on his way.
            ASSERT_EQ(leaves && visits()->visitNeighbor("2001"), leaves);
            leave();
            Clock::pin(LEFT + 3600);
            comeBack();
            const Sections now = sections({"makers", "maker_operations", "maker_outputs", "obstacles", "barn_items", "silo_items"});
            // The run without a visit comes first and provides what the second is measured by.
            if (leaves) same(now, stayed);
            else stayed = now;
            comeBack();
        }
    }
}

TEST_F(WhoseFarmTest, AFullBarnOnAVisitLeadsToThePlayersOwn) {
    const auto fullBarn = [] {
        auto* full = PLStorageFullPopUpLayer::getInstance(kStorageBarn);
        popUps()->open(full, kPopUpStorageFull);
        pass(0.5f);
        full->tickButtonPressed();
        pass(0.5f);
    };
    // Another level follows: the requirements are those of the own one, and so is what is built.
    const int level = barn()->getCurrentLevel();
    // The level was read at home, before this visit, so the check after the upgrade speaks of the
    // player's own barn.
    goTo("2001");
    fullBarn();
    auto* upgrade = open<PLStorageUpgradePopUp>(kPopUpUpgradeStorage);
    ASSERT_TRUE(upgrade);
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    storages()->populateStorageInfo(info, storages()->getStorageUIObject(kStorageBarn));
    // Twenty of each required item, so that the upgrade cannot fail for want of material.
    for (const auto& [key, count] : *info->getUpgradeItemsMap()) PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, 20);
    upgrade->confirmButtonPressed();
    pass(0.5f);
    EXPECT_EQ(barn()->getCurrentLevel(), level + 1);
    popUps()->removeAllPopUps();
    // At the last level nothing is left to build, whatever the neighbour's barn lacks.
    const auto canGrow = [&] {
        // The comma fills info afresh before it is asked. The loop below relies on that, as it
        // takes the next capacity from the same info.
        return storages()->populateStorageInfo(info, storages()->getStorageUIObject(kStorageBarn)), info->isNextLevelExist();
    };
    // Climbs to the last level without paying. The 50 keeps a table without an end from hanging
    // the test, and the ASSERT after it tells whether the top was really reached.
    for (int i = 0; i < 50 && canGrow(); ++i) {
        barn()->setCurrentCapacity(info->getUpgradedCap());
        barn()->setCurrentLevel(barn()->getCurrentLevel() + 1);
    }
    ASSERT_FALSE(canGrow());
    // The setters above are called directly, so the barn is handed to the delta manager here to
    // have the new level saved.
    PLDeltaManager::sharedDeltaManager(true)->addObject(barn(), kObjectBarn);
    const Sections before = sections({"barn"});
    comeBack();
    fullBarn();
    auto* goods = open<PLStoragePopUp>(kPopUpStorage);
    ASSERT_TRUE(goods);
    goods->upgradeButtonPressed();
    pass(0.5f);
    // Whether the upgrade opens at all is left free. If it does, confirming it must leave the
    // saved barn as it was.
    if (auto* again = open<PLStorageUpgradePopUp>(kPopUpUpgradeStorage)) again->confirmButtonPressed();
    same(sections({"barn"}), before);
}

// The own fields are not there to look at, but the saved game knows them.
TEST_F(WhoseFarmTest, TheLastSeedsAreThoseThatGrowOnNoOwnField) {
    const auto warned = [](const char* crop) {
        PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
        // Brings the stock to exactly one: of five, four are consumed; of none, none is consumed
        // and one is added. The result is true when the checker objects to using that last one.
        storage->consumeItemForKey(crop, std::max(0, storage->getCountForKey(crop) - 1), {});
        if (storage->getCountForKey(crop) == 0) storage->addItem(crop, 1);
        return !PLResourceChecker(nullptr).checkResourcesAvailablity(crop, 1, "");
    };
    std::map<std::string, bool> atHome;
    for (const char* crop : {"3_2_4", "3_2_9"}) atHome[crop] = warned(crop);
    EXPECT_EQ(atHome, (std::map<std::string, bool>{{"3_2_4", false}, {"3_2_9", true}})) << "the neighbour grows the second one alone";
    goTo("3001");
    // Looking at the visible fields would turn both answers round, since here the second crop
    // grows and the first does not.
    for (const auto& [crop, warning] : atHome) EXPECT_EQ(warned(crop.c_str()), warning) << crop;
}

// The neighbour's train is full, and its stay ends while the game is in the background.
struct NeighboursTrainTest : WhoseFarmTest { NeighboursTrainTest() : WhoseFarmTest("level14") {} };
TEST_F(NeighboursTrainTest, LeftOnTheWayHomeItPaysNothingAndTakesNoOnesPlace) {
    pass(20);
    const std::vector<std::string> owned{"train", "train_orders"};
    const Sections before = sections(owned);
    comeBack();
    const auto farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(neighbour("3001")));
    // The stay is set to end 600 seconds after LEFT. The game comes back at LEFT + 900, so the
    // train's time ran out 300 seconds earlier, while nobody was playing.
    mapIn(mapIn(farm, "data"), "train")
        ->setLong("arrived_at", static_cast<std::int64_t>(LEFT) - state()->getTrainOrdersManager()->getTrainOnStationInterval() + 600);
    for (const auto& order : *listIn(mapIn(farm, "data"), "train_orders")) static_cast<WTMap*>(order.get())->setInt("state", 3);
    ASSERT_TRUE(visits()->visitNeighbor("3001"));
    answerFarm(WTJsonUtil::getStringFromMap(farm));
    // Makes sure that the changed orders count as filled; otherwise a train that pays nothing
    // would prove nothing.
    ASSERT_EQ(state()->getTrainOrdersManager()->getCurrentlyFilledOrderCount(), 9);
    visits()->loadHome();
    // Read with the way home already begun, so that a payment for the neighbour's train on return
    // would show as a difference.
    const std::int64_t points = state()->getUserStats()->getTrainPoints();
    leave();
    Clock::pin(LEFT + 900);
    comeBack();
    pass(1);
    EXPECT_EQ(state()->getUserStats()->getTrainPoints(), points);
    same(sections(owned), before);
}

}
