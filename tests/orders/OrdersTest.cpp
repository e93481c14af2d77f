// The truck's orders: made, shipped, paid, refused, deleted and waited for.
#include "OrdersWorld.h"

#include "PLLevelManager.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLOrderTemplateController.h"
#include "PLOrdersBoard.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLUseLastCrop.h"
#include "PLUserState.h"
#include "PLVGOrderClient.h"
#include "PLVGStorageOperationProduct.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "popups/LayoutChecks.h"
#include "store/EventKit.h"

#include <limits>
#include <set>

namespace {

// Follows the truck's orders from the board to the payment: they are parsed, drawn for a level,
// placed, shipped, paid, deleted and waited for. Most tests act through the handlers of the popup
// and the truck, let time pass with frames() and seconds(), and then look at storage, purse and
// board. Where a restart matters, the recorder's state is taken and loaded again; reload() does so
// for the orders alone. The last suite opens the popup in two languages, checks its texts and
// takes pictures.
class OrdersTest : public OrdersWorld {
protected:
    static void reload() {
        const Ref<WTMap> left = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        orders()->loadArrayFromServer(left->getValueForKey<WTMap>("data")->getValueForKey<WTArray>("orders"), false);
    }
};

Ref<WTMap> json(const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }

TEST_F(OrdersTest, SavedOrdersThatMakeNoSenseAreLeftOut) {
    const std::string whole =
        R"({"cid":"2","meta_id":"","time":5000000000,"coins":40,"xp":5,"speedup_cost":0,"position":2,"order_name":"n","order_items":[{"meta_id":"3_2_1"}]})";
    const Ref<PLOrdersModel> order = makeRef<PLOrdersModel>();
    ASSERT_TRUE(order->populate(json(whole)));
    EXPECT_EQ(order->getTemplateNumber(), "2");
    // 5000000000 does not fit into 32 bits (the largest signed value is 2147483647), so a time cut
    // down to an int would show here.
    EXPECT_EQ(order->getPublishTime(), 5000000000);
    // The item in the text names no count, which is read as one.
    EXPECT_EQ(order->getOrderItems()->getValueAtIndex<PLOrderItemModel>(0)->getCount(), 1);
    const Ref<PLOrdersModel> again = makeRef<PLOrdersModel>();
    EXPECT_TRUE(again->populate(Ref<WTMap>::adopt(order->getMapR()))) << "what is written is read back";
    // Each pair spoils one thing in the whole text: no coins, negative xp, no position, an empty
    // name, no cid, a negative count. The first text of a pair must occur in whole, or find()
    // gives npos and replace() throws.
    for (const auto& [from, to] :
        std::initializer_list<std::pair<const char*, const char*>>{{"\"coins\":40", "\"coins\":0"}, {"\"xp\":5", "\"xp\":-1"},
            {"\"position\":2,", ""}, {"\"n\"", "\"\""}, {"\"cid\":\"2\",", ""}, {"\"3_2_1\"", "\"3_2_1\",\"count\":-1"}}) {
        std::string broken = whole;
        broken.replace(broken.find(from), std::string(from).size(), to);
        EXPECT_FALSE(makeRef<PLOrdersModel>()->populate(json(broken))) << broken;
    }
}

TEST_F(OrdersTest, OrdersOfEveryLevelCanBeFilledAndPayWhatTheyAreWorth) {
    // Asked about the largest int, the table answers with its last level, which bounds the loop.
    const int last = PLLevelManager::sharedPLLevelManager(true)->getTableLevel(std::numeric_limits<int>::max());
    EXPECT_GE(last, 30);
    for (int level = 1; level <= last; ++level) {
        player()->setLevel(level);
        // Orders are drawn at random, so each level gets thirty tries.
        for (int i = 0; i < 30; ++i) {
            const Ref<PLOrdersModel> order = makeRef<PLOrderTemplateController>(orders())->generateRandomOrder();
            const auto* client = VGObject::get<PLVGOrderClient>(order->getClientMetaId());
            ASSERT_TRUE(client);
            EXPECT_TRUE(order->getClientMetaId() != "2_7_1" && order->getClientMetaId() != "2_7_2") << "they have an order on the board";
            std::set<std::string> keys;
            int coins = 0, xps = 0;
            for (const auto& line : *order->getOrderItems()) {
                const auto* item = static_cast<const PLOrderItemModel*>(line.get());
                const auto* product = VGObject::get<PLVGStorageOperationProduct>(item->getMetaId());
                ASSERT_TRUE(product && item->getCount() > 0);
                EXPECT_LE(product->getVisibleFromLevel(), level) << item->getMetaId();
                EXPECT_TRUE(keys.insert(item->getMetaId()).second) << "asked for twice";
                coins += product->getOrderRewardCoins() * item->getCount();
                xps += product->getOrderRewardXps() * item->getCount();
            }
            ASSERT_FALSE(keys.empty()) << level;
            EXPECT_FALSE(order->isOrderImpossible()) << "no maker of this farm has it";
            // These are the products' coins before the client's multiplier; from level 16 on they
            // must come to 50 at least.
            EXPECT_GE(coins, level < 16 ? 1 : 50) << "not worth the way at level " << level;
            // Adding 0.5 before the cut to int rounds halves up: 30 coins at 1.25 are 37.5, then
            // 38.0, so 38. A result of 0 is raised to 1.
            EXPECT_EQ(order->getCoins(), std::max(1, static_cast<int>(coins * static_cast<float>(client->getCoinMultiplier()) + 0.5)));
            EXPECT_EQ(order->getXPs(), std::max(1, static_cast<int>(xps * static_cast<float>(client->getXpMultiplier()) + 0.5)));
        }
    }
}

TEST_F(OrdersTest, FirstLevelsGivePreparedOrdersInTurn) {
    player()->setLevel(3);
    // The index decides which prepared order comes next, so the count has to begin at a known
    // place.
    state()->getUserStats()->setOrderIndex(0);
    std::vector<int> coins;
    for (const Ref<PLOrdersModel>& order : makeRef<PLOrderTemplateController>(orders())->generateNewOrders(9))
        coins.push_back(order->getCoins());
    ASSERT_EQ(coins.size(), 9u);
    EXPECT_NE(coins[0], coins[1]);
    EXPECT_EQ(coins[0], coins[8]) << "they begin anew after the eighth";
    // Nine orders taken from a round of eight leave the index at 9 - 8 = 1.
    EXPECT_EQ(state()->getUserStats()->getOrderIndex(), 1);
}

TEST_F(OrdersTest, TheBoardFillsUpToTheLevelsNumber) {
    // Hands over the places that are taken already and returns how many orders the board holds
    // afterwards.
    const auto topUp = [] {
        orders()->addOrderToMapIfAvailable(Ref<WTMap>::adopt(orders()->getFilledPosMapR()));
        return orders()->getOrdersMap()->count();
    };
    for (const int level : {1, 3, 15, 30}) {
        player()->setLevel(level);
        const auto max = static_cast<std::size_t>(PLLevelManager::sharedPLLevelManager(true)->getOrdersCountForLevel(level));
        orders()->getOrdersMap()->emptyMap();
        state()->setGameMode(kModeVisiting);
        EXPECT_EQ(topUp(), 0u) << "a neighbour's board stays as it is";
        state()->setGameMode(kModeOwnFarm);
        // An empty board gets two orders at most in the first call, the second call fills the
        // rest, and the third adds nothing. With nine places the counts are 2, 9 and 9.
        EXPECT_EQ(topUp(), std::min<std::size_t>(2, max));
        EXPECT_EQ(topUp(), max);
        EXPECT_EQ(topUp(), max);
        for (std::size_t place = 1; place <= max; ++place) EXPECT_TRUE(orders()->getOrder(std::to_string(place))) << place;
    }
    std::set<std::string> clients;                    // of one place on the board of the last level
    // Place 5 is renewed forty times while the other places stay filled. The call returns the key
    // of the successor's place, which getOrder() takes.
    for (int i = 0; i < 40; ++i)
        clients.insert(orders()->getOrder(orders()->deletePrevAndGenerateNew("5", nullptr, true))->getClientMetaId());
    EXPECT_GT(clients.size(), 3u) << "all others wait already";
}

// Those of earlier versions had prepared orders that began with Anna at each level, and came again while they waited.
TEST_F(OrdersTest, NobodyStandsOnTheBoardTwice) {
    const auto names = [] {
        std::set<std::string> waiting;
        for (const auto& [place, order] : *orders()->getOrdersMap())
            EXPECT_TRUE(waiting.insert(static_cast<PLOrdersModel*>(order.get())->getOrderName()).second) << "waits twice";
        return waiting;
    };
    // Both ids have five letters, so the text stays whole but now holds two orders of the same
    // client. Loading has to give one of them another name without touching its coins.
    std::string old = ORDERS;
    old.replace(old.find("2_7_2"), 5, "2_7_1");
    orders()->loadArrayFromServer(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(old)), false);
    const auto waiting = names();
    EXPECT_TRUE(waiting.contains("Anna"));
    EXPECT_EQ(orders()->getOrder("2")->getCoins(), 30) << "what it pays stays";
    const Ref<WTMap> saved = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    orders()->loadArrayFromServer(saved->getValueForKey<WTMap>("data")->getValueForKey<WTArray>("orders"), false);
    EXPECT_EQ(names(), waiting) << "the next start shows the same";

