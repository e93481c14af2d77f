// The train's rules: what it asks for, that goods and pay change hands together and once, when it leaves and comes again,
// and that help which the server refuses is made good.
#include "WalkersWorld.h"

#include "catalogue/Server.h"
#include "store/EventKit.h"

#include "PLHelpRequestQueue.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLOwedHelp.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLTrainOrderJsonManager.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLUserState.h"
#include "PLVGStorageOperationProduct.h"
#include "VXNSocialWrapper.h"
#include "engine/Label.h"

#include <map>
#include <set>

namespace {

// The sums below rest on these numbers: a stay of 172800 seconds is 48 hours, the pause between
// two trains one hour. SESSION numbers the saved train, and an order must carry the same number to
// count as its own.
constexpr int COUNT = 3, COINS = 30, XPS = 6, TRAIN_XPS = 50, STAY = 172800, INTERVAL = 3600, SESSION = 4;
constexpr const char* GOODS[] = {"3_1_1", "3_2_1", "3_2_2"};

// Builds one order as a saved game holds it. Three ids in a row share a good: 0 to 2 ask for
// GOODS[0], 3 to 5 for GOODS[1], 6 to 8 for GOODS[2], so an id above 8 would read past the array.
Ref<WTMap> order(int id, int state, int session = SESSION) {
    Ref<WTMap> entry = makeRef<WTMap>();
    entry->setString("cid", std::to_string(id));
    entry->setString("meta_id", GOODS[id / 3]);
    // The first entry is spelled out as a pair because a bare brace list gives the compiler no
    // element type; the others take theirs from it.
    for (const auto& [key, value] : {std::pair{"state", state}, {"session_num", session}, {"count", COUNT}, {"reward_coins", COINS},
             {"reward_xps", XPS}, {"reward_train_points", 1}})
        entry->setInt(key, value);
    return entry;
}

// A player of level 14 whose train has its first `filled` orders done.
void addTrain(WTMap& data, std::int64_t arrival, int filled, int points) {
    // The user record is changed in place and so must be in the data already, while the train and
    // its orders are put in whole.
    auto* user = data.getValueForKey<WTMap>("user");
    user->setInt("level", 14);
    user->setInt("experience", 100);
    const Ref<WTMap> train = makeRef<WTMap>();
    train->setLong("arrived_at", arrival);
    // Zero reward_train_points stand for a train whose points are not set yet, which NeverSeen and
    // ComingIn rely on.
    for (const auto& [key, value] : {std::pair{"session_num", SESSION}, {"help_used_count", 0}, {"reward_xps", TRAIN_XPS},
             {"reward_vouchers", 2}, {"reward_train_points", points}})
        train->setInt(key, value);
    const Ref<WTArray> orders = makeRef<WTArray>();
    // Ids below `filled` are done and the rest open: with 5, the orders 0 to 4 are filled and 4
    // remain.
    for (int i = 0; i < 9; ++i) orders->addValue(order(i, i < filled ? kTrainOrderFilledByOwner : kTrainOrderOpen));
    data.set("train", train);
    data.set("train_orders", orders);
}

class TrainTest : public WalkersWorld {
protected:
    // `ago` is how many seconds before START the train came in. A negative value puts the arrival
    // ahead: -16 means that it comes 16 seconds after START.
    explicit TrainTest(std::int64_t ago = 100, int filled = 0, int points = 10)
        : WalkersWorld([=](WTMap& data) { addTrain(data, START - ago, filled, points); }) {}

