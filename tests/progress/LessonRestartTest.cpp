// A new player who closes the game before everything that a lesson asks for, or who looks elsewhere, still gets from the
// story to his first paid order.
#include "loading/SeamsWorld.h"

#include "PLAnimal.h"
#include "PLFarmManager.h"
#include "PLMakerOperation.h"
#include "PLOrderTruck.h"
#include "PLOrdersPopup.h"
#include "PLStoryLayer.h"
#include "PLTutorialArrow.h"
#include "PLTutorialCommonPopUp.h"
#include "PLTutorialManager.h"
#include "PLTutorialMessageLayer.h"
#include "PLTutorialRacoon.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIPllowPatch.h"
#include "PLPllowPatchOperation.h"
#include "engine/Array.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Timeline.h"

namespace {

// Plays the opening lessons as a new player would and checks that no interruption leaves him
// without a next thing to do. startLessons() skips the story; then the tests let time pass,
// disturb the player and call follow(), which does one action for the step that the player object
// reports. Views and farm objects are looked up anew on each call, as a round may have ended the
// game and built them again. The last test sets the lesson flags by hand instead of playing up to
// them.
class LessonRestartTest : public SeamsWorld {
protected:
    static constexpr const char *WHEAT = "3_2_1", *BREAD = "3_1_1";
    LessonRestartTest() : SeamsWorld("played") { std::filesystem::remove(document("SampleGameState.json")); }       // a new player
    Books books() const override { return {}; }

    static PLTutorialManager* lessons() { return state()->getTutorialManager(); }
    template <class T> static T* childOf(const Node* parent) {
        for (const Ref<Node>& child : parent->getChildren())
            if (auto* found = dynamic_cast<T*>(child.get())) return found;
        return nullptr;
    }
    // Searches depth first and tests the node itself before its children, so it reaches views at
    // any depth, where childOf() sees direct children only; both give null when nothing matches.
    template <class T> static T* find(Node* below) {
        if (auto* found = dynamic_cast<T*>(below)) return found;
        for (const Ref<Node>& child : below->getChildren())
            if (T* found = find<T>(child)) return found;
        return nullptr;
    }
    template <class T> static T* onScene() { return childOf<T>(controller()->getMainScene()); }
    // The parameter hides the inherited state(), hence the qualified call. The Ref adopts the
    // array and lets go of it on return, so the patch handed back must be one that the farm still
    // holds.
    static PLUIPllowPatch* field(int state) {
        const Ref<Array> fields = Ref<Array>::adopt(SeamsWorld::state()->getFarmManager()->getPlowPatchesByStateR(state));
        return fields->at<PLUIPllowPatch>(0);
    }
    static PLUIHabitant* henHouse() { return dynamic_cast<PLUIHabitant*>(state()->getFarmManager()->getHabitantForAnimalType(1)); }
    static PLUIMaker* bakery() { return dynamic_cast<PLUIMaker*>(state()->getFarmManager()->getMakerForKey("1_6_1")); }
    static PLUIAnimal* hen(int animalState) {
        for (const Ref<PLUIAnimal>& hen : henHouse()->getAnimalsArray())
            if (hen->getCurrentstate() == animalState) return hen;
        return nullptr;
    }
    // Repeats what a finger does with a thing from the shop: it is proposed under a touch, moved
    // to the cell and let go there. The order matters, as the later two calls act on the action
    // that the first one sets up.
    void buy(const char* key, pl_kObjectType kind, GridPoint cell) {
        lookAt(cell);
        controller()->createAndProposeUIObject(VGObject::getObjectForKey(key), kind, makeRef<Touch>(0, pointOf(cell)));
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell, false);
    }

    void startLessons() {
        start();
        while (auto* story = childOf<PLStoryLayer>(Director::shared()->getRunningScene())) {
            story->storyPlayDone(true);
            frame();
        }
    }

