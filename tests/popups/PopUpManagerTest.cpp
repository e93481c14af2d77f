// The popup stack, the queue of the start, and the ways out of an alert.
#include "farm/FarmWorld.h"

#include "LayoutChecks.h"
#include "PLAlertLayer.h"
#include "PLBezierEffectControlLayer.h"
#include "PLPopUpManager.h"
#include "engine/KeyDispatcher.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

namespace {

// Plays the popup manager with popups that do nothing but note their own end in a text shared by
// the test: the name when closed, the name with an exclamation mark when abandoned. Comparing that
// text proves both the order and that each ended once. The tests go from the stack and the queue
// of the start to leaving the farm, to touches that reach what lies beneath, to effects hidden
// under popups, and to alerts, whose answers a delegate records in the same manner.
struct Plain : PLBasePopUp {
    // Needs no content: init() and setUp() with an empty size are enough for the manager. The text
    // is borrowed and must outlive the popup, as each ending writes to it.
    Plain(std::string* closed, std::string called, int priority = PRIORITY) : log(closed), name(std::move(called)) {
        init();
        setUp(nullptr, {}, priority);
    }
    void removePopUp() override {
        *log += name + " ";
        removeFromParent();
        // The next one opens after this one has left its parent, which happens in the middle of
        // the manager's own call that closes popups.
        if (opens) PLGameState::sharedGameState(true)->getPopUpManager()->addAndShowPopUp(opens);
    }
    // The other way out, for a popup that is taken away instead of closed. It opens nothing
    // afterwards, even if opens is set.
    void abandonPopUp() override {
        *log += name + "! ";
        removeFromParent();
    }
    // Decides whether beginStart() shows a queued popup at once or leaves it for
    // showStartUpPopUpIfAvailable().
    bool isEarned() const override { return earned; }
    std::string* log;
    std::string name;
    Ref<PLBasePopUp> opens;
    bool earned = false;
};

struct Answers : PLAlertLayerDelegate {
    std::string heard;
    // Runs inside the answer, so a test can open a popup while the alert is still closing. The
    // empty lambda is needed because calling an empty std::function throws.
    std::function<void()> act = [] {};
    void onAlertOkButtonPressed() override { heard += "ok"; act(); }
    void onAlertTickButtonPressed() override { heard += "tick"; act(); }
};

struct PopUpManagerTest : FarmWorld {
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }
    Ref<Plain> make(const std::string& name) { return makeRef<Plain>(&log, name); }
    std::string log;
};

TEST_F(PopUpManagerTest, StackClosesFromTheTopAndKnowsOneFlag) {
    const Ref<Plain> a = make("a"), b = make("b"), c = make("c");
    EXPECT_TRUE(popUps()->canAdd());
    // Null is passed on purpose: the stack must hold just a and b after it.
    popUps()->addAndShowPopUp(nullptr);
    for (const Ref<Plain>& popup : {a, b}) popUps()->addAndShowPopUp(popup);
    EXPECT_FALSE(popUps()->canAdd());
    popUps()->removeCurrentPopUp();
    EXPECT_EQ(log, "b ");
    // canAdd() is no count. It turned false when popups were added and is true again after one has
    // closed, although a is still open.
    EXPECT_TRUE(popUps()->canAdd() && popUps()->shouldRemovePopUp() && a->isRunning());
    popUps()->removeNextPopUp();
    EXPECT_EQ(log, "b ") << "nothing lies below the only one";

    popUps()->addAndShowPopUp(c);
    // Closes the one beneath the top, so a goes and c stays. With a alone, above, the same call
    // did nothing.
    popUps()->removeNextPopUp();
    EXPECT_EQ(log, "b a ");
    EXPECT_TRUE(c->isRunning());

    // One that opens another while all are closed leaves nothing behind that blocks the game.
    c->opens = a;
    // Closing c opens a in the middle of the call. The text gains "c a ", so a is closed by the
    // same call, and the flags are as they are with nothing open.
    popUps()->removeAllPopUps();
    EXPECT_EQ(log, "b a c a ");
    EXPECT_TRUE(popUps()->canAdd() && !popUps()->shouldRemovePopUp() && !popUps()->canRemoveCurrentPopUp());
}

