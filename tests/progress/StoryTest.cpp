// The story before the first farm: a page turns once, whoever turns it, and the last one leads to the farm.
#include "farm/FarmWorld.h"

#include "PLStoryLayer.h"
#include "engine/TextureCache.h"

// Goes through the six story pages, by taps and by mere waiting, up to the main scene of the farm.
// page() reads the progress from the captions on the running scene, so the tests need no access to
// the layer's own state. The two SDL functions are defined here and note in staysLit what the
// story last asked of the screen.
static bool staysLit = false;                         // the screen
extern "C" void SDL_DisableScreenSaver() { staysLit = true; }
extern "C" void SDL_EnableScreenSaver() { staysLit = false; }

namespace {

class StoryTest : public FarmWorld {
protected:
    static constexpr float FADE = 0.75f;
    StoryTest() {
        Scene* story = PLStoryLayer::getStoryScene();
        Director::shared()->replaceScene(story);
        // One frame lets the director change to the new scene before a test looks at it.
        frames(1);
    }
    // The page whose caption shows; 0 on the farm.
    static int page() {
        const char* captions[] = {
            "firstImageLabel", "secImageLabel", "thirdImageLabel", "fourthImageLabel", "fifthImageLabel", "sixthImageLabel"};
        int shown = 0;
        for (int k = 0; k < 6; ++k) {
            const Node* caption = findMember(Director::shared()->getRunningScene(), captions[k]);
            if (!caption || !caption->isVisible()) continue;
            // With two captions visible the check fails and the later page is returned.
            EXPECT_EQ(shown, 0) << "two captions at once";
            shown = k + 1;
        }
        return shown;
    }
    void tapPage() { tap(300, 300); }
};

// The second tap that counts falls at 1.05 s. Page 1 still shows 0.3 s after it and page 2 after
// 0.8 s; the extra taps in between must not add a page.
TEST_F(StoryTest, TapsDuringAFadeDoNothing) {
    seconds(0.3f);
    tapPage();                                        // the first page is still coming
    seconds(FADE);
    EXPECT_EQ(page(), 1);
    tapPage();
    tapPage();
    seconds(0.3f);
    tapPage();
    EXPECT_EQ(page(), 1);                             // and now going
    seconds(0.5f);
    EXPECT_EQ(page(), 2);
    tapPage();
    seconds(1.5f);
    EXPECT_EQ(page(), 2);
}

TEST_F(StoryTest, ASequenceThatEndsWhileATapTurnsThePageTurnsNoOther) {
    seconds(5.2f);                                    // of 5.5
    EXPECT_EQ(page(), 1);
    tapPage();
    // The wait runs to 8.2 s, well past the end of the sequence at 5.5 s, which would show page 3
    // if both had turned.
    seconds(3);
    EXPECT_EQ(page(), 2);
}

TEST_F(StoryTest, TapsLeadThroughAllPagesToTheFarm) {
    for (int k = 1; k <= 6; ++k) {
        seconds(FADE);
        EXPECT_EQ(page(), k);
        EXPECT_TRUE(TextureCache::get("story_" + std::to_string(k) + ".png"));
        tapPage();
        // Each page needs two waits, one to come and one to go.
        seconds(FADE);
    }
    EXPECT_FALSE(TextureCache::get("story_6.png"));   // the pages are large
    EXPECT_EQ(Director::shared()->getRunningScene(), controller()->getMainScene());
}

TEST_F(StoryTest, TellsItselfWithoutThePlayer) {
    int last = 1;
    float passed = 0;
    // Ends when no caption is left; the 60 s only keep a story that hangs from looping forever.
    for (; passed < 60 && page() != 0; passed += 0.5f) {
        EXPECT_TRUE(page() == last || page() == last + 1);
        EXPECT_TRUE(staysLit) << "a phone would go dark after 30 seconds";
        last = page();
        seconds(0.5f);
    }
    EXPECT_EQ(last, 6);
    EXPECT_GT(passed, 25);                            // time to read
    EXPECT_FALSE(staysLit);
    EXPECT_EQ(Director::shared()->getRunningScene(), controller()->getMainScene());
}

}