    orders()->getOrdersMap()->emptyMap();
    // The board was emptied only once, before the loop: each level adds to what the one before has
    // left, while the prepared orders begin again at index 0.
    for (int level = 1; level <= 30; ++level) {
        player()->setLevel(level);
        state()->getUserStats()->setOrderIndex(0);
        orders()->addOrderToMapIfAvailable(Ref<WTMap>::adopt(orders()->getFilledPosMapR()));
        names();
        const int places = static_cast<int>(orders()->getOrdersMap()->count());
        // With five places this goes round 2, 3, 4, 5 and leaves place 1 alone. The check for more
        // than one place also keeps the modulo from dividing by zero. Every third call passes
        // false as its last argument, so both kinds of deletion are mixed.
        for (int i = 0; i < 40 && places > 1; ++i) {  // the first one waits for long
            orders()->deletePrevAndGenerateNew(std::to_string(2 + i % (places - 1)), nullptr, i % 3 > 0);
            names();
        }
        // names() only notes a failure and goes on, so the loop stops here, at the first level
        // that went wrong.
        ASSERT_FALSE(HasFailure()) << "at level " << level;
    }
}

// What a game holds that was closed at this moment. The order of 2 wheat for 40 coins is whole, or on its way, or paid.
void expectNothingLostOrTwice(const WTMap* document, int& stage) {
    const auto* data = document->getValueForKey<WTMap>("data");
    // What the document does not hold stays 0, so a missing entry counts as none left.
    int wheat = 0, order = 0;
    for (const auto& entry : *data->getValueForKey<WTArray>("silo_items"))
        if (const auto* item = static_cast<const WTMap*>(entry.get()); WTMap::getStringValueForKey(item, "meta_id", "") == "3_2_1")
            wheat = WTMap::getIntValueForKey(item, "count", 0);
    for (const auto& entry : *data->getValueForKey<WTArray>("orders"))
        if (const auto* item = static_cast<const WTMap*>(entry.get()); WTMap::getStringValueForKey(item, "cid", "") == "1")
            order = WTMap::getIntValueForKey(item, "coins", 0);
    const auto* truck = data->getValueForKey<WTMap>("truck");
    const int load = truck ? WTMap::getIntValueForKey(truck, "coins", 0) : 0,
              coins = WTMap::getIntValueForKey(data->getValueForKey<WTMap>("user"), "coins", 0);
    // Wheat, order, truck and purse must fit together. 6 wheat, the order, an empty truck and 100
    // coins are stage 1; 4 wheat, the order gone, 40 on the truck and 100 coins are stage 2; 4
    // wheat, the order gone, an empty truck and 140 coins are stage 3. Anything else is 0 and
    // fails, such as 4 wheat with an empty truck and 100 coins, where the reward is lost.
    const int now = wheat == 6 && order == 40 && load == 0 && coins == 100 ? 1 : wheat == 4 && order != 40 && load == 40 && coins == 100 ? 2
                  : wheat == 4 && order != 40 && load == 0 && coins == 140 ? 3 : 0;
    ASSERT_NE(now, 0) << "wheat " << wheat << ", order " << order << ", truck " << load << ", coins " << coins;
    // An order goes only forward, from the board to the truck to the purse. A failed check returns
    // before stage is set, so the caller still sees the old one.
    ASSERT_GE(now, stage);
    stage = now;
}

