// The peddler: goods and money change hands together or not at all, whatever is refused, closed or cut off; and he comes,
// stays and leaves by the clock.
#include "WalkersWorld.h"

#include "PLPeddlerJsonManager.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerPopUp.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPeddlerUI.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLStorageFullPopUpLayer.h"
#include "PLTutorialStep.h"
#include "PLWaitLimits.h"
#include "PLWalkAnimationUI.h"
#include "engine/Timeline.h"

namespace {

// The fixture writes PRICE and QUANTITY into the saved offer and the tests work out purse and barn
// from the same two, so they change together. STAY is in seconds: 43200 is twelve hours, the time
// after which he is expected to go.
constexpr int PRICE = 60, QUANTITY = 3, STAY = 43200;

// Each test starts from the same saved offer, with 100 coins and 50 gems: enough for one purchase
// at 60, not for two. Tests act through the views and then compare three things: the live player
// and barn, the live offer, and what killed() says would be left after a kill.
class PeddlerTest : public WalkersWorld {
protected:
    // He has stood there for ten minutes, with bread.
    PeddlerTest() : WalkersWorld([](WTMap& data) {
        const auto peddler = makeRef<WTMap>();
        peddler->setString("cid", "1");
        peddler->setString("item_meta_id", BREAD);
        peddler->setInt("coins", PRICE);
        peddler->setInt("quantity", QUANTITY);
        peddler->setLong("arrival_time", START - 600);
        // The free special order counts as used, so a special order costs gems unless a test sets
        // the count back to 0.
        peddler->setInt("free_special_order_consumed", 1);
        data.set("peddler", peddler);
    }) { purse(100, 50); }

