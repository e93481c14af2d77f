// What the server put into the player's game is credited once, whichever copy of the game counts and whenever it ends.
#include "social/VisitWorld.h"

#include "PLAwardManager.h"
#include "PLAwardsPopup.h"
#include "PLUserState.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

namespace {

// Puts awards into the farm that the server answers with and compares the player's gems and coins
// before and after. comeHomeTo() visits a neighbour, loads home and answers with a game() built
// from award() entries; a popup then offers what is new, and press() works its buttons. Closing or
// a kill leaves the books as they were and the offer open, while the ok button pays once. After
// that the same list brings no popup, whichever way the game is loaded. The last test feeds
// PLAwardManager directly, without a popup.
class AwardsTest : public VisitWorld {
protected:
    Books books() const override { return {{"gems", player()->getBucks()}, {"coins", player()->getCoins()}}; }
    // Each award also holds a gem item without an amount and an item of type 3. Neither may change
    // the sums, so award(time, 5, 150) is worth 5 gems and 150 coins.
    static std::string award(std::int64_t time, int gems, int coins, int sender = 1) {
        return R"({"sender_id":1,"sender_type":)" + std::to_string(sender) + R"(,"message":"Well done!","updated_at":)" +
               std::to_string(time) + R"(,"award_items":[{"award_type":1,"amount":)" + std::to_string(gems) +
               R"(},{"award_type":2,"amount":)" + std::to_string(coins) + R"(},{"award_type":1},{"award_type":3,"amount":9}]})";
    }
    static std::string game(const std::string& awards) { return R"({"data":{"awards":[)" + awards + "]}}"; }
    // By way of a neighbour, which takes seconds.
    void comeHomeTo(const std::string& awards) {
        goTo("2001");
        visits()->loadHome();
        answerFarm(game(awards));
        ASSERT_EQ(state()->getGameMode(), kModeOwnFarm);
        pass(1);
    }
    // The default argument is evaluated at each call, so after a kill the search starts from the
    // control layer of that moment. Only direct children are looked at.
    static PLAwardsPopup* popUp(Node* below = PLControlLayer::sharedControlLayer(true)) {
        for (const Ref<Node>& child : below->getChildren())
            if (auto* found = dynamic_cast<PLAwardsPopup*>(child.get())) return found;
        return nullptr;
    }
    void press(const char* button) {
        // Guards the dereference below. A failure leaves only this helper; the calling test runs
        // on.
        ASSERT_TRUE(popUp());
        popUp()->resolveMenu(popUp(), button).call(nullptr, 0);
        pass(0.5f);
    }
};

TEST_F(AwardsTest, AreCreditedOnceAcrossVisitsKillsAndRestarts) {
    const std::int64_t time = Clock::now();
    // Only the first two awards count, 5 + 2 gems and 150 coins. The rest carry sender type 2, a
    // time 999 ahead of now, no time at all, or are a bare number.
    const std::string sent = award(time, 5, 150) + "," + award(time - 1, 2, 0) + "," + award(time, 50, 50, 2) + "," +
                             award(time + 999, 9, 9) + R"(,{"sender_type":1,"award_items":[{"award_type":1,"amount":99}]},7)";
    const Books before = books();
    Books after = before;
    after["gems"] += 7;
    after["coins"] += 150;
    comeHomeTo(sent);
    press("closeButtonPressed:");
    EXPECT_EQ(books(), before);
    comeHomeTo(sent);
    EXPECT_TRUE(find("7") && find("150") && find("Well done!"));
    kill();                                           // before he took it
    EXPECT_EQ(books(), before);
    comeHomeTo(sent);
    press("okButtonPressed:");
    EXPECT_EQ(listed(books()), listed(after));
    state()->getGameStateHandler()->saveNow();
    for (const auto& [way, happen] : std::vector<Event>{{"home again", [&] { comeHomeTo(sent); }}, {"a kill", [&] { kill(); }},
             {"home after a kill", [&] { comeHomeTo(sent); }}, {"a restart", [&] {
                                                                    beginRestart();
                                                                    answerFarm(game(sent));
                                                                    pass(2);
                                                                }}}) {
        happen();
        EXPECT_FALSE(popUp()) << way;
        EXPECT_EQ(listed(books()), listed(after)) << way;
    }
    // The paid awards are sent along with the new one, yet only its 50 coins are added.
    Clock::advance(5);
    comeHomeTo(sent + "," + award(Clock::now(), 0, 50));
    EXPECT_FALSE(find("Gems"));
    press("okButtonPressed:");
    after["coins"] += 50;
    EXPECT_EQ(listed(books()), listed(after));
}

TEST_F(AwardsTest, AMarkThatLiesLaterThanNowFallsUnlessAnAwardWasPaid) {
    const std::int64_t year = 365 * 86'400;
    for (const bool paid : {false, true}) {
        // The unpaid case runs first and ends with the close button, so no award has been paid
        // before the second round sets the paid mark.
        const auto mark = paid ? &PLUserState::setAwardMark : &PLUserState::setFirstAwardMark;
        (state()->getUserStats()->*mark)(Clock::now() + year);
        leave();
        comeBack();
        comeHomeTo(award(Clock::now(), 5, 150));
        EXPECT_EQ(popUp() != nullptr, !paid);
        if (popUp()) press("closeButtonPressed:");
    }
}

TEST_F(AwardsTest, OnlyThoseFromTheGivenTimeOnAreKept) {
    // The limit is inclusive: 100 and 250 stay, 90 goes, and 250 becomes the last time.
    const auto awards = Ref<WTArray>::adopt(
        WTJsonUtil::createWTArrayFromString("[" + award(100, 5, 300) + "," + award(250, 10, 0) + "," + award(90, 1, 1) + "]"));
    const Ref<PLAwardManager> manager = makeRef<PLAwardManager>();
    EXPECT_FALSE(manager->loadAwardsFromServerArray(nullptr, 100));
    EXPECT_TRUE(manager->loadAwardsFromServerArray(awards, 100));
    EXPECT_EQ(manager->getAwards()->count(), 2u);
    EXPECT_EQ(manager->getLastUpdatedTime(), 250u);
    EXPECT_FALSE(manager->isAwardAvailable());
    // The offer is read after this call: 5 + 10 gems and 300 + 0 coins.
    manager->updateUserDelta();
    EXPECT_EQ(manager->getOfferBucks(), 15);
    EXPECT_EQ(manager->getOfferCoins(), 300);
}

}
