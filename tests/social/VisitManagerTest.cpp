// On the way to a neighbour and home again: whatever fails or comes between, the player is at one place, and his own game
// is whole.
#include "Phone.h"
#include "VisitWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLGameConstants.h"
#include "PLGameDBManager.h"
#include "PLHelpModel.h"
#include "PLObject.h"
#include "PLReadSocialMessagePopUp.h"
#include "PLRoadSideShopLayer.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLTreeRevivalManager.h"
#include "PLTutorialManager.h"
#include "PLUIPllowPatch.h"
#include "VXNSocialWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/MenuItem.h"

#include <algorithm>
#include <ctime>
#include <set>

namespace {

class VisitManagerTest : public VisitWorld {};

// Whether the friends' panel was ever opened or not.
TEST_F(VisitManagerTest, NewMessagesAreCountedAtHomeAndAfterAVisit) {
    // Makes the sender of the messages a known user. OR REPLACE keeps the statement from failing
    // if the row is already there.
    PLGameDBManager::sharedInstance(true)->execute(
        "INSERT OR REPLACE INTO social_linked_users (cid, user_name, user_level, relation, social_id) VALUES('2001', 'Rose', 5, 7, 2)");
    // Fetches one message, answers the request with it and returns what the counter shows about a
    // minute later, or "none" without a label. The id is added to the sending time too, so message
    // 2 is one second newer than message 1.
    const auto arrive = [this](int id) {
        PLSocialMessageManager::getSharedInstance(true)->getMessagesFromServer();
        answerFarm(R"({"messages":[{"cid":)" + std::to_string(id) + R"(,"sent_at":)" +
                   std::to_string(static_cast<std::int64_t>(LEFT) + id) + R"(,"message":"hello","sender_id":"2001","receiver_id":")" +
                   player()->getUserId() + R"(","message_type":6}],"has_more":false})");
        pass(61, 1);
        const auto* count = dynamic_cast<Label*>(onHud("unreadMsgCountLabel"));
        return count ? count->getString() : "none";
    };
    EXPECT_EQ(arrive(1), "1");
    goTo("2001");
    visits()->loadHome();
    answerFarm("{}");
    // Nothing was read in between, so the first message still counts and the second one makes two.
    EXPECT_EQ(arrive(2), "2");
}

TEST_F(VisitManagerTest, GoesOutOnAndHome) {
    const std::size_t own = patches();
    // Neither his own id nor an empty one starts a visit. The refusals come before goTo, which
    // needs a manager that is not busy.
    EXPECT_FALSE(visits()->visitNeighbor(player()->getUserId()));
    EXPECT_FALSE(visits()->visitNeighbor(""));
    goTo("2001");
    EXPECT_FALSE(visits()->visitNeighbor("2001")) << "he is there";
    goTo("3001");
    // 4221 and the 100 earned at the neighbour's make 4321. The sum must survive the way home and
    // then a kill, which shows that money earned away goes to his own game.
    player()->setCoins(4221);
    controller()->updateAndLogCurrency(100, kOperationAdd, kPremiumCoins, "ROADSIDESOLDITEMREWARD");
    visits()->loadHome();
    EXPECT_FALSE(visits()->visitNeighbor("2001")) << "a switch runs";
    // The server answers with an older state of the own farm. The coins and the number of patches
    // show that it does not replace the game on the phone.
    answerFarm(Files::read(source() + "/build/deployment/farms/level10.json").value_or(""));          // as it was once
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_EQ(player()->getCoins(), 4321);
    EXPECT_EQ(patches(), own);
    EXPECT_TRUE(isOnFarm());
    leave();
    kill();
    EXPECT_EQ(player()->getCoins(), 4321);
    EXPECT_EQ(patches(), own);
}

