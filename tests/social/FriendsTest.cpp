// The players whom one knows: stored once, listed once, counted rightly, and asked for page by page.
#include "farm/FarmWorld.h"

#include "PLControlLayer.h"
#include "PLNeighborActionManager.h"
#include "PLPopUpManager.h"
#include "PLGameDBManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialModelTwo.h"
#include "PLSocialScene.h"
#include "PLUserState.h"
#include "catalogue/Server.h"
#include "engine/TableView.h"
#include "popups/LayoutChecks.h"

namespace {

// One row of the social table, written in the order id, relation, social id, timestamp, so that a
// list may stop there and take the default name and level. The id and the name are bare pointers:
// the strings behind them have to live until people() has copied them into a map.
struct Person { const char* id; int relation; long social, time; const char* name = "Rose"; int level = 5; };

// Rows reach the social manager in two ways: people() builds them for populateSocialTable
// directly, and answer() sends them as the reply to the request that waits at the server. What
// became of them is read back as text by listed(), so that one comparison covers who is there, in
// which order and how often.
class FriendsTest : public FarmWorld {
protected:
    // The tables have to exist before a test body stores people in them or, as the last test does,
    // hangs a trigger on one.
    FriendsTest() { PLGameDBManager::sharedInstance(true)->populateGameDB(); }
    // Both are shared instances that would outlive the test. Letting go of them here keeps the
    // people of one test out of the next.
    ~FriendsTest() override {
        PLSocialManagerTwo::releaseShared();
        PLGameDBManager::releaseShared();
    }
    static PLSocialManagerTwo* social() { return PLSocialManagerTwo::getSharedInstance(true); }
    // The keys are those of a "social_users" entry in a server answer, so populateSocialTable gets
    // the same kind of map as from a real page.
    static Ref<WTArray> people(const std::vector<Person>& all) {
        auto list = makeRef<WTArray>();
        for (const Person& one : all) {
            const auto map = makeRef<WTMap>();
            map->setString("cid", one.id);
            map->setString("user_name", one.name);
            map->setString("facebook_id", "");
            map->setInt("level", one.level);
            map->setInt("relation", one.relation);
            map->setLong("social_id", one.social);
            map->setLong("timestamp", one.time);
            list->addValue(map);
        }
        return list;
    }
    // Gives "id:name " for each row, with a blank after the last one too. A null list and an empty
    // one both give "", so a comparison with "" cannot tell them apart.
    static std::string listed(const WTArray* rows) {
        std::string text;
        for (std::size_t i = 0; rows && i < rows->count(); ++i) {
            const auto* row = rows->getValueAtIndex<PLSocialModelTwo>(i);
            text += row->getUserId() + ":" + row->getUserName() + " ";
        }
        return text;
    }
    // Wraps the text in the envelope of a successful answer. It is put in as it stands, so it must
    // be complete JSON itself.
    void answer(const std::string& response) {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":)" + response + "}");
    }
    Server server;
};

TEST_F(FriendsTest, ListsAndCounts) {
    EXPECT_EQ(social()->getFriendsCount(), 0);
    // Five rows for four people: 3001 comes with relations 3 and 7, yet is to be listed once and
    // under the first name. Mia has relation 4 and belongs to the followers, not to this list. The
    // apostrophe in O'Neil would end a quoted SQL text if it went in unescaped.
    social()->populateSocialTable(people({{"50", 0, 1, 10, "Clara"}, {"2001", 7, 2, 11, "O'Neil"}, {"3001", 3, 3, 12, "Joe"},
        {"3001", 7, 4, 13, "Joe again"}, {"4001", 4, 5, 14, "Mia"}}));
    EXPECT_EQ(listed(social()->getFriends()), "0:Fan Page 1:Connect 50:Clara 3001:Joe 2001:O'Neil ");
    // The list above has five entries, of which three do not count as friends here.
    EXPECT_EQ(social()->getFriendsCount(), 2);
    EXPECT_EQ(social()->getFBAndInviteFriendsCount(), 1);
    EXPECT_EQ(social()->getFolloweCount(), 1);
    EXPECT_EQ(social()->getNewFollowerCount(), 1);
    // A follower is new while her timestamp lies above the stored one. Mia's is 14, so a stored 14
    // already leaves nobody.
    state()->getUserStats()->setFollowerMaxTime(14);
    EXPECT_EQ(social()->getNewFollowerCount(), 0) << "the player has seen her";
    // The index leaves out the two entries at the head of the list: O'Neil stands at 4 there, and
    // 4 - 2 = 2. For the same reason the Fan Page with its id "0" is not found.
    EXPECT_EQ(social()->getFriendIndex("2001"), 2);
    EXPECT_EQ(social()->getFriendIndex("0"), -1);
    // The newest time is taken over the followers as well: 14 is Mia's, while the newest row of a
    // listed friend has 13.
    EXPECT_EQ(social()->getLastestTimeStamp(), 14);
    // Relation 502 comes under social ids 3 and 4, the two under which Joe was stored, and after
    // both he is gone. The names in these rows must not bring anybody back into the list.
    social()->populateSocialTable(people({{"3001", 502, 3, 20, "somebody else"}, {"3001", 502, 4, 21}}));
    EXPECT_EQ(listed(social()->getFriends()), "0:Fan Page 1:Connect 50:Clara 2001:O'Neil ");
}

