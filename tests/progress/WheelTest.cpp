// The daily wheel: one free spin a day, bought ones outlive the popup, a prize is credited once, and nothing that went
// wrong uses up a spin.
#include "storage/StorageWorld.h"

#include "PLCustomItemPopUp.h"
#include "PLDailyLoginManager.h"
#include "PLDailyLoginModel.h"
#include "PLDailyLoginSpin.h"
#include "PLGameRestartManager.h"
#include "PLGameStateHandler.h"
#include "PLQuestManager.h"
#include "PLQuestModel.h"
#include "PLRacoon.h"
#include "PLText.h"
#include "PLUserState.h"
#include "WTInAppCWrapper.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"
#include "engine/Random.h"

#include <cmath>
#include <set>

namespace {

// Plays the daily wheel in a stored game at level 8 with a small purse. A test sets the spins in
// the login manager and the user's stats, opens the popup, spins with its button and takes the
// prize by a tap; the sum from possessions() before and after tells whether something was
// credited. Since the spins are kept outside the popup, a test can close one wheel and go on with
// the next. seconds() lets the game run, while Clock::advance() jumps over whole days.
struct WheelTest : StorageWorld {
    WheelTest() : StorageWorld({.change = [](WTMap& data) { data.getValueForKey<WTMap>("user")->setInt("level", 8); }}) { purse(100, 10); }

    static PLDailyLoginManager* spins() { return state()->getDailyLoginManager(); }
    static int paid() { return state()->getUserStats()->getPaidSpins(); }
    // A goal that is not there counts as 0, the same as one that has not begun.
    static int streak() {
        const PLQuestModel* goal = state()->getQuestManager()->getModelForKey("2_3_11");
        return goal ? goal->getCount() : 0;
    }
    // Everything that a prize may raise.
    static int possessions() {
        // One sum is enough because it is compared only with an earlier one; which prize was drawn
        // does not matter. Negative counts are taken as 0 so that they cannot offset a gain.
        int all = player()->getCoins() + player()->getBucks();
        for (int category = 1; category <= 6; ++category)
            for (int id = 1; id <= 60; ++id)
                all += std::max(0, goods()->getCountForKey("3_" + std::to_string(category) + "_" + std::to_string(id)));
        return all;
    }
    PLDailyLoginSpin* open() {
        auto* wheel = PLDailyLoginSpin::getInstance(nullptr);
        popUps()->addAndShowPopUp(wheel);
        // The members are looked up right after this, so the popup gets two frames first.
        frames(2);
        return wheel;
    }
    static void pressIn(Node* root, const char* member) {
        auto* item = dynamic_cast<MenuItem*>(memberOf(root, member));
        // Leaves only this helper when the member is missing; the test itself goes on with a
        // recorded failure.
        ASSERT_TRUE(item) << member;
        // A disabled button swallows the press, so a test may also press at a time when the wheel
        // should not react.
        if (item->isEnabled()) item->activate();
    }
    void spin(PLDailyLoginSpin* wheel) {
        pressIn(wheel, "startBtn_");
        // Long enough for the wheel to turn and stop, so possessions() may be read as soon as
        // spin() returns.
        seconds(5);
    }
    void take() {
        const Node* icon = memberOf(popUps()->shouldRemovePopUp() ? PLControlLayer::sharedControlLayer(true) : nullptr, "itemIcon_");
        // The icon's position is given in its parent's space, so the parent has to convert it to
        // the point for the tap.
        const Point at = icon->getParent()->convertToWorldSpace(icon->getPosition());
        tap(at.x, at.y);
        frames(2);
    }
};

}

// From the level at which the lessons end and the wheel is there
TEST_F(WheelTest, EveryStopHasAPrize) {
    player()->setLevel(2);
    auto* wheel = open();
    int slots = 0, gems = 0;
    for (const Ref<Node>& slot : memberOf(wheel, "itemsNode_")->getChildren()) {
        EXPECT_TRUE(slot->isVisible());
        // The label with tag 2 holds the prize as a key with its amount at the end, such as
        // 2_1_1_5 for five gems.
        const std::string& prize = slot->getChildByTag<Label>(2)->getString();
        EXPECT_FALSE(prize.empty());
        gems += prize == "2_1_1_5";
        ++slots;
    }
    EXPECT_EQ(slots, 14);
    EXPECT_EQ(gems, 1) << "five of them";
}

