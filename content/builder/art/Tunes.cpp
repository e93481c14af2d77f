/*
 * Composes two pieces of music from lists of notes and chords and returns each as encoded sound. A
 * tune creates a Band with its metre, tempo and tonic, then calls play for one passage after
 * another; each call lays the accompaniment and the melody into the shared Wave and moves the
 * band's clock to the end of the passage. After the last passage close adds the final chord at
 * that clock, and recorded finishes, levels and encodes the wave, so these steps have to keep
 * their order.
 */
#include "Tunes.h"
#include "Wave.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace art {

namespace {

constexpr double REST = 30.5;                // seconds after the last note

struct Note { int key; double beats; };      // key 0 is a rest
using Melody = std::vector<Note>;
struct Chord { int bass; std::array<int, 3> keys; };
using Chords = std::vector<Chord>;           // one a bar

enum class Backing { Picked, Stride, Broken };          // strings one by one; a bass and a chord in turns; a slow strum
enum class Player { Mallet, Flute, Clarinet, Box };
struct Part {
    Player player;
    double volume = 1;
    int octaves = 0;
    bool below = false;                      // a second voice, in the chord
};

// Plays one passage after the other.
class Band {
public:
    // The tempo is in beats a minute, so a beat is kept in seconds: 60 / 92 is about 0.652.
    Band(double seconds, int beatsInBar, double tempo, int tonic)
        : wave(seconds), beats_(beatsInBar), beat_(60 / tempo), tonic_(tonic) {}

    // The value slower is the part by which the last bar is stretched; earlier bars get less of
    // it.
    struct Passage { Backing backing; double volume = 1; bool shaker = false, fills = false; double slower = 0; };
    void play(const Chords& chords, const Melody& melody, const std::vector<Part>& parts, const Passage& how);
    void close(const Chord& chord);          // the last one, which rings out
    Melody adorned(const Melody& melody) const;

    Wave wave;

private:
    int step(int key, int steps) const;      // along the scale
    void accompany(const Chord& chord, double at, double beat, const Passage& how);
    void sing(const Part& part, double at, double length, int key, double volume);