// What grows at home rings at its time, wherever he leaves the game, and what is made by then does not hide what comes next.
TEST_F(VisitManagerTest, TheOwnFarmCallsWhoLeavesFromANeighbours) {
    const Phone phone;
    // Goes to the background, collects what the phone was told to announce, and comes back, after
    // which nothing may be left to announce. The ids are dropped and a set is used, so two results
    // are equal when their calls are, whatever their ids and order.
    const auto told = [&] {
        leave();
        std::set<std::pair<std::int64_t, std::string>> calls;
        for (const auto& [id, call] : phone.told) calls.insert(call);
        comeBack();
        EXPECT_TRUE(phone.told.empty());
        return calls;
    };
    player()->setLevel(17);                           // trains call too
    for (const double later : {0, 700, 3000}) {
        SCOPED_TRACE(later);
        Clock::pin(LEFT + later);
        told();                                       // the makers catch up when he is back
        const auto home = told();
        // Without a minimum, two empty sets would be equal and the comparison below would prove
        // nothing.
        EXPECT_GT(home.size(), 4u);
        // Each trip starts with the clock at LEFT, and the clock goes ahead only at the
        // neighbour's. So what gets done in those 700 or 3000 seconds gets done while the player
        // is away.
        Clock::pin(LEFT);
        for (const char* neighbour : {"2001", "3001"}) {
            goTo(neighbour);
            Clock::pin(LEFT + later);
            EXPECT_EQ(told(), home) << neighbour;
            Clock::pin(LEFT);
        }
        goHome();
    }
}

// The outline of a field with tall flowers reaches beside them, but takes nothing from what is seen there.
TEST_F(VisitManagerTest, AWitheredTreeHearsEachTapOnItsTrunk) {
    goTo("3001");
    lookAt({13, 17});
    PLUIObject *tree = viewAt({13, 17}), *sunflowers = viewAt({13, 19});
    const Point foot = PLMainController::getMap()->convertToWorldSpace(tree->getPosition());
    int trunk = 0, flowers = 0;
    // Tries each whole point from -100 to 40 across and -40 to 60 up around the foot of the tree,
    // 141 times 101 or 14241 points.
    for (float x = -100; x <= 40; ++x)
        for (float y = -40; y <= 60; ++y) {
            const Point at = foot + Point{x, y};
            const bool flower = sunflowers->isDrawnAt(at);
            // Only points inside the touch area of the sunflowers count, where one of the two is
            // really drawn. Where both are drawn the point belongs to the flowers.
            if (!sunflowers->isMyTouch(at) || !(flower || tree->isDrawnAt(at))) continue;
            ++(flower ? flowers : trunk);
            EXPECT_EQ(controller()->getFrontAt(at) == tree, !flower) << x << ", " << y;
        }
    // Both kinds of points must have occurred, or the loop could pass without having compared
    // anything.
    EXPECT_GT(trunk, 0);
    EXPECT_GT(flowers, 0);
}

// The system ends the game while he is there: the note about hearts has been read all the same.
TEST_F(VisitManagerTest, ALessonReadAtANeighboursIsDone) {
    // Clears the bit of this step, so that it is open again. The second flag word holds the steps
    // from 32 on: a step numbered 35 would be bit 3.
    player()->updateTutorialFlag2(player()->getTutorialFlag2() & ~(1U << (kStepLikeNeighbour - 32)));
    state()->setNeighborVisitFrom(kVisitFromLeaderboard);
    goTo("2001");
    ASSERT_TRUE(state()->getTutorialManager()->closeNote());
    // He goes to the background and is killed without loadHome in between, so the lesson must have
    // reached his own saved game from the neighbour's farm.
    leave();
    kill();
    EXPECT_TRUE(state()->getTutorialManager()->isDone(kStepLikeNeighbour));
}

TEST_F(VisitManagerTest, AFarmIsShownWithoutWhatOnlyItsOwnerNeeds) {
    const Ref<WTMap> farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(neighbour("2001")));
    // Takes the keys out of the user's section before the farm is sent. goTo cannot be used for
    // this, since it answers with the unchanged file.
    for (const char* key : {"tutorial_step", "tutorial_substep", "obj_max_id"})
        farm->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user")->deleteValueForKey(key);
    visits()->visitNeighbor("2001");
    answerFarm(WTJsonUtil::getStringFromMap(farm));
    EXPECT_EQ(state()->getGameMode(), kModeVisiting);
    EXPECT_TRUE(isOnFarm());
}

