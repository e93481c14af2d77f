/*
 * Plays fingers on small popups and checks which of them takes a tap, and when a tap is left
 * unheard because something has just opened, closed or changed under it. A popup writes its name
 * into a shared log when a touch reaches the popup itself, and its button writes something else,
 * so the entries and their order tell where a tap went. Taking the log empties it, which lets an
 * expectation speak only of what came after the one before it. Time matters throughout: the waits
 * between taps are the input under test, and the waits at the end of a round keep its taps from
 * counting towards the next.
 */
#include "TestWorld.h"

#include "engine/Menu.h"
#include "engine/TapMemory.h"

#include <functional>
#include <vector>

namespace {

// A popup with a button in its middle.
class MenuPopup : public Layer {
public:
    // The log is kept by reference and must outlive whatever the popup may still write.
    MenuPopup(std::vector<std::string>& log, std::string name) : log_(log), name_(std::move(name)) {
        init();
        setTouchEnabled(true);
        // The item lies centred on its position, so it covers x 430 to 530 and y 295 to 345. The
        // coordinates in the tests are counted from these edges: 525 is just inside, 541 is 11
        // points outside.
        item = MenuItem::create({100, 50}, BIND(this, pressed));
        item->setPosition({480, 320});
        menu = Menu::create({item});
        // The same priority as the popup's own. A finger on the button must be taken by the menu
        // before the popup hears of it, or the log would hold the popup's name as well.
        menu->setTouchPriority(-132);
        addChild(menu);
    }
    void registerWithTouchDispatcher() override { Director::shared()->touches()->add(this, -132, true); }
    // The name is written before the hook runs, so it is in the log even when the hook removes the
    // popup or opens another. Returning true claims the finger, which is what brings its end to
    // ccTouchEnded.
    bool ccTouchBegan(Touch*, Event* event) override {
        log_.push_back(name_);
        if (hears) hears(event->phase);
        return true;
    }
    void ccTouchEnded(Touch*, Event* event) override { if (hears) hears(event->phase); }
    // Once the popup has left its parent, the scene no longer holds it. The last line works only
    // if whoever calls the handler keeps the popup alive until it returns.
    void pressed() {
        log_.push_back(name_ + " item");
        if (closes) {
            removeFromParent();
            log_.push_back(name_ + " closed");   // reads a member after its own removal
        }
    }
    bool closes = false;
    // Called with Began and again with Ended, so a test compares the phase to choose the moment it
    // acts. Empty unless a test sets it.
    std::function<void(TouchPhase)> hears;   // a finger beside the button
    Ref<Menu> menu;
    Ref<MenuItem> item;

private:
    std::vector<std::string>& log_;
    std::string name_;
};

class MenuTest : public TestWorld {
protected:
    using Log = std::vector<std::string>;
    // Leaves an empty log behind, so a second call straight after the first returns nothing.
    Log take() { return std::exchange(log, {}); }
    // How often a finger taps on in one place, until the first thing is heard.
    int tapsUntil(const char* heard, float every) {
        // The log has to be empty on entry, or the loop ends before the first tap and the result
        // is 0. The two waits add up to the given interval, which must therefore be longer than
        // 0.12 s. The tap that was heard is counted too: a result of 4 means that three passed in
        // silence.
        int taps = 0;
        for (; log.empty() && taps < 9; ++taps) {
            press(480, 320);
            seconds(0.12f);
            lift(480, 320);
            seconds(every - 0.12f);
        }
        // Fails when nine taps brought nothing, and also when the last one brought more than the
        // one entry.
        EXPECT_EQ(take(), Log{heard});
        return taps;
    }
    Log log;
};

}

TEST_F(MenuTest, TheNewerOfTwoPopupsWithEqualPriorityIsMeant) {
    scene->addChild(makeRef<MenuPopup>(log, "first"));
    scene->addChild(makeRef<MenuPopup>(log, "second"));
    // On the button and then beside it, the popup added last answers alone: the first one gets
    // neither the press nor the touch.
    tap(480, 320);
    EXPECT_EQ(take(), Log{"second item"});
    tap(100, 100);
    EXPECT_EQ(take(), Log{"second"});
}

