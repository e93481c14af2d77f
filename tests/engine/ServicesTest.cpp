// Sound, web client and the calls into Java.
#include "TestWorld.h"

#include "engine/Audio.h"
#include "engine/WebClient.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/ioctl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

// Gives each test a readable wave and a file that is no sound. Audio is shared by the whole
// process, so the destructor ends it and sets both volumes back for the next test.
class AudioTest : public TestWorld {
protected:
    // A tenth of a second of silence.
    AudioTest() {
        Files::setAssetRoot(folder);
        // 22050 / 10 = 2205 samples of two bytes each, one channel: 4410 bytes.
        constexpr std::uint32_t RATE = 22050, BYTES = RATE / 10 * 2;
        std::string wave;
        // Appends the first bytes of the value as they lie in memory, which is the order a wave
        // file wants on a little-endian machine.
        const auto number = [&](std::uint32_t value, std::size_t size) { wave.append(reinterpret_cast<const char*>(&value), size); };
        // The header takes 44 bytes, with the sample rate at byte 24. Tests below patch the file
        // at these two offsets, so the layout must stay as it is.
        wave += "RIFF"; number(36 + BYTES, 4); wave += "WAVEfmt "; number(16, 4); number(1, 2); number(1, 2);
        number(RATE, 4); number(RATE * 2, 4); number(2, 2); number(16, 2); wave += "data"; number(BYTES, 4);
        wave.append(BYTES, '\0');
        Files::write(folder + "tone.wav", wave);
        Files::write(folder + "noise.ogg", "no sound at all");
    }
    ~AudioTest() override {
        Audio::end();
        Audio::setMusicVolume(1);
        Audio::setEffectsVolume(1);
    }
    // A thread opens the device.
    static void openDevice() {
        // An empty list is enough to start the opening; the wait keeps the test from racing the
        // thread.
        Audio::prepare({});
        Audio::waitForPrepared(10);
    }
};

}

TEST_F(AudioTest, PlaysWhatCanBeRead) {
    openDevice();
    const int first = Audio::playEffect("tone.wav", true), second = Audio::playEffect("tone.wav");
    EXPECT_GT(first, 0);
    EXPECT_GT(second, first);
    EXPECT_EQ(Audio::playEffect("missing.ogg"), -1);
    EXPECT_EQ(Audio::playEffect("noise.ogg"), -1);
    Audio::stopEffect(first);
    // -1 is what a failed playEffect() returns, so it may be handed back here; an id that was
    // never given out does no harm either.
    Audio::stopEffect(-1);
    Audio::stopEffect(999);

    EXPECT_FALSE(Audio::playMusic("missing.ogg", true));
    EXPECT_FALSE(Audio::isMusicPlaying());
    EXPECT_TRUE(Audio::playMusic("tone.wav", true));
    // Music that can't be read is refused without ending the piece that is playing.
    EXPECT_FALSE(Audio::playMusic("noise.ogg", true));
    EXPECT_TRUE(Audio::isMusicPlaying());
    Audio::pauseMusic();
    EXPECT_FALSE(Audio::isMusicPlaying());
    Audio::resumeMusic();
    EXPECT_TRUE(Audio::isMusicPlaying());
    Audio::stopMusic();
    EXPECT_FALSE(Audio::isMusicPlaying());
}

