// Each change of a currency on its way to the log server.
#include "catalogue/Server.h"
#include "farm/FarmWorld.h"
#include "store/EventKit.h"

#include "BuildSettings.h"
#include "VXNSocialWrapper.h"

namespace {

struct CurrencyLogTest : SavedWorld {
    CurrencyLogTest() {
        EventKit::configure(R"({"GlobalConfig":{"currency_analyticsmode":1}})");
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    }
    // Drops the manager together with whatever is still queued, so that no test inherits posts
    // from the one before. The body runs before members are destroyed, so the server still exists
    // here.
    ~CurrencyLogTest() override { PLAnalyticsManager::releaseShared(); }

    // Changes the balance as well as logging it: 100 gems less 30 are reported as a balance of 70.
    static void change(int amount, kGArithmaticOperationType operation, kGPremiumItemType type, const char* action = "TEST") {
        PLMainController::sharedMainController(true)->updateAndLogCurrency(amount, operation, type, action, "");
    }
    // Subject and amount of each post so far.
    std::string posted() const {
        // Repeats stay visible, since every request adds its own entry: a first change of 1 coin
        // sent twice reads "COINS_UPDATE 1;COINS_UPDATE 1;".
        std::string all;
        for (const Server::Request& request : server.requests) {
            const auto body = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(request.body));
            all += WTMap::getStringValueForKey(body, "subject", "") + " " +
                   std::to_string(WTMap::getIntValueForKey(body->getValueForKey<WTMap>("log_batch"), "amount", 0)) + ";";
        }
        return all;
    }
    // Only code 200 gives a status of true; every other code is a refusal in the body of a
    // delivered answer, unlike server.fail().
    static std::string reply(int code) {
        return R"({"Required":{"status":)" + std::string(code == 200 ? "true" : "false") + R"(,"statusCode":)" + std::to_string(code) +
               R"(,"time":1,"statusMsg":""}})";
    }
    Server server;
};

TEST_F(CurrencyLogTest, TellsWhatChangedAndWhatIsThereNow) {
    player()->setBucks(100);
    change(30, kOperationSubtract, kPremiumGems, "SHORTCUT");
    // The change itself posts nothing; the request appears only once time has passed.
    EXPECT_EQ(server.requests.size(), 0u);
    seconds(0.2f);
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(server.requests[0].url.ends_with("logBatchJson")) << server.requests[0].url;
    EXPECT_TRUE(server.header("X-ZEV-CHECKSUM").starts_with("digest")) << "signed like a request to the game server";
    const auto body = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(server.requests[0].body));
    EXPECT_EQ(WTMap::getStringValueForKey(body, "subject", ""), "GEMS_UPDATE");
    EXPECT_EQ(WTMap::getStringValueForKey(body, "game", ""), "Plum Hollow");
    EXPECT_EQ(WTMap::getStringValueForKey(body, "udid", "?"), player()->getUserId());
    EXPECT_EQ(WTMap::getIntValueForKey(body, "log_count", -1), player()->getLogCount());
    const auto* batch = body->getValueForKey<WTMap>("log_batch");
    ASSERT_TRUE(batch);
    // A subtraction is logged with a negative amount, next to the balance that results from it.
    // The default of -1 makes a missing key fail the comparison.
    for (const auto& [key, value] : {std::pair{"amount", -30}, {"gems_balance", 70}, {"log_count", player()->getLogCount()}})
        EXPECT_EQ(WTMap::getIntValueForKey(batch, key, -1), value) << key;
    EXPECT_EQ(WTMap::getStringValueForKey(batch, "action_performed", ""), "SHORTCUT");
    EXPECT_EQ(WTMap::getStringValueForKey(batch, "device_type", ""), "Android");
    // These are checked for presence only, not for their values.
    for (const char* key : {"level", "act_date", "reg_date", "player_id", "coins_balance", "silo_capacity", "barn_capacity",
             "vouchers_balance", "meid", "build_number", "os_version", "version_number"})
        EXPECT_TRUE(batch->getValueForKey(key)) << key;
}