TEST_F(MenuTest, AnItemMayCloseItsPopup) {
    {
        const auto popup = makeRef<MenuPopup>(log, "popup");
        popup->closes = true;
        scene->addChild(popup);
    }
    // The block above has given up the test's own reference and this empties the pool, so neither
    // can hide a popup that dies too early when its button removes it.
    AutoreleasePool::drain();
    tap(480, 320);
    EXPECT_EQ(take(), (Log{"popup item", "popup closed"}));
    EXPECT_EQ(scene->getChildrenCount(), 0u);
    // The closed popup's button and the popup itself must both be deaf now, though the finger
    // comes down in the same place.
    tap(480, 320);
    EXPECT_EQ(take(), Log{});
}

// A quick finger taps twice, and the first tap opened something under it.
TEST_F(MenuTest, ASecondTapPressesNothingButTheSameButton) {
    // The offset is meant for a screen 640 high. The rows enclose the limits: after an opening 0.2
    // s is too soon and 0.4 s is not, and {20, 10}, some 22 points away, is the same place while
    // 40 points are not.
    const struct { const char* what; float later; Point beside; bool opens, deliberate, presses; } CASES[] = {
        {"on what the first one opened", 0.2f, {20, 10}, true, false, false},
        {"a little later", 0.4f, {20, 10}, true, false, true},
        {"further away", 0.2f, {40, 0}, true, false, true},
        {"on the same button", 0.1f, {20, 10}, false, false, true},
        {"on the same button, for money", 0.2f, {20, 10}, false, true, false},
        {"on the same button for money, meant", 0.4f, {20, 10}, false, true, true},
    };
    for (const float height : {640.0f, 1280.0f}) {
        Director::shared()->setFrameSize(height * 1.5f, height);
        for (const auto& each : CASES) {
            SCOPED_TRACE(each.what);
            // The popup behind is never meant to be heard. If the second tap fell through to it,
            // its name would stand in the log and the comparison would fail.
            const auto popup = makeRef<MenuPopup>(log, "first"), behind = makeRef<MenuPopup>(log, "behind"),
                       next = makeRef<MenuPopup>(log, "next");
            scene->addChild(behind);
            scene->addChild(popup);
            // On the screen 1280 high the offset doubles, so {20, 10} becomes {40, 20}. That is
            // about 45 units and still the same place, although 40 were another one on the smaller
            // screen: the limit grows with the screen.
            const Point way = each.beside * (height / 640);
            popup->item->setHandler({popup, "open", [&](Object*, unsigned) {
                log.emplace_back("pressed");
                if (each.opens) scene->addChild(next);
            }, each.deliberate ? Care::Deliberate : Care::Free});
            // Widened so that the second tap stays on the button in each row. The farthest one
            // lands at 480 + 80 = 560, beyond the usual edge at 530 but within the 580 of a button
            // 200 wide.
            for (MenuPopup* one : {popup.get(), next.get()}) one->item->setContentSize({200, 100});
            // A button that costs something is deaf while it is new, so the first tap has to wait
            // until this popup has been seen.
            seconds(0.4f);
            tap(480, 320);
            seconds(each.later);
            tap(480 + way.x, 320 + way.y);
            EXPECT_EQ(take(), each.presses ? (Log{"pressed", each.opens ? "next item" : "pressed"}) : Log{"pressed"});
            scene->removeAllChildren();
            seconds(0.4f);
        }
    }
}

