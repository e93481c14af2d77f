/*
 * Plays music and effects through Audio and keeps the player's volumes and choice of tune in the
 * user defaults. The shared instance loads these settings when first asked for. Effects pass
 * through play, which remembers the latest id for each name in last_ to limit repeats and to stop
 * loops. Muting sets both volumes aside and puts them back later, separately from the player's own
 * music switch.
 */
#include "SoundManager.h"

#include "PLUtil.h"
#include "WTFileUtil.h"
#include "WTUserDefaults.h"
#include "engine/Application.h"
#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Random.h"

#include <algorithm>
#include <iterator>
#include <sstream>

namespace {
Ref<SoundManager> theSoundManager;
// Keys of the stored settings: under a changed key the player's old value would not be found, and
// the default would apply.
constexpr const char* EFFECTS_VOLUME = "EffectsVolume";
constexpr const char* MUSIC_VOLUME = "BackgroundMusicVolume";
constexpr const char* NEW_MUSIC = "isNewMusicOn";
}

SoundManager* SoundManager::sharedSoundManager() {
    if (!theSoundManager) {
        theSoundManager = makeRef<SoundManager>();
        theSoundManager->init();
    }
    return theSoundManager;
}

// A later sharedSoundManager call builds a new instance and loads the settings again.
void SoundManager::releaseShared() { theSoundManager = nullptr; }
SoundManager::SoundManager() = default;
SoundManager::~SoundManager() { Audio::end(); }

// Settings

bool SoundManager::init() {
    musicPlaying_ = false;
    load();
    extension_ = Application::getTargetPlatform() == 3 ? ".ogg" : ".mp3";
    return true;
}

bool SoundManager::load() {
    const WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    Audio::setEffectsVolume(validateVolumeRange(settings->getFloatForKey(EFFECTS_VOLUME, 1)));
    Audio::setMusicVolume(validateVolumeRange(settings->getFloatForKey(MUSIC_VOLUME, 1)));
    newMusic_ = settings->getIntForKey(NEW_MUSIC, 0) != 0;
    // The switch is not stored itself but follows from the volume: toggling the music off saves 0,
    // and the next load reads that as off.
    musicOn_ = Audio::getMusicVolume() != 0;
    return musicOn_;
}

// Stores what the player chose, also while a video has silenced it.
void SoundManager::persist() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // While muted, Audio reports 0, and storing that would make the next load take the music for
    // switched off.
    settings->setKeyValue(EFFECTS_VOLUME, muted_ ? mutedEffects_ : Audio::getEffectsVolume());
    settings->setKeyValue(MUSIC_VOLUME, muted_ ? mutedMusic_ : Audio::getMusicVolume());
    settings->persist();
}

// Brings stored and requested values into range: 1.4 becomes 1 and -0.2 becomes 0.
float SoundManager::validateVolumeRange(float volume) const { return std::clamp(volume, 0.0f, 1.0f); }
float SoundManager::getBackgroundMusicVolume() const { return Audio::getMusicVolume(); }
void SoundManager::setBackgroundMusicVolume(float volume) { Audio::setMusicVolume(validateVolumeRange(volume)); }
float SoundManager::getEffectsVolume() const { return Audio::getEffectsVolume(); }
void SoundManager::setEffectsVolume(float volume) { Audio::setEffectsVolume(validateVolumeRange(volume)); }

// Music

void SoundManager::playBackgroundMusic(const std::string& name, bool loop) {
    if (!musicOn_) return;
    stopBackgroundMusic();
    Audio::playMusic(getFilePath(name), loop);
}

void SoundManager::stopBackgroundMusic() {
    if (Audio::isMusicPlaying()) Audio::stopMusic();
}

void SoundManager::playHomeScreenBackgroundMusic() {
    // A repeated call leaves the running tune alone instead of starting it over.
    if (!musicOn_ || musicPlaying_) return;
    musicPlaying_ = true;
    playBackgroundMusic(newMusic_ ? "PloverLyNewBGMusic.mp3" : "Ploverly_BGM_128Kbps.mp3", true);
}

void SoundManager::toggleBackGroundMusic() {
    if (musicOn_) {
        musicOn_ = musicPlaying_ = false;
        Audio::setMusicVolume(0);
        stopBackgroundMusic();
    } else {
        // Must be set before the tune is asked for, which would otherwise return at once.
        musicOn_ = true;
        playHomeScreenBackgroundMusic();
        // Goes to full volume, whatever it was before the music was switched off.
        Audio::setMusicVolume(1);
    }
    persist();
}

void SoundManager::changeBackgroundMusic() {
    // Cleared so that playHomeScreenBackgroundMusic does not stop at its own check. With the music
    // off, only the choice is stored and the new tune waits until it is switched on.
    musicPlaying_ = false;
    newMusic_ = !newMusic_;
    WTUserDefaults::sharedInstance()->setKeyValue(NEW_MUSIC, newMusic_ ? 1 : 0);
    WTUserDefaults::sharedInstance()->persist();
    playHomeScreenBackgroundMusic();
}

