// Visitors who buy: goods and money change hands together or not at all, each trade once; what they ask for fits the
// player's level and stock.
#include "WalkersWorld.h"

#include "PLNpcVisitorManager.h"
#include "PLNpcVisitorUI.h"
#include "PLOrderTruck.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLVGStorageOperationProduct.h"
#include "PLVisitorLayer.h"
#include "PLWaitLimits.h"
#include "engine/Random.h"

#include <iterator>
#include <map>

namespace {

// His saved order is 3 loaves for 60 coins. With the starting purse of 100, a completed sale must
// show 160 coins, and a stock of 5 must fall to 2. GEMS is the starting amount of bucks, which
// falls only when missing goods are bought.
constexpr int COINS = 60, QUANTITY = 3, GEMS = 50;

class VisitorTest : public WalkersWorld {
protected:
    // Mrs Miller wants bread; two others are still to come.
    VisitorTest() : WalkersWorld([](WTMap& data) {
        // Only this one visitor is put into the save, in slot 0. The first test still counts
        // three, so loading has to fill the other places itself.
        const auto visitor = makeRef<WTMap>();
        visitor->setString("cid", "1");
        visitor->setString("meta_id", "2_8_1");
        visitor->setInt("pos_x", 18);
        visitor->setInt("pos_y", 16);
        visitor->setString("item_meta_id", BREAD);
        visitor->setInt("coins", COINS);
        visitor->setInt("quantity", QUANTITY);
        visitor->setInt("status", kVisitorOrderFillable);
        // Ten minutes before START, so he is already due when the map is built and the constructor
        // can find his view there.
        visitor->setLong("arrival_time", START - 600);
        const auto visitors = makeRef<WTArray>();
        visitors->addValue(visitor);
        data.set("npc_visitors", visitors);
    }) {
        purse(100, GEMS);
        view = onMap();
    }

    static PLNpcVisitorManager* manager() { return state()->getNPCVisitorManager(); }
    static PLNpcVisitorModel* visitor(std::size_t i) { return manager()->getNPCVisitors()->getValueAtIndex<PLNpcVisitorModel>(i); }
    static PLNpcVisitorUI* onMap() {
        // Takes the first visitor view among the map's children and gives null when nobody has
        // arrived. With several visitors on the map the result depends on child order, so the
        // fixture calls it once at the start and keeps the view.
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* found = dynamic_cast<PLNpcVisitorUI*>(child.get())) return found;
        return nullptr;
    }
    static int bread() { return goods()->getCountForKey(BREAD); }
    static void stock(int count) {
        // Empties the bread first, so the count afterwards is exact whatever the farm started
        // with. Other goods stay as they are.
        goods()->consumeItemForKey(BREAD, bread(), {});
        goods()->addItem(BREAD, count);
    }
    // Plays one whole conversation: touch him, wait for the dialogue, press the named button and
    // check that the dialogue has gone. The ASSERT leaves only this helper, so the calling test
    // runs on after a failure here.
    void answer(const char* button) {
        view->handleTouch();
        seconds(0.4f);
        auto* popUp = open<PLVisitorLayer>();
        ASSERT_TRUE(popUp);
        tapOn(popUp, button);
        seconds(0.1f);
        EXPECT_FALSE(open<PLVisitorLayer>());
    }
    // A counted reference, because tests still ask the view about its parent after he has walked
    // off and the map has let go of it.
    Ref<PLNpcVisitorUI> view;
};