// As a good in a list does, or a page.
TEST_F(MenuTest, WhatOpensWithoutAButtonIsSafeFromTheSecondTapToo) {
    for (const TouchPhase opens : {TouchPhase::Began, TouchPhase::Ended}) {
        const auto popup = makeRef<MenuPopup>(log, "first"), next = makeRef<MenuPopup>(log, "next");
        scene->addChild(popup);
        // With the button hidden the finger reaches the popup itself, and the hook can open the
        // next one without any menu item taking part.
        popup->item->setVisible(false);
        tap(480, 320);
        tap(480, 320);
        EXPECT_EQ(take(), (Log{"first", "first"})) << "nothing came of the first one";
        // Set only now, so that the two quick taps above show the other half of the rule: where
        // nothing opens, a second tap in the same place is heard.
        popup->hears = [&](TouchPhase phase) { if (phase == opens) scene->addChild(next); };
        tap(480, 320);
        seconds(0.2f);
        tap(480, 320);
        EXPECT_EQ(take(), Log{"first"});
        seconds(0.4f);
        tap(480, 320);
        EXPECT_EQ(take(), Log{"next item"});
        scene->removeAllChildren();
        seconds(0.4f);
    }
}

// He has not looked up yet. Who taps slowly is heard each time, and what opened unasked is heard after its moment.
TEST_F(MenuTest, AFingerThatTapsOnIsNotHeardUntilItPauses) {
    // The last number is how many of ten taps reach the new popup. Where the first tap opens it,
    // nine are left: all count at 0.5 s, one is lost at 0.34 s, and at 0.2 s none is heard,
    // because the refused taps keep the row going. What opened unasked gets all ten and loses two,
    // which fits taps at 0 and 0.2 s falling into its moment.
    const struct { const char* what; float every; bool unasked; int heard; } CASES[] = {
        {"five taps a second", 0.2f, false, 0}, {"three", 0.34f, false, 8}, {"two", 0.5f, false, 9},
        {"five on what opened by itself", 0.2f, true, 8},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.what);
        const auto popup = makeRef<MenuPopup>(log, "first"), next = makeRef<MenuPopup>(log, "next");
        scene->addChild(popup);
        // This handler writes nothing, so the tap that opens the popup is not among those counted.
        popup->item->setHandler({popup, "open", [&](Object*, unsigned) { scene->addChild(next); }});
        if (each.unasked) {
            scene->addChild(next);
            // Comes after the popup was added, and separates its opening from any tap: without it
            // the fast row would be expected to stay unheard.
            Director::shared()->taps()->opensByItself();
        }
        for (int i = 0; i < 10; ++i) {
            press(480, 320);
            seconds(0.1f);
            lift(480, 320);
            // Pressing and lifting take a frame each, which is taken off here so that one press
            // follows the other at the stated interval.
            seconds(each.every - 0.1f - 2 * FRAME);
        }
        EXPECT_EQ(take().size(), static_cast<std::size_t>(each.heard));
        seconds(0.4f);
        tap(480, 320);
        EXPECT_EQ(take(), Log{"next item"});
        scene->removeAllChildren();
        seconds(0.4f);
    }
}

