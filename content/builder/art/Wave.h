// A small synthesiser: a track of samples onto which notes, sweeps, calls and noises are laid, encoded as Vorbis.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace art {

enum class Tone { Sine, Soft, Reed };  // pure, like a flute, like a horn

// A moment of a call: the pitch of the throat, how loud it is, how far the mouth is open.
struct Moment { double time, hertz, volume, open; };
// What a creature's call is formed with: the tones that its mouth lets through, closed and open.
struct Mouth {
    double closed[3], open[3];
    double tremble = 0, trembleHertz = 8;  // a bleat
    double breath = 0.1, rough = 0.01;
};

class Wave {
public:
    static constexpr int RATE = 32000;
    // In a loop whatever rings on beyond the end comes in again at the start, so that no seam is heard.
    explicit Wave(double seconds, bool loop = false, std::uint32_t seed = 1);

    void tone(double at, double length, double from, double to, double volume, Tone tone = Tone::Sine, double vibrato = 0);
    void pluck(double at, double note, double volume, double ring = 0.6);   // a soft string; notes as on a keyboard, 60 = middle C
    void mallet(double at, double note, double volume, double ring = 0.45);
    void bell(double at, double note, double volume, double ring = 1.2);
    void flute(double at, double length, double note, double volume);
    void clarinet(double at, double length, double note, double volume);
    void call(double at, const std::vector<Moment>& course, const Mouth& mouth, double volume);
    // Noise between two frequencies, fading out; a slow start makes it a breath, a fast one a knock.
    void noise(double at, double length, double volume, double low, double high, double attack = 0.002);
    void thump(double at, double volume, double hertz = 90, double length = 0.18);
    void echo(double delay, double share);
    double chance();  // 0 to 1, the same in every build

    // How loud a phone's small speaker plays the loudest fifth of a second, in decibels: it gives little below 400 Hz, and
    // a shorter sound seems less loud.
    double loudness() const;
    // Sets that; all sounds pass through here. What lies below 400 Hz alone cannot get there: give it overtones.
    void level(double decibels);
    // Ends without a crack, and as soon as nothing is heard, or so many seconds later. A loop stays as it is.
    void end(double silence = 0);
    std::string vorbis(float quality = 0.1f) const;

private:
    template<class Source> void lay(double at, double length, Source source);
    void ring(double at, double hertz, double volume, double fall, double phase = 0);
    void blow(double at, double length, double note, double volume, double start, const double (&overtones)[5]);
    void limit(float peak);
    std::vector<float> samples_;
    bool loop_;
    std::uint32_t seed_;
};

}