TEST_F(OrdersTest, AnOrderIsPaidOnceWheneverTheGameIsClosed) {
    const EventKit kit(application);
    int stage = 0;
    // Looks at what would be saved at this very moment. Its assertions leave only the lambda,
    // which is why the test also checks stage itself.
    const auto closedNow = [&stage] {
        PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
        ASSERT_FALSE(state()->isPostingDisabled());
        expectNothingLostOrTwice(Ref<WTMap>::adopt(recorder->getGameStateDeltaR()), stage);
    };
    choose(1);
    closedNow();
    ASSERT_EQ(stage, 1);
    const auto promised = [] { return static_cast<Label*>(memberOf(open(), "XPsCountLbl_"))->getString(); };
    EXPECT_EQ(promised(), "5");
    player()->setMulitplicatinFactor(2);              // the store brings what he has bought
    // The popup is already open and has to take up the new factor by itself: 5 xp become 10.
    seconds(1.1f);
    EXPECT_EQ(promised(), "10");
    open()->shipButtonPressed();
    closedNow();
    ASSERT_EQ(stage, 2);
    EXPECT_FALSE(orders()->getOrder("1")->getIsOrderDeleted()) << "nobody waits for the next one";
    EXPECT_FALSE(open());
    EXPECT_FALSE(truck()->getIsTruckAvailable());
    // Stops two seconds short of the trip: a trip of 10 would give 8 rounds. In each the early
    // collecting must change nothing, so stage stays 2. The three seconds further down then carry
    // the truck past its return.
    for (int i = 0; i < static_cast<int>(TRIP) - 2; ++i) {
        seconds(1);
        closedNow();
        truck()->collectOrderReward();                // it is not there yet
    }
    choose(1);
    open()->shipButtonPressed();                      // no truck, no second shipment
    EXPECT_TRUE(open());
    popUps()->closePopUp(open());
    EXPECT_EQ(stage, 2);
    seconds(3);
    EXPECT_TRUE(truck()->getIsTruckAvailable());
    const int xp = player()->getExperience();
    truck()->truckPressed();
    closedNow();
    EXPECT_EQ(stage, 3);
    // The order's 5 xp are doubled by the factor, its 40 coins are not: stage 3 wants exactly 140.
    EXPECT_EQ(player()->getExperience(), xp + 10);
    // Collecting again must add nothing; 180 coins would fit no stage and fail in closedNow().
    truck()->collectOrderReward();
    closedNow();
    truck()->truckPressed();
    EXPECT_FALSE(open()) << "a second tap covers no coins";
    seconds(1.1f);
    truck()->truckPressed();
    EXPECT_TRUE(open()) << "the empty truck shows the orders";
    // One shipment gives one event, and it reports the order's plain 5 xp, not the doubled 10.
    EXPECT_EQ(std::ranges::count(kit.heard,
        R"(ORDERFULFILL {"coins_reward":40,"items_needed":[{"product_id":"3_2_1","product_num":2}],"xp_reward":5})"), 1);
}