// The same again is known from where the last finger came down, but not from long before it lifted. What a press changes is new.
TEST_F(MenuTest, WhatCostsIsPressedAgainByWhoMeansIt) {
    const auto popup = makeRef<MenuPopup>(log, "popup");
    scene->addChild(popup);
    // The interval runs from one press to the next. Five taps at 0.17 s buy once although the last
    // comes 0.68 s after the first, so refused taps count as well. After a hold of 0.8 s, a press
    // 0.08 s after the lift is refused and one 0.2 s after it is heard. With a change at 0.12 s,
    // the press at 0.35 s comes only 0.23 s later and is lost, but the one at 0.7 s is heard,
    // which makes three of five.
    const struct { const char* what; float held, every; int taps; bool changes; std::size_t heard; } CASES[] = {
        {"five taps", 0.12f, 0.35f, 5, false, 5},
        {"a double tap", 0.12f, 0.15f, 2, false, 1},
        {"a hand that trembles", 0.12f, 0.17f, 5, false, 1},
        {"a finger that jumps after it rested there", 0.8f, 0.88f, 2, false, 1},
        {"a slower one", 0.8f, 1, 2, false, 2},
        {"five taps on what each of them changes", 0.12f, 0.35f, 5, true, 3},
        {"slower ones", 0.12f, 0.5f, 5, true, 5},
    };
    // The slow rate shows that the limits hold when a touch can be placed only to the nearest 0.04
    // s.
    for (const float frame : {1 / 60.0f, 1 / 25.0f}) for (const auto& each : CASES) {
            SCOPED_TRACE(::testing::Message() << each.what << ", " << 1 / frame << " frames a second");
            popup->item->setHandler({popup, "buy", [&](Object*, unsigned) {
                log.emplace_back("bought");
                if (each.changes) popup->item->setNew();
            }, Care::Deliberate});
            float now = 0;
            // Stops at the frame nearest to the time asked for: with steps of 0.04 s, a touch due
            // at 0.85 s comes at 0.84 s.
            const auto waitUntil = [&](float time) { for (; now + frame / 2 < time; now += frame) Director::shared()->step(frame); };
            waitUntil(0.5f);
            for (int i = 0; i < each.taps; ++i) {
                // Counted from the start of the round and not from the previous tap, so the
                // rounding to frames does not add up over five taps.
                const float start = 0.5f + each.every * static_cast<float>(i);
                for (const auto& [phase, time] : {std::pair{TouchPhase::Began, start}, {TouchPhase::Ended, start + each.held}}) {
                    waitUntil(time);
                    Director::shared()->touches()->inject(phase, 0, 480, 320);
                }
            }
            // Together with the half second at the start of the next round this leaves about a
            // second, enough to end the row, as the popup stays the same for all rounds.
            waitUntil(now + 0.5f);
            EXPECT_EQ(take().size(), each.heard);
        }
}

// What costs waits until it has been seen as it is now, wherever the last tap was. What is free hears at once.
TEST_F(MenuTest, WhatCostsHearsOnlyWhoHasSeenIt) {
    const auto popup = makeRef<MenuPopup>(log, "popup");
    // Hiding and showing counts as new only when a frame passes in between. Without one nobody has
    // seen the button gone, so it may be pressed at once. Marking it new and taking that back
    // leaves it as it was, too.
    const struct { const char* what; std::function<void()> change; bool isNew; } CASES[] = {
        {"it opened", [&] { popup->removeFromParent(), scene->addChild(popup); }, true},
        {"the button was shown", [&] { popup->item->setVisible(false), frames(1), popup->item->setVisible(true); }, true},
        {"the popup was shown", [&] { popup->setVisible(false), frames(1), popup->setVisible(true); }, true},
        {"it is about something else", [&] { popup->item->setNew(); }, true},
        {"its menu is", [&] { popup->menu->letGo(); }, true},
        {"it was looked through", [&] { popup->item->setVisible(false), popup->item->setVisible(true); }, false},
        {"the player asked for it", [&] { popup->item->setNew(), popup->item->setNew(false); }, false},
    };
    scene->addChild(popup);
    for (const auto& [what, change, isNew] : CASES)
        for (const Care care : {Care::Free, Care::Deliberate})
            for (const float later : {0.25f, 0.35f}) {
                SCOPED_TRACE(::testing::Message() << what << ", " << later << " s ago");
                popup->item->setHandler({popup, "pressed", [&](Object*, unsigned) { log.emplace_back("pressed"); }, care});
                seconds(1);                           // a new beginning: nobody taps on
                change();
                seconds(later);
                tap(480, 320);
                // Only one combination is silent: a button that costs, that is new, and a tap
                // after 0.25 s. At 0.35 s it is heard, so the limit lies between the two.
                EXPECT_EQ(take(), care == Care::Free || !isNew || later > 0.3f ? Log{"pressed"} : Log{});
            }
    seconds(0.4f);
    // The button still has the handler of the last round, which is a deliberate one. Being new
    // when the finger lifts is enough to lose the press, although it was not new when the finger
    // came down.
    press(480, 320);
    popup->item->setNew();
    lift(480, 320);
    EXPECT_EQ(take(), Log{}) << "it changed under the finger";
}

