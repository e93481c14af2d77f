#include "engine/Audio.h"

#include "engine/Ahead.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/MainThread.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <condition_variable>
#include <cstdint>
#include <dlfcn.h>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace {

constexpr int CHANNELS = 32;
constexpr double CUT = 0.03;       // seconds in which a sound that is cut off fades
constexpr double LATE = 0.3;       // seconds after which a sound no longer belongs to what is seen

struct FreeChunk { void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); } };
struct FreeMusic { void operator()(Mix_Music* music) const { Mix_FreeMusic(music); } };

using Chunk = std::unique_ptr<Mix_Chunk, FreeChunk>;

struct Effect {
    Chunk chunk;
    std::size_t bytes() const { return chunk->alen; }
};

Ahead<Effect>& effectsAhead() {
    constexpr std::size_t MOST = std::size_t{24} << 20;
    static auto& effects = *new Ahead<Effect>([](const std::string& file) {
        const std::string path = Files::fullPath(file);
        Chunk chunk(path.empty() ? nullptr : Mix_LoadWAV(path.c_str()));
        return chunk ? std::optional(Effect{std::move(chunk)}) : std::nullopt;
    }, MOST);
    return effects;
}

// How loud a sound still is that was told to end. The mixer's own fades go down in steps that one can hear.
struct Ending { float volume, step; };

// An effect that was asked for before the device was there.
struct Early {
    std::string file;
    int id;
    bool loop;
    double begun;
    bool isLate() const { return !loop && Clock::monotonic() - begun > LATE; }
};

struct Player {
    bool device = false;
    float musicVolume = 1, effectsVolume = 1;
    std::unique_ptr<Mix_Music, FreeMusic> music;
    std::string musicFile;         // "": none
    bool musicPaused = false, musicLoops = false;
    std::vector<std::string> toPrepare;   // effects, as soon as there is a device
    std::vector<Early> early;
    std::map<std::string, Chunk, std::less<>> effects;
    std::array<int, CHANNELS> ids{};   // which effect a channel played last; 0 when that one fades
    std::array<Ending, CHANNELS> endings{};  // of these the mixer's thread reads and writes one
    int rate = 0, speakers = 0;        // of the device
    int lastId = 0;
};

Player& player() {
    static auto& instance = *new Player;
    return instance;
}

int mixerVolume(float volume) { return volume > 0 ? static_cast<int>(std::min(volume, 1.0f) * MIX_MAX_VOLUME + 0.5f) : 0; }

// Music that stops, begins or changes its volume in the middle of a wave would crack. From where the loudspeaker stood it
// glides there instead: in so many of the mixer's next turns.
std::atomic<int> jumps{0};
template <class Change> void smoothly(const Change& change) {
    constexpr int ALL = 1 << 30;
    jumps = ALL;
    change();
    jumps = 2;                                        // one may have begun before the change
}

// On the mixer's thread, with all that is heard. Samples are 16 bits wide, as the device was opened.
void glide(void*, Uint8* stream, int bytes) {
    constexpr float KEPT = 0.995f;                    // of the way from sample to sample: it takes some 10 ms
    struct Speaker { float stood = 0, away = 0; };
    static std::array<Speaker, 8> all;
    auto* sample = reinterpret_cast<std::int16_t*>(stream);
    const std::span speakers(all.data(), static_cast<std::size_t>(std::clamp(player().speakers, 1, 8)));
    if (jumps > 0) {
        --jumps;
        for (std::size_t k = 0; k < speakers.size(); ++k) speakers[k].away = speakers[k].stood - sample[k];
    }
    for (const auto* end = sample + bytes / 2; sample < end;)
        for (Speaker& speaker : speakers) {
            speaker.stood = std::clamp(static_cast<float>(*sample) + speaker.away, -32768.0f, 32767.0f);
            speaker.away = std::abs(speaker.away) > 0.5f ? speaker.away * KEPT : 0;
            *sample++ = static_cast<std::int16_t>(speaker.stood);
        }
}

// The system's sound may take its time, or never answer: a thread of its own opens and closes the device, and nobody waits
// for it. Lives to the end of the process, as a thread that hangs there may.
struct Device {
    enum class State { Closed, Open, Failed };
    std::mutex lock;
    std::condition_variable changed;
    bool wanted = false, busy = false;                // busy: the thread is at it
    State state = State::Closed;

    bool wait(double seconds) {
        std::unique_lock guard(lock);
        return changed.wait_for(guard, std::chrono::duration<double>(seconds), [this] { return !busy; });
    }
};

Device& device() {
    static auto& instance = *new Device;
    return instance;
}

// A desktop's sound library tells the terminal whatever it looked for in vain. What matters of it SDL answers, and the log has it.
void tellNobody(const char*, int, const char*, int, const char*, ...) {}
void silenceSoundLibrary() {
    void* library = dlopen("libasound.so.2", RTLD_LAZY | RTLD_NOLOAD);       // never closed: it keeps the function
    void* setTeller = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr;
    if (setTeller) reinterpret_cast<int (*)(decltype(&tellNobody))>(setTeller)(tellNobody);
}

