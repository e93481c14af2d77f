// Mystery boxes: one comes when its time has passed, is paid once or lost, and the next one is drawn; whatever happens
// on the way.
#include "storage/StorageWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLGameStateHandler.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxMeta.h"
#include "PLMysteryBoxUnlockAnimation.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLPopUpManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLUIMysteryBox.h"
#include "PLUserState.h"
#include "engine/MenuItem.h"
#include "engine/Random.h"

#include <set>

namespace {

constexpr int GEMS = 10;
constexpr const char* PICKS = "mystery_box_items_map";

// An empty reward leaves the game without a box, and the manager has to draw the first one itself.
// Otherwise the box is due at 1'700'000'100 and counts as the first one opened in a row.
GameStart farmWith(int type, const std::string& reward, int count, int level = 8) {
    return {.change = [=](WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("level", level);
        if (reward.empty()) return;
        const auto box = makeRef<WTMap>();
        box->setInt("type", type);
        box->setString("meta_id", reward);
        box->setInt("item_count", count);
        box->setInt("open_count", 1);
        box->setLong("time_to_spawn", 1'700'000'100);
        data.set("mystery_box", box);
    }};
}

class BoxWorld : public StorageWorld {
protected:
    explicit BoxWorld(const GameStart& start) : StorageWorld(start) { purse(100, GEMS); }

    static PLMysteryBoxManager* boxes() { return state()->getMysteryBoxManager(); }
    static PLUIMysteryBox* onMap() { return PLMysteryBoxManager::getViewOnMap(); }
    // Goes in steps of one second, and one step further than asked: wait(101) makes 102 steps. So
    // a box that is due after 100 seconds is surely past its time, and timers get many small steps
    // instead of a single leap.
    void wait(float seconds) {
        for (float passed = 0; passed < seconds + 1; passed += 1) Director::shared()->stepWithoutDrawing(1);
    }
    // Looks at the direct children only and gives the first of the type, or null. What lies deeper
    // in the tree is not found.
    template <class T> static T* shown(Node* root) {
        for (const Ref<Node>& child : root->getChildren())
            if (auto* found = dynamic_cast<T*>(child.get())) return found;
        return nullptr;
    }
    PLMysteryBoxUnlockPopUP* unlockPopUp() { return shown<PLMysteryBoxUnlockPopUP>(PLControlLayer::sharedControlLayer(true)); }
    PLMysteryBoxUnlockAnimation* opening() { return shown<PLMysteryBoxUnlockAnimation>(controller()->getMainScene()); }
    // Activates the item that the popup holds under this member name, without a touch. A failed
    // ASSERT leaves only this helper, so the caller goes on and fails at its own checks.
    void pressIn(Node* root, const char* member) {
        auto* item = dynamic_cast<MenuItem*>(memberOf(root, member));
        ASSERT_TRUE(item) << member;
        item->activate();
    }
    // Made anew from the running game at each call. Changing the returned map does not change the
    // game, which the test of the shares makes use of.
    static Ref<WTMap> saved() {
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        return game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("mystery_box");
    }
};

// Two of "2_1_1" are two gems, so opening leads from 10 to 12.
struct UnlockedBox : BoxWorld { UnlockedBox() : BoxWorld(farmWith(kMysteryBoxUnlocked, "2_1_1", 2)) {} };
// Forty of "2_2_1" are forty coins, so opening leads from 100 to 140.
struct LockedBox : BoxWorld { LockedBox() : BoxWorld(farmWith(kMysteryBoxLocked, "2_2_1", 40)) {} };
struct FormerBox : BoxWorld { FormerBox() : BoxWorld(farmWith(kMysteryBoxLocked, "3_5_99", 1)) {} };
struct NoBoxYet : BoxWorld { NoBoxYet() : BoxWorld(farmWith(0, "", 0)) {} };

}

TEST_F(NoBoxYet, TheFirstBoxIsDrawnUnlockedAndComesWithinHalfAnHour) {
    ASSERT_TRUE(boxes()->getModel());
    EXPECT_EQ(boxes()->getModel()->getBoxType(), kMysteryBoxUnlocked);
    EXPECT_FALSE(onMap());
    // Ten minutes at least and thirty at most, counted from the start of the game.
    const std::int64_t wait = boxes()->getModel()->getSpawnTime() - START;
    EXPECT_GE(wait, 600);
    EXPECT_LE(wait, 1800);
    ASSERT_TRUE(saved());
    EXPECT_EQ(WTMap::getStringValueForKey(saved(), "cid", ""), "1");
}

TEST_F(FormerBox, IsDrawnAnewWhenItsRewardHasNoRowAnyMore) {
    ASSERT_TRUE(boxes()->getModel());
    // The saved box was a locked one. As its reward is unknown the whole box is replaced, and the
    // new one is unlocked like a first box.
    EXPECT_NE(boxes()->getModel()->getRewardKey(), "3_5_99");
    EXPECT_EQ(boxes()->getModel()->getBoxType(), kMysteryBoxUnlocked);
}

TEST_F(UnlockedBox, IsPaidOnceWhenOpenedAndTheNextOneIsDrawn) {
    EXPECT_FALSE(onMap());
    wait(101);
    PLUIMysteryBox* box = onMap();
    ASSERT_TRUE(box);
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "box_placed_on", 0), kMysteryBoxOnOwnFarm);
    box->handleTouch();
    // The second touch comes before any frame has run, so the box must remember by itself that it
    // was opened.
    box->handleTouch();
    EXPECT_EQ(player()->getBucks(), GEMS + 2);               // at once, for the game may end now
    ASSERT_TRUE(opening());
    EXPECT_FALSE(box->getImageNode()->getChildren().front()->isVisible());     // it stands open there
    // Already the next box: the count went from one to two, and it has no place on the map until
    // its time comes.
    EXPECT_EQ(boxes()->getModel()->getOpenCount(), 2);
    EXPECT_EQ(boxes()->getModel()->getPlacement(), kMysteryBoxNotPlaced);
    wait(1);                                                 // it was not seen before
    tap(400, 300);
    wait(3);
    EXPECT_FALSE(opening());
    EXPECT_FALSE(onMap());
    EXPECT_EQ(player()->getBucks(), GEMS + 2);
}