// As one empties a maker, whose window then opens under the finger. Who pays for one thing after another means each.
TEST_F(MenuTest, WhoTapsOnBuysNothingThatHasOpenedUnderHisFinger) {
    // The last number is the tap that buys, counted from the first of all. When the fourth tap
    // opens the window at 0.5 s, the fifth and sixth are refused and the seventh buys. A longer
    // row also asks for a longer pause: after one free tap 0.65 s will do, after four even 0.95 s
    // loses one tap, and 1.1 s loses none.
    const struct {
        Care opener;
        int opens;                                    // which of the taps
        float every;
        int buys;
    } CASES[] = {{Care::Free, 1, 0.45f, 4}, {Care::Free, 1, 0.65f, 2}, {Care::Deliberate, 1, 0.45f, 2}, {Care::Free, 4, 0.5f, 7},
        {Care::Free, 4, 0.65f, 6}, {Care::Free, 4, 0.8f, 6}, {Care::Free, 4, 0.95f, 6}, {Care::Free, 4, 1.1f, 5}};
    for (const auto& [opener, opens, every, buys] : CASES) {
        SCOPED_TRACE(::testing::Message() << opens << " taps, " << every << " s, " << (opener == Care::Free ? "free" : "paid"));
        int pressed = 0;
        const auto first = makeRef<MenuPopup>(log, "first"), second = makeRef<MenuPopup>(log, "second");
        // Presses before the chosen one are only counted. None of them writes to the log, so the
        // tapping goes on until something is bought.
        first->item->setHandler({first, "open", [&](Object*, unsigned) { if (++pressed == opens) scene->addChild(second); }, opener});
        second->item->setHandler({second, "buy", [&](Object*, unsigned) { log.emplace_back("bought"); }, Care::Deliberate});
        scene->addChild(first);
        seconds(1);
        EXPECT_EQ(tapsUntil("bought", every), buys);
        second->removeFromParent();
        first->removeFromParent();
    }
}

// Nor does he who answers a question buy what lay behind it. Who hurries one field after another means each, though a window closes.
TEST_F(MenuTest, WhoTapsOnBuysNothingThatComesBackWhenAPopupHasClosed) {
    // Agreeing to a question does not help here: at 0.45 s the purchase takes four taps whether
    // the answer was free or deliberate. Only ending the row lets the second tap buy at that pace.
    const struct {
        Care answer;
        bool each;
        float every;
        int buys;
    } CASES[] = {{Care::Free, false, 0.45f, 4}, {Care::Deliberate, false, 0.45f, 4}, {Care::Deliberate, false, 0.65f, 2},
        {Care::Deliberate, true, 0.45f, 2}};
    for (const auto& [answer, each, every, buys] : CASES) {
        SCOPED_TRACE(::testing::Message() << every << " s, " << (answer == Care::Free ? "refused" : "agreed") << (each ? ", each" : ""));
        const auto question = makeRef<MenuPopup>(log, "question"), behind = makeRef<MenuPopup>(log, "behind");
        // The question removes itself first and then uncovers the other popup, so both changes
        // fall within the one tap that answered. The row is ended last, after what that tap
        // brought about.
        question->item->setHandler({question, "answer", [&, each = each](Object*, unsigned) {
            question->removeFromParent();
            behind->setVisible(true);
            if (each) Director::shared()->taps()->endRow();
        }, answer});
        behind->item->setHandler({behind, "buy", [&](Object*, unsigned) { log.emplace_back("bought"); }, Care::Deliberate});
        // Hidden rather than left out, so that it comes back by being shown and not by being added
        // to the scene.
        behind->setVisible(false);
        scene->addChild(behind);
        scene->addChild(question);
        seconds(1);
        EXPECT_EQ(tapsUntil("bought", every), buys);
        behind->removeFromParent();
    }
}