// A wave that is torn off cracks: what the device gets must glide.
TEST_F(AudioTest, WhatIsCutOffEndsWithoutACrack) {
    std::string wave = Files::read("tone.wav").value();
    const auto samples = reinterpret_cast<std::int16_t*>(wave.data() + 44);
    // A constant level of 8000 makes a sudden end visible as one step of 8000 down to silence.
    std::fill(samples, samples + (wave.size() - 44) / 2, std::int16_t{8000});
    constexpr std::uint32_t AS_THE_DEVICE = 44100;    // so that nothing is converted, which blurs the ends
    std::memcpy(wave.data() + 24, &AS_THE_DEVICE, sizeof AS_THE_DEVICE);
    Files::write(folder + "loud.wav", wave);
    setenv("SDL_AUDIODRIVER", "disk", 1);             // a device that keeps what it gets
    const std::string file = folder + "heard.raw";
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    openDevice();
    const auto listen = [&file] {                     // for 0.15 s of sound, however busy the machine is
        const auto size = [&file] { return std::filesystem::exists(file) ? std::filesystem::file_size(file) : 0; };
        // 44100 frames of 4 bytes a second, times 0.15, are 26460 bytes. Waiting for the file to
        // grow by that much measures sound really delivered and not time gone by.
        for (const auto enough = size() + 44100 * 4 * 15 / 100; size() < enough;) SDL_Delay(5);
    };

    for (int turn = 0; turn < 2; ++turn) {            // the second one on a channel where another has faded
        const int id = Audio::playEffect("loud.wav", true);
        listen();
        // Stopping starts a fade, during which the channel still counts as playing; the loop below
        // waits for its end before the next turn.
        Audio::stopEffect(id);
        while (Mix_Playing(-1)) listen();
    }
    Audio::playMusic("loud.wav", true);
    listen();
    // Turning the volume to nothing has to glide like a stop, and turning it up again gives the
    // final stop something to fade.
    Audio::setMusicVolume(0);
    listen();
    Audio::setMusicVolume(1);
    listen();
    Audio::stopMusic();
    listen();
    Audio::end();

    const std::string heard = Files::read(file).value_or("");
    // Reads the first of the two channels, two bytes out of each frame of four.
    const auto at = [&heard](std::size_t frame) {
        std::int16_t sample = 0;
        std::memcpy(&sample, heard.data() + frame * 4, sizeof sample);
        return static_cast<int>(sample);
    };
    int falls = 0, steepest = 0;
    for (std::size_t i = 1; i < heard.size() / 4; ++i) {
        steepest = std::max(steepest, at(i - 1) - at(i));
        // Crossing 4000, half the level, downwards counts as one ending; a glide crosses it once,
        // as a clean cut would.
        falls += at(i) < 4000 && at(i - 1) >= 4000;
    }
    EXPECT_EQ(falls, 4);                              // two effects, the volume, the music
    // Less than 100 per frame spreads the fall from 8000 over at least 81 frames, almost 2 ms.
    // Only falls are measured, not the way up.
    EXPECT_LT(steepest, 100);
}

TEST_F(AudioTest, PreparedEffectsPlayAndBadOnesDoNot) {
    // The first round prepares while no device is open yet and waits; the second opens the device
    // first and plays at once, whether or not the preparing is done. Both must give the same
    // answers.
    for (const bool wait : {true, false}) {
        if (!wait) openDevice();
        Audio::prepare({"noise.ogg", "missing.ogg", "tone.wav"});
        if (wait) Audio::waitForPrepared(10);
        EXPECT_GT(Audio::playEffect("tone.wav"), 0);
        EXPECT_EQ(Audio::playEffect("noise.ogg"), -1);
        Audio::end();
    }
}

// Who switches sounds on hears the very tap that did it, for a device mostly opens at once.
TEST_F(AudioTest, WhatBeganWhileTheDeviceOpenedIsHeard) {
    std::string wave = Files::read("tone.wav").value();
    constexpr std::uint32_t SLOW = 1000;              // samples a second: it lasts for two, however busy the machine is
    // The same 2205 samples now last 2.2 seconds.
    std::memcpy(wave.data() + 24, &SLOW, sizeof SLOW);
    Files::write(folder + "tap.wav", wave);

    const int late = Audio::playEffect("tap.wav"), engine = Audio::playEffect("tone.wav", true);
    // One second makes "late" too old to be played afterwards, though it would still be sounding.
    // "engine" is just as old but repeats, so it is started: with "tap" that gives the 2 expected
    // below.
    Clock::advance(1);
    const int tap = Audio::playEffect("tap.wav"), stopped = Audio::playEffect("tone.wav", true);
    Audio::stopEffect(stopped);
    openDevice();
    EXPECT_EQ(Mix_Playing(-1), 2);
    for (const int id : {late, engine, tap}) Audio::stopEffect(id);
    while (Mix_Playing(-1)) SDL_Delay(5);             // they can be stopped: else this never ends

    Audio::end();
    // Stopping everything also has to forget the repeating effect that is still waiting for the
    // device.
    Audio::playEffect("tone.wav", true);
    Audio::stopAllEffects();
    openDevice();
    EXPECT_EQ(Mix_Playing(-1), 0);
}

