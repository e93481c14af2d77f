// What stands around the farm, what is heard there, and the building sites.
#include "FarmWorld.h"
#include "PLPreConstruction.h"
#include "SoundManager.h"
#include "WTUserDefaults.h"
#include "engine/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace {

using Scenery = FarmWorld;

// Covers what surrounds the play: which pieces of scenery are drawn, whether pictures reach the
// corners of the world, how a building site ends, and what SoundManager plays, silences and
// remembers. The picture tests place the map, run a frame and then ask for visibility or read the
// pixels. The sound tests go by the number playEffect() returns, which is -1 when nothing is
// played, and also ask Audio and the mixer.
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
    // The point is far outside the world, so the function gives the last position that the map may
    // take in that direction.
    map()->setPosition(Settings::getMainLayerMovablePos({1e6f, -1e6f}));
    frames(1);
    // Whether the piece was shown or hidden at first does not matter, only that the move has
    // changed it.
    EXPECT_NE(first->isVisible(), visible);
}

// Opens a real window in the size of the parameter, since the test reads pixels.
struct Seen : FarmWorld, testing::WithParamInterface<std::pair<int, int>> {
    Seen() : FarmWorld({.window = true, .width = GetParam().first, .height = GetParam().second}) {}
};

// The width names each case, so no two sizes may share one; test names have to differ.
INSTANTIATE_TEST_SUITE_P(, Seen, testing::Values(std::pair{960, 640}, std::pair{1280, 800}, std::pair{2340, 1080}),
    [](const auto& size) { return std::to_string(size.param.first); });

// Black is what no picture covers.
TEST_P(Seen, TheCornersOfTheWorldArePainted) {
    // Also a little smaller than minScale(), where more of the world's edge comes into view.
    for (const float scale : {map()->minScale() - 0.05f, 1.0f, 1.6f}) {
        map()->setScale(scale);
        int number = 0;
        for (const Point far : {Point{1e6f, 1e6f}, {-1e6f, 1e6f}, {1e6f, -1e6f}, {-1e6f, -1e6f}}) {
            map()->setPosition(Settings::getMainLayerMovablePos(far));
            // At a width of 960 and scale 1 the first corner is called 960-10-0.
            const std::string name =
                std::to_string(GetParam().first) + "-" + std::to_string(static_cast<int>(scale * 10)) + "-" + std::to_string(number++);
            const Image image = shot("corner-" + name);
            int black = 0;
            // Four bytes make a pixel. The first three add up to 0 only if each of them is 0; the
            // fourth is not looked at.
            for (std::size_t i = 0; i < image.pixels.size(); i += 4)
                black += image.pixels[i] + image.pixels[i + 1] + image.pixels[i + 2] == 0;
            EXPECT_EQ(black, 0) << name;
        }
    }
}

TEST_F(Scenery, ABuildingSiteEndsInDust) {
    // Stands outside the loop, so it outlives both sites, and its count adds up over the two.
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
        // Time alone does not end the site; it must still be on the map after this.
        seconds(5);
        EXPECT_TRUE(site->getParent());
        site->setRibbonClothVisible(false);
        site->playDustEffect();
        seconds(3);
        // The Ref keeps the site alive, so it can be asked for its parent after it has left the
        // map.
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
    // The next call makes a new manager, which can know the choice only from what was stored. The
    // old pointer must not be used after this.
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
    // Stored in the middle of the silence: the value must be the chosen 0.4, not the 0 of the
    // moment. The default of 1 would show that nothing was written.
    sound->persist();
    EXPECT_FLOAT_EQ(WTUserDefaults::sharedInstance()->getFloatForKey("EffectsVolume", 1), 0.4f);
    sound->playBackgroundMusicAndEffects();
    // The end of the silence brings back the effects, but not the music that the player had
    // switched off before.
    EXPECT_FALSE(sound->isBackgroundMusicOn());
    EXPECT_EQ(sound->getBackgroundMusicVolume(), 0);
    EXPECT_FLOAT_EQ(sound->getEffectsVolume(), 0.4f);
    EXPECT_NE(sound->playEffect("SFX01_Common_UI_Click_VBR.ogg"), -1);
    EXPECT_EQ(sound->playEffect("no such sound.ogg"), -1);
    // Values above the range are cut to 1.
    sound->setEffectsVolume(7);
    EXPECT_EQ(sound->getEffectsVolume(), 1);
}

// A row of fields is harvested faster than one harvest has sounded.
TEST_F(Scenery, SoundsRingOnAndLoopsMakeWay) {
    SoundManager* sound = SoundManager::sharedSoundManager();
    const std::string harvest = "SFX12_Harvest_2_VBR.ogg", engine = "SFX64_TruckEngineLoop_VBR.ogg";
    const int first = sound->playEffect(harvest);
    EXPECT_GT(first, 0);
    EXPECT_EQ(sound->playEffect(harvest), first);     // at once: heard as one
    // Long enough for the same sound to count as a new one, with a higher number.
    seconds(0.12f);
    const int second = sound->playEffect(harvest);
    EXPECT_GT(second, first);
    EXPECT_EQ(sound->getEffectId(harvest), second);
    sound->stopEffect(harvest);
    // No time has passed since the last one, but it was stopped, so this one is not taken for the
    // same.
    EXPECT_GT(sound->playEffect(harvest), second);
    // A loop is not merged with the one before: asked for again at once, it gets a new number.
    const int loop = sound->playEffect(engine, true);
    EXPECT_GT(sound->playEffect(engine, true), loop);
    sound->setEffectsVolume(0);
    EXPECT_EQ(sound->playEffect(engine, true), -1);
    EXPECT_EQ(sound->getEffectId(engine), -1);        // nothing is left that would hum when the sound is back
    sound->setEffectsVolume(1);
}

TEST_F(Scenery, WhatSoundsOnAFarmEndsWithIt) {
    SoundManager* sound = SoundManager::sharedSoundManager();
    sound->playHomeScreenBackgroundMusic();
    Audio::waitForPrepared(10);                       // a thread opens the device
    sound->playTruckEngineEffect();
    // -1 asks for all channels and gives the number that are playing. Music has no channel in
    // SDL_mixer, so it is not counted here and is asked for separately at the end.
    EXPECT_GT(Mix_Playing(-1), 0);
    PLMainController::getMainController()->flushMainController();
    SDL_Delay(600);                                   // the mixer has a clock of its own
    EXPECT_EQ(Mix_Playing(-1), 0);
    EXPECT_TRUE(Audio::isMusicPlaying());
}

}
