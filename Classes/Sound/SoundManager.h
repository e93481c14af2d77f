// The front end of all music and effects: keeps the music switch and the volumes in the stored settings and
// knows the file behind each named effect.
#pragma once

#include "engine/Object.h"

#include <map>
#include <string>

// Most of the effect methods are one-line names for a sound file: they hand a base name to
// effect(), which appends extension_ and calls playEffect, and the matching stop methods build the
// same full name through stop(). That shared name is what ties a stop to its start, since ids are
// kept by name in last_. Animal and maker sounds take another way in, by an item key and an action
// through playItemEffect. Music has its own switch and flags beside this, and muted_ with its two
// volumes belongs to the silence around a video.
class SoundManager : public Object {
public:
    static SoundManager* sharedSoundManager();
    static void releaseShared();
    SoundManager();
    ~SoundManager() override;

    // Settings
    bool init();
    bool load();                                      // whether music is on
    void persist();
    float validateVolumeRange(float volume) const;
    float getBackgroundMusicVolume() const;
    void setBackgroundMusicVolume(float volume);
    float getEffectsVolume() const;
    void setEffectsVolume(float volume);

    // Music
    void playBackgroundMusic(const std::string& name, bool loop);
    void stopBackgroundMusic();
    void playHomeScreenBackgroundMusic();
    bool isBackgroundMusicOn() const { return musicOn_; }
    bool isBGMusicChanged() const { return newMusic_; }
    void toggleBackGroundMusic();
    void changeBackgroundMusic();
    // Silence for a video, and afterwards exactly what the player had.
    void stopBackgroundMusicAndEffects();
    void playBackgroundMusicAndEffects();
    void playEffectCB();
    void pauseBackgroundMusicAndEffect();
    void resumeBackgroundMusicAndEffect();

    void prepareEffects();                            // decodes them, on a thread of its own
    // Effects: an id, or -1 when nothing plays
    int playEffect(const std::string& name, bool loop = false);
    int playEffect(const std::string& name, const std::string& path, int priority);
    void stopEffect(const std::string& name);
    int getEffectId(const std::string& name) const;
    // Forgets the remembered id and does no more: the sound itself is not stopped here. A name
    // that is not in the map is simply ignored.
    void removeEffectId(const std::string& name) { last_.erase(name); }
    void stopAllEffects(double seconds = 0);          // fading for so long
    static std::string getFilePath(const std::string& name);