// What closes under a tap uncovers something, which nobody has meant yet.
TEST_F(MenuTest, TheSecondTapOnWhatHasClosedPressesNothingBelow) {
    const auto below = makeRef<MenuPopup>(log, "below");
    scene->addChild(below);
    // Closing on the press and on the lift are both tried, each at once and after a delay in which
    // the popup is still there.
    for (const TouchPhase closes : {TouchPhase::Began, TouchPhase::Ended}) for (const float slides : {0.0f, 0.05f, 0.2f, 0.6f}) {
            SCOPED_TRACE(slides);
            const auto gift = makeRef<MenuPopup>(log, "gift");
            gift->item->setVisible(false);
            // The popup is captured by reference, so its own hook does not keep it alive. The
            // delayed removal uses the same variable, which is still in scope because the wait
            // below is 0.1 s longer than the delay.
            gift->hears = [&](TouchPhase phase) {
                if (phase != closes) return;
                if (slides == 0) gift->removeFromParent();
                else gift->scheduleOnce({gift, "leave", [&](float) { gift->removeFromParent(); }}, slides);
            };
            scene->addChild(gift);
            seconds(0.4f);
            tap(480, 320);
            // The moment runs from the closing and not from the first tap. With a delay of 0.6 s
            // the second tap comes about 0.7 s after the first, but only some 0.1 s after the
            // popup below was uncovered, and must press nothing.
            seconds(slides + 0.1f);
            tap(480, 320);
            EXPECT_EQ(take(), Log{"gift"});
            seconds(0.4f);
            tap(480, 320);
            EXPECT_EQ(take(), Log{"below item"});
            seconds(0.4f);
        }
}

// Who waits for a slow popup taps again before he sees it: that finger comes with the first frame after it.
TEST_F(MenuTest, ATapThatWaitedForASlowPopupIsTheSecondOne) {
    const auto popup = makeRef<MenuPopup>(log, "first"), next = makeRef<MenuPopup>(log, "next");
    scene->addChild(popup);
    popup->item->setHandler({popup, "open", [&](Object*, unsigned) { scene->addChild(next); }});
    tap(480, 320);
    // Two seconds are far more than the 0.4 s that suffice below, and still the next tap is
    // refused: time on the clock alone does not make it a tap on something the player has seen.
    Clock::advance(2);
    tap(480, 320);
    EXPECT_EQ(take(), Log{});
    seconds(0.4f);
    tap(480, 320);
    EXPECT_EQ(take(), Log{"next item"});
}

TEST_F(MenuTest, SlidingOffTakesThePressBack) {
    const auto popup = makeRef<MenuPopup>(log, "popup");
    scene->addChild(popup);
    press(480, 320);
    EXPECT_TRUE(popup->item->isSelected());
    move(480, 500);
    EXPECT_FALSE(popup->item->isSelected());
    lift(480, 500);
    EXPECT_EQ(take(), Log{});
    // Lifted outside without a move before it: the place of the lift has to be checked as well,
    // not just the moves. In the next try the finger leaves and comes back before it lifts, which
    // does press.
    press(480, 320);
    lift(480, 500);
    EXPECT_EQ(take(), Log{}) << "also unseen";
    press(480, 320);
    move(480, 500);
    lift(480, 320);
    EXPECT_EQ(take(), Log{"popup item"});
    drag({480, 320}, {500, 330});
    EXPECT_EQ(take(), Log{"popup item"});
}