// A phone's process outlives the game: the next one may find the device that this one missed.
TEST_F(AudioTest, ADeviceThatFailedIsTriedAgainByTheNextGame) {
    // SDL has no driver of this name, so the opening fails. The game is still told that its music
    // plays, while the mixer itself plays nothing.
    setenv("SDL_AUDIODRIVER", "none", 1);
    openDevice();
    EXPECT_TRUE(Audio::playMusic("tone.wav", true));
    EXPECT_GT(Audio::playEffect("tone.wav"), 0);
    EXPECT_TRUE(Audio::isMusicPlaying());
    EXPECT_FALSE(Mix_PlayingMusic());
    Audio::end();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // Asked for before the device is there, the music starts once it has opened.
    EXPECT_TRUE(Audio::playMusic("tone.wav", true));
    openDevice();
    EXPECT_TRUE(Mix_PlayingMusic());
}

// A pipe stands in for a sound server: it opens when somebody listens, and plays as long as he does.
TEST_F(AudioTest, ADeviceThatDoesNotAnswerHoldsNothingUp) {
    const std::string pipe = folder + "loudspeaker";
    // Opening a pipe for writing blocks until somebody opens it for reading, so the thread that
    // opens the device hangs until the listener comes.
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", pipe.c_str(), 1);
    // Writing to a pipe nobody reads any more raises this signal, which would otherwise end the
    // whole test program.
    std::signal(SIGPIPE, SIG_IGN);
    using Watch = std::chrono::steady_clock;
    const auto begun = Watch::now();
    EXPECT_TRUE(Audio::playMusic("tone.wav", true));
    EXPECT_GT(Audio::playEffect("tone.wav"), 0);
    Audio::prepare({"tone.wav"});
    EXPECT_TRUE(Audio::isMusicPlaying());
    EXPECT_LT(Watch::now() - begun, std::chrono::seconds(5));

    const int listener = open(pipe.c_str(), O_RDONLY);               // the music that waited begins
    Audio::waitForPrepared(10);
    EXPECT_TRUE(Mix_PlayingMusic());
    char sound[4096];
    EXPECT_GT(read(listener, sound, sizeof sound), 0);
    // Nobody reads here, so the pipe fills up. The same number of waiting bytes twice, 200 ms
    // apart, means the device is stuck in writing, and Audio::end() must return even then.
    for (int unread = 0, before = -1; unread != before; SDL_Delay(200)) {     // until the device can't get rid of more
        before = unread;
        ioctl(listener, FIONREAD, &unread);
    }
    const auto left = Watch::now();
    Audio::end();
    EXPECT_LT(Watch::now() - left, std::chrono::seconds(5));
    close(listener);
}

TEST_F(AudioTest, VolumesReadBackUnchanged) {
    // SDL_mixer knows 128 steps of volume, and 0.3 of them is 38.4: a value read back from the
    // mixer would not be equal.
    for (const float volume : {0.0f, 0.3f, 1.0f}) {
        Audio::setMusicVolume(volume);
        Audio::setEffectsVolume(volume / 2);
        Audio::playEffect("tone.wav");
        EXPECT_EQ(Audio::getMusicVolume(), volume);
        EXPECT_EQ(Audio::getEffectsVolume(), volume / 2);
    }
}

namespace {

// Writes down its replies and its own end in one string, which must outlive it, so that their
// order can be compared.
class Requester : public Object {
public:
    explicit Requester(std::string& heard) : heard_(heard) {}
    ~Requester() override { heard_ += "gone"; }
    void received(const WebReply& reply) {
        heard_ += std::to_string(reply.tag) + ":" + std::to_string(reply.status) + ":" + reply.body + " ";
    }

private:
    std::string& heard_;
};

using WebClientTest = TestWorld;
using JavaTest = TestWorld;

}

