// The server, a login or a recovery may put another account in the player's place: it finds its own friends and letters on this device.
#include "farm/FarmWorld.h"
#include "social/VisitWorld.h"

#include "PLDailyLoginManager.h"
#include "PLDeltaManager.h"
#include "PLDeviceOwner.h"
#include "PLFacebookManager.h"
#include "PLGameDBManager.h"
#include "PLGiftManager.h"
#include "PLNotificationManager.h"
#include "PLPackManager.h"
#include "PLPromptManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLUserState.h"
#include "PLVoucherManager.h"
#include "VXNSocialWrapper.h"
#include "WTUserDefaults.h"
#include "catalogue/Server.h"

namespace {

// Checks what becomes of a player's traces on the device when the account changes. The constructor
// leaves friends, letters and settings behind, a test writes another name under OWNER, and
// PLDeviceOwner::follow() compares that note with the player of the loaded game. The player
// himself stays the same: "another" is the former owner and player() the newcomer. kept() puts all
// traces into one line, so that a single comparison shows what is gone.
class DeviceOwnerTest : public FarmWorld {
protected:
    DeviceOwnerTest() {
        PLGameDBManager::sharedInstance(true)->populateGameDB();
        const std::string me = player()->getUserId();
        // One friend, two letters from her and the time of the last letter sent. One letter is for
        // this player at 200, the other for "another" at 300, which lets a later test tell whose
        // letters a time was taken from.
        for (const std::string& row : {std::string("social_linked_users (cid, user_name, user_level, relation, social_id, updated_time) "
                                                   "VALUES('2001', 'Rose', 5, 7, 2, 100)"),
                 "social_messages (msg_id, sender_id, receiver_id, msg_time) VALUES(1, '2001', '" + me + "', 200)",
                 std::string("social_messages (msg_id, sender_id, receiver_id, msg_time) VALUES(2, '2001', 'another', 300)"),
                 std::string("social_msg_sent_time (user_id, last_msg_time) VALUES('2001', 400)")})
            EXPECT_TRUE(PLGameDBManager::sharedInstance(true)->execute("INSERT INTO " + row));
        // The noted time is that of the latest letter of all, 300, and belongs to the former
        // owner.
        PLGameDBManager::sharedInstance(true)->updateConstantInDb(PLSocialMessageManager::getSocialMsgTsConstantName(), 300);
        settings()->setKeyValue(PLVoucherManager::NEW_CARDS, 3);
        settings()->setKeyValue(PLDailyLoginManager::EXTRA_SPIN, 500);
        settings()->setKeyValue(PLNotificationManager::SPIN_CALL, 600);
        settings()->setKeyValue(PLPackManager::STARTS, 5);
        state()->getPromptManager()->callFor(kPromptLevelOffer);
        state()->setUserLevelBeforeVisitNeighbour(4);
    }
    ~DeviceOwnerTest() override {
        PLSocialMessageManager::releaseShared();
        PLSocialManagerTwo::releaseShared();
        PLGameDBManager::releaseShared();
    }
    static PLSocialManagerTwo* friends() { return PLSocialManagerTwo::getSharedInstance(true); }
    static WTUserDefaults* settings() { return WTUserDefaults::sharedInstance(); }
    static std::int64_t rows(const char* table) {
        return PLGameDBManager::sharedInstance(true)->getNumber(std::string("SELECT count(*) FROM ") + table);
    }
    // Friends with the two rows that are no players, letters of all, and what else there is of the former one
    static std::string kept() {
        std::string all;
        for (const char* table : {"social_linked_users", "social_messages", "social_msg_sent_time"})
            all += std::to_string(rows(table)) + " ";
        for (const char* key :
            {PLVoucherManager::NEW_CARDS, PLDailyLoginManager::EXTRA_SPIN, PLNotificationManager::SPIN_CALL, PLPackManager::STARTS})
            all += std::to_string(settings()->getIntForKey(key, 0)) + " ";
        all += state()->getPromptManager()->isCalledFor(kPromptLevelOffer) ? "offer " : "";
        return all + std::to_string(state()->getUserLevelBeforeVisitNeighbour());
    }
    Server server;
};

TEST_F(DeviceOwnerTest, AnUpdateAndALostFarmForgetNothing) {
    // In order: 3 rows of friends (Rose and the two that are no players), 2 letters, 1 time of
    // sending, then 3 cards, 500, 600 and 5 starts from the settings, the offer and level 4.
    const std::string all = "3 2 1 3 500 600 5 offer 4";
    PLDeviceOwner::follow();                          // no earlier version has noted whose this is
    EXPECT_EQ(kept(), all);
    settings()->setKeyValue(PLDeviceOwner::OWNER, "whose farm is lost");
    const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    game->setInt("farm_lost", 1);
    PLDeltaManager::sharedDeltaManager(true)->setgameStateData(game);
    // Without a lost farm the strange name under OWNER would make the next follow() clear
    // everything, and the comparison after it would prove nothing about lost farms.
    ASSERT_TRUE(PLDeltaManager::sharedDeltaManager(true)->isFarmLost());
    PLDeviceOwner::follow();
    EXPECT_EQ(kept(), all);
    PLDeltaManager::sharedDeltaManager(true)->endSearchForFarm();
    // The same call now clears, so the one before has left the strange name in place. Rose goes
    // and the two other rows stay, both letters are kept, and the number of starts falls to 1
    // where the other numbers fall to 0.
    PLDeviceOwner::follow();
    EXPECT_EQ(kept(), "2 2 0 0 0 0 1 0");
}

// What was asked for the former player is answered to nobody, and what is asked in vain is asked again.
TEST_F(DeviceOwnerTest, AnotherAccountAsksForItsOwn) {
    state()->getUserStats()->setFollowerMaxTime(100);
    friends()->requestServerForSocialUpdate();
    // Counted after the former player's question has gone out, so the two that follow, for letters
    // and for friends, make before + 2.
    const std::size_t before = server.requests.size();
    settings()->setKeyValue(PLDeviceOwner::OWNER, "another");
    PLDeviceOwner::follow();
    // The answer to the former player's question arrives after the change. Joe must not turn up
    // among the newcomer's friends or bring a gift card.
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{"social_users":[)"
                  R"({"cid":"3001","user_name":"Joe","facebook_id":"","level":3,"relation":7,"social_id":3,"timestamp":30}]}})");
    EXPECT_EQ(friends()->getFBAndInviteFriendsCount(), 0);
    EXPECT_EQ(state()->getGiftManager()->getNewGiftCardCount(), 0);

    // The time is taken from the newcomer's own latest letter, 200. With the former owner's 300
    // his letters between the two would be missed.
    PLSocialMessageManager::getSharedInstance(true)->getMessagesFromServer();
    EXPECT_TRUE(server.requests.back().url.ends_with("/messages?timestamp=200")) << "he was here before: " << server.requests.back().url;
    friends()->requestServerForLostFriends();
    ASSERT_EQ(server.requests.size(), before + 2);
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_TRUE(server.requests.back().url.ends_with("/social/updates?cursor=&timestamp=0")) << server.requests.back().url;
        server.fail(3);
        const std::size_t asked = server.requests.size();
        // No new request goes out in 590 steps of 1, and exactly one does within the next 20, so
        // the wait lies between 590 and 610. The second attempt shows that it does not grow after
        // another failure.
        for (int i = 0; i < 590; ++i) Director::shared()->stepWithoutDrawing(1);
        EXPECT_EQ(server.requests.size(), asked);
        for (int i = 0; i < 20; ++i) Director::shared()->stepWithoutDrawing(1);
        EXPECT_EQ(server.requests.size(), asked + 1);
    }
}