    int beats_;
    double beat_, now_ = 0;
    int tonic_;
};

// Turns the key into a degree of the major scale, moves by degrees and turns it back. With tonic
// 55, key 78 is 23 above: one octave and degree 6, so one step up gives 6 + 1 + 7 = 14, two
// octaves and degree 0, which is 79. Neither the key nor the result may lie below the tonic,
// because division and remainder would not find the degree there. A key outside the scale counts
// as the next degree above it.
int Band::step(int key, int steps) const {
    constexpr int SCALE[] = {0, 2, 4, 5, 7, 9, 11};
    const int from = key - tonic_, octave = from / 12;
    const int place = int(std::lower_bound(std::begin(SCALE), std::end(SCALE), from % 12) - std::begin(SCALE)) + steps + octave * 7;
    return tonic_ + place / 7 * 12 + SCALE[place % 7];
}

// The same melody by someone who knows it well: leaps are filled, and long notes turn around themselves.
Melody Band::adorned(const Melody& melody) const {
    Melody result;
    for (std::size_t i = 0; i < melody.size(); ++i) {
        const Note note = melody[i];
        // A rest or the end of the melody gives next = 0, and the leap means nothing then; the
        // condition on next below keeps it from being used.
        const int next = i + 1 < melody.size() ? melody[i + 1].key : 0, leap = next - note.key;
        // Each replacement lasts as long as the note it stands for, so the melody still fits its
        // bars. Here {71, 2} becomes 71 for one beat, then 72 and 71 for half a beat each, with
        // tonic 55.
        if (note.key && note.beats >= 2) {
            const double last = note.beats - 1;
            result.insert(result.end(), {{note.key, last}, {step(note.key, 1), 0.5}, {note.key, 0.5}});
        } else if (note.key && next && note.beats == 1 && (std::abs(leap) == 3 || std::abs(leap) == 4)) {
            // A leap of a third gets the note between: 71 before 74 becomes 71 and 72, half a beat
            // each.
            result.insert(result.end(), {{note.key, 0.5}, {step(note.key, leap > 0 ? 1 : -1), 0.5}});
        } else {
            result.push_back(note);
        }
    }
    return result;
}

void Band::accompany(const Chord& chord, double at, double beat, const Passage& how) {
    const double loud = how.volume;
    const auto& [low, middle, high] = chord.keys;
    switch (how.backing) {
    case Backing::Picked: {
        // Two strings a beat, so a bar of four uses all eight and one of three the first six. A
        // longer bar would read past the end.
        const int order[] = {low, high, middle, high, low + 12, high, middle, high};
        wave.pluck(at, chord.bass, 0.17 * loud, 0.8);
        // Strings between the beats come 0.012 seconds late and softer, and a little chance shifts
        // each of them, which keeps the pattern from sounding mechanical.
        for (int k = 0; k < beats_ * 2; ++k)
            wave.pluck(at + k * beat / 2 + (k % 2 ? 0.012 : 0) + wave.chance() * 0.008, order[k], (k % 2 ? 0.055 : 0.075) * loud, 0.5);
        break;
    }
    case Backing::Stride:
        wave.pluck(at, chord.bass, 0.2 * loud, 0.5);
        // The second bass is the fifth of the first, above a low one and below a high one: 43 is
        // followed by 50, but 48 by 43.
        if (beats_ == 4) wave.pluck(at + 2 * beat, chord.bass + (chord.bass > 45 ? -5 : 7), 0.17 * loud, 0.5);
        // In four beats the chord falls on the second and fourth, between the basses; in three it
        // falls on the second and third.
        for (int k = 1; k < beats_; k += beats_ == 4 ? 2 : 1)
            for (const int key : chord.keys) wave.pluck(at + k * beat + wave.chance() * 0.012, key, 0.06 * loud, 0.16);
        break;
    case Backing::Broken: {
        double later = 0;
        wave.pluck(at, chord.bass, 0.15 * loud, 1);
        // The delay grows before it is used, so the chord follows the bass 0.05 to 0.2 seconds
        // later, from low to high.
        for (const int key : {low, middle, high, low + 12}) wave.pluck(at + (later += 0.05), key, 0.07 * loud, 0.9);
        if (beats_ == 4) wave.pluck(at + 2 * beat, high, 0.05 * loud, 0.7), wave.pluck(at + 3 * beat, middle, 0.05 * loud, 0.7);
    }
    }
    // Halfway between the beats, with any of the backings.
    for (int k = 0; how.shaker && k < beats_; ++k) wave.noise(at + (k + 0.5) * beat, 0.07, 0.035 * loud, 4000, 9000);
}

// Flute and clarinet stop a little before the note is over, which separates it from the next.
// Mallet and box take no length.
void Band::sing(const Part& part, double at, double length, int key, double volume) {
    key += 12 * part.octaves;
    switch (part.player) {
    case Player::Mallet: wave.mallet(at, key, 0.14 * volume, 0.4); break;
    case Player::Flute: wave.flute(at, length * 0.92, key, 0.085 * volume); break;
    case Player::Clarinet: wave.clarinet(at, length * 0.95, key, 0.07 * volume); break;
    case Player::Box: wave.bell(at, key, 0.07 * volume, 0.5); break;
    }
}

// The accompaniment comes first, then the melody along the same bar times, so both slow down
// together. Each note has to begin within the bars that the chords cover, since its bar is the
// index into both lists; an empty melody leaves the chords alone.
void Band::play(const Chords& chords, const Melody& melody, const std::vector<Part>& parts, const Passage& how) {
    std::vector<double> bars;                // when they begin; a passage may end more slowly
    // One turn more than there are chords, to record the end of the last bar too. That turn also
    // moves the clock a bar too far, which is taken back after the loop.
    for (std::size_t i = 0; i <= chords.size(); ++i) {
        bars.push_back(now_);
        // The square keeps the slowing for the end: with four bars and 0.35 they grow by about 2,
        // 9, 20 and 35 percent.
        const double share = double(i + 1) / double(chords.size());
        now_ += beat_ * beats_ * (1 + how.slower * share * share);
    }
    now_ = bars.back();
    for (std::size_t i = 0; i < chords.size(); ++i) accompany(chords[i], bars[i], (bars[i + 1] - bars[i]) / beats_, how);

    double place = 0;                        // in beats
    for (const Note& note : melody) {
        const auto bar = std::size_t(place / beats_);
        const double inBar = place - double(bar) * beats_, beat = (bars[bar + 1] - bars[bar]) / beats_;
        const double at = bars[bar] + inBar * beat + wave.chance() * 0.01;
        place += note.beats;
        if (!note.key) continue;
        // A phrase of four bars swells and falls; a bar leans on its first note.
        const double phrase = std::abs(std::fmod(double(bar) + inBar / beats_, 4) - 2) / 2;
        // The phrase value is 1 where a phrase begins and 0 in its middle, so the volume climbs
        // from 0.75 to 1 and falls again. The exact comparison with 0 works because lengths are
        // multiples of half a beat, which a double holds exactly.
        const double volume = how.volume * (1 - 0.25 * phrase) * (inBar == 0 ? 1.08 : 1);
        for (const Part& part : parts) {
            int key = note.key;
            if (part.below) {                // the next note of the chord that is a third away, or more
                const auto belongs = [&](int one) {
                    return std::any_of(
                        chords[bar].keys.begin(), chords[bar].keys.end(), [&](int other) { return (one - other) % 12 == 0; });
                };
                // Any twelve keys in a row contain a note of the chord in some octave, so this
                // ends. Below 71, with a chord of 55, 59 and 62, it tries 68 and stops at 67.
                for (key -= 3; !belongs(key);) --key;
            }
            sing(part, at, note.beats * beat, key, volume * part.volume);
        }
        if (how.fills && note.beats >= 2)    // while it rests on a note, something glitters
            for (int k = 0; k < 3; ++k)
                wave.bell(at + (1 + k * 0.5) * beat, chords[bar].keys[std::size_t(k)] + 24, 0.022 * how.volume, 0.4);
    }
}

// Starts where the last passage ended and does not move the clock, so nothing should be played
// after it.
void Band::close(const Chord& chord) {
    double later = 0;
    wave.pluck(now_, chord.bass, 0.15, 1.3);
    for (const int key : chord.keys) wave.pluck(now_ + (later += 0.09), key, 0.08, 1.2);
    wave.bell(now_ + later + 0.12, chord.keys[0] + 24, 0.05, 1);
}

// As long as it is heard, and then silence.
std::string recorded(Band& band) {
    band.wave.end(REST);
    band.wave.level(MUSIC_LOUDNESS);
    return band.wave.vorbis(0.1f);
}

// The bars from one to another, of chords and of a melody.
Chords part(const Chords& whole, int from, int to) { return {whole.begin() + from, whole.begin() + to}; }
// Takes the notes that begin within these bars. One held over from an earlier bar is left out, and
// the rest would then come too early, so a cut belongs where a note begins. Cuts at multiples of
// four bars also keep the swell of the phrases, as play counts bars from its own start.
Melody part(const Melody& whole, int from, int to, int beatsInBar) {
    Melody result;
    double place = 0;
    for (const Note& note : whole) {
        if (place >= from * beatsInBar && place < to * beatsInBar) result.push_back(note);
        place += note.beats;
    }
    return result;
}

}

