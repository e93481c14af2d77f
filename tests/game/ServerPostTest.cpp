// The saved game on its way to the game server, and what the answers bring.
#include "catalogue/Server.h"
#include "farm/FarmWorld.h"
#include "game/SaveListener.h"

#include "PLGameStateHandler.h"
#include "PLRewardsManager.h"
#include "PLSavePause.h"
#include "PLUserState.h"
#include "WTDialogView.h"
#include "VXNSocialWrapper.h"

#include <algorithm>

namespace {

// A fixture that plays the game against a scripted server. A test starts a post through saver(),
// looks at what server.requests has collected, then settles the open request with answer() or
// fail() and lets frames run with seconds() where the effect comes later. The list grows through a
// whole test unless it is cleared, so the expected sizes are running totals.
class ServerPostTest : public SavedWorld {
protected:
    // Asks the state anew at each call, because a restart puts another handler in its place.
    // Whoever needs the old one must hold it in a Ref beforehand.
    static PLGameStateHandler* saver() { return state()->getGameStateHandler(); }
    // Hands the answer of a login straight to the wrapper, so no request for it appears in
    // server.requests. The id given here is the 1001 that the tests later find in the address and
    // in user_id.
    void login() const { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); }
    // The updates go in as raw JSON and must be a complete value: "{}" makes an accepted post that
    // brings nothing.
    static std::string reply(const std::string& updates) {
        return R"({"Required":{"status":true,"statusCode":0,"time":1700000000,"statusMsg":"OK"},"Response":{"server_updates":)" + updates +
               "}}";
    }
    // The stamp is read after updateLikeTimeStamp, so this is more than a look: calling it makes
    // the stats take their step first.
    static std::int64_t latestLike() {
        state()->getUserStats()->updateLikeTimeStamp();
        return state()->getUserStats()->getLikedTimeStamp();
    }
    Server server;
};

TEST_F(ServerPostTest, TheFarmIsPostedOnceItIsLoadedAndTheGameGoesOn) {
    PLMainController::sharedMainController(true)->loadObjects();
    EXPECT_EQ(server.requests.size(), 0u);            // nobody is logged in: the game plays without a server
    login();
    // The prizes are asked for before the list is cleared, so that their request is not counted
    // beside the one post expected below.
    state()->getRewardsManager()->loadRewardsOnce();
    server.requests.clear();
    PLMainController::sharedMainController(true)->loadObjects();
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(server.requests[0].url.ends_with("user/1001/gamestate")) << server.requests[0].url;
    const auto body = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(server.requests[0].body));
    EXPECT_EQ(WTMap::getStringValueForKey(body, "user_id", ""), "1001");
    EXPECT_TRUE(body->getValueForKey<WTMap>("data")->getValueForKey("grid_objs"));
    EXPECT_FALSE(saver()->getPostInProgress());       // nobody waits for it
    player()->updateCoins(kOperationAdd, 3);
    EXPECT_TRUE(saver()->saveNow());                  // while the server thinks
    // A post carries user_id, but a save made while it is under way leaves the name out of the
    // file. The failed post from a neighbour further down expects the opposite.
    EXPECT_EQ(Files::read(WTFileUtil::getDocumentDirectoryPath() + "SampleGameState.json")->find("user_id"), std::string::npos);

    // The lists beside the likes must not disturb the reading; what is checked afterwards is the
    // time of the last like.
    server.answer(
        reply(R"({"new_liked_count":2,"last_liked_time":1700000123,"shop_items":[{"cid":"a"}],"tree_revival":[],"vouchers":[]})"));
    seconds(0.1f);
    EXPECT_EQ(latestLike(), 1'700'000'123);
}

TEST_F(ServerPostTest, AFailureIsSilentAndTriedAgainAtTheNextOccasion) {
    login();
    EXPECT_EQ(saver()->postGameStateToServer(), PLGameStateHandler::Saved);
    EXPECT_EQ(saver()->postGameStateToServer(), PLGameStateHandler::Saved);      // one at a time
    // Both calls said Saved, yet one request went out: the result does not tell whether a new one
    // was sent.
    EXPECT_EQ(server.requests.size(), 1u);
    server.fail(6);
    seconds(0.1f);
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(MessageBox::takeRecorded().empty());
    saver()->postGameStateToServer();
    EXPECT_EQ(server.requests.size(), 2u);
    server.answer(reply("{}"));
}