// Clear of their pictures and of the fields beside theirs, the narrowest of which have 20 degrees.
TEST_F(WheelTest, TheLongestAmountsStandInTheirFields) {
    for (const Ref<Node>& slot : memberOf(open(), "itemsNode_")->getChildren()) {
        auto* amount = slot->getChildByTag<Label>(0);
        // The longer text gets the smaller size. Comparing the drawn size with it afterwards shows
        // that the label did not have to shrink the text.
        for (const auto& [shown, size] : {std::pair{"x5", 41.0f}, {"x650", 36.0f}}) {
            amount->setString(shown);
            amount->setFontSize(size);
            EXPECT_EQ(amount->getDrawnFontSize(), size) << shown;
            const Rect line = amount->getTextBounds();
            // A line of height 50 has 10 free at the top and 10 at the bottom; only the letters
            // between them must keep clear.
            const float space = line.size.height / 5;         // above the letters and below them
            EXPECT_LT(amount->nodeToParent().apply(line).maxY() - space, 2) << shown << " lies on its picture";
            // Leads from the label through its field to the disc, so that the angle can be
            // measured around the disc's middle at 250, 250.
            const Transform toDisc = slot->nodeToParent() * amount->nodeToParent();
            const Point corner = toDisc.apply(line.origin + Point{0, space}) - Point{250, 250};
            // With x first, atan2 measures clockwise from the top, as the rotation of a node does:
            // a corner straight up gives 0 degrees, one to the right 90. The factor turns radians
            // into degrees.
            const float at = std::atan2(corner.x, corner.y) * 57.3f - slot->getRotation();
            // The remainder brings a full turn back to the small angle, so -355 counts as 5. The
            // limit of 10 is half of the narrowest field.
            EXPECT_LT(std::abs(std::remainder(at, 360.0f)), 10) << shown << " leaves the field at " << slot->getRotation();
        }
    }
}

TEST_F(WheelTest, IsRoundAlsoWhereTheScreenIsStretched) {
    Director* director = Director::shared();
    director->setDesignSize(960, 640);
    // Neither screen has the 3:2 shape of the design. On 800 x 480 a plain stretch would scale by
    // 0.83 across and 0.75 down, and a disc drawn that way would be an oval.
    for (const Size screen : {Size{800, 480}, {1024, 768}}) {
        director->setFrameSize(screen.width, screen.height);
        PLDailyLoginSpin* wheel = open();
        seconds(1);
        const Node* disc = memberOf(wheel, "colorBg_");
        const Size size = disc->getContentSize();
        // Opposite corners are compared in pixels of the frame, because the stretch does not show
        // in design units.
        const Point from = director->windowToFrame(disc->convertToWorldSpace({})),
                    to = director->windowToFrame(disc->convertToWorldSpace({size.width, size.height}));
        EXPECT_NEAR(std::abs(to.x - from.x), std::abs(to.y - from.y), 1) << screen.width;
        // A disc of no size would be round as well, so it also has to fill more than half the
        // height.
        EXPECT_GT(std::abs(to.x - from.x), screen.height / 2);
        popUps()->closePopUp(wheel);
    }
}

TEST_F(WheelTest, TheFreeSpinIsCreditedOnceAndUsedUp) {
    // Makes the draws repeatable. The three days must still end at more than one angle, which the
    // set of stops checks at the end.
    Random::pin(1);
    spins()->SetIsFreeBonusAvailed(false);
    std::set<float> stops;
    for (int day = 0; day < 3; ++day) {
        spins()->SetIsFreeBonusAvailed(false);
        auto* wheel = open();
        const int before = possessions();
        spin(wheel);
        stops.insert(memberOf(wheel, "colorBg_")->getRotation());
        const int after = possessions();
        EXPECT_GT(after, before);
        EXPECT_TRUE(spins()->GetIsFreeBonusAvailed());
        EXPECT_GE(state()->getUserStats()->getDailyLoginUseTime(), START);
        take();
        take();
        // The prize was already in the sum when the wheel stopped, so neither of the two taps may
        // add to it.
        EXPECT_EQ(possessions(), after);
        pressIn(wheel, "startBtn_");                          // would have to be bought, and this store refuses
        seconds(5);
        EXPECT_EQ(possessions(), after);
        popUps()->removeAllPopUps();
    }
    EXPECT_GT(stops.size(), 1u);
}