TEST_F(PopUpManagerTest, ClosesExactlyTheOneMeantAndOnce) {
    const Ref<Plain> a = make("a"), b = make("b"), waiting = make("waiting");
    popUps()->addAndShowPopUp(a);
    popUps()->addAndShowPopUp(b);
    // The one beneath is meant here, not the top. The second call finds it closed already and may
    // neither log again nor close b instead.
    popUps()->closePopUp(a);
    popUps()->closePopUp(a);
    EXPECT_EQ(log, "a ");
    EXPECT_TRUE(b->isRunning());
    popUps()->removeCurrentPopUp();
    // A popup from the queue of the start can be closed by the general way too, and then no longer
    // counts as showing.
    popUps()->addStartUpPopUp(waiting, 1);
    popUps()->showStartUpPopUpIfAvailable();
    popUps()->closePopUp(waiting);
    EXPECT_EQ(popUps()->getshowingPopUpCount(), 0);
}

// What the player has earned follows at once; for the rest he is asked later.
TEST_F(PopUpManagerTest, StartShowsOneAfterAnotherByPriority) {
    // The queue is filled out of order. 1.00 and 1.01 must not be taken for equal, and the two
    // with priority 4 keep the order in which they were added.
    const std::pair<const char*, float> queued[] = {{"4", 4}, {"3", 3}, {"1.01", 1.01f}, {"1.00", 1}, {"2", 2}, {"4b", 4}};
    for (const auto& [name, priority] : queued) {
        const Ref<Plain> popUp = make(name);
        popUp->earned = priority < 2;
        popUps()->addStartUpPopUp(popUp, priority);
    }
    // All six count although none is open yet.
    EXPECT_EQ(popUps()->getshowingPopUpCount(), 6);
    EXPECT_FALSE(popUps()->isShowingStartupPopUp());
    popUps()->beginStart();
    for (int i = 0; i < 6; ++i) {
        // In the first two rounds an earned popup is already there: beginStart() opened 1.00, and
        // closing it opened 1.01. Closing that one opens nothing, so from the third round on each
        // has to be asked for.
        EXPECT_EQ(popUps()->isShowingStartupPopUp(), i < 2);
        if (i >= 2) popUps()->showStartUpPopUpIfAvailable();
        EXPECT_TRUE(popUps()->shouldRemoveStartUpPopUp() && popUps()->canRemoveCurrentStartUpPopUp() && !popUps()->canAdd());
        popUps()->removeStartUpPopUp();
    }
    EXPECT_EQ(log, "1.00 1.01 2 3 4 4b ");
    // One call more than there are popups must change nothing.
    popUps()->removeStartUpPopUp();
    EXPECT_TRUE(popUps()->canAdd() && !popUps()->isShowingStartupPopUp() && popUps()->getshowingPopUpCount() == 0);
}

TEST_F(PopUpManagerTest, LeavingTheFarmEndsEveryPopUpOnce) {
    const Ref<Plain> open = make("open"), start = make("start"), queued = make("queued"), byTag = make("tagged");
    byTag->setTag(kPopUpNewspaper);
    popUps()->addAndShowPopUp(byTag);
    // The popup is taken from the HUD behind the manager's back, once by tag and once by itself.
    // Both times it is abandoned once and the manager lets go of it, so it can be opened again.
    hud()->removeChildByTag(kPopUpNewspaper);
    popUps()->addAndShowPopUp(byTag);
    byTag->removeFromParent();
    EXPECT_EQ(log, "tagged! tagged! ");
    EXPECT_TRUE(popUps()->canAdd() && !popUps()->shouldRemovePopUp());
    popUps()->addAndShowPopUp(open);
    popUps()->addStartUpPopUp(start, 1);
    popUps()->addStartUpPopUp(queued, 2);
    popUps()->showStartUpPopUpIfAvailable();
    const Ref<Node> other = Node::create();
    // Its tag marks a child that is to stay when the popups are swept away.
    hud()->addChild(other, 0, kPopUpStaysOnHud);
    hud()->removeAllPopups();
    // The second call finds nothing to end. The text shows the order: the open one of the start,
    // then the stack, then the one still queued, which ends although it was never shown.
    hud()->removeAllPopups();
    EXPECT_EQ(log, "tagged! tagged! start! open! queued! ");
    EXPECT_TRUE(popUps()->canAdd() && !popUps()->isShowingStartupPopUp() && other->getParent());
}