    static PLPeddlerManager* manager() { return state()->getPeddlerManager(); }
    static PLPeddlerUI* view() { return manager()->getPeddler(); }
    static PLPeddlerModel* offer() { return manager()->getPeddlerModel(); }
    // The state alone does not tell whether he can be seen, so the view must also hang in a parent
    // and be visible.
    static bool isStanding() { return view()->getParent() && view()->isVisible() && view()->getNpcVisitorState() == kVisitorStanding; }
    // Goes through his touch handler, as a player would, and gives the popup 0.4 seconds to open.
    // The result is null when he does not want to talk, which some tests check for.
    PLPeddlerPopUp* talk() {
        view()->handleTouch();
        seconds(0.4f);
        return open<PLPeddlerPopUp>();
    }
    // Reads the offer from what a kill would leave, not from the live model. The two may differ
    // while a trade is still open, and that difference is what the tests are after.
    static std::string savedItem() {
        return WTMap::getStringValueForKey(killed().data->getValueForKey<WTMap>("peddler"), "item_meta_id", "");
    }
    // Opens the chooser through the talk, but hands it the good directly instead of tapping it in
    // the list. The caller gets it with a good selected and nothing paid.
    PLPeddlerSpecialOrderPopUp* choose(const char* good) {
        tapOn(talk(), "specialButton_");
        seconds(0.4f);
        auto* chooser = open<PLPeddlerSpecialOrderPopUp>();
        if (chooser) chooser->setSelectedItemIcon(PLUtil::getThumnailImagePath(good), good);
        seconds(1.1f);                                // what a kill leaves may be a second old
        return chooser;
    }
};

TEST_F(PeddlerTest, WhatIsBoughtIsPaidOnceAndHeLeaves) {
    auto* popUp = talk();
    ASSERT_TRUE(popUp);
    const int bread = goods()->getCountForKey(BREAD);
    tapOn(popUp, "buyButton_");
    EXPECT_FALSE(open<PLPeddlerPopUp>());
    EXPECT_EQ(player()->getCoins(), 100 - PRICE);
    EXPECT_EQ(goods()->getCountForKey(BREAD), bread + QUANTITY);
    // No wait stands between the tap and this look at the save: a purchase has to be written at
    // once, with coins at 100 - 60 = 40.
    EXPECT_EQ(killed().coins, 100 - PRICE);
    EXPECT_NE(savedItem(), BREAD);                    // the next start does not sell it again
    // For a moment he still stands there after the sale. A touch in that time must not open the
    // offer again, or it could be bought twice.
    view()->handleTouch();
    EXPECT_FALSE(open<PLPeddlerPopUp>());
    seconds(3);
    EXPECT_EQ(view()->getNpcVisitorState(), kVisitorWalking);
    EXPECT_EQ(dynamic_cast<TimelinePlayer*>(view()->getWalkAnimation()->getUserObject())->getRunningName(),
        "WalkFront"); // after his first step too
    EXPECT_GT(offer()->getArrivalTime(), START + 600);
    // Posting has to be enabled again once a trade ends. Other tests check the same after a
    // refusal, where it is easier to forget.
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(PeddlerTest, WithoutRoomNothingIsPaid) {
    // Five hundred pieces of another good fill the barn, so the three loaves find no room while
    // the coins would suffice.
    goods()->addItem("3_1_2", 500);
    const int bread = goods()->getCountForKey(BREAD);
    tapOn(talk(), "buyButton_");
    EXPECT_TRUE(open<PLStorageFullPopUpLayer>());
    EXPECT_TRUE(open<PLPeddlerPopUp>());
    EXPECT_EQ(player()->getCoins(), 100);
    EXPECT_EQ(goods()->getCountForKey(BREAD), bread);
    // The offer itself must outlast the refusal, so that the player can make room and buy it after
    // all.
    EXPECT_EQ(offer()->getItemId(), BREAD);
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(PeddlerTest, GemsPayForCoinsThatAreMissingIfThePlayerAgrees) {
    purse(10, 50);
    // The purse covers 10 of the 60 coins, so the expected gems are those for the missing 50, not
    // for the whole price.
    const int bread = goods()->getCountForKey(BREAD), gems = PLResourceChecker::getGemsForCoins(PRICE - 10);
    // He refuses first and agrees afterwards in the same world. The second round thus also shows
    // that a refusal leaves the offer open to another try.
    for (const bool agrees : {false, true}) {
        if (!open<PLPeddlerPopUp>()) talk();
        tapOn(open<PLPeddlerPopUp>(), "buyButton_");
        seconds(0.4f);
        auto* shortage = open<PLResourceNeedPopUpLayer>();
        ASSERT_TRUE(shortage);
        EXPECT_EQ(player()->getBucks(), 50);
        if (agrees) shortage->purchaseButtonPressed();
        else shortage->closeByCross();
        EXPECT_EQ(player()->getBucks(), agrees ? 50 - gems : 50);
        EXPECT_EQ(player()->getCoins(), 10);
        EXPECT_EQ(goods()->getCountForKey(BREAD), agrees ? bread + QUANTITY : bread);
        EXPECT_FALSE(state()->isPostingDisabled());
    }
}

// A paid special order stays pending until its popup goes away; only then are payment and order
// saved, both together. The two rounds differ in how the popup goes: by a tap beside it, or
// because the farm is left and all popups are abandoned.
TEST_F(PeddlerTest, ASpecialOrderIsPaidAndPlacedTogether) {
    const int cost = PLPeddlerManager::getConstant("special_order_cost", -1);
    for (const bool farmLeaves : {false, true}) {
        purse(100, 50);
        // The first round ended with an order that is due. The second needs a usual offer again,
        // so the mark and the good are reset before loadPeddler() puts him on the farm.
        if (farmLeaves) {                             // he is back already, with something else
            offer()->setIsSpecialOrder(false);
            offer()->setItemId(BREAD);
            manager()->loadPeddler();
        }
        PLPeddlerSpecialOrderPopUp* chooser = choose("3_1_3");
        ASSERT_TRUE(chooser);
        const std::string before = savedItem();
        tapOn(chooser, "purchaseMenuItem_");
        // A second press while the first purchase is pending must not charge again: the next line
        // expects 50 - cost, not 50 - 2 * cost.
        chooser->purchaseButtonPressed();             // once is enough
        EXPECT_EQ(player()->getBucks(), 50 - cost);
        // The live purse is already charged here, but the save still holds 50 gems and the former
        // good. A kill at this point loses the payment and the order alike, never just one of
        // them.
        EXPECT_EQ(killed().gems, 50);                 // neither paid nor ordered
        EXPECT_EQ(savedItem(), before);
        if (farmLeaves) popUps()->abandonPopUps();
        else tap(900, 60);
        EXPECT_FALSE(open<PLPeddlerSpecialOrderPopUp>());
        EXPECT_EQ(killed().gems, 50 - cost);
        EXPECT_EQ(savedItem(), "3_1_3");
        EXPECT_TRUE(offer()->getIsSpecialOrder());
        EXPECT_FALSE(state()->isPostingDisabled());
        // With the arrival one second in the past, the next loadPeddler() finds him due: in the
        // second round with bread, after the loop with what was ordered.
        offer()->setArrivalTime(Clock::now() - 1);
    }
    // He shows what he brought; bought or not, he stays, with a usual offer.
    manager()->loadPeddler();
    ASSERT_TRUE(isStanding());
    auto* popUp = talk();
    tapOn(popUp, "noNeedButton_");
    EXPECT_TRUE(open<PLPeddlerPopUp>());              // he asks once more
    tapOn(popUp, "noNeedButton_");
    EXPECT_FALSE(open<PLPeddlerPopUp>());
    EXPECT_TRUE(isStanding());
    EXPECT_FALSE(offer()->getIsSpecialOrder());
}

// The same rule as for gems: the free order is used up in the save only when the order is saved
// too. The pressed button leaves the saved count at 0, and closing the popup makes it 1.
TEST_F(PeddlerTest, AFreeOrderCountsOnlyWithTheOrder) {
    offer()->setSpecialOrderConsumedCount(0);
    manager()->updatePeddlerWithItemId(false, "", false);
    PLPeddlerSpecialOrderPopUp* chooser = choose("3_1_3");
    chooser->purchaseButtonPressed();
    const auto used = [] {
        // The fallback of -1 keeps a missing entry apart from a count of 0, which is a valid
        // answer here.
        return WTMap::getIntValueForKey(killed().data->getValueForKey<WTMap>("peddler"), "free_special_order_consumed", -1);
    };
    EXPECT_EQ(used(), 0);
    popUps()->closePopUp(chooser);
    EXPECT_EQ(used(), 1);
    EXPECT_EQ(player()->getBucks(), 50);
    EXPECT_EQ(manager()->getFreeSpecialOrderAvailable(), 0);
}

TEST_F(PeddlerTest, HeLeavesWhenHisTimeIsOverButNotInTheMidstOfATalk) {
    auto* popUp = talk();
    // Clock::advance() moves the clock without playing the time through, unlike seconds(). He
    // arrived 600 seconds before START, so his time has been over for about ten minutes when the
    // game looks again.
    Clock::advance(STAY);                             // the game was away
    manager()->renewAfterPause();
    EXPECT_TRUE(isStanding());
    EXPECT_EQ(offer()->getItemId(), BREAD);
    seconds(1.1f);
    EXPECT_FALSE(memberOf(popUp, "timerLbl_")->isVisible()) << "there is no time left to show";
    // Ending the talk is what lets him go. If renewAfterPause() alone decided, he would stay here,
    // since it has already run and spared him.
    tapOn(popUp, "waitButton_");
    EXPECT_EQ(view()->getNpcVisitorState(), kVisitorWalking);
    EXPECT_GT(offer()->getArrivalTime(), Clock::now());
    seconds(90);                                      // beyond the farm
    EXPECT_FALSE(view()->isVisible());
    // Five seconds past his next arrival. The time is skipped, so renewAfterPause() has to compare
    // the arrival with the clock.
    Clock::advance(static_cast<double>(offer()->getArrivalTime() - Clock::now()) + 5);
    manager()->renewAfterPause();
    EXPECT_TRUE(isStanding());                        // though his timers stood still
}

// Who buys and closes the game leaves him on his way for hours.
TEST_F(PeddlerTest, HisNextVisitBeginsThoughAPauseHidHimLeaving) {
    // One round returns 60 seconds after his next arrival, within his stay: he stands there with
    // that offer. The other returns STAY + 60 seconds after it, when the whole visit has passed:
    // he is away, and a new arrival lies ahead.
    for (const bool over : {false, true}) {
        tapOn(talk(), "buyButton_");
        seconds(over ? 0 : 3);                        // he is still glad, or walks
        ASSERT_FALSE(view()->isAway());
        const std::int64_t next = offer()->getArrivalTime();
        manager()->renewAfterPause();
        EXPECT_TRUE(view()->isVisible()) << "a second changes nothing";
        EXPECT_EQ(offer()->getArrivalTime(), next);
        Clock::advance(static_cast<double>(next - Clock::now()) + (over ? STAY : 0) + 60);
        manager()->renewAfterPause();
        EXPECT_EQ(isStanding(), !over);
        EXPECT_EQ(view()->isAway(), over) << "an offer that nobody saw is replaced";
        EXPECT_EQ(offer()->getArrivalTime() > Clock::now(), over);
        // Prepares the second round: the price of the new offer is not known, so the purse is made
        // ample, and the three loaves leave the barn to make room.
        purse(10'000, 50);
        goods()->consumeItemForKey(BREAD, QUANTITY, {});
    }
}

TEST_F(PeddlerTest, WhoSkipsHisIntroductionDoesNotKeepHimForGood) {
    // Clears the done mark of his introduction. The second flag word holds the steps from 32 on,
    // so step 32 is its bit 0 and the step's number less 32 gives the bit.
    player()->updateTutorialFlag2(player()->getTutorialFlag2() & ~(1U << (kStepPeddler - 32)));
    ASSERT_TRUE(memberOf(talk(), "TutorialNode_")->isVisible());
    popUps()->removeCurrentPopUp();                   // the back key
    Clock::advance(STAY);
    manager()->renewAfterPause();
    // Removing the popup has to end the talk as well. Were he still taken to be talking, he would
    // be spared as in the test with the open popup and stay on.
    EXPECT_EQ(view()->getNpcVisitorState(), kVisitorWalking);
}

TEST_F(PeddlerTest, HeStandsWhereHeStoodBeforeTheStart) {
    const Point placed = view()->getPosition();
    // The place the start gave him is the goal. He is shifted away from it and has to walk back to
    // that very point, not just near it, hence the narrow tolerance.
    view()->setPosition(placed - Point{200, 300});
    view()->characterComing(0);
    EXPECT_EQ(view()->getNpcVisitorState(), kVisitorWalking);
    seconds(60);
    ASSERT_TRUE(isStanding());
    EXPECT_NEAR(view()->getPositionX(), placed.x, 0.01f);
    EXPECT_NEAR(view()->getPositionY(), placed.y, 0.01f);
}

TEST_F(PeddlerTest, AClockThatWasAheadDoesNotKeepAnOrderForAYear) {
    offer()->setIsSpecialOrder(true);
    // The order seems to arrive 31,536,000 seconds from now. PLWaitLimits::apply() has to cut that
    // wait before loadPeddler() reads it, or he would still be away.
    offer()->setArrivalTime(Clock::now() + 365 * 86'400);
    PLWaitLimits::apply();
    manager()->loadPeddler();
    EXPECT_TRUE(isStanding());
    EXPECT_EQ(offer()->getItemId(), BREAD);
}

TEST_F(PeddlerTest, OffersFollowTheTableOfLevels) {
    const auto levels = makeRef<PLPeddlerJsonManager>();
    struct Case { const char* table; int level, coins; };
    // A key is a range with both ends included, or a single level. The increment counts from the
    // first level of its band: level 8 gives 100 + 50 = 150, level 9 gives 200. Level 13 is in no
    // band and gives 0.
    const char* bands = R"({"1_7":{"base_coins":100},"8_9":{"base_coins":100,"increment_coins":50},"12":{"base_coins":300}})";
    for (const Case& one : {Case{bands, 7, 100}, {bands, 8, 150}, {bands, 9, 200}, {bands, 12, 300}, {bands, 13, 0}}) {
        player()->setLevel(one.level);
        levels->populateLevelInfoMap(one.table);
        EXPECT_EQ(levels->getMaxCoinsForLevel(one.level), one.coins) << one.level;
        // At 25 coins a piece, the quantity is the coins divided by 25, held between 1 and 10: 100
        // gives 4, 150 gives 6, 300 would give 12 and is cut to 10, and 0 still gives 1.
        EXPECT_EQ(manager()->getQuantityForItem(levels, 25, one.level), std::max(1, std::min(10, one.coins / 25)));
    }
    // The cases above end at level 13, so the level is set anew; the exclusion of wheat below is
    // expected for level 8.
    player()->setLevel(8);
    std::string last = offer()->getItemId(), before;
    for (int i = 0; i < 30; ++i) {
        manager()->updatePeddlerWithItemId(false, "", false);
        EXPECT_TRUE(offer()->isOfferValid());
        EXPECT_NE(offer()->getItemId(), last);
        EXPECT_NE(offer()->getItemId(), before);
        EXPECT_NE(offer()->getItemId(), WHEAT);       // excluded at this level
        // Shifts the memory by one: the new offer becomes the last, and the former last one
        // becomes the one before. Each draw is thus compared with the two preceding it.
        before = std::exchange(last, offer()->getItemId());
    }
}

}