// An accepted post proves that there is a connection.
TEST_F(ServerPostTest, PrizesThatCouldNotBeFetchedAreAskedForAfterTheNextPost) {
    login();
    // Counts over all requests so far, posts included in the list but not in the sum, so the
    // expected values 2, 3 and 3 are totals.
    const auto asked = [this] {
        return std::ranges::count_if(
            server.requests, [](const Server::Request& one) { return one.url.find("/rewards?") != std::string::npos; });
    };
    const auto post = [this] {
        saver()->postGameStateToServer();
        server.answer(reply("{}"));
        seconds(0.1f);
    };
    state()->getRewardsManager()->loadRewardsOnce();
    // One failure for the first try and one for its repetition. The five seconds after them bring
    // no third, which leaves the total at 2.
    server.fail(3);
    server.fail(3);
    seconds(5);
    EXPECT_EQ(asked(), 2);
    post();
    // Must hold before going on, since the answer below is meant for this third request for
    // prizes.
    ASSERT_EQ(asked(), 3);
    server.answer(reply("{}"));                       // there are none
    post();
    EXPECT_EQ(asked(), 3);
}

// A restart replaces the saver, which a slow disk may keep alive: the answer belongs to the game that went.
TEST_F(ServerPostTest, AnAnswerAfterTheRestartBeganChangesNothing) {
    login();
    saver()->postGameStateToServer();
    // The Ref plays the part of the slow disk: without it the flush could free the old saver, and
    // no one would be left to receive the answer.
    const Ref<PLGameStateHandler> old = saver();
    state()->flushGameState();
    server.answer(reply(R"({"new_liked_count":2,"last_liked_time":1700000123})"));
    seconds(0.1f);
    EXPECT_NE(latestLike(), 1'700'000'123);
}

TEST_F(ServerPostTest, WhoWaitsForAPostIsToldAfterASecondTry) {
    login();
    SaveListener waiting;
    saver()->postGameStateToServer(&waiting);
    // With a listener the post counts as in progress; the first test expects false for one that
    // nobody waits for.
    EXPECT_TRUE(saver()->getPostInProgress());
    server.fail(6);
    // The repetition follows at once, with no time passing, and the listener hears nothing of the
    // first failure.
    ASSERT_EQ(server.requests.size(), 2u);
    EXPECT_EQ(waiting.heard, "");
    server.answer(reply("{}"));
    EXPECT_EQ(waiting.heard, "done ");
    saver()->postGameStateToServer(&waiting);
    server.fail(6);
    server.fail(6);
    // The listener's text adds up over both posts. Two failures end the second one, and the number
    // given to fail() is passed on: two requests for each post make the four below.
    EXPECT_EQ(waiting.heard, "done failed 6 ");
    EXPECT_EQ(server.requests.size(), 4u);
    EXPECT_FALSE(saver()->getPostInProgress());
}

// What keeps a half-done change from the disk keeps it from the server: at the first try and at the second.
TEST_F(ServerPostTest, AHalfDoneChangeIsNeverPosted) {
    login();
    state()->startPostMechanism();
    SaveListener waiting;
    PLSavePause pause = PLSavePause::begin("a test changes something");
    EXPECT_EQ(saver()->postGameStateToServer(&waiting), PLGameStateHandler::Disabled);
    // Disabled does not turn the listener away: the post stays pending and goes out once the pause
    // has ended.
    EXPECT_TRUE(saver()->getPostInProgress());
    seconds(6);
    EXPECT_EQ(server.requests.size(), 0u);
    pause.end();
    seconds(6);
    ASSERT_EQ(server.requests.size(), 1u);
    // Begun while the first request is still open, so that the failure below meets a pause and the
    // second try has to wait as well.
    pause = PLSavePause::begin("a test changes something");
    server.fail(6);
    seconds(6);
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(waiting.heard, "");
    pause.end();
    seconds(6);
    ASSERT_EQ(server.requests.size(), 2u);
    server.answer(reply("{}"));
    EXPECT_EQ(waiting.heard, "done ");

    PLGameState::setPostingDisabled(true);            // a recovered game waits on disk
    EXPECT_EQ(saver()->postGameStateToServer(&waiting), PLGameStateHandler::Disabled);
    seconds(6);
    // Unlike a pause, which the post waits out, this switch ends the wait with a failure, and
    // still no request is sent.
    EXPECT_EQ(waiting.heard, "done failed 10 ");
    EXPECT_EQ(server.requests.size(), 2u);
    // The switch belongs to the class and not to this game, so it is put back by hand.
    PLGameState::setPostingDisabled(false);
}

TEST_F(ServerPostTest, WhatComesDuringAVisitWaitsForTheWayHome) {
    login();
    saver()->postGameStateToServer();                 // the player leaves
    state()->setGameMode(kModeVisiting);
    server.answer(reply(R"({"new_liked_count":1,"last_liked_time":1700000456})"));
    EXPECT_EQ(latestLike(), 0);
    state()->setGameMode(kModeOwnFarm);
    saver()->postGameStateToServer();
    // No new answer and no frame come in between: the return and the next post are enough to bring
    // in what was held back.
    EXPECT_EQ(latestLike(), 1'700'000'456);
}

TEST_F(ServerPostTest, FromANeighbourOnlyChangesArePosted) {
    login();
    // Saving first leaves no change outstanding, so the first call from the neighbour can report
    // Unchanged; the one coin then makes the difference.
    saver()->saveNow();
    frames(1);
    state()->setGameMode(kModeVisiting);
    EXPECT_EQ(saver()->postGameStateOnNeighbor(), PLGameStateHandler::Unchanged);
    player()->updateCoins(kOperationAdd, 1);
    EXPECT_EQ(saver()->postGameStateOnNeighbor(), PLGameStateHandler::Saved);
    server.fail(6);
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(saver()->saveNow());
    // After the failure the saved file carries the user's id.
    EXPECT_NE(Files::read(WTFileUtil::getDocumentDirectoryPath() + "SampleGameState.json")->find(R"("user_id":"1001")"), std::string::npos);
    state()->setGameMode(kModeOwnFarm);
}

TEST_F(ServerPostTest, AClockThatWasMovedStopsPosts) {
    login();
    VGGameLoader::sharedInstance()->setCurrentServerTime(START);
    Clock::advance(100'000);                          // waiting alone is no offence
    EXPECT_EQ(saver()->postGameStateToServer(), PLGameStateHandler::Saved);
    server.answer(reply("{}"));
    // Here the wall clock alone is set 4000 seconds on, while advance() above let time pass; that
    // is what stops the post.
    Clock::setWallClock(Clock::nowExact() + 4000);
    Scene* farm = PLMainController::sharedMainController(true)->getMainScene();
    const auto dialogs = [farm] {
        int count = 0;
        for (const Ref<Node>& child : farm->getChildren()) count += dynamic_cast<WTDialogView*>(child.get()) != nullptr;
        return count;
    };
    EXPECT_EQ(dialogs(), 0);
    saver()->postGameStateToServer();                 // nobody waits for it: the player must still know
    EXPECT_EQ(dialogs(), 1);
    SaveListener waiting;
    saver()->postGameStateToServer(&waiting);
    // Who waits is told and gets no second dialog; the one request counted below is still that
    // from before the clock was moved.
    EXPECT_EQ(waiting.heard, "aborted ");
    EXPECT_EQ(dialogs(), 1);
    EXPECT_EQ(server.requests.size(), 1u);
}

TEST_F(ServerPostTest, OnlyAReplyMayNameAnotherAccount) {
    login();
    // Builds a game of user 1001 whose actions hold a bare number, an action of type 2 and one of
    // type 1 with the new id. The first two must be passed over to reach the third.
    const auto game = [](const char* id) {
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
            R"({"data":{"user":{"cid":"1001","level":1,"obj_max_id":5,"tutorial_step":1,"tutorial_substep":0,"language":"en","actions":[7,{"action_type":2},{"action_type":1,"action_data":{"new_userid":")" +
            std::string(id) + R"("}}]}}})"));
    };
    EXPECT_TRUE(state()->loadGameStateFromServer(game("2002")));      // a file of this device
    EXPECT_EQ(VXNSocialWrapper::sharedInstance()->getUser()->getUserKey(), "1001");
    // Naming the account that is already in use is no change, and neither is a missing map; with
    // 2002 the call returns true and switches the user.
    EXPECT_FALSE(PLUser::followAccountChange(game("1001")));
    EXPECT_FALSE(PLUser::followAccountChange(nullptr));
    EXPECT_TRUE(PLUser::followAccountChange(game("2002")));
    EXPECT_EQ(VXNSocialWrapper::sharedInstance()->getUser()->getUserKey(), "2002");
}

}