TEST_F(WheelTest, AnEmptyFieldKeepsTheSpinAndSaysSo) {
    // With the raccoon gone beforehand, the one found at the end can only have come from closing
    // the wheel.
    controller()->getMainLayer()->removeChildByTag(kTagMapDailyBonus);
    spins()->SetIsFreeBonusAvailed(false);
    auto* wheel = open();
    // Hidden slots stand for fields without a prize, so wherever the wheel stops there is nothing
    // to give.
    for (const Ref<Node>& slot : memberOf(wheel, "itemsNode_")->getChildren()) slot->setVisible(false);
    const int before = possessions();
    spin(wheel);
    EXPECT_EQ(possessions(), before);
    EXPECT_FALSE(spins()->GetIsFreeBonusAvailed());
    EXPECT_TRUE(memberOf(wheel, "closeBtn_")->isShown());
    EXPECT_TRUE(memberOf(wheel, "keptLabel_")->isShown());
    popUps()->closePopUp(wheel);
    EXPECT_TRUE(controller()->getMainLayer()->getChildByTag(kTagMapDailyBonus)) << "who offers the spin that was kept";
}

TEST_F(WheelTest, TheRaccoonComesAtOnceToWhoClosesItWhileASpinIsFree) {
    constexpr int DAY = 86400;
    // Two days since the last use leave a spin free and bring the raccoon; with 0 days today's
    // spin is used and he stays away.
    for (const int days : {2, 0}) {
        state()->getUserStats()->setDailyLoginUseTime(static_cast<std::int64_t>(START) - days * DAY);
        spins()->SetIsFreeBonusAvailed(days == 0);
        controller()->setShowDelayedLoginSpin(false);
        controller()->getMainLayer()->removeChildByTag(kTagMapDailyBonus);
        popUps()->closePopUp(open());
        EXPECT_EQ(controller()->getMainLayer()->getChildByTag(kTagMapDailyBonus) != nullptr, days > 0);
    }
}

// Midnight passed while the game was away: the wheel on the screen does not sell what is free now, and no raccoon stays.
TEST_F(WheelTest, ADayThatBeginsBeforeTheOpenWheelBringsItsFreeSpin) {
    const auto raccoon = [] { return controller()->getMainLayer()->getChildByTag<PLRacoon>(kTagMapDailyBonus); };
    controller()->checkToAddDailyLoginRaccon();
    ASSERT_TRUE(raccoon());
    // Marks the day's spin as used while the raccoon is already there, so the wheel opens with a
    // price.
    spins()->SetIsFreeBonusAvailed(true);
    auto* wheel = PLDailyLoginSpin::getInstance(raccoon());
    popUps()->addAndShowPopUp(wheel);
    frames(2);
    EXPECT_TRUE(memberOf(wheel, "priceLbl_")->isVisible());
    controller()->checkToAddDailyLoginRaccon();
    // The open wheel gets a little over a second to drop its price by itself; it is not opened
    // again.
    seconds(1.1f);
    EXPECT_FALSE(memberOf(wheel, "priceLbl_")->isVisible());
    const int before = possessions();
    spin(wheel);
    EXPECT_GT(possessions(), before);
    take();
    popUps()->closePopUp(wheel);
    EXPECT_FALSE(raccoon());
}

// Midnight passes while the wheel is open or turns: the new day's spin is free, and one that was paid for is kept.
TEST_F(WheelTest, MidnightBringsAFreeSpinToTheOpenWheel) {
    constexpr int DAY = 86400;
    // With 0 bought, the wheel shows a price and the button is pressed after midnight. With 1
    // bought, it is pressed before midnight and the day changes while the wheel turns.
    for (const int bought : {0, 1}) {
        state()->getUserStats()->setDailyLoginUseTime(Clock::now());
        spins()->SetIsFreeBonusAvailed(true);
        if (bought > 0) spins()->addPaidSpin();
        auto* wheel = open();
        EXPECT_EQ(memberOf(wheel, "priceLbl_")->isVisible(), bought == 0);
        if (bought > 0) pressIn(wheel, "startBtn_");
        Clock::advance(DAY);
        if (bought == 0) pressIn(wheel, "startBtn_");
        const int before = possessions();
        seconds(5);
        EXPECT_GT(possessions(), before);
        // In the second round the count is still 1: the new day's free spin was used for the turn,
        // and the paid one remains for the next.
        EXPECT_EQ(paid(), bought);
        EXPECT_EQ(spins()->needsPurchase(), bought == 0);
        take();
        popUps()->closePopUp(wheel);
    }
}