// No frame moves it while the game is away.
TEST_F(OrdersTest, TheTruckIsBackWithThePlayer) {
    choose(1);
    open()->shipButtonPressed();
    seconds(2);
    // Moves the clock without drawing a frame, so renewAfterPause() has to find out from the time
    // alone where the truck is. After 2 + 5 seconds it is still away, an hour later it is back.
    Clock::advance(5);
    truck()->renewAfterPause();
    EXPECT_FALSE(truck()->getIsTruckAvailable()) << "it is still on its way";
    Clock::advance(3600);
    truck()->renewAfterPause();
    EXPECT_TRUE(truck()->getIsTruckAvailable());
    truck()->truckPressed();
    EXPECT_EQ(player()->getCoins(), 140);
    // Another whole trip passes after the payment, and neither way of collecting may pay again.
    seconds(TRIP);
    truck()->renewAfterPause();
    truck()->collectOrderReward();
    EXPECT_EQ(player()->getCoins(), 140) << "it comes once";
}

// A barn that was moved behind the road would else take the tap on the coins.
TEST_F(OrdersTest, ATapOnTheTruckMeansIt) {
    PLUIObject* barn = viewAt(BARN);
    constexpr GridPoint BEHIND{19, 13};
    controller()->getGridController()->movePLUIObjectInObjectAreaGrid(BARN, BEHIND, controller()->getBackgroundTMXLayer());
    barn->setObjectAnUIModelLocation(BEHIND, Settings::getPositionAt(BEHIND));
    barn->reOrder(map(), kFarmZBase);
    lookAt(BEHIND);
    const Point truckSide = truck()->convertToWorldSpace({0, 60});
    // The point must lie on the barn as well, or the next check would prove nothing about which of
    // the two is in front.
    ASSERT_TRUE(barn->isMyTouch(truckSide));
    EXPECT_EQ(controller()->getFrontAt(truckSide), truck()->getParent());
    barn->setZOrder(1'000'000);                       // nearer than the truck
    EXPECT_EQ(controller()->getFrontAt(truckSide), barn);
}