// He is listed once, as followed. He is a friend all the same until that ends, and followed afterwards.
TEST_F(FriendsTest, AFriendMayBeFollowedToo) {
    social()->populateSocialTable(people({{"3001", 3, 3, 12, "Joe"}, {"3001", 7, 4, 13, "Joe"}, {"2001", 4, 5, 14}, {"2001", 1, 6, 15}}));
    // Fetched anew at each call, so that a check after updateRelation sees the list as it is then.
    // Index 2 is the first person, after Fan Page and Connect.
    const auto joe = [] { return Ref<PLSocialModelTwo>(social()->getFriends()->getValueAtIndex<PLSocialModelTwo>(2)); };
    const Ref<PLSocialModelTwo> rose(social()->getFollowers()->getValueAtIndex<PLSocialModelTwo>(0));
    EXPECT_EQ(joe()->getRelationType(), kRelationFollowed);
    EXPECT_TRUE(social()->isFriend(joe()));
    EXPECT_FALSE(social()->isFriend(rose));
    EXPECT_FALSE(social()->isCloseFriend(rose)) << "nobody is connected to the network that knows her";
    // This ends one of his two relations. The other one must keep him in the list, with his name,
    // although he is no close friend any more.
    social()->updateRelation("3001", kRelationUnfriended);
    EXPECT_EQ(joe()->getUserName(), "Joe");
    EXPECT_EQ(joe()->getRelationType(), kRelationFollowed);
    EXPECT_FALSE(social()->isCloseFriend(joe()));
    social()->updateLevel(21, "3001");                // as his farm says
    EXPECT_EQ(joe()->getUserLevel(), 21);
}

// On his farm: the heart stands where the button would, and the name has the rest.
TEST_F(FriendsTest, WhoCannotBeFollowedLeavesNoHoleInHisSign) {
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    const Node *heart = memberOf(hud, "neighborLikeButton_"), *name = memberOf(hud, "neighborNameLabel");
    // Measured before the first call, as the layout with the button shown. All that follows is
    // compared with these two numbers and not with the state before.
    const float place = heart->getPositionX(), width = name->getContentSize().width;
    // The same value comes twice in a row and the first one returns at the end. A method that
    // moved the heart from where it just stands, and not from its first place, would drift here.
    for (const bool visible : {false, true, true, false}) {
        hud->setSelectedFollowButton(false, visible);
        // The distance from the heart to the button is what becomes free without the button: the
        // heart moves by it and the name grows by it. With the button shown both are back at their
        // first values.
        const float room = visible ? 0 : memberOf(hud, "neighborFollowButton")->getPositionX() - place;
        EXPECT_EQ(heart->getPositionX(), place + room);
        EXPECT_EQ(name->getContentSize().width, width + room);
        EXPECT_LT(name->getBoundingBox().maxX(), heart->getBoundingBox().minX());
    }
}