TEST_F(WebClientTest, KeepsTheRequesterUntilTheAnswer) {
    int id = 0;
    Java::standIn("com/orv/wintrel/core/HostBridge", "httpGet", [&](const Java::Arguments& arguments) {
        EXPECT_EQ(std::get<std::string>(arguments[0]), "https://example.com/a.png");
        // The second argument is the number under which the answer has to come back.
        id = std::get<std::int32_t>(arguments[1]);
        return Java::Value();
    });
    std::string heard;
    auto requester = makeRef<Requester>(heard);
    Requester* target = requester;
    WebClient::get("https://example.com/a.png", 5, BIND(target, received));
    // Now the pending request alone keeps the requester alive; "gone" must follow the reply and
    // not precede it.
    requester = nullptr;
    frames(3);
    EXPECT_EQ(heard, "");
    WebClient::answer(id, 200, "body");
    // The first answer used the request up, so a second one with the same number reaches nobody.
    WebClient::answer(id, 200, "again");
    EXPECT_EQ(heard, "5:200:body gone");
}

TEST_F(WebClientTest, RefusesOtherAddresses) {
    std::string heard;
    const auto requester = makeRef<Requester>(heard);
    Requester* target = requester;
    WebClient::get("http://example.com/a.png", 1, BIND(target, received));
    WebClient::get("file:///etc/passwd", 2, BIND(target, received));
    // What stands before the @ is user information; the host is what follows it.
    WebClient::get("http://127.0.0.1:80@example.com/a.png", 3, BIND(target, received));
    EXPECT_EQ(heard, "");
    // A refusal comes as status 0 with an empty body, and a frame later, so that nobody is called
    // back from within get().
    frames(1);
    EXPECT_EQ(heard, "1:0: 2:0: 3:0: ");
}

TEST_F(JavaTest, StandInsAnswerAndMissingMethodsGiveEmptyValues) {
    Java::standIn("a/B", "join", [](const Java::Arguments& arguments) {
        // An optional without a value arrives as monostate.
        EXPECT_TRUE(std::holds_alternative<std::monostate>(arguments[2]));
        return std::get<std::string>(arguments[0]) + std::to_string(std::get<std::int32_t>(arguments[1]));
    });
    EXPECT_EQ(Java::call<std::string>("a/B", "join", "x", 7, std::optional<std::string>()), "x7");
    EXPECT_EQ(Java::call<int>("a/B", "join", "x", 7, std::optional<std::string>()), 0);
    EXPECT_EQ(Java::call<std::string>("a/B", "missing"), "");
    EXPECT_FALSE(Java::call<bool>("a/B", "missing", std::vector<std::string>{"a"}));
}

TEST_F(JavaTest, TextsCrossUnharmed) {
    // Each pair is checked in both directions. The texts with a zero inside need their length, as
    // a plain literal would end there.
    const struct { std::string utf8; std::u16string utf16; } same[] = {
        {"", u""}, {"aZ\x7f", u"aZ\x7f"}, {std::string("a\0b", 3), std::u16string(u"a\0b", 3)},
        {"\u00e9\u0436\u4e2d\uffff", u"\u00e9\u0436\u4e2d\uffff"},
        {"\U0001F33E\U0010FFFF", u"\U0001F33E\U0010FFFF"}};
    for (const auto& text : same) {
        EXPECT_EQ(Java::toUtf16(text.utf8), text.utf16);
        EXPECT_EQ(Java::toUtf8(text.utf16), text.utf8);
    }
    // Each broken byte becomes one replacement character: alone, overlong, a surrogate, too high, cut off.
    for (const char* broken : {"\x80", "\xC0\xAF", "\xE0\x80\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xF0\x9F\x8C", "\xFF"})
        EXPECT_EQ(Java::toUtf16(std::string(broken) + "a"), std::u16string(std::strlen(broken), u'\uFFFD') + u"a");
    // Side by side the two halves would form U+1F33E; with a letter between them each is alone and
    // is replaced.
    EXPECT_EQ(Java::toUtf8(std::u16string{0xD83C, u'a', 0xDF3E}), "\uFFFDa\uFFFD");
}