// A thumb rolls by some points as it presses, which counts for what it came down on, on every screen and however small that is now.
TEST_F(MenuTest, APressedItemKeepsAFingerThatRollsOverItsEdge) {
    // The limit is 12 points beyond the edge, measured on a screen 640 high. On one of 1280 the 11
    // points become 22 and still count, while 13 become 26 and do not.
    for (const float height : {640.0f, 1280.0f}) for (const float shrinks : {1.0f, 2 / 3.0f}) for (const float beyond : {11.0f, 13.0f}) {
                SCOPED_TRACE(::testing::Message() << beyond << " points beyond, shrunk to " << shrinks << ", on a screen " << height);
                Director::shared()->setFrameSize(height * 1.5f, height);
                const auto popup = makeRef<MenuPopup>(log, "popup");
                scene->addChild(popup);
                const float way = beyond * height / 640;
                for (const bool seen : {true, false}) {
                    press(525, 320);
                    // At two thirds the drawn edge moves in from 530 to about 513, yet the finger
                    // keeps the reach it had when it came down.
                    popup->item->setScale(shrinks);
                    // With and without a move before the lift the outcome must be the same, as a
                    // quick finger may report none.
                    if (seen) {
                        move(530 + way, 320);
                        EXPECT_EQ(popup->item->isSelected(), beyond < 12);
                    }
                    lift(530 + way, 320);
                    popup->item->setScale(1);
                    EXPECT_EQ(take(), beyond < 12 ? Log{"popup item"} : Log{});
                }
                tap(530 + way, 320);
                EXPECT_EQ(take(), Log{"popup"}) << "only what is pressed is larger";
                // Covers x 530 to 550, right next to the first item. A finger at 536 is within the
                // pressed item's extra reach but truly on this one, and the item that really lies
                // there wins.
                MenuItem* beside = MenuItem::create({20, 50}, {popup, "beside", [&](Object*, unsigned) { log.emplace_back("beside"); }});
                beside->setPosition({540, 320});
                popup->menu->addChild(beside);
                seconds(0.4f);
                drag({525, 320}, {536, 320});
                EXPECT_EQ(take(), Log{"beside"});
                scene->removeAllChildren();
                seconds(0.4f);
            }
}

TEST_F(MenuTest, ThePressedItemCountsWithItsSizeBeforeThePress) {
    const auto popup = makeRef<MenuPopup>(log, "popup");
    scene->addChild(popup);
    press(435, 320);
    // The left edge moves from 430 to about 447, so the finger at 436 is outside what is drawn but
    // inside the size at the press. The next press finds the small item and misses it.
    popup->item->setScale(2 / 3.0f);   // as a bubble does
    move(436, 320);
    lift(436, 320);
    EXPECT_EQ(take(), Log{"popup item"});
    press(435, 320);
    EXPECT_EQ(take(), Log{"popup"}) << "a new press counts with the size of now";
    lift(435, 320);
}

TEST_F(MenuTest, WhatShrinksUnderTheFingerHasItsSizeBackHoweverThatEnds) {
    // The ways in which a press can end: lifted, slid off, cancelled, let go by the menu, or the
    // popup removed, both under the finger and right after a lift.
    const std::function<void(MenuPopup&)> ends[] = {[&](MenuPopup&) { lift(480, 320); }, [&](MenuPopup&) { move(480, 500); },
        [&](MenuPopup&) { Director::shared()->touches()->cancelAll(); }, [&](MenuPopup& popup) { popup.menu->letGo(); },
        [&](MenuPopup& popup) { popup.removeFromParent(); }, [&](MenuPopup& popup) { lift(480, 320), popup.removeFromParent(); }};
    for (const float time : {0.0f, 0.1f}) for (const auto& end : ends) {
            const auto popup = makeRef<MenuPopup>(log, "popup");
            scene->addChild(popup);
            popup->item->setPressedScale(0.8f, time);
            press(480, 320);
            // Longer than the 0.1 s of the slower shrinking, so in both rounds the item has
            // reached its pressed size.
            seconds(0.12f);
            EXPECT_NEAR(popup->item->getScale(), 0.8f, 0.001f);
            end(*popup);
            // A popup that has left the scene gets no time to grow back, so its item must have its
            // full size at once.
            if (popup->isRunning()) seconds(0.12f);
            EXPECT_EQ(popup->item->getScale(), 1);
            // Some of the endings leave the finger down. It is cancelled here so that the next
            // round begins with a new press.
            Director::shared()->touches()->cancelAll();
            scene->removeAllChildren();
            seconds(0.4f);
        }
}