    static PLTrainOrdersManager* train() { return state()->getTrainOrdersManager(); }
    static std::int64_t now() { return VGGameLoader::sharedInstance()->getServerTime(); }
    // Leaves exactly `count` of the good in store whatever was there before: all of it is consumed
    // first, then the new amount added. The lower bound of 0 keeps a negative count from being
    // passed on as an amount to consume.
    static void stock(const char* good, int count) {
        goods()->consumeItemForKey(good, std::max(0, goods()->getCountForKey(good)), {});
        goods()->addItem(good, count);
    }
    // All that a trade with the train may change, as the next start would find it.
    struct Purse {
        // Here `goods` is the barn's count of GOODS[0] alone, and `filled` counts the orders that
        // the owner filled, not those that a friend did.
        int coins, gems, goods, filled, session, tickets;
        std::int64_t points;
        bool operator==(const Purse&) const = default;
    };
    // Takes coins, gems, bread, orders and session from what killed() hands back, but tickets and
    // train points from the running game. Tests compare two of these whole, so a change in a field
    // that they did not expect fails as well.
    static Purse saved() {
        const Left left = killed();
        int filled = 0, bread = 0, tickets = 0;
        if (const auto* orders = left.data->getValueForKey<WTArray>("train_orders"))
            for (const auto& entry : *orders)
                filled += WTMap::getIntValueForKey(static_cast<const WTMap*>(entry.get()), "state", 0) == kTrainOrderFilledByOwner;
        for (const auto& entry : *left.data->getValueForKey<WTArray>("barn_items"))
            if (const auto* item = static_cast<const WTMap*>(entry.get()); WTMap::getStringValueForKey(item, "meta_id", "") == GOODS[0])
                bread = WTMap::getIntValueForKey(item, "count", 0);
        for (const char* ticket : {"2_11_1", "2_11_2", "2_11_3", "2_11_4"}) tickets += player()->getTicketsCountForMetaId(ticket);
        return {left.coins, left.gems, bread, filled, WTMap::getIntValueForKey(left.data->getValueForKey<WTMap>("train"), "session_num", 0),
            tickets, state()->getUserStats()->getTrainPoints()};
    }
};

// What it asks for

TEST_F(TrainTest, ANewTrainAsksForThreeGoodsThatThePlayerKnowsAndPaysWhatTheyAreWorth) {
    const Ref<PLTrainOrderJsonManager> levels = makeRef<PLTrainOrderJsonManager>();
    std::set<std::string> asked;
    for (int hour = 0; hour < 20; ++hour) {
        Clock::advance(3600);
        const int session = train()->getTrainObject()->getTrainSessionNum();
        // Set to 3 beforehand so that the 0 expected further down shows a reset and not merely a
        // value that was 0 all along.
        train()->getTrainObject()->setHelpUsedOrderCount(3);
        train()->generateNewTrainOrders(0, true, true, false);
        ASSERT_EQ(train()->getTrainObject()->getTrainSessionNum(), session + 1);
        EXPECT_EQ(train()->getTrainObject()->getHelpUsedOrderCount(), 0);
        EXPECT_EQ(train()->getTrainObject()->getTrainArrivedAt(), now() + INTERVAL);
        ASSERT_EQ(train()->getOrdersMap()->count(), 3u);
        std::set<std::string> groups;
        int xps = 0;
        for (int id = 0; id < 9; ++id) {
            const PLTrainOrderModel* made = train()->getTrainOrderForId(std::to_string(id));
            ASSERT_TRUE(made) << id;
            const auto* good = dynamic_cast<const PLVGStorageOperationProduct*>(VGObject::getObjectForKey(made->getMetaId()));
            groups.insert(good->getTrainOrderGroup());
            // The player is at level 14, so what he is asked for must have been open to him for at
            // least one level.
            EXPECT_LE(good->getVisibleFromLevel(), 13);
            EXPECT_NE(made->getMetaId(), "3_2_1");    // its level is not asked for wheat
            EXPECT_GE(made->getItemCount(), 1);
            EXPECT_LE(made->getItemCount(), 3);
            // An order pays by the piece: 3 pieces of a good worth 8 coins each must bring 24.
            EXPECT_EQ(made->getRewardCoins(), made->getItemCount() * good->getOrderRewardCoins());
            EXPECT_GE(made->getRewardTrainPoints(), 1);
            EXPECT_EQ(made->getTrainSessionNum(), session + 1);
            xps += made->getRewardXps();
        }
        // Checked before the merge below, which moves entries out of `groups` and may leave it
        // empty.
        EXPECT_EQ(groups.size(), 1u);
        asked.merge(groups);
        // The train's own experience lies between half and four fifths of what its nine orders pay
        // together, both bounds cut to whole numbers. With 27 from the orders that is 13 to 21.
        EXPECT_GE(train()->getTrainObject()->getTrainOrderRewardXps(), static_cast<int>(static_cast<float>(xps) * 0.5f));
        EXPECT_LE(train()->getTrainObject()->getTrainOrderRewardXps(), static_cast<int>(static_cast<float>(xps) * 0.8f));
        EXPECT_EQ(train()->getTrainObject()->getTrainCarTypeForCarId("3"), kTrainCarAnimals);      // all beyond the freight read so
    }
    // One train keeps to one group for all nine orders, so it takes several trains to see all
    // three; twenty are made.
    EXPECT_EQ(asked.size(), 3u) << "each hour other goods";
    const Ref<WTMap> nothing = makeRef<WTMap>();
    levels->setCoinsInfoMap(nothing);                 // a level beyond the table
    // With an empty table the coins still have to come from 7 to 12. Fifty tries are made because
    // a single one within the range would say little about its ends.
    for (int i = 0; i < 50; ++i) {
        const int coins = levels->drawCoins(14);
        EXPECT_TRUE(coins >= 7 && coins <= 12) << coins;
    }
}

// Filling

TEST_F(TrainTest, AnOrderTakesItsGoodsAndPaysOnce) {
    // Four pieces are enough for one order of three. The one left over is too few for order 1,
    // which is tried further down.
    stock(BREAD, COUNT + 1);
    purse(100, 5);
    const Purse before = saved();
    // The goods go and the coins come in the same call: 4 pieces and 100 coins become 1 piece and
    // 130 coins. Comparing the whole purse also shows that gems, tickets and points stay as they
    // were.
    ASSERT_TRUE(train()->checkAndFillOrderForOrderId("0", nullptr));
    Purse after = before;
    after.coins += COINS;
    after.goods -= COUNT;
    after.filled = 1;
    EXPECT_EQ(saved(), after);
    EXPECT_FALSE(train()->checkAndFillOrderForOrderId("0", nullptr));
    train()->resourceNeededCallbackForOrderId("0", true, 2);          // a late answer of the shortage popup
    train()->resourceNeededCallbackForOrderId("1", false, 0);         // given up
    train()->resourceNeededCallbackForOrderId("1", true, 0);          // too little bread is left
    // No order has this id, so the answer must change nothing.
    train()->resourceNeededCallbackForOrderId("77", true, 0);
    EXPECT_EQ(saved(), after);
    train()->getTrainObject()->setTrainArrivedAt(now() + 60);
    // With 50 pieces in store a lack of goods cannot be what stops the order, which leaves the
    // arrival a minute ahead as the reason.
    stock(BREAD, 50);
    // Taken anew because the restocking has changed the bread that `after` held.
    after = saved();
    train()->resourceNeededCallbackForOrderId("1", true, 0);          // that train is not here yet
    EXPECT_EQ(saved(), after);
}

// Leaving

struct FullTrain : TrainTest { FullTrain() : TrainTest(100, 9) {} };
TEST_F(FullTrain, ItPaysOnceAndTheNextComesAfterItsInterval) {
    const EventKit kit(application);
    Purse expected = saved();
    ASSERT_TRUE(train()->shipTrainOrders(false));
    // On top of the train's own 10 points comes one for each full 21600 seconds, or six hours, of
    // its stay that is left: 172700 / 21600 gives 7 in whole numbers, so 17 in all. The event
    // below names the same 17.
    expected.points += 10 + (STAY - 100) / 21600;
    expected.tickets += 2;
    // The next train's orders have already replaced the filled ones, so none counts as filled.
    expected.filled = 0;
    expected.session = SESSION + 1;
    EXPECT_EQ(saved(), expected);
    EXPECT_EQ(train()->getTrainObject()->getTrainArrivedAt(), now() + INTERVAL);
    // The train in the books is now the next one, which is still an hour away, so even the forced
    // call has nothing to send off.
    EXPECT_FALSE(train()->shipTrainOrders(false));
    EXPECT_FALSE(train()->shipTrainOrders(true));
    EXPECT_EQ(saved(), expected);
    seconds(0.2f);
    // Exactly one event for three calls: the two refused ones must not report a finished train
    // again.
    EXPECT_EQ(std::ranges::count(kit.heard, R"(TRAINORDERCOMPLETE {"points_balance":17,"points_reward":17,"xp_reward":50})"), 1);
}

// The factor of 2 has to show in two places that pay out separately: the popup that promises 2 *
// 50 = 100, and the settling of a train whose stay ran out unattended.
TEST_F(FullTrain, DoubleExperienceIsPromisedAndPaidAlsoToWhoIsAway) {
    player()->setMulitplicatinFactor(2);
    const int xp = player()->getExperience();
    train()->showTrainOrders({18, -3});
    EXPECT_EQ(static_cast<Label*>(memberOf(open<PLTrainOrdersPopUp>(), "trainXpCountLbl_"))->getString(), std::to_string(2 * TRAIN_XPS));
    // The train came 100 seconds before START, so a whole stay later its time is over, and
    // loadUITrain() has to settle it without anyone having sent it off.
    Clock::advance(STAY);
    train()->loadUITrain();
    EXPECT_EQ(player()->getExperience(), xp + 2 * TRAIN_XPS);
}

// Orders 0 to 4 are done and 4 are open, which is why the event below reports 4 remaining.
struct HalfFullTrain : TrainTest { HalfFullTrain() : TrainTest(100, 5) {} };
TEST_F(HalfFullTrain, ItLeavesOnlyWhenSentOffAndBringsNothing) {
    const EventKit kit(application);
    Purse expected = saved();
    // Without the force flag a train with open orders is refused, and the refusal must leave the
    // purse untouched.
    EXPECT_FALSE(train()->shipTrainOrders(false));
    EXPECT_EQ(saved(), expected);
    ASSERT_TRUE(train()->shipTrainOrders(true));
    // Coins, tickets and points keep their old values in `expected`: the five filled orders were
    // paid one by one, and the bonus of the whole train is lost.
    expected.filled = 0;
    expected.session = SESSION + 1;
    EXPECT_EQ(saved(), expected);
    seconds(16);                                      // it is gone
    // The time left is the stay of 172800 seconds less the 100 since the arrival.
    EXPECT_EQ(std::ranges::count(kit.heard, R"(TRAINCASTOFF {"remaining_order":4,"time_left":172700})"), 1);
    purse(100, 50);
    // Both the time and the price must be worked out before the call, as the call moves the
    // arrival close and the price depends on how long is left.
    const std::int64_t left = train()->getTrainObject()->getTrainArrivedAt() - now();
    const int price = PLUtil::getSpeedUpCost(train()->getTrainShortcutCost(), left, INTERVAL);
    ASSERT_GT(price, 0);
    EXPECT_TRUE(train()->performTrainArrivalShortCutTask());
    EXPECT_EQ(player()->getBucks(), 50 - price);
    // The second call reports success yet takes no gems, and neither does the late answer after
    // it; the balance below covers both.
    EXPECT_TRUE(train()->performTrainArrivalShortCutTask());          // it is coming already
    train()->resourceNeededCallback(true, price);
    EXPECT_EQ(player()->getBucks(), 50 - price);
    // Long enough for the called train to drive in. Its points are expected to be set once it
    // stands there.
    seconds(17);
    EXPECT_LE(train()->getTrainObject()->getTrainArrivedAt(), now());
    EXPECT_TRUE(train()->getTrainObject()->isTrainPointsSet());
    EXPECT_EQ(std::ranges::count(kit.heard,
        R"(TRAINGETNOW {"gems_paid":)" + std::to_string(price) + R"(,"time_left":)" + std::to_string(left) + "}"), 1);
}

// Its stay ended two hours ago, while nobody played.
struct LeftOffline : TrainTest { LeftOffline() : TrainTest(STAY + 1800, 9) {} };
TEST_F(LeftOffline, AFullTrainIsPaidOnceAndTheNextKeepsTheSchedule) {
    const Purse paid = saved();
    // Just the train's own 10 points: no time of the stay was left, so nothing is added for an
    // early departure.
    EXPECT_EQ(paid.points, 10);
    EXPECT_EQ(paid.tickets, 2);
    EXPECT_EQ(paid.session, SESSION + 1);
    // The hour's interval counts from the end of the stay and not from the return of the player:
    // it began at START - 1800, so the next train is due at START + 1800.
    EXPECT_EQ(train()->getTrainObject()->getTrainArrivedAt(), START + INTERVAL - 1800);
    // Loading the view once more goes through the same check for an ended stay and must not pay a
    // second time.
    train()->loadUITrain();
    EXPECT_EQ(saved(), paid);
}

// The same times as in LeftOffline, but with no order filled and no points set. That last
// difference marks a train that was not there to be seen yet.
struct NeverSeen : TrainTest { NeverSeen() : TrainTest(STAY + 1800, 0, 0) {} };
TEST_F(NeverSeen, ATrainThatNobodySawComesAtOnce) {
    // Such a train is not skipped for the next in the schedule but comes 15 seconds after the
    // start, just long enough to be seen driving in.
    EXPECT_EQ(train()->getTrainObject()->getTrainArrivedAt(), START + 15);
    seconds(17);
    EXPECT_TRUE(train()->getTrainObject()->isTrainPointsSet());
    EXPECT_EQ(saved().points, 0);
}

// It was coming in when the game was left, and its whole stay went by.
struct ComingIn : TrainTest { ComingIn() : TrainTest(-16, 0, 0) {} };
TEST_F(ComingIn, ATrainThatNobodySawStays) {
    // Four of the 16 seconds are gone, so the train is already on its way in when the clock jumps.
    seconds(4);
    ASSERT_TRUE(train()->isTrainMoving());
    // Its stay, counted from START + 16, would be over by 3584 seconds. The session must stay the
    // same all the same, and the arrival be counted from the return or later.
    Clock::pin(static_cast<double>(START + STAY + 3600));
    train()->renewAfterPause();
    seconds(60);
    EXPECT_FALSE(train()->isTrainMoving());
    EXPECT_EQ(train()->getTrainObject()->getTrainSessionNum(), SESSION);
    EXPECT_GE(train()->getTrainObject()->getTrainArrivedAt(), START + STAY + 3600);
    EXPECT_TRUE(train()->getTrainObject()->isTrainPointsSet());
}

// While the game is in the background its timers stand still.
TEST_F(HalfFullTrain, AStayThatEndsInTheBackgroundIsOverOnReturn) {
    // The stay ends at START + STAY - 100, so this is 160 seconds past it. Pinning the clock moves
    // the time without letting the game's timers run, and renewAfterPause() alone has to notice.
    Clock::pin(static_cast<double>(START + STAY + 60));
    train()->renewAfterPause();
    EXPECT_EQ(train()->getTrainObject()->getTrainSessionNum(), SESSION + 1);
    EXPECT_GT(train()->getTrainObject()->getTrainArrivedAt(), now());
}

TEST_F(HalfFullTrain, AnArrivalThatASecondPauseHidIsMadeUpFor) {
    Clock::pin(static_cast<double>(START + STAY + 60));
    train()->renewAfterPause();
    const std::int64_t next = train()->getTrainObject()->getTrainArrivedAt();
    ASSERT_GT(next, now());
    // The first pause ended the stay; this one passes the arrival of the next train by a minute.
    // The train must then drive in at once.
    Clock::pin(static_cast<double>(next + 60));
    train()->renewAfterPause();
    EXPECT_TRUE(train()->isTrainMoving());
}

TEST_F(HalfFullTrain, AnArrivalThatAPauseWhileLeavingHidIsMadeUpFor) {
    ASSERT_TRUE(train()->shipTrainOrders(true));
    // The pause starts while the old train is still driving off, and ends a minute after the next
    // one was due. Two things are late at once, and they have to happen in turn.
    Clock::pin(static_cast<double>(train()->getTrainObject()->getTrainArrivedAt() + 60));
    train()->renewAfterPause();
    // The new train can start only when the old one is out of the way, so the check comes after
    // that drive and not right after the pause.
    seconds(14);                                      // the old one is gone
    EXPECT_TRUE(train()->isTrainMoving());
}

TEST_F(TrainTest, ANeighboursTrainLeavesOnce) {
    // On a visit the stay ends too, but there the train is just seen to leave.
    state()->setGameMode(kModeVisiting);
    Clock::pin(static_cast<double>(START + STAY + 60));
    train()->renewAfterPause();
    seconds(1);
    EXPECT_TRUE(train()->isTrainMoving());
    seconds(20);
    // The stay is still over by the clock, so a second return from a pause could start the same
    // departure again; the train must stay away.
    train()->renewAfterPause();
    seconds(1);
    EXPECT_FALSE(train()->isTrainMoving());
    state()->setGameMode(kModeOwnFarm);
}

// Saved games

TEST_F(TrainTest, OrdersOfAnOlderTrainAndThoseThatCannotBeReadStayAway) {
    const Ref<WTArray> orders = makeRef<WTArray>();
    // Given out of order on purpose: within each good the orders have to end up sorted by id.
    for (const int id : {4, 3, 5, 1, 0, 2}) orders->addValue(order(id, kTrainOrderOpen));
    // It carries the number of the train before, 3 instead of 4, and has to be dropped although it
    // is complete.
    orders->addValue(order(6, kTrainOrderFilledByOwner, SESSION - 1));
    // Four copies of order 8, each lacking one entry that an order cannot do without. None may get
    // in.
    for (const char* key : {"meta_id", "cid", "state", "count"}) {
        orders->addValue(order(8, kTrainOrderOpen));
        orders->getValueAtIndex<WTMap>(orders->count() - 1)->deleteValueForKey(key);
    }
    // A list where a record belongs: it must be skipped, and the rest still be read.
    orders->addValue(makeRef<WTArray>());
    EXPECT_TRUE(train()->populateTrainOrders(orders));
    // The orders 6 and 8 are the only ones for the third good, so with both dropped that good has
    // no entry and two are left.
    ASSERT_EQ(train()->getOrdersMap()->count(), 2u);
    // An order's place is its good at id / 3 and its position at id % 3: id 4 belongs to GOODS[1]
    // at position 1.
    for (int id = 0; id < 6; ++id)
        EXPECT_EQ(train()
                      ->getOrdersMap()
                      ->getValueForKey<WTArray>(GOODS[id / 3])
                      ->getValueAtIndex<PLTrainOrderModel>(static_cast<std::size_t>(id % 3))
                      ->getOrderId(),
            std::to_string(id));
    EXPECT_FALSE(train()->getTrainOrderForId("6"));
    EXPECT_FALSE(train()->getTrainOrderForId("8"));
}

// Friends

class TrainHelpTest : public TrainTest {
protected:
    // On a neighbour's farm, whose train waits for help with all its orders.
    void visit(int count = COUNT, int coins = 3) {
        state()->setGameMode(kModeVisiting);
        const Ref<WTArray> orders = makeRef<WTArray>();
        for (int i = 0; i < 9; ++i) {
            orders->addValue(order(i, kTrainOrderHelpAsked));
            orders->getValueAtIndex<WTMap>(orders->count() - 1)->setInt("count", count);
            orders->getValueAtIndex<WTMap>(orders->count() - 1)->setInt("reward_coins", coins);
            orders->getValueAtIndex<WTMap>(orders->count() - 1)->setInt("reward_xps", 1);
        }
        train()->populateTrainOrders(orders);
        // Drops whatever was sent before, so that a test counts its own requests from zero.
        server.requests.clear();
    }
    // Done here and not at the end of each test, because a failed ASSERT leaves the test early
    // while the destructor still runs.
    ~TrainHelpTest() override { state()->setGameMode(kModeOwnFarm); }
    // Wraps a payload the way the server answers. Code 0 means success, any other a refusal. The
    // payload is put in as it stands and must itself be valid JSON.
    static std::string reply(int code, const std::string& payload) {
        return R"({"Required":{"status":)" + std::string(code ? "false" : "true") + R"(,"statusCode":)" + std::to_string(code) +
               R"(,"time":1700000000,"statusMsg":""},"Response":)" + payload + "}";
    }
    Server server;
};

TEST_F(TrainHelpTest, RefusedHelpIsMadeGoodAlsoWhenThePlayerHasLeft) {
    for (const bool left : {false, true}) {
        visit();
        stock(BREAD, 5);
        purse(100, 5);
        player()->setExperience(100);
        const Purse before = saved();
        ASSERT_TRUE(train()->checkAndFillOrderForOrderId("0", nullptr));
        seconds(0.5f);
        EXPECT_EQ(player()->getCoins(), 103);
        EXPECT_EQ(goods()->getCountForKey(BREAD), 2);
        ASSERT_EQ(server.requests.size(), 1u);
        EXPECT_TRUE(server.requests[0].url.ends_with("/train/help")) << server.requests[0].url;
        const auto body = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(server.requests[0].body));
        // The request carries the player's state as it is after the help: 100 coins and the 3 that
        // were paid.
        EXPECT_EQ(WTMap::getIntValueForKey(body->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user"), "coins", 0), 103);
        EXPECT_TRUE(body->getValueForKey<WTMap>("action_data"));
        // He goes home before the answer arrives, where his own train has an open order with the
        // same id "0". The refusal concerns the neighbour's order and must not write Joe's name
        // into his.
        if (left) {
            state()->setGameMode(kModeOwnFarm);
            const Ref<WTArray> own = makeRef<WTArray>();
            own->addValue(order(0, kTrainOrderOpen));
            train()->populateTrainOrders(own);
        }
        // This refusal tells that someone else was faster, and who. The player gets back goods,
        // coins and experience, and on the neighbour's farm the order shows the name of that
        // helper.
        server.answer(reply(1015,
            R"({"helped_info":{"session_num":4,"state":4,"meta_id":"3_1_1","cid":"0","helper_name":"Joe","count":3,"reward_xps":1,"reward_coins":3,"reward_train_points":1}})"));
        EXPECT_EQ(saved(), before) << left;
        EXPECT_EQ(player()->getExperience(), 100);
        EXPECT_EQ(train()->getTrainOrderForId("0")->getHelpingUserName(), left ? "" : "Joe");
        EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
    }
}

TEST_F(TrainHelpTest, OnlyTheOwnTrainPaysDoubleExperienceAndBothPayWhatTheyPromise) {
    player()->setMulitplicatinFactor(2);
    // The own train comes first because visit() replaces its orders. The factor of 2 makes 12 of
    // its 6 experience, while the neighbour's order stays at 1.
    for (const bool visiting : {false, true}) {
        if (visiting) visit();
        stock(BREAD, COUNT);
        player()->setExperience(0);
        train()->showTrainOrders({18, -3});
        open<PLTrainOrdersPopUp>()->refreshViewForOrderId("0");
        EXPECT_EQ(static_cast<Label*>(memberOf(open<PLTrainOrdersPopUp>(), "XPsCountLbl_"))->getString(), visiting ? "1" : "12");
        ASSERT_TRUE(train()->checkAndFillOrderForOrderId("0", nullptr));
        EXPECT_EQ(player()->getExperience(), visiting ? 1 : 2 * XPS);
        // Closed so that the second pass opens a popup that was built on the neighbour's farm.
        popUps()->closePopUp(open<PLTrainOrdersPopUp>());
    }
}

// What was bought for the order becomes gems again, and the level that it brought pays when it is reached for good.
TEST_F(TrainHelpTest, RefusedHelpLeavesNothingBehindThatWasNotThere) {
    visit();
    // One piece of the three is there, so two have to be bought with gems. That purchase must be
    // undone too.
    stock(BREAD, 1);
    purse(100, 50);
    const int need = PLLevelManager::sharedPLLevelManager(true)->getRequiredXpsForLevel(14);
    // One experience short of the next level: the single point for this help is enough to reach
    // it.
    player()->setExperience(need - 1);
    const Left before = killed();
    // Lists what barn and silo hold, by id. Entries with a count of 0 are left out, so a good that
    // was used up compares equal to one that was not there at all.
    const auto goodsOf = [](const Left& left) {
        std::map<std::string, int> held;
        for (const char* section : {"barn_items", "silo_items"})
            if (const auto* items = left.data->getValueForKey<WTArray>(section))
                for (const auto& entry : *items) {
                    const auto* item = static_cast<const WTMap*>(entry.get());
                    if (const int count = WTMap::getIntValueForKey(item, "count", 0); count > 0)
                        held[WTMap::getStringValueForKey(item, "meta_id", "")] = count;
                }
        return held;
    };
    train()->showTrainOrders({18, -3});
    seconds(0.4f);
    open<PLTrainOrdersPopUp>()->refreshViewForOrderId("0");
    open<PLTrainOrdersPopUp>()->orderFillButtonPressed();
    seconds(0.5f);
    ASSERT_TRUE(open<PLResourceNeedPopUpLayer>());
    open<PLResourceNeedPopUpLayer>()->purchaseButtonPressed();
    seconds(0.5f);
    EXPECT_EQ(player()->getLevel(), 15);
    // 100 and the 3 for the order make 103; whatever is above came with the new level.
    EXPECT_GT(player()->getCoins(), 103);
    EXPECT_NE(goodsOf(killed()), goodsOf(before));
    // All of it has to go back by this one answer: the level, its coins and goods, the point of
    // experience, and the gems for the two pieces bought.
    server.answer(reply(1014, "{}"));
    const Left after = killed();
    EXPECT_EQ(player()->getLevel(), 14);
    EXPECT_EQ(player()->getExperience(), need - 1);
    EXPECT_EQ(after.coins, 100);
    EXPECT_EQ(after.gems, 50);
    EXPECT_EQ(goodsOf(after), goodsOf(before));
}

// The train had left, so each order comes back; what else he gained meanwhile is his.
TEST_F(TrainHelpTest, RefusedHelpTakesALevelOnlyFromWhoHasNotEarnedIt) {
    const int need = PLLevelManager::sharedPLLevelManager(true)->getRequiredXpsForLevel(14);
    // The two helps bring 1 experience each, so need - 1 becomes level 15 with 1. With nothing
    // gained, taking both back falls below the level. With 2 gained on his own he would have
    // reached it without the helps.
    for (const int gained : {0, 2}) {
        visit();
        stock(BREAD, 2 * COUNT);
        purse(100, 50);
        player()->setLevel(14);
        player()->setExperience(need - 1);
        for (const char* id : {"0", "1"}) ASSERT_TRUE(train()->checkAndFillOrderForOrderId(id, nullptr));
        seconds(0.5f);
        EXPECT_EQ(player()->getLevel(), 15);
        // What the level itself paid, found by taking off the 100 he had and the 3 coins for each
        // of two orders.
        const int paid = player()->getCoins() - 100 - 2 * 3;
        EXPECT_GT(paid, 0);
        PLLevelController::sharedPLLevelController(true)->updateUserExperience(gained);
        for (int i = 0; i < 2; ++i) {
            server.answer(reply(1014, "{}"));
            seconds(0.5f);
        }
        EXPECT_EQ(player()->getLevel(), gained ? 15 : 14);
        // With 2 gained: 1 left after the level and 2 more are 3, less the 2 refused leaves 1.
        // With none gained he is back at need - 1 on level 14.
        EXPECT_EQ(player()->getExperience(), gained ? gained - 1 : need - 1);
        // The 6 coins for the helps are taken back in both cases, but the level's coins stay with
        // a player who has earned the level.
        EXPECT_EQ(player()->getCoins(), gained ? 100 + paid : 100);
    }
}

// Meanwhile he has been offered the goods for another order.
TEST_F(TrainHelpTest, WhatTheServerRefusedIsNotShownAsThePlayersHelp) {
    visit();
    stock(BREAD, 5);
    train()->showTrainOrders({18, -3});
    seconds(0.4f);
    ASSERT_TRUE(open<PLTrainOrdersPopUp>());
    // Five pieces fill order 0 and leave two, so order 1 brings up the offer to buy the third.
    for (const char* id : {"0", "1"}) {
        open<PLTrainOrdersPopUp>()->refreshViewForOrderId(id);
        open<PLTrainOrdersPopUp>()->orderFillButtonPressed();
    }
    seconds(0.5f);
    ASSERT_TRUE(open<PLResourceNeedPopUpLayer>());
    // The refusal is for order 0, but it closes both popups, as they were built on what is no
    // longer so.
    server.answer(reply(1014, "{}"));
    EXPECT_FALSE(open<PLResourceNeedPopUpLayer>());
    EXPECT_FALSE(open<PLTrainOrdersPopUp>());
    EXPECT_FALSE(train()->getTrainOrderForId("0")->isFilled());
    // The order is not open to him again: the server has turned him down for it.
    EXPECT_FALSE(train()->checkAndFillOrderForOrderId("0", nullptr));
    EXPECT_EQ(goods()->getCountForKey(BREAD), 5);
}

TEST_F(TrainHelpTest, ANeighboursNumbersCannotPayMoreThanATrainDoes) {
    // A count below zero taken from the store would add goods, and negative coins would take
    // money, so numbers that are too small are refused like those that are too large.
    for (const auto& [count, coins] : {std::pair{COUNT, 30000}, {-1, 3}, {0, 3}, {60000, 3}, {COUNT, -5}}) {
        visit(count, coins);
        stock(BREAD, 5);
        purse(100, 5);
        EXPECT_FALSE(train()->checkAndFillOrderForOrderId("0", nullptr));
        // The answer of the shortage popup is a second way to the same order and has to apply the
        // same limits.
        train()->resourceNeededCallbackForOrderId("0", true, 0);
        EXPECT_EQ(player()->getCoins(), 100) << count << " " << coins;
        EXPECT_EQ(goods()->getCountForKey(BREAD), 5);
    }
}

// Trains ask for less than they did, but a friend's may have come before.
TEST_F(TrainHelpTest, AFriendMayStillAskForSix) {
    // Nine pieces are enough for either count, so the refusal of 7 can only come from the limit
    // itself.
    for (const auto& [count, fills] : {std::pair{6, true}, {7, false}}) {
        visit(count);
        stock(BREAD, 9);
        EXPECT_EQ(train()->checkAndFillOrderForOrderId("0", nullptr), fills) << count;
        EXPECT_EQ(goods()->getCountForKey(BREAD), fills ? 9 - count : 9);
    }
}

// What he filled for a friend waits for a connection and holds up nothing. Questions are given up: the saved game has them.
TEST_F(TrainHelpTest, WithoutAConnectionTheFarmStaysAndHelpGoesOutAgain) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    // Lets the request go out, fails it and its repetition, then waits so that a further attempt
    // would show up in the count.
    const auto lose = [this] {
        seconds(0.5f);
        server.fail(3);
        server.fail(3);
        seconds(3);
    };
    server.requests.clear();
    ASSERT_TRUE(train()->makeHelpRequestForOrderId("0"));
    lose();
    // The question went out twice and was then dropped, so the queue is empty again.
    EXPECT_EQ(server.requests.size(), 2u);
    EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);