// Guitar, mallets and a flute in the sun: a verse for one, one for all, a quiet thought, and once more with everything.
std::string farmTune() {
    const Chord G{43, {55, 59, 62}}, E{52, {55, 59, 64}}, C{48, {55, 60, 64}}, D{50, {54, 57, 62}}, A{45, {57, 60, 64}};
    const Chords chords{G, E, C, D, G, E, C, D, C, G, A, D, C, G, D, G};
    const Melody melody{{71, 1}, {74, 1}, {79, 1.5}, {78, .5}, {76, 1}, {79, .5}, {76, .5}, {71, 2}, {72, 1}, {76, 1}, {79, 1}, {76, 1},
        {74, 1.5}, {76, .5}, {78, 1}, {0, 1}, {71, 1}, {74, 1}, {79, 1}, {81, 1}, {83, 1.5}, {81, .5}, {79, 2}, {76, 1}, {79, .5},
        {76, .5}, {72, 1}, {76, 1}, {74, 3}, {0, 1}, {76, .5}, {76, .5}, {79, 1}, {84, 1}, {83, 1}, {83, .5}, {81, .5}, {79, 1}, {74, 2},
        {72, .5}, {76, .5}, {81, 1}, {79, 1}, {76, 1}, {78, 1.5}, {76, .5}, {74, 2}, {76, 1}, {79, 1}, {76, .5}, {74, .5}, {72, 1},
        {74, 1}, {79, 1}, {71, 2}, {69, .5}, {71, .5}, {72, .5}, {74, .5}, {78, 1}, {81, 1}, {79, 3}, {0, 1}};
    const Melody thought{{71, 2}, {67, 1}, {64, 1}, {67, 1.5}, {69, .5}, {72, 2}, {71, 1}, {74, 1}, {71, 1}, {67, 1}, {69, 3}, {0, 1},
        {71, 2}, {76, 1}, {74, 1}, {72, 1.5}, {71, .5}, {67, 2}, {69, 1}, {72, 1}, {76, 1}, {72, 1}, {74, 2}, {78, 1}, {0, 1}};

    // The passages make 62 bars of 4 * 60 / 92, about 2.61 seconds, or some 163 seconds with the
    // slow ending. With REST that is about 194, which fits the 215 given here; longer passages
    // need a larger number.
    Band band(215, 4, 92, 55);
    band.play({G, D}, {}, {}, {Backing::Picked, 0.8});
    band.play(chords, melody, {{Player::Mallet}}, {Backing::Picked, 1.05});
    band.play(chords, melody, {{Player::Flute}}, {Backing::Stride, 1.1, true, true});
    band.play({E, C, G, D, E, C, A, D}, thought, {{Player::Clarinet}}, {Backing::Broken, 1});
    band.play(chords, band.adorned(melody), {{Player::Flute, 0.8}, {Player::Mallet, 0.6}, {Player::Clarinet, 0.35, 0, true}},
        {Backing::Picked, 1, true});
    // The last four bars once more, ever slower, lead into the closing chord.
    band.play(part(chords, 12, 16), part(melody, 12, 16, 4), {{Player::Box}}, {Backing::Broken, 0.9, false, false, 0.35});
    band.close(G);
    return recorded(band);
}

