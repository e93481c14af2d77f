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
constexpr const char *ACCEPTED = R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{}})";

struct Offer { const char* good; int count, price, level = 1, status = kShopSlotAdvertised; };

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

class MarketTest : public WalkersWorld {
protected:
    MarketTest() : WalkersWorld([](WTMap&) {}) {}
    ~MarketTest() override { state()->setGameMode(kModeOwnFarm); }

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
        player()->setCoins(500);
        player()->setBucks(50);
        ASSERT_TRUE(state()->getPopUpManager()->open(
            PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop));
        frames(30);
    }
    static PLRoadSideShopLayer* board() {
        return PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop);
    }
    static int held(const char* good) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(good); }
    static int status(int place) { return state()->getRoadsideShopMananger()->getSlotAtIndex(place)->getStatus(); }
    static std::string books() {
        return std::to_string(player()->getCoins()) + " coins, " + std::to_string(player()->getBucks()) + " gems, " +
               std::to_string(held(BREAD)) + " bread, " + std::to_string(held(CAKE)) + " cake";
    }
    static bool shows(const Node* node, const char* text) {
        const auto* label = dynamic_cast<const Label*>(node);
        return (label && label->isShown() && label->getString() == text) ||
               std::ranges::any_of(node->getChildren(), [text](const Ref<Node>& child) { return shows(child, text); });
    }
    void buy(int place) {
        board()->cellPressed(place, {300, 300});
        frames(20);
    }
    static void putUp(int place, std::int64_t created) {
        PLRoadSideShopManager* stall = state()->getRoadsideShopMananger();
        stall->updateSlotAtIndex(place,
            makeRef<PLShopSlotModel>(std::to_string(place + 1), BREAD, place, 3, 30, kShopSlotOnSale, created, ""));
        PLDeltaManager::sharedDeltaManager(true)->addObject(stall->getSlotAtIndex(place), kObjectShopSlot);
    }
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
    visit({{BREAD, 3, 30}, {CAKE, 2, 100, 99}});
    const int bread = held(BREAD);
    buy(0);
    buy(0);
    buy(1);                                           // not at this level
    EXPECT_EQ(player()->getCoins(), 470);
    EXPECT_EQ(held(BREAD), bread + 3);
    EXPECT_EQ(status(0), kShopSlotEmpty);
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(server.requests.back().url.ends_with("/shop/purchase")) << server.requests.back().url;
    EXPECT_NE(server.requests.back().body.find("\"seller_id\":\"3001\""), std::string::npos);
    EXPECT_TRUE(state()->getSocialPostInProgress());
    server.answer(ACCEPTED);
    EXPECT_FALSE(state()->getSocialPostInProgress());
    EXPECT_EQ(player()->getCoins(), 470);
}

TEST_F(MarketTest, ARefusedPurchaseIsUndoneWithAllThatWaitBehindIt) {
    visit({{BREAD, 3, 30}, {CAKE, 1, 50}, {BREAD, 2, 20, 1, kShopSlotOnSale}});
    const std::string before = books();
    buy(0);
    buy(1);
    buy(2);
    EXPECT_NE(books(), before);
    ASSERT_EQ(server.requests.size(), 1u) << "one at a time";
    server.fail(1005);
    frames(3);
    EXPECT_EQ(books(), before);
    EXPECT_EQ(status(0), kShopSlotEmpty) << "somebody else has it";
    EXPECT_EQ(status(1), kShopSlotAdvertised);
    EXPECT_EQ(status(2), kShopSlotOnSale);
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_FALSE(state()->getSocialPostInProgress());
    EXPECT_FALSE(state()->isPostingDisabled());
}

// The words can wait for his finger; what he paid is back at once.
TEST_F(MarketTest, WhoIsBusyHearsLaterThatSomebodyWasFaster) {
    visit({{BREAD, 3, 30}});
    const std::string before = books(), words = WTLocaleManager::sharedInstance()->getValueForKey("RSSHOP_ITEM_SOLD");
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
    PLSavePause pause = PLSavePause::begin("something takes its time");
    server.fail(3);
    frames(30);
    EXPECT_EQ(server.requests.size(), 1u);
    pause.end();
    frames(30);
    ASSERT_EQ(server.requests.size(), 2u);
    server.answer(ACCEPTED);
    EXPECT_FALSE(state()->getSocialPostInProgress());
}