TEST_F(PopUpManagerTest, PopUpCoversWhatLiesBeneathUnlessHidden) {
    const Ref<Plain> popup = make("popup");
    popUps()->addAndShowPopUp(popup);
    struct Beneath : Layer {
        int touches = 0;
        void ccTouchesBegan(const std::vector<Touch*>&, Event*) override { ++touches; }
    };
    const auto beneath = makeRef<Beneath>();
    beneath->setTouchEnabled(true);
    // The layer is added after the popup was opened, and still the popup takes the touch first.
    controller()->getMainScene()->addChild(beneath);
    tap(480, 320);
    EXPECT_EQ(beneath->touches, 0);
    popup->setVisible(false);
    tap(480, 320);
    EXPECT_EQ(beneath->touches, 1);
}

// Buttons come before every popup, so those beneath would answer too.
TEST_F(PopUpManagerTest, OnlyTheButtonsOfThePopUpOnTopAnswer) {
    std::string pressed;
    const auto withButton = [&](const std::string& name, float x) {
        const Ref<Plain> popup = make(name);
        // The name is copied into the handler because the button outlives this call; the text is
        // shared by all buttons.
        MenuItem* button =
            MenuItem::create(Size{100, 100}, MenuHandler{nullptr, name, [&pressed, name](Object*, unsigned) { pressed += name + " "; }});
        Menu* menu = Menu::create({button});
        menu->setPosition({x, 320});
        // Smaller numbers are asked first, so each menu comes before every popup of normal
        // priority. The manager alone can keep the buttons beneath silent.
        menu->setTouchPriority(PLBasePopUp::PRIORITY - 1);
        popup->addChild(menu);
        return popup;
    };
    const Ref<Plain> a = withButton("a", 200), b = withButton("b", 500), c = withButton("c", 800);
    const auto tapAll = [&] {
        pressed.clear();
        seconds(0.4f);                                // they opened by themselves
        for (const float x : {200.0f, 500.0f, 800.0f}) {
            tap(x, 320);
            frames(1);
        }
        return pressed;
    };
    // The popup of the start lies at the bottom, with the stack above it. It answers again when
    // the stack is empty.
    popUps()->addStartUpPopUp(a, 1);
    popUps()->showStartUpPopUpIfAvailable();
    EXPECT_EQ(tapAll(), "a ");
    popUps()->addAndShowPopUp(b);
    popUps()->addAndShowPopUp(c);
    EXPECT_EQ(tapAll(), "c ");
    popUps()->removeNextPopUp();
    EXPECT_EQ(tapAll(), "c ");
    popUps()->addAndShowPopUp(b);
    // The top popup leaves without the manager being asked, and still the buttons of c must come
    // back to life.
    hud()->removeChild(b);
    EXPECT_EQ(tapAll(), "c ");
    popUps()->removeCurrentPopUp();
    EXPECT_EQ(tapAll(), "a ");

    // Being asked before the menus, at 14 below the normal priority against their 1, it takes
    // every touch although it has no button.
    popUps()->addAndShowPopUp(makeRef<Plain>(&log, "asked first", PLBasePopUp::PRIORITY - 14));
    EXPECT_EQ(tapAll(), "");
    // The button of b has a later priority than the popup beneath and must answer all the same.
    popUps()->addAndShowPopUp(b);
    EXPECT_EQ(tapAll(), "b ") << "one beneath took the touch";
}

