// The leaderboards: whom the server lists, where the player stands among them now, and what the popups show meanwhile.
#include "storage/StorageWorld.h"

#include "PLEventConfigManager.h"
#include "PLEventLeaderBoardPopUp.h"
#include "PLEventManagerContainer.h"
#include "PLEventModel.h"
#include "PLEventManagerBase.h"
#include "PLLeaderBoardPopUp.h"
#include "PLPlayerRankManager.h"
#include "PLPlayerRankModel.h"
#include "PLRanksCell.h"
#include "PLUserState.h"
#include "catalogue/Server.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"

namespace {

// Checks the leaderboards by answering their requests by hand. A test opens a popup with open(),
// sends rows through answer() or hands the manager a list directly, and reads the outcome with
// listed(), said(), ownPlace() or the rows on the screen. The lists belong to the rank manager of
// the game's state and not to a popup, so what one popup fetched is there for the next. The clock
// is pinned, and a test moves it by hand to make a list old or to end the event.
constexpr std::int64_t NOW = 1'800'000'000, END = NOW + 3 * 86'400;

class RanksTest : public StorageWorld {
protected:
    // The level goes into the saved game through the base class, the points into the running one.
    // Requests from the start are dropped, so that the counts in the tests begin with the first
    // popup.
    RanksTest() : StorageWorld({.change = [](WTMap& data) { data.getValueForKey<WTMap>("user")->setInt("level", 14); }}) {
        Clock::pin(NOW);
        setPoints(300);
        server.requests.clear();
    }
    // Popups left open by a test go first, while the server member still exists. The two event
    // singletons would otherwise carry the event of beginEvent() into the next test.
    ~RanksTest() override {
        while (popUps()->shouldRemovePopUp()) popUps()->removeCurrentPopUp();
        PLEventManagerContainer::releaseShared();
        PLEventConfigManager::releaseShared();
    }
    static PLPlayerRankManager* ranks() { return state()->getPlayerRankManager(); }
    static void setPoints(int points) { state()->getUserStats()->setTrainPoints(points); }
    static std::string row(const std::string& id, int rank, int points) {
        return R"({"cid":")" + id + R"(","user_name":"N)" + id + R"(","level":9,"rank":)" + std::to_string(rank) + R"(,"points":)" +
               std::to_string(points) + "}";
    }
    // The second argument is pasted right behind the rows' closing bracket, so it must bring its
    // own leading comma, as me() does.
    void answer(const std::string& rows, const std::string& more = "") {
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000,"statusMsg":"OK"},"Response":{"ranks":[)" + rows +
                      "]" + more + "}}");
        frames(2);
    }
    // The second number is the one that is compared with the player's points: me(-10, 300) brings
    // no post while he has 300, but me(0, 0) brings one while he has 500.
    static std::string me(int points, int actual) {
        return R"(,"me":{"rank":-3,"points":)" + std::to_string(points) + R"(,"actual_points":)" + std::to_string(actual) + "}";
    }
    // The rows of a board: id and points, the player's as "me".
    static std::string listed(kGLeaderBoardTabType tab) {
        std::string all;
        const WTArray* list = ranks()->getRankArray(tab);
        // A list that is not there reads as "", just like an empty one. A test that must tell them
        // apart asks the manager for the array itself.
        for (std::size_t i = 0; list && i < list->count(); ++i) {
            const auto* each = list->getValueAtIndex<PLPlayerRankModel>(i);
            all += (each->getPlayerId() == player()->getUserId() ? "me" : each->getPlayerId()) + ":" +
                   std::to_string(each->getPlayerTrainPoints()) + " ";
        }
        return all;
    }
    template <class T> T* open() {
        T* popUp = T::getInstance();
        popUps()->addAndShowPopUp(popUp);
        frames(2);
        return popUp;
    }
    // A label that is missing, hidden or of another type gives "(hidden)", so it cannot be
    // mistaken for a visible label without text.
    static std::string said(Node* popUp, const char* member) {
        const auto* label = dynamic_cast<Label*>(memberOf(popUp, member));
        return label && label->isShown() ? label->getString() : "(hidden)";
    }
    // The line with the player's own standing.
    static std::string ownPlace(Node* popUp) {
        // Looks only at the direct children of the background. Without such a slot the result is
        // empty, which differs from the "-" of a player without a place.
        for (const Ref<Node>& part : memberOf(popUp, "backgroundImage")->getChildren())
            if (part->getMemberName() == std::string_view("bgSlotImage")) return said(part, "rankLabel");
        return {};
    }
    // Runs the button's action without a touch, so nothing that lies above the button can stop it.
    // The member has to be a MenuItem.
    static void press(Node* popUp, const char* member) { dynamic_cast<MenuItem*>(memberOf(popUp, member))->activate(); }
    static PLRanksCell* cell(Node* root, int index) {
        // Depth first: a row with another index is searched like any other node, and nullptr means
        // that no such row exists at the moment.
        if (auto* found = dynamic_cast<PLRanksCell*>(root); found && found->getIndex() == index) return found;
        for (const Ref<Node>& child : root->getChildren())
            if (PLRanksCell* found = cell(child, index)) return found;
        return nullptr;
    }
    // A real touch, at a point given in the row's own coordinates. The assertion leaves only this
    // helper, so a test goes on after a missing row.
    void tapRow(Node* popUp, int index) {
        const PLRanksCell* row = cell(popUp, index);
        ASSERT_TRUE(row);
        const Point at = row->convertToWorldSpace({300, 34});
        tap(at.x, at.y);
        frames(1);
    }
    // The row must exist, as the result of cell() is used unchecked.
    static bool offersVisit(Node* popUp, int index) { return memberOf(cell(popUp, index), "visitFarmMenuItem")->isShown(); }
    // An event for crops, in the midst of its days.
    static void beginEvent() {
        // The event was announced 10,000 seconds before NOW and began a second later. After END
        // the ranks are counted for 100 seconds and then shown for another 100, so END + 1 falls
        // into the counting and END + 101 into the display.
        const std::string times = R"("announcement_start_time":1799990000,"start_ts":1799990001,"end_ts":)" + std::to_string(END) +
                                  R"(,"rank_calculation_end_ts":)" + std::to_string(END + 100) + R"(,"rank_display_end_ts":)" +
                                  std::to_string(END + 200);
        // The ids 12 and 11 come back in the addresses that the tests expect. The required level 5
        // is below the player's 14, and crop_id is JSON within a JSON string, hence its escaped
        // quotes.
        const Ref<WTMap> config = Ref<WTMap>::adopt(
            WTJsonUtil::createWTMapFromString(R"({"event_id":"12","last_event_id":11,"event_type":3,"sub_type":2,"coins_incr_factor":2,
            "base_event_points":5,"count_factor":10,"crop_red_factor":2,"crop_id":"{\"3_2_1\":1}","event_name":{"en":"Week"},"event_desc":{"en":"D"},"reward_desc":{"en":"R"},
            "info_url":"https://localhost/a.html","level_required":5,"intro_info":{"intro_text":{"en":"Hi"},"intro_image_url":"a.png","intro_rewards":[{"item_key":"2_2_1","quantity":5}]},)" +
                                              times + "}"));
        ASSERT_TRUE(PLEventConfigManager::getSharedEventConfigManager(true)->populateEventConfig(config));
        PLEventManagerContainer::getSharedEventManagerContainer(true)->initializeEventManager();
        PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager()->syncEventModel();
    }
    Server server;
};