TEST_F(OrdersTest, AfterAStartTheRewardStandsBesideTheBoard) {
    choose(1);
    open()->shipButtonPressed();
    // Taken while the truck is away: the wheat is gone and the 40 coins are not yet paid.
    const Ref<WTMap> left = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    controller()->removeFarmViews();
    frames(1);
    EXPECT_FALSE(truck());
    // The views are gone before the farm objects they show; only then is the saved state loaded
    // and new views built from it.
    state()->getFarmManager()->removeAllFarmObjects();
    ASSERT_TRUE(state()->loadGameStateFromServer(left));
    controller()->loadObjects();
    frames(2);
    ASSERT_TRUE(truck());
    // Hardly any time has passed since the shipment, yet the reward can be collected: a start does
    // not wait for the rest of the trip.
    EXPECT_TRUE(truck()->getIsTruckAvailable());
    truck()->truckPressed();
    EXPECT_EQ(player()->getCoins(), 140);
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 4);
}

TEST_F(OrdersTest, MissingGoodsAreOfferedAndShippedOnce) {
    const auto offer = [] { return popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded); };
    // Refusing comes first and must leave everything as it was, because the second round starts
    // from the same farm and order.
    for (const bool buys : {false, true}) {
        choose(2);
        open()->shipButtonPressed();
        frames(12);
        ASSERT_TRUE(offer());
        // Read before the answer, which changes the gems and closes the offer.
        const int gems = player()->getBucks(), price = offer()->getTotalBucksPrice();
        if (buys) offer()->purchaseButtonPressed();
        else offer()->closeByCross();
        frames(12);
        EXPECT_FALSE(state()->isPostingDisabled());
        EXPECT_EQ(player()->getBucks(), buys ? gems - price : gems);
        // In both rounds there is no bread left: what is bought goes onto the truck with the
        // order, not into the storage.
        EXPECT_EQ(goods()->getCountForKey(BREAD), 0);
        EXPECT_EQ(static_cast<bool>(open()), !buys);
        EXPECT_EQ(orders()->getTruckOrder() ? orders()->getTruckOrder()->getCoins() : 0, buys ? 30 : 0);
    }
}