// Its present may lie on the screen until the next box is there.
TEST_F(UnlockedBox, LeavesWithItsPresentAndNotTheNextOne) {
    wait(101);
    // Held by a Ref, as the box leaves the map further down and is still asked for its parent
    // then.
    const Ref<PLUIMysteryBox> opened = onMap();
    ASSERT_TRUE(opened);
    opened->handleTouch();
    // Moves the clock to the moment the next box is due while the present of the first still lies
    // on the screen, so that both stand on the map together.
    Clock::pin(boxes()->getModel()->getSpawnTime());
    boxes()->renewAfterPause();
    frames(2);
    Ref<PLUIMysteryBox> next;
    // Searched among the children of the map and not asked of the manager, since two boxes are
    // there and the one just opened must be left out.
    for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
        if (auto* box = dynamic_cast<PLUIMysteryBox*>(child.get()); box && box != opened.get()) next = box;
    ASSERT_TRUE(next);
    wait(1);
    tap(400, 300);
    wait(3);
    EXPECT_FALSE(opened->getParent());
    // The end of the first animation must take away its own box only. The next one has to be on
    // the map still and has to answer a touch.
    ASSERT_EQ(onMap(), next.get());
    next->handleTouch();
    EXPECT_TRUE(opening() || unlockPopUp());
}

// It may come to any free cell, so it is put behind each of them. What stands far from it hides nothing, whatever its order.
TEST_F(UnlockedBox, IsSeenAndTappedBeforeTheBuildingThatStandsInFront) {
    constexpr int HIDDEN = 8;                                // cells that the tallest may cover
    // Collected before any box is added, for the layer's list of children changes with each box
    // that comes and goes.
    std::vector<Ref<PLUIObject>> objects;
    for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
        if (auto* object = dynamic_cast<PLUIObject*>(child.get())) objects.emplace_back(object);
    int buildings = 0;
    for (const Ref<PLUIObject>& object : objects) {
        const GridPoint place = object->getObjectLocation(), behind{place.x - HIDDEN, place.y - HIDDEN};
        // Near the edge there is no cell that far behind, so these objects are passed over.
        if (behind.x < 0 || behind.y < 0) continue;
        // A copy, so that moving it from cell to cell leaves the game's own box alone.
        const Ref<PLMysteryBoxModel> model = makeRef<PLMysteryBoxModel>(*boxes()->getModel());
        model->setLocation(behind);
        PLUIMysteryBox::addMysteryBoxToGrid(model);
        const Ref<PLUIMysteryBox> box = onMap();
        ASSERT_TRUE(box);
        EXPECT_LT(object->getZOrder(), box->getZOrder()) << place.x << "," << place.y;
        // Both orders are compared, as the box has to be in front in each of them.
        EXPECT_LT(object->getZIndex(), box->getZIndex()) << place.x << "," << place.y;
        // Taken away before the next object, or onMap() could meet the box of the round before.
        box->removeFromParent();
        ++buildings;
    }
    // Guards the loop: if nearly all objects were passed over, the checks above would prove
    // nothing.
    EXPECT_GT(buildings, 10);
}