TEST_F(FriendsTest, WhoNeedsHelpIsLeftOutWhenAllIsDone) {
    social()->populateSocialTable(people({{"2001", 7, 2, 11}, {"3001", 3, 3, 12, "Joe"}}));
    social()->setSelectedTab(kSocialTabNeedy);
    PLControlLayer::sharedControlLayer(true)->socialClicked();
    EXPECT_FALSE(onHud("helplbl_"));
    // The request names the people to ask about, and both the followed one and the friend have to
    // be in it.
    social()->getNeedyFromServer(0);
    ASSERT_TRUE(server.requests.back().url.ends_with("/social/needy"));
    EXPECT_NE(server.requests.back().body.find("[\"2001\",\"3001\"]"), std::string::npos) << server.requests.back().body;
    // 3001 comes back with nothing to help at, neither trees nor train, and must therefore not be
    // listed.
    answer(
        R"({"needy":[{"cid":"2001","Tree_Help_Count":2,"Train_Help_Count":1},{"cid":"3001","Tree_Help_Count":0,"Train_Help_Count":0}]})");
    EXPECT_EQ(listed(social()->getNeedy()), "2001:Rose ");
    EXPECT_TRUE(onHud("helplbl_")) << "her tab was open already";
    // The action is first noted and then carried out by applyHelpActions. It takes the one train
    // away, and the two trees keep her in the list.
    state()->getNeighborActionManager()->updateHelpActionMap("2001", 1, PLNeighborActionManager::TRAIN);
    state()->getNeighborActionManager()->applyHelpActions();
    EXPECT_EQ(social()->getNeedy()->getValueAtIndex<PLSocialModelTwo>(0)->getTreeHelpCount(), 2);
    // More is taken off than the two trees that are left. A count that would fall below zero has
    // to end like one that reaches it: she leaves the list.
    social()->decrementNeedyCount("2001", 0, 5);
    EXPECT_EQ(listed(social()->getNeedy()), "");
}

// His letter is pressed for a little way around it, too.
TEST_F(FriendsTest, ATapOnATrainThatWaitsLeadsToItsFarm) {
    social()->populateSocialTable(people({{"2001", 7, 2, 11}}));
    social()->setSelectedTab(kSocialTabNeedy);
    PLControlLayer::sharedControlLayer(true)->socialClicked();
    social()->getNeedyFromServer(0);
    answer(R"({"needy":[{"cid":"2001","Tree_Help_Count":0,"Train_Help_Count":1}]})");
    seconds(1);
    const Node* train = onHud("trainIcon_");
    ASSERT_TRUE(train);
    const Size size = train->getContentSize();
    // A point in the upper part of the icon, four fifths of the way up, turned into world
    // coordinates because tap() takes those. The wider touch area of the letter must not swallow a
    // tap here.
    const Point roof = train->convertToWorldSpace({size.width / 2, size.height * 0.8f});
    tap(roof.x, roof.y);
    EXPECT_NE(getLog().find("a visit to 2001"), std::string::npos);
}

TEST_F(FriendsTest, PagesAreAskedForWhileTheyLeadOn) {
    social()->requestServerForSocialUpdate();
    EXPECT_TRUE(server.requests.back().url.ends_with("/social/updates?cursor=&timestamp=0")) << server.requests.back().url;
    // The page has a new cursor and says that more follows, so the next request goes out by
    // itself. Its cursor is escaped, since the bare "&" of "c&2" would end the parameter, and its
    // timestamp is the 30 of the row just stored.
    answer(
        R"({"social_users":[{"cid":"2001","user_name":"Rose","facebook_id":"","level":3,"relation":7,"social_id":2,"timestamp":30}],"cursor":"c&2","has_more":true})");
    EXPECT_TRUE(server.requests.back().url.ends_with("/social/updates?cursor=c%262&timestamp=30")) << server.requests.back().url;
    const std::size_t asked = server.requests.size();
    // More is promised, but the cursor is the one that was just asked with. Going on would ask for
    // the same page for ever, so the number of requests has to stay as it is.
    answer(R"({"social_users":[],"cursor":"c&2","has_more":true})");
    EXPECT_EQ(server.requests.size(), asked);
}