    visit();
    stock(BREAD, 2 * COUNT);
    purse(100, 5);
    ASSERT_TRUE(train()->checkAndFillOrderForOrderId("0", nullptr));
    lose();
    // The help also went out twice and no more for now, but unlike a question it is kept as owed.
    EXPECT_EQ(server.requests.size(), 2u);
    ASSERT_TRUE(train()->checkAndFillOrderForOrderId("1", nullptr));
    seconds(0.5f);
    // Help for order 1 is sent at once, although that for order 0 has not got through.
    ASSERT_EQ(server.requests.size(), 3u);
    server.answer(reply(0, "{}"));
    server.answer(reply(0, "{}"));                    // of the train points
    // Order 1 has been settled by the answer, which leaves the help for order 0 as the one still
    // owed.
    EXPECT_EQ(PLOwedHelp::getAll().size(), 1u);
    state()->setGameMode(kModeOwnFarm);
    server.requests.clear();
    // Saving the game is what sets the owed help going again: once the server has taken the state,
    // the help for order "0" follows as the second request.
    state()->getGameStateHandler()->postGameStateToServer();
    server.answer(reply(0, "{}"));
    ASSERT_EQ(server.requests.size(), 2u);
    EXPECT_TRUE(server.requests[1].url.ends_with("/train/help"));
    EXPECT_NE(server.requests[1].body.find(R"("cid":"0")"), std::string::npos);
    server.answer(reply(0, "{}"));
    EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
    // Both helps have paid once, 100 + 3 + 3; sending the first again must not pay again.
    EXPECT_EQ(player()->getCoins(), 106);
    EXPECT_EQ(getLog().find("the game restarts"), std::string::npos);
}

