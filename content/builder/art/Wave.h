// A small synthesiser: a track of samples onto which notes, sweeps and noises are laid, encoded as Vorbis.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace art {

enum class Tone { Sine, Soft, Reed };  // pure, like a flute, like a horn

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
    // Noise between two frequencies, fading out; a slow start makes it a breath, a fast one a knock.
    void noise(double at, double length, double volume, double low, double high, double attack = 0.002);
    void thump(double at, double volume, double hertz = 90, double length = 0.18);
    void echo(double delay, double share);
    void level(double peak);  // as loud as its neighbours

    double chance();  // 0 to 1, the same in every build
    std::string vorbis(float quality = 0.1f) const;

private:
    template<class Source> void lay(double at, double length, Source source);
    std::vector<float> samples_;
    bool loop_;
    std::uint32_t seed_;
};

}
