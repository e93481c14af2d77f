// Trades between players: money and goods change hands together or not at all, whatever the server says, and no number
// from another player's farm pays or costs what it should not.
#include "WalkersWorld.h"

#include "Game.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLSavePause.h"
#include "PLShopGameStateManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUIRoadsideShop.h"
#include "VXNSocialWrapper.h"
#include "catalogue/Server.h"
#include "engine/Label.h"

#include <algorithm>
#include <set>

namespace {

constexpr const char *BREAD = "3_1_1", *CAKE = "3_1_3";
// The plain yes to a request, with nothing in the response that the game would have to take over.
constexpr const char *ACCEPTED = R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{}})";

// Unless a test says otherwise, an offer is open to level 1 and advertised.
struct Offer { const char* good; int count, price, level = 1, status = kShopSlotAdvertised; };

// Builds the list of sales in the form in which a farm carries it. The index gives both the place
// and the id: the first offer has position 0 and cid "1".
Ref<WTArray> shelf(const std::vector<Offer>& offers) {
    auto sales = makeRef<WTArray>();
    for (std::size_t i = 0; i < offers.size(); ++i) {
        const auto sale = makeRef<WTMap>();
        sale->setString("cid", std::to_string(i + 1));
        sale->setString("meta_id", offers[i].good);
        for (const auto& [key, value] : {std::pair{"position", static_cast<int>(i)}, {"price", offers[i].price},
                 {"quantity", offers[i].count}, {"unlock_level", offers[i].level}, {"status", offers[i].status}})
            sale->setInt(key, value);
        sale->setLong("created_at", 5);
        sales->addValue(sale);
    }
    return sales;
}

// Gives each test a stall to buy from and a server that answers only when the test tells it to.
// Between the tap and the answer a test can therefore look at a trade that is still open.
class MarketTest : public WalkersWorld {
protected:
    MarketTest() : WalkersWorld([](WTMap&) {}) {}
    // Runs before the base class is torn down, so a test that ended on a visit does not leave the
    // game in visiting mode.
    ~MarketTest() override { state()->setGameMode(kModeOwnFarm); }

    // Takes the player to neighbour 3001, whose sales are replaced by the given offers, and opens
    // the stall. The views go before the mode changes, and the old farm's objects go before the
    // new farm is loaded. It returns void because ASSERT_TRUE leaves a function with a plain
    // return.
    void visit(const std::vector<Offer>& offers) {
        const auto farm = Ref<WTMap>::adopt(
            WTJsonUtil::createWTMapFromString(Files::read(source() + "/build/deployment/neighbours/3001.json").value_or("")));
        farm->getValueForKey<WTMap>("data")->set("shop_items", shelf(offers));
        controller()->removeFarmViews();
        state()->setGameMode(kModeVisiting);
        state()->resetGameState();
        state()->getFarmManager()->removeAllFarmObjects();
        ASSERT_TRUE(state()->loadGameStateFromServer(farm));
        controller()->loadObjects();
        frames(2);
        // Set after loading, so that tests count from 500 coins and 50 gems whatever the farm
        // brought along.
        player()->setCoins(500);
        player()->setBucks(50);
        ASSERT_TRUE(state()->getPopUpManager()->open(
            PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop));
        frames(30);
    }
    // Null while the stall is closed, which throwAway() uses to decide whether to open it.
    static PLRoadSideShopLayer* board() {
        return PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop);
    }
    static int held(const char* good) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(good); }
    static int status(int place) { return state()->getRoadsideShopMananger()->getSlotAtIndex(place)->getStatus(); }
    // Puts purse and stock into one line, so a single comparison shows whether money and goods are
    // both as they were. Only bread and cake are counted, so other goods need a check of their
    // own.
    static std::string books() {
        return std::to_string(player()->getCoins()) + " coins, " + std::to_string(player()->getBucks()) + " gems, " +
               std::to_string(held(BREAD)) + " bread, " + std::to_string(held(CAKE)) + " cake";
    }
    // Searches the node and everything below it for a visible label with exactly this text.
    static bool shows(const Node* node, const char* text) {
        const auto* label = dynamic_cast<const Label*>(node);
        return (label && label->isShown() && label->getString() == text) ||
               std::ranges::any_of(node->getChildren(), [text](const Ref<Node>& child) { return shows(child, text); });
    }
    void buy(int place) {
        board()->cellPressed(place, {300, 300});
        frames(20);
    }
    // Puts 3 pieces of bread on the player's own shelf for 30 coins. The sale is entered twice, in
    // the slot and in the delta manager; whoever clears it away has to undo both.
    static void putUp(int place, std::int64_t created) {
        PLRoadSideShopManager* stall = state()->getRoadsideShopMananger();
        stall->updateSlotAtIndex(place,
            makeRef<PLShopSlotModel>(std::to_string(place + 1), BREAD, place, 3, 30, kShopSlotOnSale, created, ""));
        PLDeltaManager::sharedDeltaManager(true)->addObject(stall->getSlotAtIndex(place), kObjectShopSlot);
    }
    // Goes the player's way: the stall, the editor of the sale, then its trash button. The editor
    // is handed the open stall, so the stall has to be there first.
    void throwAway(int place) {
        if (!board())
            state()->getPopUpManager()->open(
                PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        PLRssItemDeleteLayer* editor =
            PLRssItemDeleteLayer::getInstance(state()->getRoadsideShopMananger()->getSlotAtIndex(place), board());
        state()->getPopUpManager()->open(editor, kPopUpNoTag);
        editor->trashButtonPressed();
        frames(20);
    }
    Server server;
};

