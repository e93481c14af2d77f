// The window beside a busy object: the time runs down in it, its button can be reached, any other touch closes it.
#include "farm/FarmWorld.h"

#include "LayerPanZoom.h"
#include "PLText.h"
#include "PLTimerWindow.h"
#include "engine/Label.h"
#include "engine/Menu.h"

namespace {

// Opens the timer window beside the barn with made-up times and checks how it counts down, which
// touches it takes and when it goes away. open() has the controller create the window and then
// fills it from a map of values; the checks read its parts back by member name. The window is
// looked up on the map by its tag each time, so one that has closed shows as null. later() pins
// the clock to a moment after START, while watch() steps frames for a short time.
struct TimerWindowTest : FarmWorld {
    static constexpr int TAG = 11, WORK = 7200, PRICE = 10;
    TimerWindowTest() : FarmWorld({.window = true}) { lookAt(BARN); }

    static PLTimerWindow* window() { return map()->getChildByTag<PLTimerWindow>(TAG); }
    // The window has to exist before it can be filled, so createTimerWindow() comes first. The
    // values go in as a map of their own under the key "Timer".
    static void open(std::int64_t begun = START) {
        controller()->createTimerWindow(map(), {}, viewAt(BARN)->getPosition() - Point{420, 0}, kObjectTrain);
        ASSERT_TRUE(window());
        const auto timer = makeRef<WTMap>(), timers = makeRef<WTMap>();
        timer->setLong("Start_Time", begun);
        timer->setInt("Total_Time_required", WORK);
        timer->setInt("SpeedUp_Cost", PRICE);
        timer->setString("imageName", "station_repaired.png");
        timer->setString("Window_Title", text("TRAIN_STATION_TEXT"));
        timer->setString("Status_Text", text("FINISH_NOW_LABEL"));
        timers->setKeyValue("Timer", timer);
        window()->populateTimerUI(timers);
    }
    // Steps whole frames until the time is used up, so it may run over by part of a frame.
    static void watch(float time) { for (; time > 0; time -= FRAME) Director::shared()->stepWithoutDrawing(FRAME); }
    static Node* part(const char* member) { return memberOf(window(), member); }
    static std::string shown(const char* member) { return dynamic_cast<Label*>(part(member))->getString(); }
    // Uses the game's own price function, so the tests check that the window passes the right time
    // left and shows the result, not the formula itself.
    static std::string priceOf(std::int64_t left) { return std::to_string(PLUtil::getSpeedUpCost(PRICE, left, WORK)); }
    static Point middleOf(const Node* node) {
        return node->convertToWorldSpace({node->getContentSize().width / 2, node->getContentSize().height / 2});
    }
    // The time counts from START and not from the call before: later(3600) and then later(7199)
    // end one second before the work is done.
    static void later(std::int64_t time) {
        Clock::pin(static_cast<double>(START + time));
        Director::shared()->stepWithoutDrawing(0.5f);
        Director::shared()->stepWithoutDrawing(0.01f);
    }
};

TEST_F(TimerWindowTest, TimeAndPriceRunDownUntilItIsEmpty) {
    open();
    EXPECT_EQ(shown("speedUpPriceLabel"), priceOf(WORK));
    EXPECT_FALSE(part("speedUpGrowbarStart")->isVisible());
    later(WORK / 2);
    EXPECT_EQ(shown("speedUpPriceLabel"), priceOf(WORK / 2));
    EXPECT_FLOAT_EQ(part("speedUpGrowbarMid")->getScaleX(), 80);
    shot("timer-en");
    WTLocaleManager::sharedInstance()->configure(Files::fullPath("server_resources/2/4/9/2/wt_local_fr"));
    open();
    shot("timer-fr");
    later(WORK - 1);
    EXPECT_TRUE(window()->isSpeedUpOptionAvailable());
    later(WORK + 2);
    EXPECT_FALSE(window()) << "nothing is left to pay for, and nothing may take the next touch";
}

// Its second tap would close what the first one opened, before anybody has seen it.
TEST_F(TimerWindowTest, ADoubleTapShowsIt) {
    const Point at = pointOf({14, 12});
    // The delay in this loop hides the method of the same name, and the time is passed with
    // watch() instead.
    for (const auto& [later, stays] : {std::pair{0.05f, true}, {0.25f, true}, {0.4f, false}}) {
        open();
        watch(later);
        tap(at.x, at.y);
        EXPECT_EQ(window() != nullptr, stays) << later;
        watch(1);
    }
}

TEST_F(TimerWindowTest, OnlyItsButtonLeavesItOpen) {
    open();
    seconds(0.4f);
    const Point button = middleOf(part("speedUpButton"));
    press(button);
    // Checked between press and lift, since a button is selected only while the finger is on it.
    EXPECT_TRUE(dynamic_cast<MenuItem*>(part("speedUpButton"))->isSelected()) << "the finger reaches the button";
    lift(button);
    EXPECT_TRUE(window());
    open();                                           // a second one takes the place of the first
    watch(0.4f);
    press(pointOf({14, 12}));
    EXPECT_FALSE(window());
    lift(pointOf({14, 12}));
    EXPECT_FALSE(controller()->getAttributeWindow()) << "the touch that closes it does nothing more";

    open();
    window()->resourceNeededCallback(false, 0);
    EXPECT_FALSE(window());

    // Nobody tells about other kinds: nothing shows, and the next touch clears it away.
    controller()->createTimerWindow(map(), {}, {}, kObjectCrop);
    ASSERT_TRUE(window());
    EXPECT_FALSE(window()->isSpeedUpOptionAvailable());
}

}