// A fixed second of loading, and little more: what is left is the work of this thread.
TEST_F(VisitManagerTest, AFarmIsShownSoonAfterTheAnswer) {
    // The processor time of the calling thread in seconds. Waiting and the load of other processes
    // do not count, which keeps the limit below steady on a busy machine.
    const auto busy = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    frame();
    ASSERT_FALSE(isOnFarm());
    const std::string farm = Files::read(source() + "/build/deployment/farms/level14.json").value_or("");
    const double begun = busy();
    // Answered directly, because answerFarm lets two seconds pass and would hide the moment at
    // which the farm appears.
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":)" + farm + "}");
    double shown = 0;
    // Counts game time frame by frame. The bound of 5 ends the loop if the farm does not come, and
    // the check below then fails, as 5 - 1 is far above either limit.
    for (; !isOnFarm() && shown < 5; shown += FRAME) frame();
    const double work = busy() - begun;
#ifdef __SANITIZE_ADDRESS__
    constexpr double LITTLE = 1;                      // every step takes several times as long
#else
    constexpr double LITTLE = 0.3;
#endif
    // Game time beyond the fixed second and real work are added up. A farm shown after 1.1 seconds
    // with 0.1 seconds of work gives 0.2, which is within 0.3.
    EXPECT_LT(shown - 1 + work, LITTLE);
}

TEST_F(VisitManagerTest, MessagesAreFetchedAtHomeAndAway) {
    // Counts over the whole list of requests, so the checks compare with the count at the start.
    // 75 seconds bring exactly one more fetch at home, and the same time at the neighbour's again
    // one.
    const auto fetches = [this] {
        return std::ranges::count_if(
            server.requests, [](const Server::Request& one) { return one.url.find("/messages?") != std::string::npos; });
    };
    const auto first = fetches();
    pass(75, 0.5f);
    EXPECT_EQ(fetches(), first + 1);
    goTo("2001");
    pass(75, 0.5f);
    EXPECT_EQ(fetches(), first + 2);
}

// On a friend's farm the button that leads there rests, and can be told from one that works.
TEST_F(VisitManagerTest, ALetterLeadsToItsWriterUnlessThePlayerIsThere) {
    goTo("2001");
    // 2001 is where the player stands and 3001 is elsewhere, so the two rounds expect opposite
    // answers from the same letter.
    for (const std::string id : {"2001", "3001"}) {
        SCOPED_TRACE(id);
        const Ref<WTMap> map = makeRef<WTMap>();
        map->setString("cid", id);
        map->setString("user_name", "A friend");
        const Ref<PLSocialModelTwo> writer = makeRef<PLSocialModelTwo>();
        writer->populate(map);
        const Ref<PLBasePopUp> letter(PLReadSocialMessagePopUp::getInstance(nullptr, writer, kSocialTabFriends));
        const auto* way = dynamic_cast<MenuItem*>(memberOf(letter, "farmVisitMenuItem_"));
        ASSERT_TRUE(way);
        EXPECT_EQ(way->isEnabled(), id != "2001");
        // Full opacity marks the button that works; the resting one must be drawn with less.
        EXPECT_EQ(way->getOpacity() == 255, id != "2001");
    }
}

TEST_F(VisitManagerTest, TheWholeCardOfAFriendBelowTheStallLeadsToHisFarm) {
    for (const auto& [id, name] : {std::pair<std::string, std::string>{"2001", "Joan"}, {"3001", "Ruth"}}) {
        PLSocialManagerTwo::getSharedInstance(true)->populateSocialTable(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"cid":")" + id + R"(","user_name":")" + name + R"(","level":9,"relation":7,"social_id":)" + id + R"(,"timestamp":30}])")));
        popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        pass(1);
        Node* card = memberOf(open().back(), "rightFriendNode");                // the last one's
        EXPECT_EQ(dynamic_cast<Label*>(memberOf(card, "rightFrindNameLabel_"))->getString(), name);
        const Node* portrait = memberOf(card, "rightFriendDP_");
        // The position of a node is given in its parent's coordinates, so the parent has to
        // convert it. The finger goes to the portrait, not to a button, because the whole card is
        // meant to react.
        const Point at = portrait->getParent()->convertToWorldSpace(portrait->getPosition());
        finger(TouchPhase::Began, at);
        pass(0.12f);
        finger(TouchPhase::Ended, at);
        pass(0.5f);
        // Looks for the friend's id in the address. The request of the first round is still in the
        // list but cannot satisfy the second, whose id differs.
        EXPECT_TRUE(std::ranges::any_of(server.requests,
            [way = "/" + id + "/gamestate"](const Server::Request& one) { return one.url.find(way) != std::string::npos; }));
        answerFarm(neighbour(id));
        goHome();
    }
}