TEST_F(RanksTest, FriendsAreFetchedOnceAndThePlayerStandsAmongThemAsHeIsNow) {
    open<PLLeaderBoardPopUp>();
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_TRUE(server.requests[0].url.ends_with(player()->getUserId() + "/rank/friends/1")) << server.requests[0].url;
    // The rows come unsorted on purpose. Row 9 has rank 0 and is left out in spite of its 900
    // points, the -10 of row 5 becomes 0, and 6 stands before 8 at equal points though it arrives
    // later. The player is placed by the 300 he holds, not by the -10 sent for him.
    answer(
        row("7", 3, 95) + "," + row("8", 2, 420) + "," + row("9", 0, 900) + "," + row("5", 4, -10) + "," + row("6", 1, 420), me(-10, 300));
    EXPECT_EQ(listed(kLeaderBoardFriends), "6:420 8:420 me:300 7:95 5:0 ");
    // The rank sent was -3.
    EXPECT_EQ(ranks()->getOwnRankMode()->getPlayerRank(), 0);
    EXPECT_EQ(server.requests.size(), 1u) << "the server knows these points";
    popUps()->removeCurrentPopUp();

    // One second before the list is 600 seconds old it is used again, but the player's place is
    // worked out anew: 500 points lift him above both 420s, from third to first.
    setPoints(500);
    Clock::pin(NOW + 599);
    auto* popUp = open<PLLeaderBoardPopUp>();
    EXPECT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(listed(kLeaderBoardFriends), "me:500 6:420 8:420 7:95 5:0 ");
    EXPECT_EQ(ownPlace(popUp), "1");
    popUps()->removeCurrentPopUp();
    // At exactly 600 seconds the list is fetched again. The answer knows 0 points where he has
    // 500, so a post of the score follows.
    Clock::pin(NOW + 600);
    open<PLLeaderBoardPopUp>();
    EXPECT_EQ(server.requests.size(), 2u);
    answer("", me(0, 0));
    EXPECT_TRUE(server.requests.back().url.ends_with("/post/score_points")) << "the server has old points";
}

