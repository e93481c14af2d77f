// How the player goes on from what a lesson shows: by one tap on a note, by the button of a popup, and by nothing else.
#include "farm/FarmWorld.h"

#include "PLPopUpManager.h"
#include "PLTicketsPopUp.h"
#include "PLTutorialCommonPopUp.h"
#include "PLTutorialManager.h"
#include "PLTutorialMessageLayer.h"
#include "WTDialogView.h"
#include "engine/Label.h"

namespace {

// Hangs a note or page of a lesson over a farm where only the story is marked as done, sends it
// touches and back keys, and reads from the tutorial manager and the player whether the step has
// ended. Tests either place the view themselves with shown() or have playTutorial() bring it. The
// back key works from the top down, through note, popup and panel, and comes to the exit question
// last, unless a dialog covers them. A counter keeps how often that question was asked.
class LessonStepTest : public FarmWorld {
protected:
    LessonStepTest() : FarmWorld({.change = [](WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("tutorial_completion_flag", static_cast<int>(1u << kStepStory));
    }, .introduced = false}) {
        Java::standIn(CORE, "showExitDialog", [this](const Java::Arguments&) { return ++asked, Java::Value(); });
    }

    static PLTutorialManager* lessons() { return state()->getTutorialManager(); }
    // The step is set before the view is added, since the view itself is not told which step it
    // belongs to. A null view passes through, so that the test can assert on it.
    template <class T> T* shown(T* view, kTutorialStep step) {
        player()->updateTutorialStep(step);
        if (view) controller()->getMainScene()->addChild(view, 4);
        frames(1);
        return view;
    }
    int asked = 0;                                    // whether he wants to leave the game
    static std::string textOf(Node* view) { return dynamic_cast<Label*>(memberOf(view, "desclbl_"))->getString(); }
};

TEST_F(LessonStepTest, ANoteEndsWithTheLastFingerThatLeavesIt) {
    auto* note = shown(PLTutorialMessageLayer::getInstance("100 % wheat", 0), kStepCropsTakeTime);
    ASSERT_TRUE(note);
    EXPECT_EQ(textOf(note), "100 % wheat");
    press({200, 300}, 0);
    press({700, 300}, 1);
    lift({200, 300}, 0);
    EXPECT_FALSE(lessons()->isDone(kStepCropsTakeTime));
    lift({700, 300}, 1);
    EXPECT_TRUE(lessons()->isDone(kStepCropsTakeTime));
}

TEST_F(LessonStepTest, TheTrucksNoteBecomesThatOfTheOrderBoard) {
    // The Ref keeps the note alive after the tap, so that getParent() can tell whether the same
    // view stayed on the scene with a new text.
    const Ref<PLTutorialMessageLayer> note = shown(PLTutorialMessageLayer::getInstance("truck", 0), kStepTruckIntro);
    ASSERT_TRUE(note);
    tap(480, 300);
    EXPECT_TRUE(note->getParent());
    EXPECT_NE(textOf(note), "truck");
    EXPECT_TRUE(lessons()->isDone(kStepTruckIntro));
    EXPECT_FALSE(lessons()->isDone(kStepOrderBoardIntro));
    EXPECT_EQ(player()->getTutorialStep(), kStepOrderBoardIntro);
    tap(480, 300);
    EXPECT_FALSE(lessons()->isDone(kStepOrderBoardIntro)) << "the second tap of a quick finger has not read it";
    seconds(0.4f);
    tap(480, 300);
    EXPECT_TRUE(lessons()->isDone(kStepOrderBoardIntro));
    EXPECT_EQ(player()->getTutorialStep(), kStepShipOrder);
}

TEST_F(LessonStepTest, TheBackKeyClosesTheNoteBeforeThePopUpBeneathIt) {
    PLPopUpManager* popUps = state()->getPopUpManager();
    popUps->open(PLTicketsPopUp::getInstance(), kPopUpNoTag);
    lessons()->playTutorial(kStepCropsTakeTime);
    seconds(1.5f);
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_TRUE(lessons()->isDone(kStepCropsTakeTime));
    EXPECT_TRUE(popUps->shouldRemovePopUp());
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_FALSE(popUps->shouldRemovePopUp());
    // Only 0.1 s after the popup closed the key does nothing; 0.4 s later, 0.5 s in all, it asks.
    // The pause that swallows a second press ends between the two.
    seconds(0.1f);
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_EQ(asked, 0) << "a quick second press meant what the first one closed";
    seconds(0.4f);
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_EQ(asked, 1);
}

TEST_F(LessonStepTest, TheBackKeyClosesALessonsPageAsItsTickDoes) {
    for (const kTutorialStep step : {kStepHarvestShown, kStepSowShown, kStepBuyChickenShown, kStepBreadMakerShown}) {
        lessons()->playTutorial(step);
        // At 0.8 s the key is ignored without being handed on to the exit question; at 0.8 + 0.7 =
        // 1.5 s it closes the page.
        seconds(0.8f);
        controller()->getMainLayer()->keyBackClicked();
        ASSERT_FALSE(lessons()->isDone(step)) << "nobody has read it yet";
        seconds(0.7f);
        controller()->getMainLayer()->keyBackClicked();
        EXPECT_TRUE(lessons()->isDone(step)) << step;
        EXPECT_EQ(asked, 0) << "whether to leave the game";
    }
}

// The dialog covers them, and takes no answer but its buttons; the player may still leave.
TEST_F(LessonStepTest, TheBackKeyClosesNothingBeneathADialog) {
    PLPopUpManager* popUps = state()->getPopUpManager();
    popUps->open(PLTicketsPopUp::getInstance(), kPopUpNoTag);
    lessons()->playTutorial(kStepCropsTakeTime);
    seconds(1);
    const Ref<WTDialogView> dialog = WTDialogView::getInstance(false);
    // At order 10000 the dialog lies above the note and the popup, so the key closes neither and
    // goes straight to the exit question. Once it is hidden, the usual order returns and the count
    // stays at 1.
    controller()->getMainScene()->addChild(dialog, 10000);
    dialog->showDialog();
    seconds(1);
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_FALSE(lessons()->isDone(kStepCropsTakeTime));
    EXPECT_TRUE(popUps->shouldRemovePopUp() && dialog->isRunning());
    EXPECT_EQ(asked, 1);
    dialog->hideDialog();
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_TRUE(lessons()->isDone(kStepCropsTakeTime));
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_FALSE(popUps->shouldRemovePopUp());
    EXPECT_EQ(asked, 1);
}

TEST_F(LessonStepTest, OnlyTheButtonOfAPopUpGoesOn) {
    auto* popUp = shown(PLTutorialCommonPopUp::getInstance("PLTutorialCropSeeding.ccbi", "How to sow"), kStepSowShown);
    ASSERT_TRUE(popUp);
    const Point map = controller()->getMainLayer()->getPosition();
    drag({300, 400}, {600, 300});
    tap(905, 577 - 540);                              // the shop's button below
    EXPECT_EQ(controller()->getMainLayer()->getPosition(), map);
    EXPECT_FALSE(lessons()->isDone(kStepSowShown));
    const Node* menu = memberOf(popUp, "confirmMenu");
    const Ref<Node> button = menu->getChildren().front();
    // Half the content size is the middle in the button's own coordinates, (40, 30) for a button
    // of 80 by 60; the transform then takes it to the screen with the shift and scale of its
    // parents.
    const Point middle = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
    tap(middle.x, middle.y);
    EXPECT_TRUE(lessons()->isDone(kStepSowShown));
}

// On the farm of who has learned all that
struct BackKeyTest : FarmWorld {};

TEST_F(BackKeyTest, ClosesWhatIsOpenOverTheFarmBeforeItAsks) {
    int asked = 0;
    Java::standIn(CORE, "showExitDialog", [&](const Java::Arguments&) { return ++asked, Java::Value(); });
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    // Waits first, so that a press is not swallowed as the quick second one of the press before.
    const auto back = [&] {
        seconds(1);
        controller()->getMainLayer()->keyBackClicked();
    };
    // Either panel is opened with a popup over it and must take two presses; only when both rounds
    // are through may a further press ask to leave.
    const std::function<void()> opens[] = {[&] { hud->openShop(kShopMakers, ""); }, [&] { hud->socialClicked(); }};
    for (const auto& open : opens) {
        open();
        state()->getPopUpManager()->open(PLTicketsPopUp::getInstance(), kPopUpNoTag);
        back();
        EXPECT_FALSE(state()->getPopUpManager()->isAnyOpen());
        EXPECT_TRUE(hud->isPanelOpen()) << "it lies below the popup";
        back();
        EXPECT_FALSE(hud->isPanelOpen());
    }
    EXPECT_EQ(asked, 0);
    back();
    EXPECT_EQ(asked, 1);
}

}