// Requests wait for a change that is half done, and go one after another.
TEST_F(TrainHelpTest, FriendsFillWhatTheyWereAskedFor) {
    server.requests.clear();
    // While posting is stopped, requests can be made but not sent, so the count stays 0 until it
    // resumes.
    state()->stopPosting();
    EXPECT_TRUE(train()->makeHelpRequestForOrderId("0"));
    // The same order cannot be asked for twice; a refusal here also keeps the help count further
    // down at 2.
    EXPECT_FALSE(train()->makeHelpRequestForOrderId("0"));
    EXPECT_TRUE(train()->makeHelpRequestForOrderId("4"));
    seconds(1);
    EXPECT_EQ(server.requests.size(), 0u);
    state()->resumePosting();
    seconds(0.5f);
    // Two requests are waiting but one has gone out. The second follows when the first is
    // answered.
    ASSERT_EQ(server.requests.size(), 1u);
    server.answer(reply(0, "{}"));
    ASSERT_EQ(server.requests.size(), 2u);
    server.answer(reply(0, "{}"));
    // After a restart the questions are known again.
    const Left left = killed();
    EXPECT_EQ(WTMap::getIntValueForKey(left.data->getValueForKey<WTMap>("train"), "help_used_count", 0), 2);
    train()->populateTrainOrders(left.data->getValueForKey<WTArray>("train_orders"));
    // Of these entries just the first may count. Order 4 names session 2 instead of 4, order 5 was
    // not asked for, and the 7 is no record at all. An entry that names no session, like the
    // first, is accepted.
    train()->handleServerUpdates(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
        R"([{"cid":"0","help_status":2,"helper_id":"3001","helper_name":"Joe"},{"cid":"4","help_status":2,"session_num":2},{"cid":"5","help_status":2},{"cid":""},7])")));
    EXPECT_EQ(train()->getTrainOrderForId("0")->getOrderState(), kTrainOrderFilledByFriend);
    EXPECT_EQ(train()->getTrainOrderForId("0")->getHelpingUserName(), "Joe");
    EXPECT_EQ(train()->getTrainOrderForId("4")->getOrderState(), kTrainOrderHelpAsked);
    EXPECT_EQ(train()->getTrainOrderForId("5")->getOrderState(), kTrainOrderOpen);
}