TEST_F(MarketTest, WhatIsBoughtIsPaidOnceAndTheSellerKnows) {
    // The second offer asks for level 99.
    visit({{BREAD, 3, 30}, {CAKE, 2, 100, 99}});
    const int bread = held(BREAD);
    buy(0);
    // The first tap has emptied the slot, so a second one on the same place must neither pay nor
    // ask the server again.
    buy(0);
    buy(1);                                           // not at this level
    EXPECT_EQ(player()->getCoins(), 470);
    EXPECT_EQ(held(BREAD), bread + 3);
    EXPECT_EQ(status(0), kShopSlotEmpty);
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(server.requests.back().url.ends_with("/shop/purchase")) << server.requests.back().url;
    EXPECT_NE(server.requests.back().body.find("\"seller_id\":\"3001\""), std::string::npos);
    // The trade stays marked as in progress from the tap until the answer.
    EXPECT_TRUE(state()->getSocialPostInProgress());
    server.answer(ACCEPTED);
    EXPECT_FALSE(state()->getSocialPostInProgress());
    // The coins went at the tap, 500 - 30 = 470, and the answer must not take them a second time.
    EXPECT_EQ(player()->getCoins(), 470);
}

TEST_F(MarketTest, ARefusedPurchaseIsUndoneWithAllThatWaitBehindIt) {
    // The last offer is on sale without being advertised, so its status must come out as it was
    // and not simply as that of its neighbour.
    visit({{BREAD, 3, 30}, {CAKE, 1, 50}, {BREAD, 2, 20, 1, kShopSlotOnSale}});
    const std::string before = books();
    buy(0);
    buy(1);
    buy(2);
    EXPECT_NE(books(), before);
    ASSERT_EQ(server.requests.size(), 1u) << "one at a time";
    // 1005 is the server's refusal of a trade, unlike a lost connection, after which the trade is
    // sent again.
    server.fail(1005);
    frames(3);
    EXPECT_EQ(books(), before);
    EXPECT_EQ(status(0), kShopSlotEmpty) << "somebody else has it";
    // This purchase was still waiting and is undone too, but nobody else took the good, so it can
    // be bought again.
    EXPECT_EQ(status(1), kShopSlotAdvertised);
    EXPECT_EQ(status(2), kShopSlotOnSale);
    // What waited behind the refused purchase is dropped and never reaches the server.
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_FALSE(state()->getSocialPostInProgress());
    EXPECT_FALSE(state()->isPostingDisabled());
}