TEST_F(CurrencyLogTest, OnePostAtATimeInTheOrderOfTheChanges) {
    change(1, kOperationAdd, kPremiumCoins);
    change(2, kOperationAdd, kPremiumVouchers);
    change(3, kOperationAdd, kPremiumTickets);                // neither tickets nor event points are logged
    change(4, kOperationAdd, kPremiumEventPoints);
    change(5, kOperationAdd, kPremiumTrainPoints);
    seconds(0.2f);
    EXPECT_EQ(posted(), "COINS_UPDATE 1;");
    // The answer itself sets off the next post; no time has to pass in between.
    server.answer(reply(200));
    EXPECT_EQ(posted(), "COINS_UPDATE 1;VOUCHERS_UPDATE 2;");
    server.answer(reply(200));
    // Answers the train points, the last entry. With the queue empty, the next change has to start
    // the sending anew, again after a short wait.
    server.answer(reply(200));
    EXPECT_EQ(posted(), "COINS_UPDATE 1;VOUCHERS_UPDATE 2;TRAINPOINTS_UPDATE 5;");
    change(6, kOperationAdd, kPremiumCoins);                  // it was idle
    seconds(0.2f);
    EXPECT_EQ(server.requests.size(), 4u);
}

TEST_F(CurrencyLogTest, WhatFailsIsSentOnceMoreUnlessTheServerWantsNone) {
    for (int amount = 1; amount <= 3; ++amount) change(amount, kOperationAdd, kPremiumCoins);
    seconds(0.2f);
    // The first failure repeats the same entry, the second gives it up and moves on to 2.
    server.fail(6);
    EXPECT_EQ(posted(), "COINS_UPDATE 1;COINS_UPDATE 1;");
    server.fail(6);
    EXPECT_EQ(posted(), "COINS_UPDATE 1;COINS_UPDATE 1;COINS_UPDATE 2;");
    // Code 1111 counts as final: entry 2 is not repeated although its status is false. Code 500
    // below is repeated, so the requests are 1, 1, 2, 3, 3, five in all.
    server.answer(reply(1111));
    EXPECT_EQ(posted(), "COINS_UPDATE 1;COINS_UPDATE 1;COINS_UPDATE 2;COINS_UPDATE 3;");
    server.answer(reply(500));
    server.answer(reply(200));
    EXPECT_EQ(server.requests.size(), 5u);
}

TEST_F(CurrencyLogTest, TheGameMayEndWhileAPostRuns) {
    change(1, kOperationAdd, kPremiumCoins);
    change(2, kOperationAdd, kPremiumCoins);
    seconds(0.2f);
    // One post is under way and one entry waits. The late answer must neither reach the released
    // manager nor bring out the second entry.
    PLAnalyticsManager::releaseShared();
    server.answer(reply(200));
    EXPECT_EQ(server.requests.size(), 1u);
}

TEST_F(CurrencyLogTest, NothingIsPostedWhileTheServerWantsNoLog) {
    // Replaces the settings from the constructor by some without the currency mode.
    EventKit::configure(R"({"GlobalConfig":{}})");
    change(1, kOperationAdd, kPremiumCoins);
    seconds(0.2f);
    EXPECT_EQ(server.requests.size(), 0u);
}

TEST_F(CurrencyLogTest, TheLogHoldsNoKeys) {
    EventKit kit(application);
    PLAnalyticsManager* hub = PLAnalyticsManager::sharedPLAnalyticsManager();
    hub->startAnalyticsSessions();
    hub->setFlurryUserId();
    hub->logCommonInfoForEventId("ORDERUIOPEN");
    change(1, kOperationAdd, kPremiumCoins);
    seconds(0.2f);
    const std::string log = getLog();
    // These two show that the log was written at all; without them the search for keys below would
    // also pass on an empty log.
    EXPECT_NE(log.find("ORDERUIOPEN"), std::string::npos);
    EXPECT_NE(log.find("COINS_UPDATE"), std::string::npos);
    for (const std::string& secret :
        {std::string("flurry-secret"), std::string(BuildSettings::GAME_SERVER_KEY), server.header("X-ZEV-CHECKSUM")})
        EXPECT_EQ(log.find(secret), std::string::npos);
}

}