    void playButtonTapMusic() { effect("SFX01_Common_UI_Click_VBR"); }
    void stopButtonTapMusic() { stop("SFX01_Common_UI_Click_VBR"); }
    void playCancelEffect() { effect("SFX02_Cancel_VBR_rev"); }
    void playGrabEffect() { effect("SFX03_Grab_VBR"); }
    // Plays another file than playGrabEffect, the one ending in _rev, so the two calls cannot be
    // swapped for each other.
    void palyGrabEffect() { effect("SFX03_Grab_VBR_rev"); }
    void playCoinsCollectEffect() { effect("SFX05_Coins_Collect_VBR_rev"); }
    // The same base name as the coin sound without _rev; the pair for collected products further
    // down differs in the same way.
    void playXPCollectEffect() { effect("SFX05_Coins_Collect_VBR"); }
    void playOrderFilledEffect() { effect("SFX06_Order_Filled_VBR"); }
    void playOrderItemsMissingEffect() { effect("SFX07_Order_Items_Missing_VBR"); }
    void playHarvestUIOpenEffect() { effect("SFX08_Harvest_UI_Open_VBR"); }
    void playCropHarvestEffect() { effect("SFX12_Harvest_2_VBR"); }
    void playCropSeedEffect() { effect("SFX15_Seed_2_VBR"); }
    void playAnimalCollectProductEffect() { effect("SFX43_Collect_Product_VBR"); }
    void playCollectProductEffect() { effect("SFX43_Collect_Product_VBR_rev"); }
    void playPeddlerCollectEffect() { effect("SFX65_TruckCollect_VBR"); }
    void playAnimalFeedEffect() { effect("SFX52_Feed_VBR"); }
    void playChopCactiEffect() { effect("SFX53_Cactus_Chop_VBR"); }
    void playDestroyRocksEffect() { effect("SFX54_Rock_Destroy_VBR"); }
    void playChopTreeEffect() { effect("SFX55_Tree_Chop_VBR"); }
    void playTruckSingleHornEffect() { effect("SFX63_TruckSingleHorn_VBR"); }
    void playTruckDoubleHornEffect() { effect("SFX63_TruckDoubleHorn_VBR"); }
    void playTruckEngineEffect();
    void stopTruckEngineEffect();
    void playTruckDepartureEffect() { effect("SFX64_TruckEngine_Leave_VBR"); }
    void playTruckArrivalEffect() { effect("SFX64_TruckEngine_Return_VBR"); }
    // The same file as playPeddlerCollectEffect, so both share one name and therefore one entry
    // among the remembered ids.
    void playTruckCollectEffect() { effect("SFX65_TruckCollect_VBR"); }
    void playSpeedUpEffect() { effect("SFX67_SpeedUp_VBR"); }
    void playObjectPlaceEffect() { effect("SFX68_Placing_Item_VBR"); }
    void playCardFlipEffect() { effect("SFX72_Card_Flip_VBR"); }
    void playCardShuffleToCenterEffect() { effect("SFX73_Card_Shuffle_1"); }
    void playCardShuffleToBackEffect() { effect("SFX74_Card_Shuffle_2"); }
    void playItemFoundEffect() { effect("SFX75_Found_Item"); }
    void playTrainArrivalEffect() { effect("SFX82_Train_Arrive"); }
    void playTrainDepartureEffect() { effect("SFX83_Train_Leave"); }
    void playTrainSteamEffect() { effect("SFX84_Train_Steam"); }
    void playStorageUpgradeEffect() { effect("SFX89_SiloBarn_Upgrade_VBR"); }
    void playExpansionUnlockEffect() { effect("SFX90_Farm_Expansion_VBR"); }
    void playMineSelectEffect() { effect("SFX93_Mine_Select_VBR"); }
    void playLevelUpEffect() { effect("LevelUp_96Kbps_Rev"); }
    void playSpinnerStartSound() { effect("loginWheelSpinning"); }
    void stopSpinnerStartSound() { stop("loginWheelSpinning"); }
    void playSpinnerStopSound() { effect("loginWheelStop"); }
    // The name comes without an extension, because effect() appends it; a full file name would end
    // up with two.
    void playPetsSoundEffect(const std::string& name) { effect(name); }
    // The number is text and goes in unpadded: "3" gives AmbientBird_3 and "03" gives
    // AmbientBird_03, so it must be spelled as in the file name.
    void playAmbientSound(const std::string& number) { effect("AmbientBird_" + number); }
    void playEnvironmentEffect(const std::string& key, const std::string& action);
    // Animals and makers share one lookup, so a change to playItemEffect is heard in both.
    void playAnimalEffect(const std::string& key, const std::string& action) { playItemEffect(key, action); }
    void playMakerEffect(const std::string& key, const std::string& action) { playItemEffect(key, action); }

private:
    // Plays once, as loop keeps its default of false, and drops the id. Code that needs the id
    // must call playEffect itself or ask getEffectId with the full name, extension included.
    void effect(const std::string& baseName) { playEffect(baseName + extension_); }
    void stop(const std::string& baseName) { stopEffect(baseName + extension_); }
    void playItemEffect(const std::string& key, const std::string& action);
    int play(const std::string& name, const std::string& path, bool loop);
    struct Sound { int id; double begun; };
    std::string extension_;
    // A map holds one Sound for a name, so two overlapping plays of the same effect cannot both be
    // found here.
    std::map<std::string, Sound> last_;               // of each name
    // Starts at -1, the same value playEffect returns when nothing plays, so 0 is not mistaken for
    // "none".
    int truckEngine_ = -1;
    bool newMusic_ = false, musicPlaying_ = false, musicOn_ = false, muted_ = false;
    float mutedMusic_ = 1, mutedEffects_ = 1;
};