// A slow waltz for the evening: a flute, a darker thought, a music box, and everybody together before it gets quiet.
std::string eveningTune() {
    const Chord F{53, {57, 60, 65}}, B{46, {58, 62, 65}}, C{48, {55, 60, 64}}, D{50, {57, 62, 65}}, G{43, {55, 58, 62}};
    const Chords chords{F, F, B, F, D, G, C, C, F, F, B, F, G, C, F, F, B, B, F, D, G, G, C, C, F, F, B, F, G, C, F, F};
    const Melody melody{{72, 2}, {69, 1}, {72, 2}, {77, 1}, {74, 2}, {77, 1}, {72, 3}, {74, 2}, {69, 1}, {70, 2}, {74, 1}, {72, 2}, {67, 1},
        {67, 2}, {0, 1}, {72, 2}, {69, 1}, {72, 2}, {77, 1}, {79, 1}, {77, 1}, {74, 1}, {72, 3}, {70, 1}, {69, 1}, {67, 1}, {64, 2},
        {67, 1}, {65, 3}, {0, 3}, {74, 1}, {77, 1}, {82, 1}, {81, 2}, {79, 1}, {77, 2}, {72, 1}, {74, 3}, {70, 1}, {74, 1}, {79, 1},
        {77, 2}, {74, 1}, {72, 2}, {76, 1}, {79, 2}, {0, 1}, {81, 2}, {77, 1}, {72, 2}, {77, 1}, {74, 1}, {77, 1}, {79, 1}, {77, 2},
        {72, 1}, {70, 1}, {69, 1}, {67, 1}, {76, 2}, {72, 1}, {77, 3}, {0, 3}};
    const Melody thought{{69, 2}, {74, 1}, {77, 3}, {74, 2}, {70, 1}, {67, 2}, {0, 1}, {67, 1}, {72, 1}, {76, 1}, {79, 2}, {76, 1}, {77, 2},
        {72, 1}, {69, 2}, {0, 1}, {74, 2}, {77, 1}, {82, 2}, {81, 1}, {77, 3}, {74, 2}, {69, 1}, {70, 1}, {74, 1}, {79, 1}, {77, 2},
        {74, 1}, {76, 2}, {72, 1}, {72, 2}, {0, 1}};

    // Here 92 bars of 3 * 60 / 104, about 1.73 seconds, and the slow ending make some 161 seconds,
    // or 191 with REST.
    Band band(215, 3, 104, 53);
    band.play({F, F, B, C}, {}, {}, {Backing::Picked, 0.8});
    band.play(chords, melody, {{Player::Flute}}, {Backing::Picked, 1});
    band.play({D, D, G, G, C, C, F, F, B, B, F, D, G, G, C, C}, thought, {{Player::Clarinet}}, {Backing::Broken, 1});
    // The verse is divided: the box plays its first 16 bars an octave higher, and the others take
    // the remaining 16 in the next passage.
    band.play(part(chords, 0, 16), part(melody, 0, 16, 3), {{Player::Box, 1.2, 1}}, {Backing::Stride, 1});
    band.play(part(chords, 16, 32), band.adorned(part(melody, 16, 32, 3)),
        {{Player::Flute, 0.8}, {Player::Mallet, 0.6}, {Player::Clarinet, 0.35, 0, true}}, {Backing::Picked, 1});
    band.play(part(chords, 24, 32), part(melody, 24, 32, 3), {{Player::Mallet}}, {Backing::Broken, 0.9, false, false, 0.3});
    band.close(F);
    return recorded(band);
}

}