TEST_F(RanksTest, ThePlayerEntersTheWorldsListWhenHeOvertakesItsLast) {
    // Chosen before the popup opens, so that it starts with the world's list and asks for no
    // other.
    ranks()->setSelectedTab(kLeaderBoardWorld);
    // The order of the cases matters. The fresh list is shown as it was sent, even though 800 is
    // more than 500. He then falls to 400, and only the rise from there to 800 puts him between
    // the two rows.
    const std::pair<int, const char*> cases[] = {{800, "7:900 8:500 "}, {400, "7:900 8:500 "}, {800, "7:900 me:800 8:500 "}};
    for (const auto& [points, list] : cases) {
        setPoints(points);
        open<PLLeaderBoardPopUp>();
        // Only the first opening has a request to answer. The later ones come at the same pinned
        // time and find the list in the manager.
        if (!ranks()->getWorldRankArray()) answer(row("7", 1, 900) + "," + row("8", 2, 500), me(0, 0));
        EXPECT_EQ(listed(kLeaderBoardWorld), list) << points;
        popUps()->removeCurrentPopUp();
    }
    EXPECT_EQ(server.requests.size(), 1u) << "this list posts no points";
}

TEST_F(RanksTest, AClosedPopUpGetsNoAnswerAndAFailureEmptiesTheList) {
    open<PLLeaderBoardPopUp>();
    popUps()->removeCurrentPopUp();
    // The request outlives its popup, but its answer is not stored: the array stays null.
    answer(row("7", 1, 95));
    EXPECT_FALSE(ranks()->getFriendsRankArray());
    auto* popUp = open<PLLeaderBoardPopUp>();
    EXPECT_EQ(server.requests.size(), 1u) << "it waits for the next refresh";
    EXPECT_NE(said(popUp, "noRankLabel"), "(hidden)");
    // The other tab has a list of its own and asks at once, although the friends' list is still
    // waiting for its refresh.
    press(popUp, "worldTab");
    ASSERT_EQ(server.requests.size(), 2u);
    server.fail(3);
    frames(2);
    EXPECT_EQ(listed(kLeaderBoardWorld), "");
    EXPECT_EQ(said(popUp, "noRankLabel"), "There are no ranks to show now.");
}

TEST_F(RanksTest, ARowLeadsToAFarmButNotToTheOwn) {
    auto* popUp = open<PLLeaderBoardPopUp>();
    // With his own 300 points between 900 and 95 the player gets index 1, friend 7 index 0 and
    // friend 8 index 2.
    answer(row("7", 1, 900) + "," + row("8", 2, 95), me(300, 300));
    seconds(1);
    tapRow(popUp, 1);
    EXPECT_FALSE(offersVisit(popUp, 1)) << "his own";
    // The second tap on the same row must not take the button away again.
    for (int taps = 0; taps < 2; ++taps) {
        tapRow(popUp, 0);
        EXPECT_TRUE(offersVisit(popUp, 0));
    }
    // Choosing another row moves the button, so just one of the two friends offers a visit.
    tapRow(popUp, 2);
    EXPECT_FALSE(offersVisit(popUp, 0));
    EXPECT_TRUE(offersVisit(popUp, 2));
    // A new list comes in; the old one is on the screen for another frame.
    ranks()->loadArrayFromServerThroughVgRequest(kLeaderBoardFriends, nullptr, nullptr, nullptr, kLeaderBoardOfTrain);
    // The manager was given no list at all, yet the table must go on counting its three old rows
    // until it is drawn anew. The press below comes from one of these.
    EXPECT_EQ(popUp->numberOfCellsInTableView(nullptr), 3);
    cell(popUp, 2)->visitFarmPressed();
    frames(1);
    EXPECT_FALSE(popUps()->shouldRemovePopUp());
    EXPECT_EQ(state()->getNeighborVisitFrom(), kVisitFromLeaderboard);
}

TEST_F(RanksTest, WhoWasChosenStaysSoInANewList) {
    auto* popUp = open<PLLeaderBoardPopUp>();
    answer(row("7", 1, 900) + "," + row("8", 2, 800), me(300, 300));
    seconds(1);
    tapRow(popUp, 1);
    ASSERT_TRUE(offersVisit(popUp, 1));
    // Friend 8 is chosen at index 1. With 850 against 900 he stays there, with 950 he moves to
    // index 0, and the choice must follow him instead of the index. The ranks sent stay 1 and 2,
    // so it is the points that sort.
    for (const auto& [first, second, place] : {std::tuple{900, 850, 1}, {900, 950, 0}}) {
        const Ref<WTArray> list =
            Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString("[" + row("7", 1, first) + "," + row("8", 2, second) + "]"));
        ranks()->loadArrayFromServerThroughVgRequest(kLeaderBoardFriends, list, nullptr, nullptr, kLeaderBoardOfTrain);
        seconds(1);
        EXPECT_TRUE(offersVisit(popUp, place));
        EXPECT_FALSE(offersVisit(popUp, 1 - place));
    }
}