// The words can wait for his finger; what he paid is back at once.
TEST_F(MarketTest, WhoIsBusyHearsLaterThatSomebodyWasFaster) {
    visit({{BREAD, 3, 30}});
    const std::string before = books(), words = WTLocaleManager::sharedInstance()->getValueForKey("RSSHOP_ITEM_SOLD");
    // Searches the whole scene, because the message need not be a part of the stall.
    const auto told = [&words] { return shows(Director::shared()->getRunningScene(), words.c_str()); };
    buy(0);
    press(Point{480, 320});
    server.fail(1005);
    seconds(1);
    EXPECT_EQ(books(), before);
    EXPECT_FALSE(told());
    lift(Point{480, 320});
    seconds(0.5f);
    EXPECT_TRUE(told());
}

// Sent once more after a lost connection, it brings the whole game again: never a half-done change.
TEST_F(MarketTest, ALostTradeIsSentAgainBetweenOtherChanges) {
    visit({{BREAD, 3, 30}});
    buy(0);
    // While the pause is held, the game must not be sent, so the repeat has to wait for its end.
    PLSavePause pause = PLSavePause::begin("something takes its time");
    server.fail(3);
    frames(30);
    // Thirty frames pass without a second request; only the end of the pause lets it out.
    EXPECT_EQ(server.requests.size(), 1u);
    pause.end();
    frames(30);
    ASSERT_EQ(server.requests.size(), 2u);
    server.answer(ACCEPTED);
    EXPECT_FALSE(state()->getSocialPostInProgress());
}

// Counts of 0, 11 and -1, prices of 0, -500 and 5000, and goods that cannot be traded. A price of
// -500 that was merely subtracted would turn 500 coins into 1000.
TEST_F(MarketTest, NobodyBuysWhatCannotBe) {
    const std::vector<Offer> stalls[] = {
        {{BREAD, 0, 30}, {BREAD, 11, 30}, {BREAD, -1, 30}, {BREAD, 3, 0}, {BREAD, 3, -500}, {BREAD, 3, 5000}},
        {{"1_6_1", 1, 30}, {"9_9_9", 1, 30}}};
    for (const std::vector<Offer>& offers : stalls) {
        visit(offers);
        const std::string before = books();
        for (std::size_t i = 0; i < offers.size(); ++i) buy(static_cast<int>(i));
        EXPECT_EQ(books(), before);
        // The game refuses these by itself, without asking the server.
        EXPECT_TRUE(server.requests.empty());
        // The next visit opens the stall anew, so the old one has to be closed.
        state()->getPopUpManager()->removeAllPopUps();
    }
}

// A neighbour with a newer game sells what this one has no picture for.
TEST_F(MarketTest, GoodsThatThisGameDoesNotKnowAreNotShown) {
    // The unknown good leaves its place empty, and the bread behind it stays in place 1 instead of
    // moving up.
    visit({{"3_1_9999", 1, 30}, {BREAD, 3, 30}});
    EXPECT_EQ(status(0), kShopSlotEmpty);
    EXPECT_EQ(status(1), kShopSlotAdvertised);
}

// A neighbour's farm may come without its sales.
TEST_F(MarketTest, MissingSalesAreAskedForTwice) {
    visit({{BREAD, 3, 30}});
    // Empties the shelf as if the farm had come without sales. Drawing the stall then asks the
    // server for them.
    state()->getRoadsideShopMananger()->loadSavedSales(nullptr);
    EXPECT_EQ(status(0), kShopSlotEmpty);
    board()->reloadTableView();
    server.fail(3);
    // The repeat follows the failure at once, as no frame has run in between.
    ASSERT_EQ(server.requests.size(), 2u);
    EXPECT_TRUE(server.requests.back().url.ends_with("user/3001/shop/items")) << server.requests.back().url;
    // The second entry has nothing but a position far off the shelf; it must not keep the first
    // one from being shown.
    server.answer(
        R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":[)"
        R"({"cid":"1","meta_id":"3_1_1","position":0,"price":30,"quantity":3,"unlock_level":1,"status":2,"created_at":5},{"position":99}]})");
    EXPECT_EQ(status(0), kShopSlotAdvertised);
    frames(3);
    EXPECT_TRUE(shows(board(), "x3")) << "the open board sells what it does not show";
}