    // Does once what the step asks, with objects that can be touched alone.
    void follow(int step) {
        // A note or popup is answered first, whatever the step, and the call ends there. A step
        // can therefore take several rounds: one for its page and one for each touch on the farm.
        if (auto* note = onScene<PLTutorialMessageLayer>()) return note->callSetDone();
        if (auto* popUp = onScene<PLTutorialCommonPopUp>()) return childOf<MenuItem>(find<Menu>(popUp))->activate();
        EXPECT_TRUE(step == kStepTruckArrives || childOf<PLTutorialRacoon>(controller()->getMainLayer())) << "nobody says what to do";
        switch (step) {
        case kStepHarvest: case kStepSow: {
            PLUIPllowPatch* patch = field(step == kStepHarvest ? 2 : 0);
            // ASSERT leaves only follow(), not the test, which is why the callers look for
            // failures after each call.
            ASSERT_TRUE(patch && patch->isInTutorialMode());
            if (step == kStepHarvest) EXPECT_TRUE(patch->harvestCrop());
            else EXPECT_EQ(patch->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT), kResultDone);
            break;
        }
        case kStepBuyChicken: buy("1_4_1", kObjectAnimal, {9, 13}); break;
        case kStepFeedChicken: case kStepCollectEggs: {
            PLUIAnimal* animal = hen(step == kStepFeedChicken ? PLAnimal::HUNGRY : PLAnimal::READY);
            ASSERT_TRUE(animal && henHouse()->isInTutorialMode());
            EXPECT_EQ(animal->handleCollisionOnObject(1, nullptr, step == kStepFeedChicken ? WHEAT : PLOperation::NO_ITEM), kResultDone);
            break;
        }
        case kStepSpeedUpChicken: hen(PLAnimal::PRODUCING)->speedUpCurrentProcess(); break;
        case kStepBuyBreadMaker: buy("1_6_1", kObjectMaker, {22, 24}); break;
        case kStepBuildBreadMaker: case kStepSpeedUpBread:
            ASSERT_TRUE(bakery() && bakery()->isInTutorialMode());
            bakery()->speedUpCurrentProcess();
            break;
        case kStepOpenBreadMaker: bakery()->constructionComplete(true); break;
        case kStepBakeBread: {
            const Ref<PLMakerOperation> recipe = PLMakerOperation::spriteWithImage("base.png");
            recipe->setKey(BREAD);
            bakery()->handleInputOperation(recipe);
            break;
        }
        case kStepShipOrder: {
            popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
            const Ref<PLOrdersPopup> orders = PLOrdersPopup::sharedOrderPopup();
            orders->refreshViews(1);
            // The popup carries its timeline player as user object. The highlight of the ship
            // button may start only after the information box of the good was opened, so it is
            // checked once before and once after.
            const auto* shine = dynamic_cast<TimelinePlayer*>(orders->getUserObject());
            EXPECT_NE(shine->getRunningName(), "HighlightShipButton");      // the arrow points at the good
            PLControlLayer::sharedControlLayer(true)->showInformationBox("3_4_2", 0, 0);
            pass(1);
            EXPECT_EQ(shine->getRunningName(), "HighlightShipButton");
            orders->shipButtonPressed();
            break;
        }
        case kStepTruckArrives: case kStepTruckReturns: pass(32); break;
        case kStepTruckReward: PLOrderTruck::sharedInstance()->truckPressed(); break;
        // Reached when the scene shows neither note nor popup and the step has no action here: the
        // player would have nothing to go on with.
        default: FAIL() << "no view";
        }
    }
};

TEST_F(LessonRestartTest, IsNeverStuck) {
    startLessons();
    std::string steps;
    for (int round = 0; round < 60 && !lessons()->isDone(kStepDailyLogin); ++round) {
        pass(2);
        // The game is left and killed before every single action, so each step has to come back
        // from what was saved and not from memory.
        leave();
        kill();
        pass(2);
        const int step = player()->getTutorialStep();
        SCOPED_TRACE("step " + std::to_string(step) + " after " + steps);
        steps += std::to_string(step) + " ";
        follow(step);
        if (HasFatalFailure() || HasFailure()) return;
    }
    EXPECT_TRUE(lessons()->isDone(kStepDailyLogin)) << steps;
    EXPECT_EQ(player()->getTutorialFlag(), ~0u);
    EXPECT_EQ(player()->getLevel(), 2);
}

// Whoever scrolls away and taps there is led back: the racoon and the arrow are on the screen again.
TEST_F(LessonRestartTest, WhoStraysIsLedBack) {
    startLessons();
    std::string led;
    for (int round = 0; round < 60 && lessons()->isTutorialActive(); ++round) {
        pass(2);
        if (popUps()->shouldRemovePopUp()) settle(false);         // the new level's card, and the orders
        const int step = player()->getTutorialStep();
        SCOPED_TRACE("step " + std::to_string(step));
        if (step != kStepTruckArrives && childOf<PLTutorialRacoon>(controller()->getMainLayer())) {
            lookAt({60, 60});
            controller()->singleTouchEventAtModelPoint({60, 60}, {480, 300});
            pass(2);
            const Rect screen{{0, 0}, Director::shared()->getWindowSize()};
            EXPECT_TRUE(screen.contains(find<PLTutorialRacoon>(controller()->getMainLayer())->convertToWorldSpace({})));
            const auto* arrow = find<PLTutorialArrow>(Director::shared()->getRunningScene());
            ASSERT_TRUE(arrow);
            EXPECT_TRUE(screen.contains(arrow->convertToWorldSpace({})));
            led += std::to_string(step) + " ";
        }
        follow(step);
        if (HasFatalFailure() || HasFailure()) return;
    }
    // One entry for each round in which the racoon stood on the map. A step done piece by piece
    // appears once per piece, as 2 does six times and 9 three times.
    EXPECT_EQ(led, "2 2 2 2 2 2 4 4 4 4 4 4 9 9 9 11 11 11 12 12 12 14 14 14 16 17 19 20 21 25 ");
}