// A neighbour's train asks for him too.
TEST_F(WheelTest, TheRaccoonWaitsOnThePlayersOwnFarmAlone) {
    controller()->getMainLayer()->removeChildByTag(kTagMapDailyBonus);
    // Visiting comes first, since a raccoon from the own farm would still be there when the visit
    // is checked.
    for (const pl_kGameMode mode : {kModeVisiting, kModeOwnFarm}) {
        state()->setGameMode(mode);
        controller()->checkToAddDailyLoginRaccon();
        EXPECT_EQ(controller()->getMainLayer()->getChildByTag(kTagMapDailyBonus) != nullptr, mode == kModeOwnFarm);
    }
}

TEST_F(WheelTest, AClockThatWasSetBackCostsNoMoreThanADay) {
    constexpr int DAY = 86400;
    const auto raccoon = [] { return controller()->getMainLayer()->getChildByTag<PLRacoon>(kTagMapDailyBonus); };
    // The last use lies 400 days ahead, as if the clock had been wrong then. Simply waiting for
    // that date would take over a year; one day after the first check has to be enough.
    state()->getUserStats()->setDailyLoginUseTime(static_cast<std::int64_t>(START) + 400 * DAY);
    controller()->getMainLayer()->removeChildByTag(kTagMapDailyBonus);
    spins()->SetIsFreeBonusAvailed(true);
    controller()->checkToAddDailyLoginRaccon();
    EXPECT_FALSE(raccoon());
    Clock::advance(DAY);
    controller()->checkToAddDailyLoginRaccon();
    EXPECT_TRUE(raccoon());
    EXPECT_FALSE(spins()->GetIsFreeBonusAvailed());
}

TEST_F(WheelTest, ARefusedPurchaseTakesNoSpinAway) {
    spins()->SetIsFreeBonusAvailed(false);
    auto* wheel = open();
    wheel->btnBuyOfferPressed();
    // The failure is reported by hand in place of the store's answer. After it the wheel can be
    // closed, and its free spin still gives a prize.
    WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(2);
    EXPECT_FALSE(player()->getShowDoubleBonus());
    EXPECT_TRUE(memberOf(wheel, "closeBtn_")->isShown());
    const int before = possessions();
    spin(wheel);
    EXPECT_GT(possessions(), before);
}

// The next spin, which costs money, comes to lie where the prize lay.
TEST_F(WheelTest, WhoTapsOnAfterHisPrizeBuysNothing) {
    int bought = 0;
    // Counts the purchases that reach the store and returns an empty value, so no answer decides
    // anything here.
    Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [&](const Java::Arguments&) {
        ++bought;
        return Java::Value();
    });
    auto* wheel = open();
    spin(wheel);
    take();
    ASSERT_TRUE(spins()->needsPurchase());
    const Node* start = memberOf(wheel, "startBtn_");
    // Half the content size is the middle of the button, converted to the screen once, before the
    // taps begin.
    const Point at = start->nodeToWorld().apply(Point{start->getContentSize().width, start->getContentSize().height} * 0.5f);
    // Eight taps at each pace, 24 in a row over 11.2 s, may not buy anything. Only a pause of 1.3
    // s makes the button sell again, so the wait has to restart with each tap.
    for (const float every : {0.2f, 0.4f, 0.8f}) for (int i = 0; i < 8; ++i) {
            seconds(every);
            tap(at.x, at.y);
            EXPECT_EQ(bought, 0) << "one tap each " << every << " s";
        }
    seconds(1.3f);
    tap(at.x, at.y);
    EXPECT_EQ(bought, 1);
}

