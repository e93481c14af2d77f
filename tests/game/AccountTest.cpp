// The server moves the player to another account while the game restarts.
#include "loading/StartWorld.h"

#include "VXNSocialWrapper.h"

namespace {

// Restarts the game as user 1001, answers with an order to become 2002, and checks that the second
// request, the player and the social user all follow.
class AccountTest : public StartWorld {
protected:
    // The text in more goes inside the user object right after the coins, so it must be empty or
    // begin with a comma.
    static std::string reply(const char* cid, int coins, const char* more) {
        return R"({"Required":{"status":true,"statusCode":100,"time":1700000100},"Response":{"data":{"user":{"cid":")" + std::string(cid) +
               R"(","level":3,"obj_max_id":5,"tutorial_step":1,"tutorial_substep":0,"language":"en","coins":)" + std::to_string(coins) +
               more + R"(},"grid_objs":{}}}})";
    }
    Server server;
};

TEST_F(AccountTest, TheGameOfTheNewAccountIsLoaded) {
    start();
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    // Requests of the login are dropped, so the restart's own is number 0.
    server.requests.clear();
    PLGameRestartManager::getSharedInstance(true)->restartGame(0);
    frames(1);
    ASSERT_EQ(server.requests.size(), 1u);
    server.answer(reply("1001", 5, R"(,"actions":[{"action_type":1,"action_data":{"new_userid":"2002"}}])"));
    ASSERT_EQ(server.requests.size(), 2u);
    EXPECT_TRUE(server.requests[1].url.ends_with("user/2002/gamestate")) << server.requests[1].url;
    // 777 coins against 5 before show whose game was loaded.
    server.answer(reply("2002", 777, ""));
    seconds(2);
    EXPECT_EQ(player()->getUserId(), "2002");
    EXPECT_EQ(player()->getCoins(), 777);
    EXPECT_EQ(VXNSocialWrapper::sharedInstance()->getUser()->getUserKey(), "2002");
}

}