// As the tab that is open: only the finger's part of its look ends.
TEST_F(MenuTest, WhatItsOwnerMarkedStaysMarked) {
    const auto popup = makeRef<MenuPopup>(log, "popup");
    scene->addChild(popup);
    // Marked by the owner before any finger comes, so the selected look has two causes during a
    // press, and only the finger's may be taken back.
    popup->item->selected();
    drag({480, 320}, {480, 500});
    EXPECT_TRUE(popup->item->isSelected()) << "a finger slid off";
    press(480, 320);
    popup->removeFromParent();
    Director::shared()->touches()->cancelAll();
    scene->addChild(popup);
    EXPECT_TRUE(popup->item->isSelected()) << "it left the screen";
    popup->item->unselected();
    EXPECT_FALSE(popup->item->isSelected());
}

TEST_F(MenuTest, OnlyWhatIsShownAndEnabledCanBePressed) {
    const auto popup = makeRef<MenuPopup>(log, "popup");
    scene->addChild(popup);
    const struct { const char* what; std::function<void(bool)> set; } SWITCHES[] = {
        {"item enabled", [&](bool on) { popup->item->setEnabled(on); }},
        {"item visible", [&](bool on) { popup->item->setVisible(on); }},
        {"menu enabled", [&](bool on) { popup->menu->setEnabled(on); }},
        {"menu visible", [&](bool on) { popup->menu->setVisible(on); }},
        {"popup visible", [&](bool on) { popup->setVisible(on); }},
        {"scene not muted", [&](bool on) { scene->setTouchMuted(!on); }},
    };
    for (const auto& [what, set] : SWITCHES) {
        set(false);
        tap(480, 320);
        // The popup's own name is expected for each switch, also when the popup is hidden or the
        // scene muted: these silence the menu but not the popup, which is told of touches
        // directly.
        EXPECT_EQ(take(), Log{"popup"}) << what;
        set(true);
        tap(480, 320);
        EXPECT_EQ(take(), Log{"popup item"}) << what;
        seconds(0.5f);
        // The press lands while all is switched on, so the switch has to be looked at again when
        // the finger lifts. The log stays empty because the menu has already taken this finger
        // from the popup.
        press(480, 320);
        set(false);
        lift(480, 320);
        EXPECT_EQ(take(), Log{}) << what << " under the finger";
        set(true);
        seconds(0.5f);
    }
}

TEST_F(MenuTest, ShowsThePictureOfItsState) {
    const auto normal = makeRef<Node>(), selected = makeRef<Node>(), disabled = makeRef<Node>();
    normal->setContentSize({60, 40});
    MenuItem* item = MenuItem::create(normal, selected, disabled, {});
    EXPECT_EQ(item->getContentSize(), (Size{60, 40}));
    // Names all pictures that are visible, so a single letter also proves that the other two are
    // hidden.
    const auto shown = [&] {
        return std::string(normal->isVisible() ? "n" : "") + (selected->isVisible() ? "s" : "") + (disabled->isVisible() ? "d" : "");
    };
    EXPECT_EQ(shown(), "n");
    item->selected();
    EXPECT_EQ(shown(), "s");
    item->unselected();
    item->setEnabled(false);
    EXPECT_EQ(shown(), "d");
    // The item is still disabled here, so the normal picture has to come back the moment the
    // disabled one is taken away.
    item->setDisabledImage(nullptr);
    EXPECT_TRUE(normal->isVisible()) << "stands in for a picture that is missing";
}