// The map never flies away below a finger, and does not forget to follow.
TEST_F(LessonRestartTest, TheMapFollowsWhenTheFingerHasGone) {
    startLessons();
    for (int round = 0; round < 20 && !childOf<PLTutorialRacoon>(controller()->getMainLayer()); ++round) {
        pass(2);
        // Asked again after the wait, because the racoon may have come meanwhile; following then
        // would do his step and could send him off before the test begins.
        if (!childOf<PLTutorialRacoon>(controller()->getMainLayer())) follow(player()->getTutorialStep());
    }
    lookAt({60, 60});
    const Point ground = controller()->getMainLayer()->getPosition();
    finger(TouchPhase::Began, {480, 300});
    // The tap strays while the finger is still down. The map must keep its place during the long
    // wait, and once the finger is lifted it must move without another tap.
    controller()->singleTouchEventAtModelPoint({60, 60}, {480, 300});
    pass(6);
    EXPECT_EQ(controller()->getMainLayer()->getPosition(), ground);
    finger(TouchPhase::Ended, {480, 300});
    pass(3);
    const Rect screen{{0, 0}, Director::shared()->getWindowSize()};
    EXPECT_TRUE(screen.contains(find<PLTutorialRacoon>(controller()->getMainLayer())->convertToWorldSpace({})));
}

TEST_F(LessonRestartTest, AMessageLeavesWhatTheRacoonSaysReadable) {
    startLessons();
    for (int round = 0; round < 20 && !childOf<PLTutorialRacoon>(controller()->getMainLayer()); ++round) {
        pass(2);
        if (!childOf<PLTutorialRacoon>(controller()->getMainLayer())) follow(player()->getTutorialStep());
    }
    pass(3);
    const Rect speech = find<PLTutorialRacoon>(controller()->getMainLayer())->getSpeechOnScreen();
    // Starts the message once at the screen's lower edge and once right at the lower edge of the
    // speech bubble, where it has no room to rise.
    for (const float from : {0.0f, speech.minY()}) {
        controller()->addBubbleLabel("Animals need a home.", {speech.minX(), from}, 0, 350, true, WHITE, true);
        const auto* message = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(kTagFloatingLabel);
        ASSERT_TRUE(message);
        const Rect drawn = message->getTextBounds();
        for (int second = 0; second < 3; ++second, pass(1))
            EXPECT_LT(message->convertToWorldSpace({drawn.minX(), drawn.maxY()}).y, speech.minY()) << from << ", " << second;
    }
}

// An introduction that opens while a lesson is on its way, or being read, would take its place, and the player would wait for
// ever. A building that was tapped a moment before bounces first, and opens behind the lesson.
TEST_F(LessonRestartTest, AnIntroductionWaitsForTheLesson) {
    start();
    // Sets every bit but those of the two steps, as the shifts bind tighter than the or. For steps
    // 3 and 5 it would be ~(8 | 32) = ~40.
    player()->updateTutorialFlag(~(1u << kStepThanks | 1u << kStepDailyLogin));
    lessons()->playTutorial(kStepThanks);
    lessons()->playTutorial(kStepStorageSale);
    EXPECT_FALSE(onScene<PLTutorialMessageLayer>());
    pass(1);
    EXPECT_EQ(player()->getTutorialStep(), kStepThanks);
    for (const kTutorialStep step : {kStepThanks, kStepDailyLogin}) {
        // Asked for while each of the two lessons is being read, the introduction must leave the
        // step alone. Closing the first note brings the second by itself within the pass.
        lessons()->playTutorial(kStepStorageSale);
        EXPECT_EQ(player()->getTutorialStep(), step);
        ASSERT_TRUE(onScene<PLTutorialMessageLayer>());
        onScene<PLTutorialMessageLayer>()->callSetDone();
        pass(1);
    }
    // With both lessons done the same call takes effect at once, which shows that it was the
    // lessons that held it back.
    lessons()->playTutorial(kStepStorageSale);
    EXPECT_EQ(player()->getTutorialStep(), kStepStorageSale);
}

}