// The former player's link with the network, or a wish for one, stays his: the new player's game would be saved with it.
TEST_F(DeviceOwnerTest, AnotherAccountIsNotLinkedWithTheNetworkInItsPlace) {
    const auto network = [] { return PLFacebookManager::getSharedInstance(true); };
    const auto accept = [this] {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{}})");
    };
    // The answer to /register_fb comes once before the change of owner and once after it. In both
    // cases neither the player nor the network's manager may count as linked at the end.
    for (const bool before : {false, true}) {
        SCOPED_TRACE(before ? "linked before" : "linked meanwhile");
        settings()->setKeyValue(PLDeviceOwner::OWNER, player()->getUserId());
        network()->SLSocialWrapperInstalledFriendsSuccess("{}", R"({"id":"900","name":"Ann"})");
        ASSERT_TRUE(server.requests.back().url.ends_with("/register_fb"));
        if (before) accept();
        // No other game is really loaded here, so the flag that would come with it is set by hand.
        // What is left to check is whether follow() or the late answer sets it again.
        player()->setIsFacebookConnected(false);      // another game is loaded
        settings()->setKeyValue(PLDeviceOwner::OWNER, "another");
        PLDeviceOwner::follow();
        if (!before) accept();
        EXPECT_FALSE(player()->getIsFacebookConnected());
        EXPECT_FALSE(network()->getIsFacebookConnected());
    }
}