// Their help comes while he looks at the orders, or is about to buy what one of them lacks.
TEST_F(TrainHelpTest, AFriendsHelpLeavesThePlayerWhatHeIsAtAndTakesNoGems) {
    // Plays the server's message that Joe has filled the given order.
    const auto help = [](const char* id) {
        train()->handleServerUpdates(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"cid":")" + std::string(id) + R"(","help_status":2,"helper_id":"3001","helper_name":"Joe"}])")));
    };
    ASSERT_TRUE(train()->makeHelpRequestForOrderId("0"));
    ASSERT_TRUE(train()->makeHelpRequestForOrderId("1"));
    stock(BREAD, 0);
    purse(100, 50);
    train()->showTrainOrders({18, -3});
    seconds(0.4f);
    auto* popUp = open<PLTrainOrdersPopUp>();
    ASSERT_TRUE(popUp);
    popUp->refreshViewForOrderId("1");
    // Help for order 0 arrives while order 1 is chosen. The popup must not jump to the other order
    // or lose the button of this one.
    help("0");
    EXPECT_TRUE(memberOf(popUp, "orderFillBtn_")->isVisible()) << "the order that he has chosen";
    popUp->orderFillButtonPressed();
    seconds(0.5f);
    auto* shortage = open<PLResourceNeedPopUpLayer>();
    ASSERT_TRUE(shortage);
    // Now the help is for the very order whose goods he is about to buy, so the purchase has lost
    // its purpose.
    help("1");
    EXPECT_FALSE(memberOf(popUp, "orderFillBtn_")->isVisible());
    // Pressing still closes the offer, but takes no gems and pays no coins, since the friend has
    // filled the order.
    shortage->purchaseButtonPressed();
    EXPECT_FALSE(open<PLResourceNeedPopUpLayer>());
    EXPECT_EQ(player()->getBucks(), 50);
    EXPECT_EQ(player()->getCoins(), 100);
}

}