TEST_F(VisitManagerTest, FollowingEndsAtTheLimit) {
    const auto follows = [this] {
        return std::ranges::count_if(server.requests, [](const Server::Request& one) { return one.url.ends_with("/v2/follow"); });
    };
    // Enters one user with the given relation into the social table, in the same form in which a
    // list from the server would come.
    const auto know = [](int id, int relation) {
        const auto users = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
            R"({"users":[{"cid":")" + std::to_string(id) + R"(","user_name":"One","level":3,"relation":)" + std::to_string(relation) +
            R"(,"timestamp":5,"social_id":)" + std::to_string(id) + "}]}"));
        PLSocialManagerTwo::getSharedInstance(true)->populateSocialTable(users->getValueForKey<WTArray>("users"));
    };
    goTo("2001");
    know(50, kRelationBot);
    const int limit = PLGameConstants::sharedGameConstants(true)->getSocialFollowLimit();
    // Starts at 1 and so enters one fewer than the limit: with a limit of 5 these are 9001 to
    // 9004. The bot would be the fifth if it counted, and the first press would send nothing.
    for (int i = 1; i < limit; ++i) know(9000 + i, kRelationFollowed);
    PLControlLayer::sharedControlLayer(true)->followNeighborPressed();
    EXPECT_EQ(follows(), 1);
    // Now the limit is reached by followed users alone. The second press must leave the count of
    // requests as it was and tell the player why.
    know(9000, kRelationFollowed);
    PLControlLayer::sharedControlLayer(true)->followNeighborPressed();
    EXPECT_EQ(follows(), 1);
    EXPECT_TRUE(find("You cannot follow any more farms."));
}

TEST_F(VisitManagerTest, AHarvestIsSavedBeforeThePlayerLeaves) {
    const auto crops = [] { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey("3_2_2"); };
    // Takes out the whole stock, so that whatever is counted later comes from this harvest.
    PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey("3_2_2", crops(), {});       // the silo was full
    // Puts the empty stock into the saved game. The crops found after the kill can then only come
    // from a save made after the harvest.
    state()->getGameStateHandler()->saveNow();
    for (const Ref<Node>& child : controller()->getMainLayer()->getChildren())
        if (auto* field = dynamic_cast<PLUIPllowPatch*>(child.get())) field->harvestCrop();
    // Starting the visit has to save the harvest: the test calls neither leave() nor saveNow()
    // between here and the kill.
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    const int harvested = crops();
    EXPECT_GT(harvested, 0);
    kill();
    EXPECT_EQ(crops(), harvested);
}