// Runs whole starts and restarts. The tests change the note under OWNER but do not call follow()
// themselves, so loading a game has to notice the new player.
class NewOwnerTest : public VisitWorld {};

// Each start asks for the friends of whoever is logged in there, and the kit takes a while to log out.
TEST_F(NewOwnerTest, TheFormerOnesNetworkIsLeft) {
    constexpr const char* NETWORK = "com/orv/convivio/ConvivioHelper";
    bool isAsked = false, isLoggedOut = false;
    Java::standIn(NETWORK, "getIsFacebookLoggedIn", [](const Java::Arguments&) { return true; });
    Java::standIn(NETWORK, "logoutFacebook", [&](const Java::Arguments&) { return isLoggedOut = true, Java::Value(); });
    Java::standIn(NETWORK, "getInstalledGameFriendsList", [&](const Java::Arguments&) { return isAsked = true, Java::Value(); });
    const std::string me = player()->getUserId();
    // isLinked is what the newcomer's saved game says, and loggedIn is the account for which the
    // last login with the network was reported. The first two rows keep the network and ask for
    // friends; the last two log out, although the kit says in all four that somebody is logged in.
    const struct { const char* whose; bool isLinked; std::string loggedIn; } NETWORKS[] = {{"the new one's", true, ""},
        {"the new one's, who has just logged in there", false, me}, {"the former one's, who had logged in there", false, "another"},
        {"the former one's", false, ""}};
    for (const auto& [whose, isLinked, loggedIn] : NETWORKS) {
        SCOPED_TRACE(whose);
        player()->setIsFacebookConnected(isLinked);
        // The start after kill() reads the saved game, so the link has to be written there first.
        state()->getGameStateHandler()->saveNow();
        WTUserDefaults::sharedInstance()->setKeyValue(PLDeviceOwner::OWNER, "another");
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(
            R"({"id":")" + (loggedIn.empty() ? me : loggedIn) + R"(","fbId":")" + (loggedIn.empty() ? "" : "900") + R"("})");
        // Cleared after the login was reported, so that the two flags tell only what the new start
        // does.
        isAsked = isLoggedOut = false;
        kill();
        EXPECT_EQ(isAsked, isLinked || loggedIn == me);
        EXPECT_EQ(isLoggedOut, !isAsked);
    }
    PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(nullptr);
    EXPECT_TRUE(PLFacebookManager::getSharedInstance(true)->isLoggedIn()) << "he has connected his own";
}

// The former one asked for his friends, and a restart brought another player.
TEST_F(NewOwnerTest, IsNotLinkedByALateAnswerOfTheNetwork) {
    PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(nullptr);
    WTUserDefaults::sharedInstance()->setKeyValue(PLDeviceOwner::OWNER, "another");
    // The player's own game serves as the server's answer, so the restart loads him while the note
    // under OWNER names somebody else.
    const std::string game = WTJsonUtil::getStringFromMap(Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR()));
    beginRestart();
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000},"Response":)" + game + "}");
    frame();
    // The friends that were asked for before the restart arrive while it is still under way. They
    // must not lead to a /register_fb, neither now nor once the farm is there.
    VXNSocialWrapper::sharedInstance()->didGetInstalledFBFriends("{}", R"({"id":"900","name":"Ann"})");
    pass(2);
    ASSERT_TRUE(isOnFarm());
    EXPECT_TRUE(std::ranges::none_of(server.requests, [](const auto& one) { return one.url.ends_with("/register_fb"); }));
}

TEST_F(NewOwnerTest, IsNoticedWithEachGameThatIsLoaded) {
    const std::pair<const char*, std::function<void()>> ways[] = {{"a start", [this] { kill(); }},
        {"a restart that the server wants", [this] { beginRestart(); endRestart(); }}};
    for (const auto& [way, load] : ways) {
        SCOPED_TRACE(way);
        // Put in anew for each way, since the load before has removed it. The check at the end
        // asks for this cid alone and is not disturbed by other rows in the table.
        PLGameDBManager::sharedInstance(true)->execute(
            "INSERT INTO social_linked_users (cid, user_name, user_level, relation, social_id) VALUES('9001', 'Joan', 5, 7, 9)");
        WTUserDefaults::sharedInstance()->setKeyValue(PLDeviceOwner::OWNER, "another");
        load();
        EXPECT_EQ(WTUserDefaults::sharedInstance()->getStringForKey(PLDeviceOwner::OWNER, ""), player()->getUserId());
        EXPECT_EQ(PLGameDBManager::sharedInstance(true)->getNumber("SELECT count(*) FROM social_linked_users WHERE cid = '9001'"), 0);
    }
}

}