// The popup may be gone before the spin is used; the next one finds it, after a restart too.
TEST_F(WheelTest, APaidSpinOutlivesThePopup) {
    spins()->SetIsFreeBonusAvailed(true);
    spins()->addPaidSpin();
    EXPECT_FALSE(spins()->needsPurchase());
    // Goes through the map that is stored and into a fresh user state, as a restart would.
    const Ref<WTMap> record = Ref<WTMap>::adopt(state()->getUserStats()->getMapR());
    const auto later = makeRef<PLUserState>();
    later->loadFromServerMap(record);
    EXPECT_EQ(later->getPaidSpins(), 1);
    // Removes the raccoon first, so the result tells what this check did and not what an earlier
    // one left.
    const auto comesBack = [] {
        controller()->getMainLayer()->removeChildByTag(kTagMapDailyBonus);
        controller()->checkToAddDailyLoginRaccon();
        return controller()->getMainLayer()->getChildByTag(kTagMapDailyBonus) != nullptr;
    };
    controller()->setShowDelayedLoginSpin(false);
    state()->getUserStats()->setDailyLoginUseTime(static_cast<std::int64_t>(START));
    EXPECT_TRUE(comesBack());
    const Node* bubble = controller()->getMainLayer()->getChildByTag(kTagMapDailyBubble);
    ASSERT_TRUE(bubble);
    EXPECT_EQ(bubble->getChildByTag<Label>(kTagMapDailyBubbleLabel)->getString(), "Spin!") << "it is paid for";
    // He also comes back to who closed the wheel without spinning, and a reminder that is due stays so.
    controller()->setShowDelayedLoginSpin(true);
    controller()->getMainLayer()->removeChildByTag(kTagMapDailyBonus);
    PLGameRestartManager::getSharedInstance(true)->lookAtTime();
    EXPECT_TRUE(controller()->getMainLayer()->getChildByTag(kTagMapDailyBonus));
    EXPECT_TRUE(controller()->isDelayedLoginShown(8));
    controller()->setShowDelayedLoginSpin(false);
    spin(open());
    EXPECT_EQ(paid(), 0);
    EXPECT_FALSE(comesBack());
    EXPECT_TRUE(spins()->needsPurchase());
    // When the last paid spin is used, the key is dropped from the record instead of being kept as
    // 0.
    EXPECT_FALSE(Ref<WTMap>::adopt(state()->getUserStats()->getMapR())->getValueForKey("paid_spins"));
}

// The store may answer when the wheel has long been closed.
TEST_F(WheelTest, TheRaccoonSellsNoSpinThatThePlayerHas) {
    const auto says = [] {
        const Node* bubble = controller()->getMainLayer()->getChildByTag(kTagMapDailyBubble);
        return bubble ? bubble->getChildByTag<Label>(kTagMapDailyBubbleLabel)->getString() : "";
    };
    // The last use was only nine hours ago and the spin is spent, so the raccoon begins with the
    // offer to buy.
    state()->getUserStats()->setDailyLoginUseTime(static_cast<std::int64_t>(START) - 9 * 3600);
    spins()->SetIsFreeBonusAvailed(true);
    controller()->setShowDelayedLoginSpin(true);
    controller()->checkToAddDailyLoginRaccon();
    EXPECT_EQ(says(), text("DAILY_BONUS_MESSAGE_BUY"));
    spins()->addPaidSpin();
    // The bubble changes as soon as the spin is added, with no further check for the raccoon in
    // between.
    EXPECT_EQ(says(), text("DAILY_LOGIN_BONUS_SPIN"));
    Clock::advance(86400);
    // The new day is used up by this call, so the bubble cannot rely on lookAtTime() being the
    // first to see it.
    spins()->noticeNewDay();                          // something else has asked for the day first
    PLGameRestartManager::getSharedInstance(true)->lookAtTime();
    EXPECT_EQ(says(), text("DAILY_BONUS_MESSAGE_FREE"));
}