TEST_F(OrdersTest, AnAnswerBelongsToTheOrderThatWasAskedAbout) {
    choose(1);
    open()->deleteButtonPressed();                    // its successor comes while the question about another one is open
    frames(12);
    choose(2);
    open()->shipButtonPressed();
    // Waits one second longer than a deleted order's successor needs, with the question still
    // open.
    seconds(static_cast<float>(PLLevelManager::sharedPLLevelManager(true)->getOrderDeleteTimeForLevel(2)) + 1);
    auto* offer = popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
    ASSERT_TRUE(offer);
    // The successor has turned the popup to place 1 while the question is about order 2. An answer
    // that went by the current page would ship the wrong one; the 30 coins on the truck show that
    // it did not.
    ASSERT_EQ(open()->getCurrentPage(), 1);
    offer->purchaseButtonPressed();
    frames(12);
    ASSERT_TRUE(orders()->getTruckOrder());
    EXPECT_EQ(orders()->getTruckOrder()->getCoins(), 30);
}

TEST_F(OrdersTest, TheLastOfACropGoesOnlyWhenThePlayerAgrees) {
    constexpr const char* CARROT = "3_2_3";           // sown nowhere
    const Ref<WTArray> items = makeRef<WTArray>();
    items->addValue(makeRef<PLOrderItemModel>(CARROT, std::int16_t{2}));
    orders()->getOrder("1")->setOrderItems(items);
    // The order asks for just the two carrots in store, so shipping it would leave 2 - 2 = 0, and
    // no field brings new ones.
    holdOnly(CARROT, 2);
    for (const bool agrees : {false, true}) {
        choose(1);
        open()->shipButtonPressed();
        frames(12);
        auto* question = popUp<PLUseLastCrop>(kPopUpUseLastCrop);
        ASSERT_TRUE(question);
        if (agrees) question->confirmButtonPressed();
        else question->cancelButtonPressed();
        EXPECT_EQ(goods()->getCountForKey(CARROT), agrees ? 0 : 2);
        EXPECT_EQ(static_cast<bool>(open()), !agrees);
        EXPECT_EQ(truck()->getIsTruckAvailable(), !agrees);
        EXPECT_FALSE(state()->isPostingDisabled());
    }
}