TEST_F(FriendsTest, WhoIsDatedLaterHidesNobody) {
    const std::int64_t year = 365 * 86'400;
    // Joe is dated a year ahead. He is listed, but his time must not become the newest one: the
    // next request would then ask for what is later still, and pass over everybody who comes
    // within that year.
    social()->populateSocialTable(people({{"2001", 7, 2, START - 9}, {"3001", 7, 3, START + year, "Joe"}}));
    EXPECT_NE(listed(social()->getFriends()).find("3001:Joe"), std::string::npos);
    EXPECT_EQ(social()->getLastestTimeStamp(), START - 9);
    // Now the stored rows lie ahead of the clock. The time that was reached before has to hold,
    // and Clara's START - 5 does not count yet.
    Clock::pin(946'684'800);                          // an empty battery
    social()->populateSocialTable(people({{"50", 0, 4, START - 5, "Clara"}}));
    EXPECT_EQ(social()->getLastestTimeStamp(), START - 9);
    // With the clock right again START - 5 lies in the past and is taken, while Joe's row is still
    // ahead and stays out.
    Clock::pin(static_cast<double>(START));
    EXPECT_EQ(social()->getLastestTimeStamp(), START - 5);
}

TEST_F(FriendsTest, TheGuideStandsClearOfTheFriendsWhomHeExplains) {
    player()->updateTutorialFlag2(0);
    social()->setSelectedTab(kSocialTabFriends);
    PLControlLayer::sharedControlLayer(true)->socialClicked();
    seconds(1);
    // The two nodes sit in different parents, so their frames can be compared only after both are
    // turned into world coordinates.
    const auto placeOf = [](const Node* node) { return node->nodeToWorld().apply(Rect({}, node->getContentSize())); };
    const Rect row = placeOf(memberOf(PLControlLayer::sharedControlLayer(true), "tableNode_"));
    const Rect guide = placeOf(memberOf(controller()->getMainScene(), "racoon_"));
    // Heights grow upwards: the lower edge of the guide may touch the upper edge of the row, but
    // not lie beneath it.
    EXPECT_GE(guide.minY(), row.maxY());
    EXPECT_LE(guide.maxY(), Director::shared()->getWindowSize().height + 1);
}

TEST_F(FriendsTest, AnOpenPanelShowsWhomAnAnswerBrings) {
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    social()->setSelectedTab(kSocialTabHelpers);
    hud->socialClicked();
    // Finds the panel among the children of the HUD and asks it for its number of cards. -1 means
    // that no panel is open, which an open but empty one must not be mistaken for.
    const auto shown = [hud]() -> int {
        for (const Ref<Node>& child : hud->getChildren())
            if (auto* panel = dynamic_cast<PLSocialScene*>(child.get())) return panel->numberOfCellsInTableView(nullptr);
        return -1;
    };
    EXPECT_EQ(shown(), 0);
    ASSERT_TRUE(server.requests.back().url.ends_with("/helpers")) << server.requests.back().url;
    answer(R"({"helpers":[{"cid":"2001","user_name":"Rose","level":3}]})");
    EXPECT_EQ(shown(), 1);
    hud->closeSocialUiIfOpen();
    // The closed panel gets time to leave, since shown() takes the first one it finds.
    seconds(1);
    social()->setSelectedTab(kSocialTabFollowers);
    hud->socialClicked();
    EXPECT_EQ(shown(), 0);
    social()->requestServerForSocialUpdate();
    answer(R"({"social_users":[{"cid":"4001","user_name":"Mia","facebook_id":"","level":3,"relation":4,"social_id":5,"timestamp":14}]})");
    EXPECT_EQ(shown(), 1);
}