// Also on days that begin while the game is open. None is kept for the next one, and the goal counts days.
TEST_F(WheelTest, TheDoubleBonusBringsTwoSpinsADay) {
    spins()->restoreDoubleBonus();
    for (int day = 1; day <= 3; ++day) {
        auto* wheel = open();
        // The first spin leaves the free bonus open and the goal where it was; the second closes
        // the day. On day 2 the goal reads 1 after the first and 2 after the second.
        for (const bool last : {false, true}) {
            ASSERT_FALSE(spins()->needsPurchase()) << day;
            spin(wheel);
            EXPECT_EQ(spins()->GetIsFreeBonusAvailed(), last) << day;
            EXPECT_EQ(streak(), last ? day : day - 1);
            take();
        }
        EXPECT_TRUE(spins()->needsPurchase());
        popUps()->closePopUp(wheel);
        Clock::advance(86'400);
        spins()->noticeNewDay();
    }
}

// Who leaves after the extra spin gets another one when he is back, and never comes to the day's own.
TEST_F(WheelTest, TheStreakGoesOnWithTheExtraSpin) {
    spins()->restoreDoubleBonus();
    spins()->setIsDoubleSpinAwarded(true);
    spins()->spinUsed();
    // The time tasks run after each jump, as they do when the player comes back.
    const auto later = [](int days) {
        Clock::advance(days * 86'400);
        PLGameRestartManager::getSharedInstance(true)->performTimeSyncTasks(0);
    };
    for (int day = 0; day < 4; ++day) {
        later(1);
        EXPECT_EQ(streak(), 1) << day;
        spins()->spinUsed();
        // A single spin a day leaves the other one open, yet the goal stays at 1 and is not reset.
        EXPECT_FALSE(spins()->needsPurchase());
    }
    // After the clock has gone back, two days pass at once. The day skipped between them breaks
    // the streak.
    Clock::advance(-3 * 86'400);                      // it had been ahead
    spins()->noticeNewDay();
    later(2);
    EXPECT_EQ(streak(), 0);
}

// Who has had today's spin gets a second one for his money, also when he leaves the wheel first. A restored bonus brings none.
TEST_F(WheelTest, TheDoubleBonusCountsFromTheDayOnWhichItIsBought) {
    spins()->SetIsFreeBonusAvailed(false);
    spins()->addDoubleBonus();
    // Today's spin is still free at this point, so the bonus adds no paid one on top of it.
    EXPECT_EQ(paid(), 0) << "both are still to come";
    state()->getUserStats()->setDailyLoginUseTime(static_cast<std::int64_t>(START));
    spins()->SetIsFreeBonusAvailed(true);
    // The same spent day is tried twice: restoring the bonus leaves the count at 0, buying it
    // raises the count to 1.
    spins()->restoreDoubleBonus();
    EXPECT_EQ(paid(), 0);
    spins()->addDoubleBonus();
    EXPECT_EQ(paid(), 1);
    spin(open());
    EXPECT_EQ(paid(), 0);
    EXPECT_TRUE(spins()->needsPurchase());
}

TEST_F(WheelTest, LeavingTheFarmWhileItTurnsUsesUpNothing) {
    spins()->SetIsFreeBonusAvailed(false);
    auto* wheel = open();
    pressIn(wheel, "startBtn_");
    seconds(1);
    EXPECT_FALSE(wheel->canBeRemoved());
    const int before = possessions();
    // Takes the popup away although canBeRemoved() has just said no, as happens when the farm is
    // left.
    popUps()->abandonPopUps();
    // Longer than the turn would have lasted, so a prize still on its way would show up in the
    // sum.
    seconds(5);
    EXPECT_EQ(possessions(), before);
    EXPECT_FALSE(spins()->GetIsFreeBonusAvailed());
}

// Each refused pack differs from the accepted one in a single field, first the price and then the
// id of the double spin, so the refusal can only come from that field.
TEST_F(WheelTest, ThePackIsWholeOrAbsent) {
    const auto pack = [](const char* json) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json)); };
    EXPECT_TRUE(
        makeRef<PLDailyLoginModel>()->populate(pack(R"({"price":0.99,"bundleId":"a","double_spin_price":4.99,"double_spin_id":"b"})")));
    EXPECT_FALSE(
        makeRef<PLDailyLoginModel>()->populate(pack(R"({"price":-1,"bundleId":"a","double_spin_price":4.99,"double_spin_id":"b"})")));
    EXPECT_FALSE(
        makeRef<PLDailyLoginModel>()->populate(pack(R"({"price":0.99,"bundleId":"a","double_spin_price":4.99,"double_spin_id":""})")));
}