// The server tells it with each answer to a posted game, until it has got one that knows.
TEST_F(VisitManagerTest, GiftCardsAndHelpComeOnceWhenThePlayerIsHome) {
    // The id of the latest post of the own game, or 0 without one. The list is searched from its
    // end, and a body is demanded because fetching a farm uses the same kind of address without
    // one.
    const auto post = [this] {
        const auto found = std::find_if(server.requests.rbegin(), server.requests.rend(),
            [](const Server::Request& one) { return one.url.ends_with("user/1001/gamestate") && !one.body.empty(); });
        return found == server.requests.rend() ? 0 : found->id;
    };
    const auto login = [] { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); };
    const Ref<WTArray> trees = Ref<WTArray>::adopt(state()->getFarmManager()->getCurrentFarm()->getTreesR());
    const std::string tree = trees->getValueAtIndex<PLObject>(0)->getClientId();
    // Asks the manager anew each time, since the kill further down replaces the running game. Only
    // the tree's id is kept across it.
    const auto help = [&tree] { return state()->getTreeRevivalManager()->getHelpFor(tree)->getHelpStatus(); };
    // Answers one request by its id, whatever was sent after it, with two gift cards and the help
    // for the tree. The time of sending can be chosen, so that a test can send the same gift again
    // or a different one.
    const auto answer = [&](int request, int sent = 1'800'000'000) {
        ASSERT_NE(request, 0);
        const std::string body =
            R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":{"server_updates":{"vouchers":[{"amount":2,"ts":)" +
            std::to_string(sent) + R"(}],
            "tree_revival":[{"cid":")" +
            tree + R"(","help_status":2,"helper_id":"2001","helper_name":"Rose","session_num":1}]}}})";
        WTNetworkHandler::postFetchSuccess(request, body, WTServerDigest::getDigest(body));
        pass(0.5f);
    };
    state()->getTreeRevivalManager()->askForHelpForTree(trees->getValueAtIndex<PLObject>(0));
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":{}})");
    login();
    int cards = player()->getVouchers();
    visits()->visitNeighbor("4001");
    const int farm = server.requests.back().id;
    // The answer comes while the farm of 4001 is still being fetched. This gift is 50 seconds
    // older than the default one, so the later gift counts as a new one.
    answer(post(), 1'799'999'950);
    EXPECT_EQ(player()->getVouchers(), cards);
    WTNetworkHandler::postFailure(farm, 1003);
    pass(0.2f);
    answerDialog(0);
    // The expectation raises cards by 2 as it compares, and the checks that follow build on the
    // new value. The gift that waited on the way is credited once he is back.
    EXPECT_EQ(player()->getVouchers(), cards += 2) << "the visit was called off";
    goTo("2001");
    answer(post());
    EXPECT_EQ(player()->getVouchers(), cards) << "he is not there";
    visits()->loadHome();
    answerFarm("{}");
    // Received at the neighbour's, credited at home: with 10 cards at the start there were 12
    // after the first gift and are 14 now. The checks below send this same gift twice more and
    // expect 14 to stay.
    EXPECT_EQ(player()->getVouchers(), cards + 2);
    EXPECT_EQ(help(), kHelpGiven);
    answer(post());
    EXPECT_EQ(player()->getVouchers(), cards + 2);
    leave();
    // Empties the list so that post() cannot find a request from before the kill and answer that
    // one instead.
    server.requests.clear();
    kill();
    login();
    state()->getGameStateHandler()->postGameStateToServer();
    answer(post());
    EXPECT_EQ(player()->getVouchers(), cards + 2);
    EXPECT_EQ(help(), kHelpGiven);
}

TEST_F(VisitManagerTest, WithoutANetworkThePlayerStaysOrComesHome) {
    const std::size_t own = patches();
    ASSERT_TRUE(visits()->visitNeighbor("2001"));
    fail();
    // On the way out button 0 asks again and button 1 gives up, which leads back to the own farm
    // with the remembered level at 0 again.
    answerDialog(0);        // once more
    fail();
    answerDialog(1);
    EXPECT_EQ(state()->getUserLevelBeforeVisitNeighbour(), 0);
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_TRUE(isOnFarm());
    EXPECT_EQ(patches(), own);
    goTo("2001");
    visits()->loadHome();
    fail();
    answerDialog(1);        // he may as well stay
    EXPECT_EQ(state()->getGameMode(), kModeVisiting);
    EXPECT_TRUE(isOnFarm());
    visits()->loadHome();
    fail();
    // On the way home button 0 insists. When that fails too no further answer is needed: the own
    // farm comes up within two seconds.
    answerDialog(0);
    fail();
    pass(2);
    EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
    EXPECT_EQ(patches(), own);
    EXPECT_TRUE(isOnFarm());
}

TEST_F(VisitManagerTest, AKillOnTheWayLeavesTheOwnGameWhole) {
    const std::size_t own = patches();
    // 0 is killed while the request is open, 1 at the neighbour's, and 2 on the way home.
    for (const int moment : {0, 1, 2}) {
        SCOPED_TRACE(moment);
        // 1000, 1001 and 1002 differ, so a round cannot pass with the saved game of the one
        // before.
        player()->setCoins(1000 + moment);
        ASSERT_TRUE(visits()->visitNeighbor("2001"));
        if (moment > 0) answerFarm(neighbour("2001"));
        if (moment > 1) visits()->loadHome();
        leave();
        kill();
        EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
        EXPECT_EQ(player()->getCoins(), 1000 + moment);
        EXPECT_EQ(patches(), own);
    }
}

}