// A sale of 30 coins is thrown away for a gem. The server is asked to end it once it has taken a game with this very sale, so that a
// refusal proves that somebody bought it: then it pays, and throwing it away cost nothing. Nobody is told of a failure.
TEST_F(MarketTest, ASaleThatWasThrownAwayPaysOnlyWhenSomebodyBoughtIt) {
    constexpr const char* REFUSED =
        R"({"Required":{"status":false,"statusCode":1005,"time":1700000000,"statusMsg":"gone"},"Response":{}})";
    // p: the game is posted, t: throws the sale away, n: puts up another one in its place, a: accepted, r: refused, l: the answer
    // is lost, o: the request is, s: accepted, and the sale was bought, v: the player leaves for a neighbour
    struct Case { const char *steps, *asked, *left; };    // asked: posts and cancels, large when the game has the sale on the shelf
    // Take "patr": the game with the sale is posted and accepted, throwing the sale away costs a
    // gem (49 left) and sends the cancel, and the refusal pays 30 coins and returns the gem: 530
    // and 50. In "ptlpa" the second post still carries the sale that was thrown away, since the
    // server has yet to confirm a game with it. In "patpa" the cancel was accepted, so the last
    // post goes without it.
    const Case cases[] = {{"t", "", "500 coins, 49 gems"}, {"pto", "P", "500 coins, 49 gems, waits"},
        {"pta", "Pc", "500 coins, 49 gems, waits"}, {"patr", "Pc", "530 coins, 50 gems"}, {"pata", "Pc", "500 coins, 49 gems"},
        {"patnr", "Pc", "530 coins, 50 gems, on sale"}, {"patnta", "Pc", "500 coins, 48 gems"},
        {"patl", "Pc", "500 coins, 49 gems, waits"}, {"pato", "Pc", "500 coins, 49 gems, waits"},
        {"patlpaa", "PcPc", "500 coins, 49 gems"}, {"patlpar", "PcPc", "530 coins, 50 gems"}, {"patlps", "PcP", "530 coins, 50 gems"},
        {"ptlpa", "PPc", "500 coins, 49 gems, waits"}, {"pts", "P", "530 coins, 50 gems"}, {"patpa", "Pcp", "500 coins, 49 gems"},
        {"patvr", "Pc", "530 coins, 50 gems"}, {"patnlpaa", "PcPc", "500 coins, 49 gems, on sale"}};
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    const auto accept = [](const std::string& response) {
        return R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":)" + response + "}";
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.steps);
        purse(500, 50);
        // Sales are told apart by the second they were created in, so the clock must move on from
        // the previous case.
        seconds(2);
        putUp(0, now());
        // No time passes between this line and the one before, so this is the very created_at of
        // the sale.
        const std::string sale = std::to_string(now());
        server.requests.clear();
        for (const char* step = c.steps; *step; ++step) {
            switch (*step) {
                case 'p': state()->getGameStateHandler()->postGameStateToServer(); break;
                case 't': if (status(0) != kShopSlotEmpty) throwAway(0); break;
                // Two seconds later, so that the new sale on the same place does not pass for the
                // one under test.
                case 'n': seconds(2); putUp(0, now()); break;
                case 'l': server.fail(6); break;
                case 'o': server.fail(3); break;
                case 'r': server.answer(REFUSED); break;
                case 'v': state()->headFor(kModeVisiting); break;
                // The answer to a post can itself report the sale as bought, with its buyer and
                // its created_at. No cancel is needed then, which is why "patlps" asks for one
                // cancel only.
                case 's':
                    server.answer(
                        accept(R"({"server_updates":{"shop_items":[{"cid":"1","meta_id":"3_1_1","position":0,"price":30,"quantity":3,)"
                               R"("unlock_level":1,"status":3,"buyer_id":"2001","buyer_name":"Rose","created_at":)" +
                               sale + "}]}}"));
                    break;
                default: server.answer(ACCEPTED);
            }
            // Gives requests that were waiting for the last answer time to go out before the next
            // step answers them.
            frames(20);
        }
        // Rebuilds the history from the requests: c for a cancel, p for a post, in capitals when
        // the first sale in the body was created when the sale under test was. A newer sale on the
        // same place therefore counts as a small letter.
        std::string asked;
        for (const Server::Request& request : server.requests) {
            const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(request.body));
            const WTArray* sales = listIn(mapIn(game, "data"), "shop_items");
            const auto* shown = sales ? sales->getValueAtIndex<WTMap>(0) : nullptr;
            const bool known = shown && std::to_string(WTMap::getLongLongValueForKey(shown, "created_at", 0)) == sale;
            asked += request.url.ends_with("/shop/cancel") ? (known ? 'C' : 'c') : known ? 'P' : 'p';
        }
        EXPECT_EQ(asked, c.asked);
        const Left left = killed();
        // Reads for example "530 coins, 50 gems, on sale". "Waits" means that the sale is still
        // listed among those the server has to end.
        EXPECT_EQ(std::to_string(left.coins) + " coins, " + std::to_string(left.gems) + " gems" +
                      (listIn(left.data, "shop_items") ? ", on sale" : "") + (listIn(left.data, "sales_to_end") ? ", waits" : ""), c.left);
        EXPECT_FALSE(shows(Director::shared()->getRunningScene(), "Disconnected"));
        // Brings the player home after a case with a v in it.
        state()->setGameMode(kModeOwnFarm);
        // Whatever still waits is forgotten with the next game.
        if (!server.requests.empty()) server.fail(3);
        PLDeltaManager::sharedDeltaManager(true)->replaceWaiting(PLDeltaManager::SALES_TO_END, nullptr);
        // A newer sale may still be on the shelf. It is taken out of both places that putUp()
        // filled, or the next case would begin with it.
        if (status(0) != kShopSlotEmpty) {
            PLDeltaManager::sharedDeltaManager(true)->removeObject(state()->getRoadsideShopMananger()->getSlotAtIndex(0), kObjectShopSlot);
            state()->getRoadsideShopMananger()->getSlotAtIndex(0)->setStatus(kShopSlotEmpty);
        }
        frames(20);
    }
}

// The player is short of coins: gems pay for the rest, or he keeps all.
TEST_F(MarketTest, GemsPayForMissingCoinsOnlyWhenThePlayerAgrees) {
    visit({{BREAD, 3, 30}});
    // 20 of the 30 coins are missing, so the tap only raises the question and changes nothing yet.
    player()->setCoins(10);
    const std::string before = books();
    buy(0);
    EXPECT_EQ(books(), before);
    board()->resourceNeededCallback(false, 0);
    // The refusal has already dropped the purchase, so a late yes finds nothing to buy.
    board()->resourceNeededCallback(true, 1);         // an answer to nothing
    EXPECT_EQ(books(), before);
    buy(0);
    // Counted after the tap and before the answer: the bread comes with the player's consent, not
    // with the tap.
    const int bread = held(BREAD);
    board()->resourceNeededCallback(true, 1);
    // His own 10 coins are used up first, and gems cover just the missing 20.
    EXPECT_EQ(player()->getCoins(), 0);
    EXPECT_LT(player()->getBucks(), 50);
    EXPECT_EQ(held(BREAD), bread + 3);
    EXPECT_EQ(server.requests.size(), 1u);
}

}