TEST_F(RanksTest, TheEventsEndLeavesOtherTabsAlone) {
    beginEvent();
    auto* popUp = open<PLLeaderBoardPopUp>();
    answer(row("7", 1, 900), me(300, 300));
    press(popUp, "eventTab");
    EXPECT_TRUE(server.requests.back().url.ends_with("12/" + player()->getUserId() + "/event/rank/global/1")) << server.requests.back().url;
    answer(row("8", 1, 40), me(0, 0));
    // END is 3 * 86,400 seconds after NOW, which is three days and nothing over.
    EXPECT_EQ(said(popUp, "timeLabel"), "Time left: 3 d 0s");
    const Color3 usual = memberOf(popUp, "timeLabel")->getColor();
    // The colour changes when less than a day is left: 86,400 seconds still look as usual, 86,399
    // do not.
    for (const int left : {86'400, 86'399}) {
        Clock::pin(static_cast<double>(END - left));
        seconds(1.1f);
        EXPECT_EQ(memberOf(popUp, "timeLabel")->getColor() == usual, left == 86'400) << left;
    }
    press(popUp, "friendsTab");
    // The clock has moved by two days, far beyond the 600 seconds, so the friends' tab has asked
    // again.
    answer(row("7", 1, 900), me(300, 300));
    // The event ends while another tab is open. Neither that tab's text nor its rows may change.
    Clock::pin(static_cast<double>(END + 1));
    seconds(2);
    EXPECT_EQ(said(popUp, "bodyLabel"), "Among your friends");
    EXPECT_TRUE(cell(popUp, 0) && cell(popUp, 0)->isShown());
    press(popUp, "eventTab");
    EXPECT_EQ(said(popUp, "bodyLabel"), "The event is over.");
    EXPECT_EQ(said(popUp, "noRankLabel"), "We are still counting…");
    // The counting is over as well. Leaving the tab and coming back makes it write its texts
    // again.
    Clock::pin(static_cast<double>(END + 101));
    press(popUp, "friendsTab");
    press(popUp, "eventTab");
    // The time shown is END itself, not the end of the counting 100 seconds later.
    EXPECT_EQ(said(popUp, "timeLabel"), "Ended: Jan 18, 2027 08:00 UTC") << "not the hour of the player's clock";
}

TEST_F(RanksTest, TheEventsBoardNamesItsWinnerAndTheOwnPlace) {
    auto* none = open<PLEventLeaderBoardPopUp>();
    EXPECT_EQ(said(none, "noRankLabel"), "The next one is on its way.");
    EXPECT_EQ(said(none, "winnerLabel"), "Not known yet");
    EXPECT_FALSE(memberOf(none, "visitTopperFarmButton")->isShown());
    // Without an event there is nothing to ask for, so the popup must not send a request.
    EXPECT_TRUE(server.requests.empty());
    popUps()->removeCurrentPopUp();

    beginEvent();
    // Two rows are listed. Rank 0 gives 3, the place behind them; rank 2 is held by row 8 already
    // and gives "-"; rank 3 fits and is shown as sent. In the last case the player is the winner,
    // and there is no farm to visit.
    const struct {
        int ownRank;
        std::string topper, place;
        bool visits;
    } CASES[] = {{0, "7", "3", true}, {2, "7", "-", true}, {3, player()->getUserId(), "3", false}};
    std::int64_t time = NOW;
    for (const auto& [ownRank, topper, place, visits] : CASES) {
        // Each opening comes 600 seconds after the one before, so it asks again instead of showing
        // the previous case's list. Three steps are 1,800 seconds, well within the event.
        Clock::pin(static_cast<double>(time += 600));
        auto* popUp = open<PLEventLeaderBoardPopUp>();
        EXPECT_TRUE(server.requests.back().url.ends_with("12/11/event/rank/topper")) << server.requests.back().url;
        answer(row("7", 1, 90) + "," + row("8", 2, 40),
            R"(,"me":{"rank":)" + std::to_string(ownRank) + R"(,"points":0,"actual_points":0},"topper":)" + row(topper, 1, 90));
        EXPECT_EQ(ownPlace(popUp), place) << ownRank;
        EXPECT_EQ(memberOf(popUp, "visitTopperFarmButton")->isShown(), visits) << topper;
        EXPECT_EQ(ranks()->isCurrentUserTopper(), !visits);
        popUps()->removeCurrentPopUp();
    }
}

}
