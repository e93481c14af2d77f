// Trees, rocks and cacti: fruit and tools change hands once, whatever happens in the middle.
#include "FarmWorld.h"

#include "ObstacleOperation.h"
#include "PLCentralStorageWrapper.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLMoleMineManager.h"
#include "PLObstacle.h"
#include "PLOperation.h"
#include "PLPopUpTag.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLToolClaim.h"
#include "PLToolGenerationController.h"
#include "PLTreeUI.h"
#include "PLTrees.h"
#include "PLTutorialManager.h"
#include "PLUIObstacle.h"
#include "PLUITree.h"
#include "PLVGTreeProduct.h"
#include "engine/Label.h"
#include "engine/Random.h"
#include "store/EventKit.h"

#include <map>
#include <set>

namespace {

// Clears obstacles and harvests a tree on a built farm, then checks the stock, the tool claims,
// the model's state and what is shown. A tool is first claimed and leaves the stock only when the
// work is done, so the tests look both at the start and some seconds later. Helpers set the stock
// to an exact count and fetch views by cell at each call, because views go away during a test.
// Ripeness is set through the harvest time or the clock, not by waiting.
constexpr const char* AXE = "3_5_2";
constexpr const char* DYNAMITE = "3_5_1";
// The farm data must have obstacles in these cells; obstacle() gives null for a cell that holds
// anything else.
constexpr GridPoint ROCK{3, 3}, OTHER_ROCK{8, 2}, CACTUS{5, 7};

class ClearingTest : public FarmWorld {
protected:
    static PLCentralStorageWrapper* storage() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
    static int held(const std::string& key) { return storage()->getCountForKey(key); }
    // Sets the stock to exactly this count, whatever was there: with three held, hold(key, 1)
    // takes three and adds one. Zero leaves none.
    static void hold(const char* key, int count) {
        storage()->consumeItemForKey(key, held(key), {});
        if (count > 0) storage()->addItem(key, count);
    }
    static Ref<PLUIObstacle> obstacle(GridPoint cell) { return dynamic_cast<PLUIObstacle*>(viewAt(cell)); }
    static Ref<PLUITree> tree() { return dynamic_cast<PLUITree*>(viewAt(TREE)); }
    // The picture is the first child of the image node. The cast to a reference throws if that is
    // something else, so a changed order of children shows up at once.
    static std::string shownStage() { return dynamic_cast<const PLTreeUI&>(*tree()->getImageNode()->getChildren().at(0)).getState(); }
    static PLTrees* model() { return static_cast<PLTrees*>(tree()->getobjectModel()); }
    // Puts the last harvest far into the past, so that growing time is over, then picks as a tap
    // without a tool would. The result code tells whether the fruit was taken.
    static int harvest() {
        model()->setHarvestTime(START - 100000);
        return tree()->handleCollisionOnObject(PLOperation::NO_ITEM);
    }
    // Harvests until the model withers, with 50 rounds as a limit. The fruit is emptied before
    // each one, since a full barn would refuse it. A failed ASSERT here leaves only this function,
    // not the test that called it.
    static void wither() {
        hold(model()->getMetaModel()->getOutputString().c_str(), 0);
        for (int i = 0; i < 50 && model()->getState() != PLTrees::WITHERED; ++i) {
            ASSERT_EQ(harvest(), kResultDone);
            hold(model()->getMetaModel()->getOutputString().c_str(), 0);
        }
        ASSERT_EQ(model()->getState(), PLTrees::WITHERED);
    }
};

TEST_F(ClearingTest, OneDynamiteClearsOneRock) {
    hold(DYNAMITE, 1);
    const int rocks = currentFarm()->getRocksCount(), xp = player()->getExperience();
    // The references keep both views alive after the rock has left the grid.
    const Ref<PLUIObstacle> rock = obstacle(ROCK), other = obstacle(OTHER_ROCK);
    EXPECT_EQ(rock->handleCollisionOnObject(nullptr), kResultDone);
    EXPECT_EQ(held(DYNAMITE), 1);                        // taken when the rock is gone
    // The only stick is claimed by the first rock, though the stock still shows one.
    EXPECT_EQ(other->handleCollisionOnObject(nullptr), kResultNothing);
    EXPECT_EQ(other->getCurrentState(), PLUIObstacle::STANDING);
    EXPECT_EQ(rock->handleCollisionOnObject(nullptr), kResultNothing);
    seconds(6);
    EXPECT_EQ(held(DYNAMITE), 0);
    EXPECT_EQ(viewAt(ROCK), nullptr);
    EXPECT_EQ(currentFarm()->getRocksCount(), rocks - 1);
    EXPECT_GT(player()->getExperience(), xp);
    // The claim has to end together with the stick; one left over would make the next stick count
    // as taken.
    EXPECT_EQ(PLToolClaim::getClaimed(DYNAMITE), 0);
}

// A tool at work counts neither when one is offered nor when it is bought, however long the player thinks about it.
TEST_F(ClearingTest, OneMissingToolIsSoldForItsPriceOnce) {
    hold(DYNAMITE, 1);
    player()->setBucks(20);
    controller()->setWindowShown(true);
    ASSERT_EQ(obstacle(ROCK)->handleCollisionOnObject(nullptr), kResultDone);
    // One stick is in stock but at work, so this rock is short of one and the offer opens.
    ASSERT_EQ(obstacle(OTHER_ROCK)->handleCollisionOnObject(nullptr), kResultNothing);
    const Ref<PLResourceNeedPopUpLayer> offer =
        PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
    ASSERT_TRUE(offer);
    const int price = offer->getTotalBucksPrice();
    EXPECT_GT(price, 0);
    // Counts sightings, not stars: one that floats for ten rounds counts ten times. The sum only
    // proves that the visibility check had something to look at.
    int stars = 0;
    for (int i = 0; i < 60; ++i) {                       // the first rock is gone, and its stick with it
        seconds(0.1f);
        for (const Ref<Node>& floating : PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildren()) {
            ++stars;
            EXPECT_FALSE(floating->isVisible()) << "over the words of the offer";
        }
    }
    EXPECT_GT(stars, 0);
    ASSERT_EQ(held(DYNAMITE), 0);
    offer->purchaseButtonPressed();
    EXPECT_FALSE(offer->getParent());
    // The exact sum shows a second charge as well as a missing one.
    EXPECT_EQ(player()->getBucks(), 20 - price);
    seconds(6);
    EXPECT_EQ(viewAt(OTHER_ROCK), nullptr);
    // The bought stick was used on this rock, so none is left over.
    EXPECT_EQ(held(DYNAMITE), 0);
}

TEST_F(ClearingTest, AClearingThatIsBrokenOffGivesItsToolBack) {
    hold(AXE, 1);
    // This reference outlives the removal of the views, so the axe has to come free without
    // waiting for the cactus to be destroyed.
    const Ref<PLUIObstacle> cactus = obstacle(CACTUS);
    ASSERT_EQ(cactus->handleCollisionOnObject(nullptr), kResultDone);
    EXPECT_EQ(PLToolClaim::getFree(AXE), 0);
    controller()->removeFarmViews();
    EXPECT_EQ(PLToolClaim::getFree(AXE), 1);
}

TEST_F(ClearingTest, LeavingTheGameFinishesAClearing) {
    hold(DYNAMITE, 1);
    ASSERT_EQ(obstacle(ROCK)->handleCollisionOnObject(nullptr), kResultDone);
    // No time passes between the start and this call, so the clearing cannot have ended by itself:
    // the pause has to finish it, removing the rock, its stick and the claim.
    PLMainController::sharedMainController(true)->performGamePauseTasks();
    EXPECT_FALSE(obstacle(ROCK));
    EXPECT_EQ(held(DYNAMITE), 0);
    EXPECT_EQ(PLToolClaim::getClaimed(DYNAMITE), 0);
}

TEST_F(ClearingTest, ATreeBearsItsHarvestsThenWithersAndIsFelled) {
    // Created before the tree withers, so that it hears the event checked further down.
    const EventKit kit(application);
    const std::string fruit = model()->getMetaModel()->getOutputString();
    const int before = held(fruit);
    model()->setReviveCount(1);                          // for a friend's water it bears once more
    ASSERT_EQ(harvest(), kResultDone);
    EXPECT_EQ(held(fruit), before + model()->getMetaModel()->getOutputCount());
    EXPECT_EQ(tree()->handleCollisionOnObject(PLOperation::NO_ITEM), kResultNothing);      // grows again
    // Makes the fruit ripe without moving the clock.
    tree()->speedUpCurrentProcess();
    EXPECT_EQ(model()->getState(), PLTrees::READY);
    EXPECT_EQ(unsaved(), "");
    wither();
    // The one revival adds one harvest to the usual number: with a frequency of 10 the tree
    // withers at 11. The harvest made before wither() is part of this count.
    EXPECT_EQ(model()->getCurrentHarvestCount(), model()->getMetaModel()->getHarvestFrequency() + 1);
    seconds(0.2f);
    EXPECT_EQ(std::ranges::count(kit.heard, R"(TREEDIE {"tree_id":"1_5_1"})"), 1);

    hold(AXE, 0);
    // With no axe the tree is not touched and the call reports what is short.
    EXPECT_EQ(tree()->handleCollisionOnObject(AXE), kResultShort);
    storage()->addItem(AXE, 1);
    // Takes the part of the offer's answer. The axe must be in stock before this, as the felling
    // starts from here and uses it up.
    tree()->resourceNeededCallback(true, 0);
    EXPECT_EQ(tree()->getCurrentState(), PLUITree::BEING_CHOPPED);
    seconds(6);
    EXPECT_EQ(viewAt(TREE), nullptr);
    EXPECT_EQ(held(AXE), 0);
    EXPECT_EQ(unsaved(), "");
}

TEST_F(ClearingTest, TheFirstWitheredTreeIsExplainedOnce) {
    // Clears away the window of an earlier tap and waits, so that what is found belongs to this
    // tap. The result is null when no note is open.
    const auto tapTree = [this] {
        controller()->removeAttributeWindow(true);
        seconds(1);
        tapCell(TREE);
        return dynamic_cast<const Label*>(findMember(controller()->getMainScene(), "desclbl_"));
    };
    lookAt(TREE);
    // Clears the flags, so that the note counts as not yet seen.
    player()->updateTutorialFlag2(0);
    EXPECT_FALSE(tapTree()) << "it still bears fruit";
    wither();
    // The harvests changed the model directly; the view is brought up to date before the tap.
    tree()->displayTree(true);
    const Label* note = tapTree();
    ASSERT_TRUE(note);
    EXPECT_EQ(note->getString(), "After 10 harvests a tree dries out. Cut it down, or ask a friend to water it.");
    EXPECT_TRUE(controller()->isActionWindowVisible()) << "what to do about it lies behind the note";
    ASSERT_TRUE(state()->getTutorialManager()->closeNote());
    EXPECT_FALSE(tapTree());
}

// Taps make it sway; it goes on to the next stage all the same, and keeps its size.
TEST_F(ClearingTest, ATappedTreeStillShowsThatItGrows) {
    // Leaves 8 seconds to grow: with a growing time of 100 the tree starts 92 seconds old.
    model()->setHarvestTime(Clock::now() - model()->getMetaModel()->getGrowingTime() + 8);
    tree()->displayTree(true);
    ASSERT_NE(shownStage(), "grown");
    // Four taps only 0.05 seconds apart, so a new sway can begin before the last has ended. Scales
    // that built on each other would not return to 1.
    for (int i = 0; i < 4; ++i) {
        tree()->applyBubbleEffect();
        tree()->handelClickOnObject();
        seconds(0.05f);
    }
    seconds(5);
    EXPECT_FLOAT_EQ(tree()->getScaleX(), 1);
    EXPECT_FLOAT_EQ(tree()->getScaleY(), 1);
    // Covers all the time that was left. displayTree() is not called again, so the view has to
    // notice the last stage by itself.
    Clock::advance(8);
    seconds(5);
    EXPECT_EQ(shownStage(), "grown");
}

TEST_F(ClearingTest, ATreeThatGrewWhileTheGameWasAwayShowsItAtOnce) {
    model()->setHarvestTime(Clock::now());
    tree()->displayTree(true);
    const std::string sapling = shownStage();
    Clock::advance(static_cast<int>(model()->getMetaModel()->getGrowingTime() * 3 / 4));
    // No frames run after this call, so the new stage has to be shown by the sync itself.
    PLGameRestartManager::getSharedInstance(true)->performTimeSyncTasks(0);
    EXPECT_NE(shownStage(), sapling);
    EXPECT_NE(shownStage(), "grown");
}

TEST_F(ClearingTest, AFullBarnLeavesTheFruitOnTheTree) {
    // Far more fruit than the barn takes, so the harvest is refused and neither the state nor the
    // harvest count may change.
    storage()->addItem(model()->getMetaModel()->getOutputString(), 1000);
    EXPECT_EQ(harvest(), kResultRefused);
    EXPECT_EQ(model()->getState(), PLTrees::READY);
    EXPECT_EQ(model()->getCurrentHarvestCount(), 0);
}

TEST_F(ClearingTest, ADropComesWhenTheCountRunsOutAndBringsWhatIsMissing) {
    const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    const Ref<PLToolGenerationController> drops = makeRef<PLToolGenerationController>();
    player()->setLevel(30);                              // they get rarer with the level
    // At zero the next check brings nothing but draws a new count.
    player()->updateToolGenerationCount(0);
    EXPECT_EQ(drops->checkAndGenerateTool(), "");
    // The new count lies from this value up to, but not including, the range added to it. At level
    // 30 the multiplier enters thirty times.
    const int least = constants->getTGSubCount() + player()->getLevel() * constants->getTGLevelMultiplier();
    EXPECT_GE(player()->getToolGenerationCount(), least);
    EXPECT_LT(player()->getToolGenerationCount(), least + constants->getTGZRange());
    const int count = player()->getToolGenerationCount();
    EXPECT_EQ(drops->checkAndGenerateTool(), "");
    EXPECT_EQ(player()->getToolGenerationCount(), count - 1);

    std::set<std::string> seen;
    for (int i = 0; i < 400; ++i) {
        // A count of 1 runs out at the next check, so each round must bring a drop.
        player()->updateToolGenerationCount(1);
        const std::string key = drops->checkAndGenerateTool();
        ASSERT_NE(VGObject::getObjectForKey(key), nullptr) << key;
        seen.insert(key);
    }
    EXPECT_TRUE(seen.contains(AXE) && seen.contains(DYNAMITE));
    EXPECT_GT(seen.size(), 2u);                          // things for land and storage too
}

// The mine needs it, whatever stands on the land.
TEST_F(ClearingTest, DynamiteComesMoreOftenOnceThereIsAMine) {
    // Fixes the random sequence, so the measured shares are the same on each run.
    Random::pin(1);
    const Ref<PLToolGenerationController> drops = makeRef<PLToolGenerationController>();
    const int opens = state()->getMoleMineManager()->getMoleMineUnlockLevel();
    // Equal stocks of both tools, since drops favour what is missing and would otherwise shift the
    // shares.
    for (const char* tool : {AXE, DYNAMITE}) hold(tool, 100);
    // One level below the mine's opening both tools come equally often; from that level on there
    // are two sticks for one axe.
    for (const auto& [level, share] : {std::pair{opens - 1, 0.5}, {opens, 2 / 3.0}}) {
        player()->setLevel(level);
        std::map<std::string, int> seen;
        for (int i = 0; i < 5000; ++i) {
            player()->updateToolGenerationCount(1);
            ++seen[drops->checkAndGenerateTool()];
        }
        // Only the two tools are compared and other drops are left out: 1000 sticks and 500 axes
        // give 0.667. Over 5000 rounds chance should stay within 0.04.
        EXPECT_NEAR(static_cast<double>(seen[DYNAMITE]) / (seen[DYNAMITE] + seen[AXE]), share, 0.04) << "at level " << level;
    }
}

}