// What floats when a popup opens lies over its words, so it goes on unseen; what begins over the popup shows.
TEST_F(PopUpManagerTest, WhatFloatsIsHiddenUntilNoPopUpIsOpen) {
    // The effect adds its star to the HUD's container, so the newest child is the one just made.
    const auto star = [] {
        makeRef<PLBezierEffectControlLayer>()->createBezierStars({0, 0}, 5, kBezierCoins, "coin_icon.png", 0.7f);
        return hud()->getContainerNode()->getChildren().back();
    };
    const auto message = [] { return hud()->getContainerNode()->getChildByTag<Label>(kTagFloatingLabel); };
    // Three ways for the upper popup to go; each must bring back what was hidden. The back key
    // needs the popup to be no longer new, which is set by hand here instead of waiting.
    const std::pair<const char*, std::function<void(PLBasePopUp*)>> ways[] = {
        {"closed", [](PLBasePopUp* popup) { popUps()->closePopUp(popup); }},
        {"back key", [](PLBasePopUp* popup) { popup->setNew(false); Director::shared()->keys()->back(); }},
        {"taken away", [](PLBasePopUp* popup) { hud()->removeChild(popup); }}};
    for (const auto& [way, leave] : ways) {
        player()->setCoins(player()->getCoins() + 5);
        const Ref<Node> flying = star(), waiting = star();
        controller()->addMessageLabel("before");
        const Ref<Plain> below = make("below"), above = make("above");
        popUps()->addAndShowPopUp(below);
        // Made while a popup is open, so it stays visible until the next popup opens above it.
        const Ref<Node> over = star();
        controller()->addMessageLabel("over");
        seconds(0.5f);                                   // the waiting one has set out
        EXPECT_GT(waiting->getOpacity(), 0) << way;
        EXPECT_TRUE(!flying->isVisible() && !waiting->isVisible() && over->isVisible()) << way;
        ASSERT_TRUE(message()) << way;
        EXPECT_TRUE(message()->isVisible() && message()->getString() == "over") << way << ": a hidden one holds no other back";
        popUps()->addAndShowPopUp(above);
        EXPECT_FALSE(over->isVisible()) << way;
        // The lower one closes while the upper one is still open, so what was hidden stays hidden.
        popUps()->closePopUp(below);
        EXPECT_FALSE(flying->isVisible()) << way;
        leave(above);
        EXPECT_TRUE(flying->isVisible() && waiting->isVisible() && over->isVisible() && message()->isVisible()) << way;
        // Under a popup once more, the effects must still run to their end: in four seconds the
        // container is empty and the counter shows the coins that the player has.
        popUps()->addAndShowPopUp(below);
        seconds(4);
        EXPECT_EQ(hud()->getContainerNode()->getChildrenCount(), 0u) << way;
        EXPECT_EQ(dynamic_cast<const Label&>(*memberOf(hud(), "coinsCountLabel")).getString(), std::to_string(player()->getCoins())) << way;
        popUps()->closePopUp(below);
    }
}

TEST_F(PopUpManagerTest, AlertAnswersOnceOnEveryWayOut) {
    // Each way must give the answer "ok" once, also when the farm is left without any button
    // having been pressed, or when the button is pressed again after the alert has closed.
    const std::pair<const char*, std::function<void(PLAlertLayer*)>> ways[] = {
        {"button", [this](PLAlertLayer*) { seconds(0.3f); tap(480, 196); }},
        {"back key", [this](PLAlertLayer*) { seconds(0.4f); Director::shared()->keys()->back(); }},
        {"farm left", [](PLAlertLayer*) { hud()->removeAllPopups(); }},
        {"pressed twice", [](PLAlertLayer* alert) { alert->closeButtonPressed(); alert->closeButtonPressed(); }}};
    for (const auto& [name, leave] : ways) {
        Answers answers;
        // The reference keeps the alert alive so that its parent can be checked after it has gone.
        // The delegate is declared before it and so outlives it.
        const Ref<PLAlertLayer> alert = PLAlertLayer::getInstance("Title", "Message", &answers);
        ASSERT_TRUE(alert);
        popUps()->addAndShowPopUp(alert);
        frames(1);
        leave(alert);
        EXPECT_EQ(answers.heard, "ok") << name;
        EXPECT_FALSE(alert->getParent()) << name;
        EXPECT_TRUE(popUps()->canAdd()) << name;
    }
}

TEST_F(PopUpManagerTest, AlertLeavesWhatItsDelegateOpened) {
    Answers answers;
    const Ref<Plain> next = make("next");
    // The new popup is on top by the time the alert finishes closing. The alert has to close
    // itself and not whatever is uppermost.
    answers.act = [&] { popUps()->addAndShowPopUp(next); };
    PLAlertLayer* alert = PLAlertLayer::getInstance("Title", "Message", &answers);
    popUps()->addAndShowPopUp(alert);
    alert->closeButtonPressed();
    EXPECT_TRUE(next->isRunning());
    EXPECT_EQ(log, "");
}

}