void closeDevice() {
    Mix_CloseAudio();
    Mix_Quit();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Device::State openDevice() {
    const bool answers = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (answers) {
        silenceSoundLibrary();
        Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3);        // now, for later two threads may decode at once
        if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0) return Device::State::Open;
    }
    Log::info(std::string("there is no sound: ") + SDL_GetError());
    if (answers) closeDevice();
    return Device::State::Failed;
}

void takeDevice();

// On the thread, until the device is as it is wanted, which may change meanwhile.
void workOnDevice() {
    using State = Device::State;
    Device& d = device();
    std::unique_lock guard(d.lock);
    while (d.wanted == (d.state == State::Closed)) {
        const State before = d.state;
        guard.unlock();
        if (before == State::Open) closeDevice();
        const State now = before == State::Closed ? openDevice() : State::Closed;
        SDL_TLSCleanup();                             // for SDL did not make this thread
        guard.lock();
        d.state = now;
    }
    d.busy = false;
    MainThread::post(takeDevice);
    d.changed.notify_all();
}

// False when it was so already.
bool wantDevice(bool wanted) {
    Device& d = device();
    const std::lock_guard guard(d.lock);
    if (std::exchange(d.wanted, wanted) == wanted) return false;
    if (!std::exchange(d.busy, true)) std::thread(workOnDevice).detach();
    return true;
}

// Asks for the device with the first sound. Until it is there the music waits for it, and without one for good.
bool hasDevice() {
    if (!player().device) wantDevice(true);
    return player().device;
}

bool fail(std::string_view file, const char* reason) {
    Log::warn("playing " + std::string(file) + ": " + reason);
    return false;
}

// Null without a device; `readable` tells whether the file could be played with one.
Mix_Chunk* loadEffect(std::string_view file, bool& readable) {
    Player& p = player();
    readable = true;
    if (const auto known = p.effects.find(file); known != p.effects.end()) return known->second.get();
    const std::string path = Files::fullPath(file);
    readable = !path.empty() || fail(file, "no such file");
    if (!readable || !hasDevice()) return nullptr;
    std::optional<Effect> ready = effectsAhead().take(Files::assetOf(file));
    Chunk chunk = ready ? std::move(ready->chunk) : Chunk(Mix_LoadWAV(path.c_str()));
    readable = chunk || fail(file, Mix_GetError());
    if (!readable) return nullptr;
    return p.effects.emplace(file, std::move(chunk)).first->second.get();
}

int channelOf(int id) {
    const auto& ids = player().ids;
    const auto found = id > 0 ? std::find(ids.begin(), ids.end(), id) : ids.end();
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

// On the mixer's thread. Samples are 16 bits wide, as the device was opened.
void fadeSamples(int channel, void* stream, int bytes, void*) {
    Ending& ending = player().endings[static_cast<std::size_t>(channel)];
    auto* sample = static_cast<std::int16_t*>(stream);
    const int speakers = player().speakers, frames = bytes / static_cast<int>(sizeof(*sample)) / speakers;
    for (int i = 0; i < frames; ++i, ending.volume = std::max(0.0f, ending.volume - ending.step))
        for (int k = 0; k < speakers; ++k, ++sample) *sample = static_cast<std::int16_t>(static_cast<float>(*sample) * ending.volume);
}

// With all channels busy it goes unheard.
void beginEffect(Mix_Chunk* chunk, int id, bool loop) {
    const int channel = Mix_PlayChannel(-1, chunk, loop ? -1 : 0);
    if (channel >= 0) player().ids[static_cast<std::size_t>(channel)] = id;
}

void fadeOut(int channel, double seconds) {
    Player& p = player();
    int& id = p.ids[static_cast<std::size_t>(channel)];
    if (std::exchange(id, 0) == 0 || !Mix_Playing(channel)) return;
    p.endings[static_cast<std::size_t>(channel)] = {1, static_cast<float>(1 / (seconds * p.rate))};
    Mix_RegisterEffect(channel, fadeSamples, nullptr, nullptr);
    Mix_ExpireChannel(channel, static_cast<int>(seconds * 1000) + 200);       // in silence by then
    if (!Mix_Playing(channel)) Mix_UnregisterAllEffects(channel);             // it has just ended by itself: the next one is loud
}

// On the main thread, when the device may be there: what waited for it is heard.
void takeDevice() {
    Player& p = player();
    Device& d = device();
    {
        const std::lock_guard guard(d.lock);
        if (p.device || d.busy || d.state != Device::State::Open) return;
    }
    p.device = true;
    Mix_AllocateChannels(CHANNELS);
    Mix_QuerySpec(&p.rate, nullptr, &p.speakers);
    Mix_SetPostMix(glide, nullptr);
    Mix_VolumeMusic(mixerVolume(p.musicVolume));
    Mix_Volume(-1, mixerVolume(p.effectsVolume));
    for (const Early& effect : std::exchange(p.early, {})) {
        bool readable = false;
        if (Mix_Chunk* chunk = effect.isLate() ? nullptr : loadEffect(effect.file, readable)) beginEffect(chunk, effect.id, effect.loop);
    }
    effectsAhead().prepare(std::exchange(p.toPrepare, {}), p.effects);
    if (p.musicFile.empty()) return;
    const bool paused = p.musicPaused;
    const std::string file = std::exchange(p.musicFile, {});
    if (Audio::playMusic(file, p.musicLoops) && paused) Audio::pauseMusic();
}

}