// The server's answer fills the list while a finger is on a card.
TEST_F(FriendsTest, ATapOnACardVisitsWhomItMeant) {
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    social()->setSelectedTab(kSocialTabHelpers);
    hud->socialClicked();
    const std::string rose = R"({"cid":"2001","user_name":"Rose","level":3})", joe = R"({"cid":"3001","user_name":"Joe","level":3})";
    // Answers the waiting request with these people, moves the clock on by a day and asks again.
    // So each call leaves a request behind for the next one, which the first line insists on.
    const auto helped = [this](const std::string& people) {
        ASSERT_TRUE(server.requests.back().url.ends_with("/helpers"));
        answer(R"({"helpers":[)" + people + "]}");
        Clock::pin(Clock::nowExact() + 86'400);
        social()->requestServerForLastHelpers();
    };
    // With Joe in front, the place under the finger is no longer Rose's, and the tap may visit
    // nobody. With Rose in front it is still hers. The case without a visit comes first, before
    // the log can hold a visit to her.
    for (const std::string& now : {joe + "," + rose, rose + "," + joe}) {
        helped(rose);
        seconds(1);
        const Node* card = memberOf(hud, "cardItem_");
        const Point at = card->convertToWorldSpace({card->getContentSize().width / 2, card->getContentSize().height / 2});
        // The finger goes down before the answer comes and is lifted after the panel had five
        // frames to show it. The three points of movement are few enough to remain a tap.
        press(at);
        helped(now);
        frames(5);
        move(at + Point{3, 0});
        lift(at + Point{3, 0});
        EXPECT_EQ(getLog().find("a visit to 3001"), std::string::npos);
        EXPECT_EQ(getLog().find("a visit to 2001") != std::string::npos, now.starts_with(rose));
        seconds(1);
    }
}

// Who writes to his tenth friend goes on there; who opens the panel himself begins with the first.
TEST_F(FriendsTest, ThePanelStandsWhereALetterClosedIt) {
    std::vector<Person> all;
    std::vector<std::string> ids;
    // Filled completely before the next loop takes pointers into it: a vector that grows moves its
    // strings, and pointers taken earlier would be lost.
    for (int i = 0; i < 20; ++i) ids.push_back(std::to_string(3000 + i));
    for (int i = 0; i < 20; ++i) all.push_back({ids[static_cast<std::size_t>(i)].c_str(), 7, i + 1, i + 10});
    social()->populateSocialTable(people(all));
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    const auto panel = [hud]() -> PLSocialScene* {
        for (const Ref<Node>& child : hud->getChildren())
            if (auto* found = dynamic_cast<PLSocialScene*>(child.get())) return found;
        return nullptr;
    };
    // Looked up at each use, because the panel is closed and opened in between and a kept pointer
    // would lead to the old table.
    const auto table = [&] { return dynamic_cast<TableView*>(findMember(panel(), "tableNode_")->getChildren().front().get()); };
    hud->socialClicked();
    seconds(1);
    ASSERT_TRUE(panel());
    EXPECT_EQ(LayoutChecks::ofTexts(panel()), std::vector<std::string>());
    table()->setContentOffset({-900, 0});
    // Writing closes the panel and puts a pop-up in its place. Removing that pop-up brings the
    // panel back, where it has to stand at -900 again.
    panel()->writeMessagePressed(social()->getFriends()->getValueAtIndex<PLSocialModelTwo>(8));
    seconds(1);
    ASSERT_FALSE(panel());
    state()->getPopUpManager()->removeCurrentPopUp();
    seconds(1);
    ASSERT_TRUE(panel());
    EXPECT_EQ(table()->getContentOffset().x, -900);
    // Closed by hand this time: the offset that was kept for the return from the letter must not
    // be used for an ordinary opening, which begins at 0.
    hud->closeSocialUiIfOpen();
    seconds(1);
    hud->socialClicked();
    seconds(1);
    ASSERT_TRUE(panel());
    EXPECT_EQ(table()->getContentOffset().x, 0);
}

// A later page would move the time on, and who is missing would never come again.
TEST_F(FriendsTest, APageThatCannotBeStoredEndsTheSync) {
    // Lets the insertion of social id 3 fail and no other, so Rose's row can be written before
    // Joe's is refused.
    PLGameDBManager::sharedInstance(true)->execute(
        "CREATE TRIGGER full BEFORE INSERT ON social_linked_users WHEN NEW.social_id = 3 BEGIN SELECT RAISE(FAIL, 'the disk is full'); END");
    social()->requestServerForSocialUpdate();
    answer(R"({"social_users":[{"cid":"2001","user_name":"Rose","facebook_id":"","level":3,"relation":7,"social_id":2,"timestamp":30},
                               {"cid":"3001","user_name":"Joe","facebook_id":"","level":3,"relation":3,"social_id":3,"timestamp":31}],"cursor":"c2","has_more":true})");
    // The answer promises more under a new cursor, but no second request follows. The newest time
    // stays 0 in spite of Rose's 30, so a later sync asks for this page again.
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(social()->getLastestTimeStamp(), 0);
}

}