TEST_F(UnlockedBox, IsRarerTheMoreWereOpenedInARow) {
    Random::pin(1);
    const Ref<WTMap> box = saved();
    // After none opened every next box is unlocked, after one every second, after five every
    // tenth.
    for (const auto& [opened, share] : {std::pair{0, 1.0}, {1, 0.5}, {5, 0.1}}) {
        box->setInt("open_count", opened);
        int unlocked = 0;
        for (int i = 0; i < 2000; ++i) {
            // Each draw changes the running box and its count, so all 2000 draws start again from
            // the same saved box.
            boxes()->getModel()->populateFromSaved(box);
            boxes()->handleInteractionWithMysteryBox(kMysteryBoxOpenedAtHome);
            unlocked += boxes()->getModel()->getBoxType() == kMysteryBoxUnlocked;
        }
        // The spread of a share of one half over 2000 draws is about 0.011, so 0.04 leaves room
        // for chance and still tells the three shares apart.
        EXPECT_NEAR(unlocked / 2000.0, share, 0.04) << opened;
    }
}

TEST_F(UnlockedBox, ComesInTimeAlthoughTheGameWasAway) {
    Clock::pin(Clock::now() + 3600);
    boxes()->renewAfterPause();
    frames(2);
    EXPECT_TRUE(onMap());
}

TEST_F(LockedBox, PaysWhenItIsUnlockedForGems) {
    wait(101);
    ASSERT_TRUE(onMap());
    const int price = boxes()->getUnlockPriceForMysteryBox("2_2_1");
    EXPECT_GT(price, 0);
    onMap()->handleTouch();
    ASSERT_TRUE(unlockPopUp());
    pressIn(unlockPopUp(), "confirmBtn_");
    frames(1);
    EXPECT_FALSE(unlockPopUp());
    EXPECT_EQ(player()->getBucks(), GEMS - price);
    EXPECT_EQ(player()->getCoins(), 140);
}

TEST_F(LockedBox, IsLostWhenTheOfferIsClosed) {
    wait(101);
    onMap()->handleTouch();
    ASSERT_TRUE(unlockPopUp());
    // Closing the offer without paying counts as losing the box: the row of opened ones falls from
    // one to nought, and no coins come.
    state()->getPopUpManager()->removeCurrentPopUp();         // the back key
    EXPECT_EQ(boxes()->getModel()->getOpenCount(), 0);
    EXPECT_EQ(boxes()->getModel()->getPlacement(), kMysteryBoxNotPlaced);
    wait(2);
    EXPECT_FALSE(onMap());
    EXPECT_EQ(player()->getCoins(), 100);
}

TEST_F(LockedBox, StaysWhenGemsAreShort) {
    purse(100, 0);
    wait(101);
    onMap()->handleTouch();
    ASSERT_TRUE(unlockPopUp());
    pressIn(unlockPopUp(), "confirmBtn_");
    frames(1);
    EXPECT_FALSE(unlockPopUp());
    // Whatever opened for want of gems is cleared away, so that the next touch reaches the box.
    state()->getPopUpManager()->removeAllPopUps();
    ASSERT_TRUE(onMap());
    purse(100, GEMS);
    // The failed purchase must not use up the box: the same one offers itself again once there are
    // gems.
    onMap()->handleTouch();
    EXPECT_TRUE(unlockPopUp());
}

// The game ended while the film ran: the next start offers the box once, and the one on the map goes with it.
TEST_F(LockedBox, OpensOnceAfterAFilmThatTheGameDidNotSurvive) {
    wait(101);
    PLSponsorPayOffersManager* offers = state()->getSponsorPayManager();
    offers->SetshouldOpenLocked(true);
    EXPECT_TRUE(offers->shouldOpenLockedItem());
    // Asking takes the mark away, so the second question gets no. Otherwise one film would open a
    // box at each start.
    EXPECT_FALSE(offers->shouldOpenLockedItem());
    const Ref<PLMysteryBoxModel> copy(offers->getMysteryBoxModelCopy());
    ASSERT_TRUE(copy);
    PLMysteryBoxUnlockAnimation::show(copy);
    // Paid as soon as the animation is shown, before it is tapped away: 100 + 40.
    EXPECT_EQ(player()->getCoins(), 140);
    wait(1);
    tap(400, 300);
    wait(2);
    EXPECT_FALSE(onMap());
}

