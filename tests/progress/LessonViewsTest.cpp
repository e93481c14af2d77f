// What the player sees of the lessons: every text fits its bubble, ribbon or page in both languages, and what moves shows
// what it should. Leaves pictures of all of them in build/shots.
#include "farm/FarmWorld.h"
#include "popups/LayoutChecks.h"
#include "Sight.h"

#include "PLStoryLayer.h"
#include "PLText.h"
#include "PLTutorialArrow.h"
#include "PLTutorialBreadMaker.h"
#include "PLTutorialBuyChicken.h"
#include "PLTutorialHarvestCropPopUp.h"
#include "PLTutorialHarvestPatch.h"
#include "PLTutorialMessageLayer.h"
#include "PLTutorialRacoon.h"

namespace {

// Measures the texts of the lessons in the views that show them and follows the sickle on the
// harvest page. The parameterized fixture opens a window of the given size and loads one language;
// look() hangs up one view at a time, lets it move into place, has its texts checked and takes it
// down again. The second fixture works on a running farm and reads the state of the six patches
// while time passes.
class LessonTextsTest : public SavedWorld, public ::testing::WithParamInterface<Sight> {
protected:
    LessonTextsTest() : SavedWorld({.window = true, .width = GetParam().width, .height = GetParam().height}) {
        const std::string file = std::string("server_resources/2/4/9/2/wt_local_") + GetParam().language;
        WTLocaleManager::sharedInstance()->configure(Files::fullPath(file));
        // The locale manager answers text() with the wording, while this map of the same file
        // supplies the keys to go through. A constructor cannot use ASSERT, so Fit checks the map
        // first.
        texts = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(file).value_or("")));
    }

    void look(Node* view, const std::string& what, const std::string& picture = "") {
        ASSERT_TRUE(view) << what;
        scene->addChild(view);
        // Six steps of 0.1 s give the view 0.6 s to open, so that its texts are not measured in
        // the middle of their way in.
        for (int k = 0; k < 6; ++k) Director::shared()->stepWithoutDrawing(0.1f);
        for (const std::string& problem : LayoutChecks::ofTexts(view)) ADD_FAILURE() << what << ": " << problem;
        if (!picture.empty()) shot(picture + "_" + std::to_string(GetParam().height) + "_" + GetParam().language);
        view->removeFromParent();
    }
    Ref<WTMap> texts;
};

TEST_P(LessonTextsTest, Fit) {
    ASSERT_TRUE(texts);
    int guide = 0, notes = 0, titles = 0;
    for (const auto& [key, value] : *texts) {
        const auto is = [&key](std::string_view part) { return key.find(part) != std::string::npos; };
        if (!key.starts_with("TUTORIAL_") || is("_ITEM_NAME") || is("_ITEM_DESC") || is("_EMPTY")) continue;
        std::string message = text(key);
        if (message.find("%s") != std::string::npos) message = WTLocaleManager::fill(message, {"Plum Hollow"});
        // The key decides which view must hold the text: a title goes on a page, an action or
        // racoon text in his bubble, the rest in a note. A racoon text gets its number filled in
        // here, while a note is handed 12 beside the text.
        if (is("_TITLE")) {
            look(PLTutorialCommonPopUp::getInstance("PLTutorialCropSeeding.ccbi", message), key);
            ++titles;
        } else if (is("_ACTION") || is("_MORE_MESSAGE") || is("_INTRO_RACOON")) {
            PLTutorialRacoon* racoon =
                PLTutorialRacoon::getInstance(message.find("%d") != std::string::npos ? WTLocaleManager::fill(message, {5}) : message);
            ASSERT_TRUE(racoon);
            racoon->setRotationY(180);
            racoon->setPositionByCCPoint({480, 200});
            look(racoon, key);
            ++guide;
        } else {
            look(PLTutorialMessageLayer::getInstance(message, message.find("%d") != std::string::npos ? 12 : 0), key,
                ++notes == 1 ? "lesson_note" : "");
        }
    }
    // These floors catch a loop that matched too few keys and would pass without having measured
    // much.
    EXPECT_GT(guide, 20);
    EXPECT_GT(notes, 20);
    EXPECT_EQ(titles, 7);

    look(PLTutorialHarvestCropPopUp::getInstance(text("TUTORIAL_CROPS_HARVESTING_TITLE")), "harvest", "lesson_harvest");
    look(PLTutorialCommonPopUp::getInstance("PLTutorialCropMultiply.ccbi", text("TUTORIAL_CROPS_MULTIPLY_TITLE")), "multiply",
        "lesson_multiply");
    look(PLTutorialCommonPopUp::getInstance("PLTutorialChickenFeeding.ccbi", text("TUTORIAL_CHICKEN_FEED_TITLE")), "feed", "lesson_feed");
    look(PLTutorialCommonPopUp::getInstance("PLTutorialEggCollect.ccbi", text("TUTORIAL_EGG_COLLECT_TITLE")), "eggs", "lesson_eggs");
    look(PLTutorialBuyChicken::getInstance("PLTutorialChickenPurchase.ccbi", text("TUTORIAL_CHICKEN_PURCHASE_TITLE")), "hens",
        "lesson_hens");
    look(PLTutorialBreadMaker::getInstance("PLTutorialBreadMaker.ccbi", text("TUTORIAL_BREAD_MAKER_TITLE")), "bread", "lesson_bread");

    Scene* story = PLStoryLayer::getStoryScene();
    ASSERT_TRUE(story);
    Director::shared()->replaceScene(story);
    for (int page = 1; page <= PLStoryLayer::PAGES; ++page) {
        seconds(1.5f);
        for (const std::string& problem : LayoutChecks::ofTexts(story)) ADD_FAILURE() << "page " << page << ": " << problem;
        shot("story_" + std::to_string(page) + "_" + std::to_string(GetParam().height) + "_" + GetParam().language);
        if (page == PLStoryLayer::PAGES) break;
        tap(200, 200);
        seconds(0.7f);
    }
    Director::shared()->replaceScene(scene);
    frames(1);
}