TEST_F(MarketTest, NobodyBuysWhatCannotBe) {
    const std::vector<Offer> offers{{BREAD, 0, 30}, {BREAD, 11, 30}, {BREAD, -1, 30}, {BREAD, 3, 0}, {BREAD, 3, -500}, {BREAD, 3, 5000},
        {"1_6_1", 1, 30}, {"9_9_9", 1, 30}};
    visit(offers);
    const std::string before = books();
    for (std::size_t i = 0; i < offers.size() && i < 6; ++i) buy(static_cast<int>(i));
    EXPECT_EQ(books(), before);
    EXPECT_TRUE(server.requests.empty());
}

// A neighbour with a newer game sells what this one has no picture for.
TEST_F(MarketTest, GoodsThatThisGameDoesNotKnowAreNotShown) {
    visit({{"3_1_9999", 1, 30}, {BREAD, 3, 30}});
    EXPECT_EQ(status(0), kShopSlotEmpty);
    EXPECT_EQ(status(1), kShopSlotAdvertised);
}

// A neighbour's farm may come without its sales.
TEST_F(MarketTest, MissingSalesAreAskedForTwice) {
    visit({{BREAD, 3, 30}});
    state()->getRoadsideShopMananger()->loadSavedSales(nullptr);
    EXPECT_EQ(status(0), kShopSlotEmpty);
    board()->reloadTableView();
    server.fail(3);
    ASSERT_EQ(server.requests.size(), 2u);
    EXPECT_TRUE(server.requests.back().url.ends_with("user/3001/shop/items")) << server.requests.back().url;
    server.answer(
        R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":[)"
        R"({"cid":"1","meta_id":"3_1_1","position":0,"price":30,"quantity":3,"unlock_level":1,"status":2,"created_at":5},{"position":99}]})");
    EXPECT_EQ(status(0), kShopSlotAdvertised);
    frames(3);
    EXPECT_TRUE(shows(board(), "x3")) << "the open board sells what it does not show";
}

// An own sale: what the server has never heard of is simply taken back; what was sold meanwhile cannot be.
TEST_F(MarketTest, ACancelledSaleIsSentOrUndone) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    player()->setBucks(50);
    putUp(0, now());
    throwAway(0);
    EXPECT_EQ(player()->getBucks(), 49);
    EXPECT_EQ(status(0), kShopSlotEmpty);
    EXPECT_TRUE(server.requests.empty());
    putUp(0, 900);
    throwAway(0);
    EXPECT_EQ(player()->getBucks(), 48);
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(server.requests.back().url.ends_with("/shop/cancel"));
    server.fail(1005);
    frames(3);
    EXPECT_EQ(player()->getBucks(), 49);
    EXPECT_EQ(status(0), kShopSlotOnSale) << "its coins come with the next answer";
    const Ref<WTMap> left = killed().data;
    EXPECT_EQ(left->getValueForKey<WTArray>("shop_items")->count(), 1u);
}

// Whatever request takes the game along tells the server of its sales. Until it is answered, nobody knows whether it did.
TEST_F(MarketTest, ASaleOfWhichTheServerIsJustBeingToldIsEndedThereToo) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    const Ref<WTArray> trees = Ref<WTArray>::adopt(state()->getFarmManager()->getCurrentFarm()->getTreesR());
    const std::function<void()> requests[] = {[] { state()->getGameStateHandler()->postGameStateToServer(); },
        [&trees] { state()->getTreeRevivalManager()->askForHelpForTree(trees->getValueAtIndex<PLObject>(0)); }};
    constexpr int REFUSED = 500, LOST = 6, OFFLINE = 3;
    for (const auto& ask : requests)
        for (const auto& [code, known] : {std::pair{OFFLINE, false}, {REFUSED, false}, {LOST, true}, {0, true}}) {
            SCOPED_TRACE(code);
            purse(500, 50);
            seconds(2);
            putUp(1, now());
            server.requests.clear();
            ask();
            throwAway(1);
            ASSERT_EQ(server.requests.size(), 1u);
            if (code == 0) server.answer(ACCEPTED);
            else server.fail(code);
            if (code != 0 && server.requests.size() > 1) server.fail(code);    // help is asked for twice
            seconds(1);
            EXPECT_EQ(server.requests.back().url.ends_with("/shop/cancel"), known);
            if (known) server.answer(ACCEPTED);
            seconds(1);
            EXPECT_EQ(status(1), kShopSlotEmpty);
            EXPECT_EQ(player()->getBucks(), 49);
            EXPECT_FALSE(state()->getSocialPostInProgress());
        }
}