void SoundManager::stopBackgroundMusicAndEffects() {
    // A second call would save the zeros as the player's volumes. Calls are not counted: one
    // playBackgroundMusicAndEffects undoes them all.
    if (muted_) return;
    muted_ = true;
    mutedMusic_ = Audio::getMusicVolume();
    mutedEffects_ = Audio::getEffectsVolume();
    Audio::setEffectsVolume(0);
    Audio::setMusicVolume(0);
    Audio::pauseMusic();
}

void SoundManager::playBackgroundMusicAndEffects() {
    if (!muted_) return;
    muted_ = false;
    Audio::setEffectsVolume(mutedEffects_);
    Audio::setMusicVolume(mutedMusic_);
    if (musicOn_) Audio::resumeMusic();
}

void SoundManager::playEffectCB() {
    if (musicOn_) Audio::setMusicVolume(1);
}

void SoundManager::pauseBackgroundMusicAndEffect() {
    Audio::pauseMusic();
    stopAllEffects();
}

void SoundManager::resumeBackgroundMusicAndEffect() {
    // Music silenced by stopBackgroundMusicAndEffects stays paused until its counterpart brings it
    // back.
    if (!muted_) Audio::resumeMusic();
    Audio::resumeAllEffects();
}

// Effects

// The builder lists them. Who plays in silence needs none.
void SoundManager::prepareEffects() {
    if (Audio::getEffectsVolume() == 0) return;
    // Names are split at white space, so none may contain a blank. A file that cannot be read
    // gives an empty list.
    std::istringstream names(Files::read("sounds.txt").value_or(""));
    Audio::prepare({std::istream_iterator<std::string>(names), {}});
}

std::string SoundManager::getFilePath(const std::string& name) { return WTFileUtil::getBundledPathWithFile(name); }

int SoundManager::playEffect(const std::string& name, bool loop) { return play(name, getFilePath(name), loop); }

// For a path that is already known; the last argument is not passed on, so the sound plays once.
int SoundManager::playEffect(const std::string& name, const std::string& path, int) { return play(name, path, false); }

// A sound rings on when its name is heard again: fields in a row are harvested faster than one has ended. A loop would
// never end, so it makes way.
int SoundManager::play(const std::string& name, const std::string& path, bool loop) {
    constexpr double AT_ONCE = 0.1;                   // seconds in which two of a name would only be louder
    // This also forgets the name, so the check for quick repeats below cannot hold back the new
    // loop.
    if (loop) stopEffect(name);                       // in silence too: it would be heard again with the sound
    if (Audio::getEffectsVolume() == 0) return -1;
    const double time = Clock::monotonic();
    // Heard at 10.00 and again at 10.05, the second call starts nothing and returns the id of the
    // first; at 10.20 it starts a second sound over the first.
    if (const auto last = last_.find(name); last != last_.end() && time - last->second.begun < AT_ONCE) return last->second.id;
    if (path.empty() || !WTFileUtil::doFileExist(path)) return -1;
    const int id = Audio::playEffect(path, loop);
    // A failed start is not recorded, so the next call may try again at once.
    if (id != -1) last_[name] = {id, time};
    return id;
}

int SoundManager::getEffectId(const std::string& name) const {
    const auto found = last_.find(name);
    return found == last_.end() ? -1 : found->second.id;
}

// Reaches only the latest sound of this name; earlier ones that overlap it ring out.
void SoundManager::stopEffect(const std::string& name) {
    if (const int id = getEffectId(name); id != -1) Audio::stopEffect(id);
    removeEffectId(name);
}

void SoundManager::stopAllEffects(double seconds) {
    Audio::stopAllEffects(seconds);
    // The ids are dead now; a kept entry would make play return one for a quick repeat.
    last_.clear();
    truckEngine_ = -1;
}

// The id is -1 in silence, and stopTruckEngineEffect then has nothing to stop.
void SoundManager::playTruckEngineEffect() { truckEngine_ = playEffect("SFX64_TruckEngineLoop_VBR" + extension_, true); }

void SoundManager::stopTruckEngineEffect() {
    if (truckEngine_ != -1) Audio::stopEffect(truckEngine_);
    truckEngine_ = -1;
}

void SoundManager::playEnvironmentEffect(const std::string& key, const std::string& action) {
    // Half of the calls for this key use "1_2_2_0_Ambient" instead of "1_2_2_Ambient", if the
    // action is "Ambient".
    const bool other = key == "1_2_2" && Random::below(2) == 1;      // the hens have two voices
    effect((other ? "1_2_2_0" : key) + "_" + action);
}

void SoundManager::playItemEffect(const std::string& key, const std::string& action) {
    const std::string file = key + "_" + action + extension_;
    // The key also gives the folder: "1_2_2" with "Ambient" and ".mp3" leads to
    // server_resources/1/2/2/2/sound/1_2_2_Ambient.mp3. If there is no such file, play returns -1
    // and nothing is heard.
    playEffect(file, getFilePath("server_resources/" + PLUtil::replaceCharacters(key, "_", "/") + "/2/sound/" + file), 1);
}