// A hundred boxes were opened before there was dynamite in them.
TEST_F(UnlockedBox, WhatIsNewInTheTableComesAmongTheRest) {
    const char* former = R"({"2_1_1":10,"2_2_1":50,"3_5_2":40,"total_used_count":100})";
    const std::set<std::string> all{"2_1_1", "2_2_1", "3_5_1", "3_5_2"};
    PLUserState* record = state()->getUserStats();
    // Hands over a copy, as the manager draws the next box during the call and its own model then
    // holds the new one. The key returned is that of the new box.
    const auto open = [] {
        boxes()->handleInteractionWithMysteryBox(makeRef<PLMysteryBoxModel>(*boxes()->getModel()), kMysteryBoxOpened);
        return boxes()->getModel()->getRewardKey();
    };
    open();
    for (int luck = 1; luck <= 50; ++luck) {
        Random::pin(luck);
        // The old counts, 10 + 50 + 40 = 100, do not know "3_5_1". Each round begins with them
        // again, under another pinned luck.
        record->getItemsProbablityUsedCountMap()->set(PICKS, Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(former)));
        std::set<std::string> found;
        for (int i = 0; i < 10; ++i) found.insert(open());
        // The sets must be equal: ten boxes have to bring all four kinds, the one unknown to the
        // counts among them, and nothing else.
        EXPECT_EQ(found, all) << luck;
    }
    const std::int64_t counted = record->getItemsProbablityTotalUsedCount(PICKS);
    for (int i = 0; i < 5000; ++i) open();
    EXPECT_EQ(record->getItemsProbablityTotalUsedCount(PICKS), counted + 5000) << "play alone never begins the counts anew";
}

TEST_F(NoBoxYet, RulesAnswerForEachLevelAndReward) {
    const auto rules = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
        R"({"probabilities":{"2_2_1":{"probability":50,"unlock_level":5,"unlock_cost":2,"quantity":{"base_amount":10,"random_min":1,"random_max":2}},
            "3_5_2":{"probability":40,"unlock_level":9,"quantity":3}},"own_farm":{"spawn_time_open":{"min_value":5,"max_value":5},
            "spawn_time_close":{"min_value":6,"max_value":6}},"neighbour_farm":{"spawn_time_open":{"min_value":7,"max_value":7},
            "spawn_time_close":{"min_value":8,"max_value":8}}})"));
    const auto meta = makeRef<PLMysteryBoxMeta>(rules);
    ASSERT_TRUE(meta->isValid());
    double sum = 0;
    // At level 8 only "2_2_1" counts, as "3_5_2" is for level 9. So one entry is left, and the sum
    // is its 50 and not 90.
    EXPECT_EQ(Ref<WTMap>::adopt(meta->getProbabilityMapWithSumR(8, sum))->count(), 1u);
    EXPECT_EQ(sum, 50);
    for (int i = 0; i < 50; ++i) {
        const int coins = meta->getItemCountForKey("2_2_1", 7);
        // Base 10 at level 7 with a factor from 1 to below 2: 10 * 7 * 1 = 70 is the least, and
        // 140 is just not reached.
        EXPECT_TRUE(coins >= 70 && coins <= 139) << coins;
    }
    EXPECT_EQ(meta->getItemCountForKey("3_5_2", 9), 3);
    // A reward without a row gives nought and no error.
    EXPECT_EQ(meta->getItemCountForKey("3_5_9", 9), 0);
    // Least and greatest are the same in each pair, so the drawn wait is exact. The very first box
    // follows the rule for one opened at home.
    for (const auto& [after, wait] : {std::pair{kMysteryBoxFirst, 5}, {kMysteryBoxOpenedAtHome, 5}, {kMysteryBoxLostAtHome, 6},
             {kMysteryBoxOpenedAtNeighbour, 7}, {kMysteryBoxLostAtNeighbour, 8}})
        EXPECT_EQ(meta->getSpawnDuration(after), wait) << after;
    rules->deleteValueForKey("own_farm");
    // The rules are read again without the own farm: one missing section is enough to make them
    // invalid.
    EXPECT_FALSE(makeRef<PLMysteryBoxMeta>(rules)->isValid());
}