// The player leaves for a neighbour before the answer is there: his own farm is still loaded.
TEST_F(MarketTest, ASaleThatCouldNotBeCancelledStandsThoughThePlayerLeaves) {
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    putUp(0, 900);
    player()->setBucks(50);
    throwAway(0);
    ASSERT_EQ(server.requests.size(), 1u);
    state()->headFor(kModeVisiting);
    server.fail(1005);
    frames(3);
    EXPECT_EQ(state()->getGameMode(), kModeVisiting);
    EXPECT_EQ(player()->getBucks(), 50);
    const Ref<WTMap> left = killed().data;
    const auto* sales = left->getValueForKey<WTArray>("shop_items");
    ASSERT_TRUE(sales);
    EXPECT_EQ(sales->count(), 1u);
}

// Three sales are thrown away, a gem and 30 coins each. Only a refusal that proves a sale gives both back, and at once: nobody
// tells of it again. Without any answer the sale stands on the shelf again.
TEST_F(MarketTest, ASaleThatWasThrownAwayPaysOnlyWhenSomebodyBoughtIt) {
    constexpr const char* REFUSED =
        R"({"Required":{"status":false,"statusCode":1005,"time":1700000000,"statusMsg":"gone"},"Response":{}})";
    // t: throws the next one away, n: puts up another one in the place of the last, a: accepted, r: refused, l: its answer is lost,
    // o: it never left, b: leaves the game, f: comes back, p: the game is posted, too, c: the device's clock is moved
    struct Case {
        const char *steps, *left;
        bool undone = false;
    };
    const Case cases[] = {{"ta", "500 coins, 49 gems, 2 sales"}, {"tr", "500 coins, 50 gems, 3 sales", true},
        {"trr", "500 coins, 50 gems, 3 sales", true}, {"tnr", "530 coins, 50 gems, 3 sales", true}, {"tlr", "500 coins, 49 gems, 2 sales"},
        {"tor", "500 coins, 50 gems, 3 sales", true}, {"toa", "500 coins, 49 gems, 2 sales"},
        {"tnlr", "500 coins, 49 gems, 3 sales"}, {"tbr", "500 coins, 50 gems, 3 sales", true},
        {"tbnr", "530 coins, 50 gems, 3 sales", true}, {"tblfa", "500 coins, 49 gems, 2 sales"}, {"tblfr", "500 coins, 49 gems, 2 sales"},
        {"ttra", "500 coins, 49 gems, 2 sales"}, {"ttnra", "500 coins, 49 gems, 3 sales"}, {"ttar", "500 coins, 49 gems, 2 sales", true},
        {"tttaar", "500 coins, 48 gems, 1 sales", true}, {"tttlaar", "500 coins, 48 gems, 1 sales", true},
        {"ttpar", "500 coins, 49 gems, 2 sales", true}, {"ttnpar", "530 coins, 49 gems, 2 sales", true},
        {"tttaaa", "500 coins, 47 gems, 0 sales"}, {"tll", "500 coins, 50 gems, 3 sales", true},
        {"tnll", "500 coins, 49 gems, 3 sales"}, {"ttnll", "500 coins, 49 gems, 3 sales", true},
        {"ct", "500 coins, 50 gems, 3 sales", true}};
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"k1","userType":"3"})");
    const auto sum = [](const WTMap* data) {
        const auto* user = data->getValueForKey<WTMap>("user");
        const auto* sales = data->getValueForKey<WTArray>("shop_items");
        return std::to_string(WTMap::getIntValueForKey(user, "coins", -1)) + " coins, " +
               std::to_string(WTMap::getIntValueForKey(user, "bucks", -1)) + " gems, " + std::to_string(sales ? sales->count() : 0) +
               " sales";
    };
    const auto isCancel = [](const Server::Request& request) { return request.url.ends_with("/shop/cancel"); };
    // Old sales in a game that went out
    const auto told = [](const Server::Request& request) {
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(request.body));
        const WTArray* sales = listIn(mapIn(game, "data"), "shop_items");
        std::set<std::string> old;
        for (std::size_t i = 0; sales && i < sales->count(); ++i)
            if (const auto* sale = sales->getValueAtIndex<WTMap>(i); WTMap::getLongLongValueForKey(sale, "created_at", 0) == 900)
                old.insert(WTMap::getStringValueForKey(sale, "cid", ""));
        return old;
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.steps);
        purse(500, 50);
        for (int place = 0; place < 3; ++place) putUp(place, 900);
        server.requests.clear();
        int next = 0;
        for (const char* step = c.steps; *step; ++step) {
            const std::size_t asked = server.requests.size();
            const auto last = std::ranges::find_if(server.requests.rbegin(), server.requests.rend(), isCancel);
            const int id = last == server.requests.rend() ? 0 : last->id;
            switch (*step) {
                case 't': throwAway(next++); break;
                case 'n': putUp(next - 1, now()); break;
                case 'l': WTNetworkHandler::postFailure(id, 6); break;
                case 'o': WTNetworkHandler::postFailure(id, 3); break;
                case 'b': Director::shared()->pause(); break;
                case 'f': Director::shared()->resume(); break;
                case 'c': Clock::setWallClock(Clock::nowExact() + 4000); break;
                case 'p':
                    state()->getGameStateHandler()->postGameStateToServer();
                    server.answer(ACCEPTED);
                    break;
                default: {
                    const char* answer = *step == 'a' ? ACCEPTED : REFUSED;
                    WTNetworkHandler::postFetchSuccess(id, answer, WTServerDigest::getDigest(answer));
                }
            }
            frames(1);
            if (Director::shared()->isPaused()) EXPECT_EQ(server.requests.size(), asked) << "a phone at rest has no connection";
            else if (*step != 't') frames(20);
        }
        EXPECT_EQ(sum(killed().data), c.left);
        if (c.undone) {
            const auto saved =
                Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(PLSaveFile::shared().getPath()).value_or("")));
            EXPECT_EQ(sum(saved->getValueForKey<WTMap>("data")), c.left) << "after a kill";
        }
        // A server that misses a sale before it is asked to end it would refuse that, too.
        std::set<std::string> ended;
        for (const Server::Request& request : server.requests) {
            const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(request.body));
            const std::string own = WTMap::getStringValueForKey(mapIn(game, "social_data"), "cid", "");
            ended.insert(own);
            EXPECT_FALSE(told(request).contains(own));
            for (const char* cid : {"1", "2", "3"}) EXPECT_TRUE(ended.contains(cid) || told(request).contains(cid)) << request.url << cid;
        }
        Director::shared()->resume();
        frames(20);
        EXPECT_FALSE(state()->getSocialPostInProgress());
        for (int place = 0; place < 3; ++place) {
            PLShopSlotModel* slot = state()->getRoadsideShopMananger()->getSlotAtIndex(place);
            PLDeltaManager::sharedDeltaManager(true)->removeObject(slot, kObjectShopSlot);
            slot->setStatus(kShopSlotEmpty);
        }
    }
}

// The player is short of coins: gems pay for the rest, or he keeps all.
TEST_F(MarketTest, GemsPayForMissingCoinsOnlyWhenThePlayerAgrees) {
    visit({{BREAD, 3, 30}});
    player()->setCoins(10);
    const std::string before = books();
    buy(0);
    EXPECT_EQ(books(), before);
    board()->resourceNeededCallback(false, 0);
    board()->resourceNeededCallback(true, 1);         // an answer to nothing
    EXPECT_EQ(books(), before);
    buy(0);
    const int bread = held(BREAD);
    board()->resourceNeededCallback(true, 1);
    EXPECT_EQ(player()->getCoins(), 0);
    EXPECT_LT(player()->getBucks(), 50);
    EXPECT_EQ(held(BREAD), bread + 3);
    EXPECT_EQ(server.requests.size(), 1u);
}

}