bool Audio::playMusic(std::string_view file, bool loop) {
    Player& p = player();
    const std::string path = Files::fullPath(file);
    if (path.empty()) return fail(file, "no such file");
    if (hasDevice()) {
        // By what the file holds, not by its ending.
        std::unique_ptr<Mix_Music, FreeMusic> music(Mix_LoadMUS_RW(SDL_RWFromFile(path.c_str(), "rb"), 1));
        if (!music) return fail(file, Mix_GetError());
        stopMusic();
        p.music = std::move(music);
        if (Mix_PlayMusic(p.music.get(), loop ? -1 : 1) != 0) return fail(file, Mix_GetError());
    }
    p.musicFile = file;
    p.musicLoops = loop;
    p.musicPaused = false;
    return true;
}

void Audio::stopMusic() {
    Player& p = player();
    if (p.music) smoothly([] { Mix_HaltMusic(); });
    p.music = nullptr;
    p.musicFile.clear();
    p.musicPaused = false;
}

void Audio::pauseMusic() {
    if (player().music) smoothly([] { Mix_PauseMusic(); });
    player().musicPaused = true;
}

void Audio::resumeMusic() {
    if (player().music) smoothly([] { Mix_ResumeMusic(); });
    player().musicPaused = false;
}

bool Audio::isMusicPlaying() {
    const Player& p = player();
    return !p.musicFile.empty() && !p.musicPaused && (!p.music || Mix_PlayingMusic());
}

void Audio::prepare(const std::vector<std::string>& files) {
    Player& p = player();
    if (hasDevice()) effectsAhead().prepare(files, p.effects);
    else p.toPrepare.insert(p.toPrepare.end(), files.begin(), files.end());
}

void Audio::waitForPrepared(double seconds) {
    const auto begun = std::chrono::steady_clock::now();
    if (!device().wait(seconds)) return;
    takeDevice();
    effectsAhead().wait(seconds - std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count());
}

int Audio::playEffect(std::string_view file, bool loop) {
    Player& p = player();
    bool readable = false;
    Mix_Chunk* chunk = loadEffect(file, readable);
    if (!readable) return -1;
    const int id = ++p.lastId;
    if (chunk) beginEffect(chunk, id, loop);
    else {
        std::erase_if(p.early, [](const Early& effect) { return effect.isLate(); });
        p.early.push_back({std::string(file), id, loop, Clock::monotonic()});
    }
    return id;
}

void Audio::stopEffect(int id) {
    std::erase_if(player().early, [id](const Early& effect) { return effect.id == id; });
    if (const int channel = channelOf(id); channel >= 0) fadeOut(channel, CUT);
}

void Audio::stopAllEffects(double seconds) {
    player().early.clear();
    for (int channel = 0; player().device && channel < CHANNELS; ++channel) fadeOut(channel, std::max(seconds, CUT));
}

void Audio::resumeAllEffects() { if (player().device) Mix_Resume(-1); }

void Audio::setMusicVolume(float volume) {
    player().musicVolume = volume;
    if (player().device) smoothly([volume] { Mix_VolumeMusic(mixerVolume(volume)); });
}

float Audio::getMusicVolume() { return player().musicVolume; }

void Audio::setEffectsVolume(float volume) {
    player().effectsVolume = volume;
    if (player().device) smoothly([volume] { Mix_Volume(-1, mixerVolume(volume)); });
}

float Audio::getEffectsVolume() { return player().effectsVolume; }

void Audio::end() {
    constexpr double PATIENCE = 1;                    // seconds; what does not answer by then ends with the process
    Player& p = player();
    stopMusic();
    effectsAhead().clear();
    p.toPrepare.clear();
    p.early.clear();
    if (p.device) {
        Mix_HaltChannel(-1);
        Mix_SetPostMix(nullptr, nullptr);             // it would outlive the device, and hear the next one too early
    }
    p.effects.clear();
    p.ids = {};
    p.device = false;
    if (wantDevice(false) && !device().wait(PATIENCE)) Log::info("the sound device does not answer");
}