TEST_F(VisitorTest, WhatIsSoldIsPaidOnceAndAnotherComes) {
    ASSERT_TRUE(view);
    EXPECT_EQ(manager()->getCurrentNPCCount(), 3);
    stock(5);
    const int xp = player()->getExperience();
    answer("yesButtonlbl_");
    EXPECT_EQ(bread(), 5 - QUANTITY);
    EXPECT_EQ(player()->getCoins(), 100 + COINS);
    EXPECT_GT(player()->getExperience(), xp);
    // The trade is done, but his view still exists while he walks away. A touch and both ways of
    // completing the sale are tried again, and the coins must stay at 160 rather than reach 220.
    view->handleTouch();                              // he is on his way
    view->tradeAccept();
    view->resourceNeededCallback(true, 0);
    EXPECT_FALSE(open<PLVisitorLayer>());
    EXPECT_EQ(player()->getCoins(), 100 + COINS);

    // Taken before his walk is over: a game killed at this moment must already hold the payment
    // and the emptied order, or he could be served twice after a restart.
    const Left left = killed();
    EXPECT_EQ(left.coins, 100 + COINS);
    const auto* saved = left.data->getValueForKey<WTArray>("npc_visitors");
    ASSERT_EQ(saved->count(), 3U);
    EXPECT_EQ(WTMap::getStringValueForKey(saved->getValueAtIndex<WTMap>(0), "item_meta_id", "?"), "");
    // Slot 0 is used again for the next visitor, so a changed key shows that the old one is
    // finished. The next arrival lies more than a minute after START.
    EXPECT_NE(visitor(0)->getStoreKey(), "2_8_1");
    EXPECT_GT(visitor(0)->getArrivalTime(), START + 60);
    seconds(view->goingTotalTime() + 5);
    EXPECT_FALSE(view->getParent());
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(VisitorTest, NothingIsLostWhenHeIsRefusedOrGoodsAreMissing) {
    stock(5);
    answer("waitButtonlbl_");
    EXPECT_EQ(visitor(0)->getItemId(), BREAD);        // he stays
    // One loaf against the three he wants, so agreeing leads to the pop-up for missing goods.
    // Closing it by the cross must leave goods, coins, bucks and his order untouched, so that he
    // can be asked again below.
    stock(1);
    answer("yesButtonlbl_");
    open<PLResourceNeedPopUpLayer>()->closeByCross();
    EXPECT_EQ(visitor(0)->getItemId(), BREAD);
    EXPECT_EQ(bread(), 1);
    EXPECT_EQ(player()->getCoins(), 100);
    EXPECT_EQ(player()->getBucks(), GEMS);
    answer("yesButtonlbl_");
    // Two loaves are missing. The bought ones go to him together with the one in stock, so bread
    // ends at 0, while coins are paid in full and bucks drop below 50.
    open<PLResourceNeedPopUpLayer>()->purchaseButtonPressed();
    EXPECT_EQ(bread(), 0);
    EXPECT_EQ(player()->getCoins(), 100 + COINS);
    EXPECT_LT(player()->getBucks(), GEMS);
    EXPECT_NE(visitor(0)->getStoreKey(), "2_8_1");
    EXPECT_FALSE(state()->isPostingDisabled());
}

// He pays for what he gets, and asks again when it went meanwhile.
TEST_F(VisitorTest, WithoutHisGoodsHePaysNothingAndStays) {
    stock(1);
    // Sends him off as sold without going through the dialogue, as happens when the stock shrinks
    // after the player agreed. One loaf does not cover three, so the sale must be refused as a
    // whole and the dialogue opened again.
    view->goVisitorGo(kVisitorSold);
    EXPECT_EQ(bread(), 1);
    EXPECT_EQ(player()->getCoins(), 100);
    EXPECT_EQ(visitor(0)->getItemId(), BREAD);
    EXPECT_TRUE(open<PLVisitorLayer>());
}

TEST_F(VisitorTest, WhoWaitsAtTheTruckIsHiddenNeitherByItNorByThoseBehind) {
    const PLOrderTruck* truck = PLOrderTruck::sharedInstance();
    ASSERT_TRUE(truck && truck->getIsTruckAvailable());
    std::map<int, int> orders;                        // by how near the row of cells is
    for (const GridPoint place :
        {GridPoint{18, 16}, GridPoint{18, 15}, GridPoint{18, 14}, GridPoint{17, 16}, GridPoint{17, 15}, GridPoint{17, 14}}) {
        visitor(0)->setLocation(place);
        view->moveToDestination();
        seconds(5);
        EXPECT_GT(view->getZOrder(), truck->getParent()->getZOrder()) << place.x << "," << place.y;
        const GridPoint cell = view->getCell();       // he strolls on when another place is free
        // Cells with the same x + y lie in one row: 18,15 and 17,16 both give 33. try_emplace
        // keeps the first z order seen for a row and returns it, so later cells of that row are
        // compared with it.
        const int nearness = cell.x + cell.y, order = orders.try_emplace(nearness, view->getZOrder()).first->second;
        EXPECT_EQ(view->getZOrder(), order) << place.x << "," << place.y;
    }
    // The six places give the sums 34, 33, 32, 33, 32 and 31, hence four rows. The map sorts them
    // from far to near, and the loop below wants the z order to rise strictly from row to row.
    EXPECT_EQ(orders.size(), 4u);
    for (auto behind = orders.begin(), before = std::next(behind); before != orders.end(); ++behind, ++before)
        EXPECT_LT(behind->second, before->second) << before->first;
}

// Unlike the wait button, which keeps him standing with his order, a refusal gives his slot to
// somebody new, so the count stays at three.
TEST_F(VisitorTest, ARefusalCostsNothing) {
    stock(5);
    answer("noButtonlbl_");
    EXPECT_EQ(bread(), 5);
    EXPECT_EQ(player()->getCoins(), 100);
    EXPECT_NE(visitor(0)->getStoreKey(), "2_8_1");
    EXPECT_EQ(manager()->getCurrentNPCCount(), 3);
}

TEST_F(VisitorTest, SomeAskForMoreThanThereIs) {
    Random::pin(1);
    for (const auto& [kind, buys] : {std::pair{"2_8_1", 0.8}, {"2_8_4", 0.5}}) {
        int fillable = 0;
        // Each comparison adds 0 or 1. With 2000 draws the share's standard deviation is about
        // 0.01, so the tolerance of 0.04 separates 0.8 from 0.5 clearly and leaves room for
        // chance.
        for (int i = 0; i < 2000; ++i) fillable += manager()->getOrderResult(kind) == kVisitorOrderFillable;
        EXPECT_NEAR(fillable / 2000.0, buys, 0.04) << kind;
    }
}

TEST_F(VisitorTest, WishesFitTheStock) {
    // Bread is already wanted by the visitor in slot 0, so a fillable wish needs other goods in
    // stock to choose from.
    for (const char* good : {WHEAT, CORN, "3_1_2"}) goods()->addItem(good, 12);
    goods()->addItem("3_4_2", 1);                     // an egg is not worth his way
    for (int i = 0; i < 40; ++i) {
        for (const pl_kNPCVisitorsOrderType order : {kVisitorOrderFillable, kVisitorOrderTooMuch}) {
            // Runs through stocks of 1 to 12, each at least three times in 40 rounds, so small
            // stocks are tried as well as ample ones.
            stock(1 + i % 12);
            // Cleared so that the check for a chosen item cannot pass on the wish left from the
            // previous round.
            visitor(1)->setItemId("");
            visitor(1)->setOrderStatus(order);
            manager()->updateVisitorWithRequestedItem(visitor(1));
            const std::string& item = visitor(1)->getItemId();
            ASSERT_FALSE(item.empty());
            EXPECT_TRUE(order == kVisitorOrderTooMuch || item != BREAD);       // somebody asks for it already
            EXPECT_GE(visitor(1)->getQuantity(), 1);
            EXPECT_GE(visitor(1)->getcoinRewarded(), 1);
            // Reads the status back from the visitor instead of using the requested one, so the
            // quantity is judged by the status the order ended with.
            EXPECT_TRUE(visitor(1)->getOrderStatus() == kVisitorOrderTooMuch || visitor(1)->getQuantity() <= goods()->getCountForKey(item))
                << item;
        }
    }
}

TEST_F(VisitorTest, JuliaPaysTwelveTenthsOfThePrice) {
    const Ref<WTMap> julia = Ref<WTMap>::adopt(visitor(1)->getMapR());
    julia->setString("meta_id", "2_8_3");
    julia->setInt("status", kVisitorOrderFillable);
    player()->setLevel(12);
    goods()->addItem("3_2_6", 30);                    // five tomatoes at 18 coins each are 108 to her
    for (int i = 0; i < 300; ++i) {
        // Choosing a wish changes the visitor, so each round starts again from the same map.
        visitor(1)->populate(julia);
        manager()->updateVisitorWithRequestedItem(visitor(1));
        const auto* good = VGObject::get<PLVGStorageOperationProduct>(visitor(1)->getItemId());
        ASSERT_TRUE(good);
        // The multiplication comes before the division so that rounding happens once, on the
        // total: 18 * 5 * 12 / 10 is 108, while rounding each tomato first would give 21 * 5 =
        // 105.
        EXPECT_EQ(visitor(1)->getcoinRewarded(), good->getMaxSellPrice() * visitor(1)->getQuantity() * 12 / 10) << good->getName();
    }
}

// What lies between his least and his most is not enough for somebody who may ask for more.
TEST_F(VisitorTest, WhoMayAskForMoreThanTheStockDoes) {
    manager()->updateVisitorWithRequestedItem(visitor(1));
    // Priced so that the level's highest budget pays for ten and a half pieces. Ten whole ones are
    // more than the stock of 8, so there is room to ask for too much.
    const double unit = WTMap::getIntValueForKey(manager()->getCoinsMapForOneNPCForLevel(player()->getLevel()), "max_coins", 0) / 10.5;
    stock(8);
    for (int i = 0; i < 20; ++i) {
        EXPECT_GT(manager()->getCountForDemandedItem(BREAD, unit, kVisitorOrderTooMuch), 8);
        EXPECT_LE(manager()->getCountForDemandedItem(BREAD, unit, kVisitorOrderFillable), 8);
    }
}

TEST_F(VisitorTest, TheyComeInTimeThoughTheGameWasAway) {
    std::int64_t last = 0;
    for (std::size_t i = 0; i < 3; ++i) last = std::max(last, visitor(i)->getArrivalTime());
    // Moves the clock one second past the latest of the three arrivals, so everybody is due at
    // once.
    Clock::advance(static_cast<double>(last - Clock::now()) + 1);
    manager()->renewAfterPause();
    int here = 0;
    for (const Ref<Node>& child : map()->getChildren())
        if (auto* found = dynamic_cast<PLNpcVisitorUI*>(child.get())) {
            ++here;
            // No game time runs between the renewal and this check, so they must be put in place
            // directly rather than still be walking in.
            EXPECT_EQ(found->getNpcVisitorState(), kVisitorStanding);
            EXPECT_FALSE(found->getVisitor()->getItemId().empty());
        }
    EXPECT_EQ(here, 3);
}

TEST_F(VisitorTest, AClockThatWasAheadKeepsNobodyAwayForAYear) {
    visitor(1)->setArrivalTime(Clock::now() + 365 * 86'400);
    // Remembered before the limits are applied: the visitor in slot 2 has a plausible time, and
    // the correction must not touch it.
    const std::int64_t expected = visitor(2)->getArrivalTime();
    PLWaitLimits::apply();
    manager()->loadNPCs();
    EXPECT_LE(visitor(1)->getArrivalTime(), Clock::now());
    EXPECT_EQ(visitor(2)->getArrivalTime(), expected);
}

}