// Test names and pictures are built from height and language, as in 540_fr, so no two entries may
// share both.
INSTANTIATE_TEST_SUITE_P(Screens, LessonTextsTest,
    ::testing::Values(Sight{960, 640, "en"}, Sight{960, 540, "fr"}, Sight{1920, 1080, "fr"}, Sight{2560, 1600, "fr"}),
    [](const auto& sight) { return std::to_string(sight.param.height) + "_" + sight.param.language; });

class LessonViewsTest : public FarmWorld {
protected:
    static std::string stateOf(Node* popUp, int patch) {
        return dynamic_cast<PLTutorialHarvestPatch*>(memberOf(popUp, "PLCropUI_" + std::to_string(patch)))->getState();
    }
    // Lists the patches that are not in state 3, in rising order: with 1 and 2 cut it gives "12",
    // and an empty text while all stand.
    static std::string cut(Node* popUp) {
        std::string patches;
        for (int k = 1; k <= 6; ++k) if (stateOf(popUp, k) != "3") patches += std::to_string(k);
        return patches;
    }
};

TEST_F(LessonViewsTest, TheSickleCutsInOrderAndBeginsAnew) {
    PLTutorialHarvestCropPopUp* popUp = PLTutorialHarvestCropPopUp::getInstance("");
    ASSERT_TRUE(popUp);
    controller()->getMainScene()->addChild(popUp);
    std::string last, whole;
    for (int k = 0; k < 100 && last.size() < 6; ++k) {
        seconds(0.05f);
        const std::string now = cut(popUp);
        // Each list must begin with the one before: "12" may become "123" but not "13", so patches
        // fall in order and none comes back halfway.
        EXPECT_TRUE(now.starts_with(last)) << last << " then " << now;
        last = now;
    }
    EXPECT_EQ(last, "123456");
    for (int k = 0; k < 40 && !cut(popUp).empty(); ++k) seconds(0.05f);
    EXPECT_EQ(cut(popUp), "");

    // A sickle that comes to the third patch first cuts nothing there.
    popUp->getAnimationManager()->stop();
    // With the animation stopped, the sprite is put on a box by hand and given 0.15 s for the
    // popup to notice it.
    const auto lead = [&](int box) {
        memberOf(popUp, "movingSprite")->setPosition(memberOf(popUp, "box_" + std::to_string(box))->getPosition());
        seconds(0.15f);
    };
    // A patch falls only after the one before it: 3 and 2 do nothing, 1 is cut, 3 still waits for
    // 2, and then 2 is cut, which gives "12".
    lead(3), lead(2), lead(1), lead(3), lead(2);
    EXPECT_EQ(cut(popUp), "12");
}

}
