// What stands around the farm, what is heard there, and the building sites.
#include "FarmWorld.h"
#include "PLPreConstruction.h"
#include "SoundManager.h"
#include "WTUserDefaults.h"
#include "engine/Audio.h"

namespace {

struct Scenery : FarmWorld {
    explicit Scenery(bool window = false) : FarmWorld({.window = window}) {}
};

TEST_F(Scenery, PiecesOffTheScreenAreSpared) {
    const Node* country = map()->getChildByTag(kTagMapScenery);
    ASSERT_TRUE(country);
    const auto shown = [&] {
        frames(1);
        int count = 0;
        for (const Ref<Node>& piece : country->getChildren()) count += piece->isVisible();
        return count;
    };
    const int pieces = static_cast<int>(country->getChildrenCount()), before = shown();
    EXPECT_GT(before, 0);
    EXPECT_LT(before, pieces / 2);
    const Ref<Node> first = country->getChildren().front();
    const bool visible = first->isVisible();
    lookAt({0, 40});
    map()->setPosition(Settings::getMainLayerMovablePos({1e6f, -1e6f}));
    frames(1);
    EXPECT_NE(first->isVisible(), visible);
}

struct Seen : Scenery {
    Seen() : Scenery(true) {}
};

// Black is what no picture covers.
TEST_F(Seen, TheCornersOfTheWorldArePainted) {
    for (const float scale : {map()->minScale() - 0.05f, 1.0f, 1.6f}) {
        map()->setScale(scale);
        int number = 0;
        for (const Point far : {Point{1e6f, 1e6f}, {-1e6f, 1e6f}, {1e6f, -1e6f}, {-1e6f, -1e6f}}) {
            map()->setPosition(Settings::getMainLayerMovablePos(far));
            const Image image = shot("corner-" + std::to_string(static_cast<int>(scale * 10)) + "-" + std::to_string(number++));
            int black = 0;
            for (std::size_t i = 0; i < image.pixels.size(); i += 4)
                black += image.pixels[i] + image.pixels[i + 1] + image.pixels[i + 2] == 0;
            EXPECT_EQ(black, 0) << scale << " " << number;
        }
    }
}

TEST_F(Scenery, ABuildingSiteEndsInDust) {
    struct Builder : PLPreConstructionDelegate {
        int finished = 0;
        void completedAnimationCallBack() override { ++finished; }
    } builder;
    for (const bool station : {false, true}) {
        const Ref<PLPreConstruction> site =
            station ? PLPreConstruction::getTrainRepairPreConstructionInstance() : PLPreConstruction::getInstance();
        ASSERT_TRUE(site);
        site->setDelegate(&builder);
        map()->addChild(site);
        seconds(5);
        EXPECT_TRUE(site->getParent());
        site->setRibbonClothVisible(false);
        site->playDustEffect();
        seconds(3);
        EXPECT_FALSE(site->getParent());
    }
    EXPECT_EQ(builder.finished, 2);
}

// Sound

TEST_F(Scenery, TheMusicSwitchIsRemembered) {
    SoundManager* sound = SoundManager::sharedSoundManager();
    EXPECT_TRUE(sound->isBackgroundMusicOn());
    sound->playHomeScreenBackgroundMusic();
    EXPECT_TRUE(Audio::isMusicPlaying());
    sound->toggleBackGroundMusic();
    EXPECT_FALSE(Audio::isMusicPlaying());
    SoundManager::releaseShared();
    sound = SoundManager::sharedSoundManager();
    EXPECT_FALSE(sound->isBackgroundMusicOn());
    sound->playHomeScreenBackgroundMusic();
    EXPECT_FALSE(Audio::isMusicPlaying());
}

TEST_F(Scenery, AfterAVideoThePlayerHearsWhatHeHadChosen) {
    SoundManager* sound = SoundManager::sharedSoundManager();
    sound->toggleBackGroundMusic();                   // off
    sound->setEffectsVolume(0.4f);
    sound->stopBackgroundMusicAndEffects();
    EXPECT_EQ(sound->playEffect("SFX01_Common_UI_Click_VBR.ogg"), -1);
    sound->persist();
    EXPECT_FLOAT_EQ(WTUserDefaults::sharedInstance()->getFloatForKey("EffectsVolume", 1), 0.4f);
    sound->playBackgroundMusicAndEffects();
    EXPECT_FALSE(sound->isBackgroundMusicOn());
    EXPECT_EQ(sound->getBackgroundMusicVolume(), 0);
    EXPECT_FLOAT_EQ(sound->getEffectsVolume(), 0.4f);
    EXPECT_NE(sound->playEffect("SFX01_Common_UI_Click_VBR.ogg"), -1);
    EXPECT_EQ(sound->playEffect("no such sound.ogg"), -1);
    sound->setEffectsVolume(7);
    EXPECT_EQ(sound->getEffectsVolume(), 1);
}

}