TEST_F(OrdersTest, ADeletedOrderIsFollowedByOneThatIsWaitedForOrCalled) {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    const int wait = levels->getOrderDeleteTimeForLevel(2), cost = levels->getOrderSpeedupCostForLevel(2);
    ASSERT_GT(cost, 0);
    choose(1);
    open()->deleteButtonPressed();
    // The successor stands on the board at once but is still marked as deleted until its waiting
    // time is over.
    const PLOrdersModel* next = orders()->getOrder("1");
    ASSERT_TRUE(next);
    EXPECT_EQ(next->getOrderRemainingTime(), wait);
    EXPECT_EQ(next->getClientId(), "1");
    frames(12);
    open()->deleteButtonPressed();                    // what is waited for cannot be deleted or shipped
    open()->shipButtonPressed();
    // The same object as before: neither button has put another order in its place.
    EXPECT_EQ(orders()->getOrder("1"), next);
    frames(12);
    // One gem too few: the order must go on waiting and the purse stay untouched.
    purse(100, cost - 1);
    open()->speedUpButtonPressed();
    EXPECT_TRUE(next->getIsOrderDeleted());
    EXPECT_EQ(player()->getBucks(), cost - 1);
    ASSERT_TRUE(popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    popUps()->removeCurrentPopUp();
    frames(12);
    purse(100, 20);
    open()->speedUpButtonPressed();
    // Reads the orders back from what is saved, so the paid speed-up must be in there too. From
    // here on the order is asked for anew instead of using next.
    reload();
    EXPECT_FALSE(orders()->getOrder("1")->getIsOrderDeleted());
    EXPECT_EQ(player()->getBucks(), 20 - cost);
    frames(12);
    open()->deleteButtonPressed();
    seconds(static_cast<float>(wait) + 1);            // or it comes by itself
    EXPECT_FALSE(orders()->getOrder("1")->getIsOrderDeleted());
    EXPECT_EQ(open()->getCurrentPage(), 1);
}

TEST_F(OrdersTest, AnOrderWithoutASuccessorDoesNotComeBack) {
    player()->setLevel(0);                            // nothing can be drawn there
    orders()->deletePrevAndGenerateNew("1", nullptr, true);
    EXPECT_FALSE(orders()->getOrder("1"));
    // The place must be empty in the saved state too, not only on the board in memory, while order
    // 2 is kept.
    reload();
    EXPECT_FALSE(orders()->getOrder("1"));
    EXPECT_TRUE(orders()->getOrder("2"));
}

TEST_F(OrdersTest, TheSignShowsWhatCanBeShipped) {
    // Lists the tags of the visible sprites. Each place has two: its own number while goods are
    // missing, and that number plus nine when the order can be shipped.
    const auto shown = [] {
        std::string pages;
        for (int tag = 1; tag <= 2 * PLOrdersBoard::PLACES; ++tag)
            if (orders()->getPLOrdersBoard()->getSpriteByTag(tag)->isVisible()) pages += std::to_string(tag) + " ";
        return pages;
    };
    orders()->updateOrdersBoard();
    seconds(0.6f);
    // Order 1 can be filled and shows 1 + 9 = 10; order 2 lacks bread and shows 2. With the bread
    // it changes to 11.
    EXPECT_EQ(shown(), "2 10 ");
    goods()->addItem(BREAD, 3);                       // a change of the storage is enough
    seconds(0.6f);
    EXPECT_EQ(shown(), "10 11 ");
    orders()->deletePrevAndGenerateNew("1", nullptr, false);
    seconds(0.6f);
    // An order that is waited for shows neither of its two sprites.
    EXPECT_EQ(shown(), "11 ");
    seconds(static_cast<float>(orders()->getOrder("1")->getOrderRemainingTime()) + 2);
    // The successor is drawn at random and may or may not be fillable, so just one of the two must
    // show, whichever it is.
    EXPECT_NE(orders()->getPLOrdersBoard()->getSpriteByTag(1)->isVisible(), orders()->getPLOrdersBoard()->getSpriteByTag(10)->isVisible())
        << "the next one has come";
}

// The popup in both languages: build/shots/orders_*.png.
class OrdersLookTest : public OrdersWorld, public ::testing::WithParamInterface<const char*> {
protected:
    OrdersLookTest() : OrdersWorld(true) {
        if (std::string(GetParam()) == "fr") {
            VGGameLoader::sharedInstance()->changeLanguage(kLanguageFrench);
            for (int store = 1; store <= 3; ++store) PLVGStores::populate(store);
        }
        // The texts come from the file whose name ends with the language, for English as well as
        // for French.
        WTLocaleManager::sharedInstance()->configure(Files::fullPath(std::string("server_resources/2/4/9/2/wt_local_") + GetParam()));
    }
    void look(const std::string& name) {
        seconds(0.7f);
        // A problem is noted without ending the test, so the picture is taken even then.
        for (const std::string& problem : LayoutChecks::ofTexts(open())) ADD_FAILURE() << name << ": " << problem;
        shot("orders_" + name + "_" + GetParam());
    }
};

TEST_P(OrdersLookTest, LooksWhole) {
    player()->setLevel(15);
    orders()->addOrderToMapIfAvailable(Ref<WTMap>::adopt(orders()->getFilledPosMapR()));
    truck()->truckPressed();
    look("nothing_chosen");
    open()->refreshViews(1);
    look("complete");
    open()->refreshViews(5);
    look("other");
    open()->deleteButtonPressed();
    look("waiting");
    open()->refreshViews(2);
    // Set by hand, without a shipment, so that order 2 stays on the board; the page is then drawn
    // again to show it.
    truck()->setIsTruckAvailable(false);
    open()->refreshViews(2);
    look("truck_away");
    orders()->getOrdersMap()->emptyMap();
    // Page 0 stands for no order chosen, the only one left on an empty board.
    open()->refreshViews(0);
    look("empty");
}

// The last argument names each run after its language, so a single one can be picked, as in
// Languages/OrdersLookTest.LooksWhole/fr.
INSTANTIATE_TEST_SUITE_P(
    Languages, OrdersLookTest, ::testing::Values("en", "fr"), [](const auto& language) { return std::string(language.param); });
}
