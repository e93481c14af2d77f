// Every sound of the game, named as the code asks for it. How loud each is, is said in decibels above the music.
#include "Item.h"
#include "Pictures.h"
#include "Tunes.h"
#include "Wave.h"
#include <algorithm>
#include <cmath>

namespace art {

namespace {

// Three layers start at the same moment: a burst of noise, a low thump and a short mallet note.
// One call is one blow, so the effects below list the times of their blows and add the fall
// themselves.
void chop(Wave& w, double at) {
    w.noise(at, 0.09, 0.9, 300, 3200), w.thump(at, 0.5, 150, 0.12), w.mallet(at, 52, 0.12, 0.05);
}
void knock(Wave& w, double at, double note) { w.noise(at, 0.05, 0.5, 500, 3000), w.mallet(at, note, 0.3, 0.07); }
// The time is a copy, so moving it on by one step after each note leaves the caller's value alone.
// With a step of 0.09, four notes begin at 0, 0.09, 0.18 and 0.27, and the last one still needs
// room to ring before the wave ends.
void sparkle(Wave& w, double at, std::initializer_list<int> notes, double step = 0.07, double volume = 0.14) {
    for (const int note : notes) w.bell(at, note, volume, 0.35), at += step;
}
void horn(Wave& w, double at, double length) {
    for (const double f : {311.0, 392.0}) w.tone(at, length, f, f, 0.13, Tone::Reed);
}
// Put, put, put: a beat is low, and knocks.
void beat(Wave& w, double at, double volume) {
    w.thump(at, volume * 0.5, 74, 0.07), w.pluck(at, 52, volume * 0.5, 0.022), w.noise(at, 0.035, volume * 1.5, 350, 1500);
}
// Pitch here means beats per second: after each beat the time moves on by 1 / pitch, so a pitch of
// 20 puts the beats 0.05 seconds apart. Pitch and volume slide in a straight line from their first
// to their second value. Both pitches must be above zero, or the time would not advance. If the
// end is not after the start, nothing is played and nothing is divided by zero.
void motor(Wave& w, double from, double to, double pitchFrom, double pitchTo, double volumeFrom, double volumeTo) {
    double at = from;
    for (int k = 0; at < to; ++k) {
        const double share = (at - from) / (to - from), pitch = pitchFrom + (pitchTo - pitchFrom) * share;
        // The first beat of each four has its full volume and the other three have 0.8 of it,
        // which gives the engine its uneven run.
        beat(w, at, (volumeFrom + (volumeTo - volumeFrom) * share) * (k % 4 ? 0.8 : 1));
        at += 1 / pitch;
    }
}
void chuff(Wave& w, double at, double volume, double length = 0.16) {
    w.noise(at, length, volume, 300, 2600, 0.015), w.thump(at, volume * 0.3, 80, 0.1);
}
void whistle(Wave& w, double at, double length) {
    // Each of the three notes starts two percent flat and slides up to its pitch, 587 from about
    // 575, as a whistle does while the steam builds.
    for (const double f : {587.0, 740.0, 880.0}) w.tone(at, length, f * 0.98, f, 0.08, Tone::Soft, 0.003);
    w.noise(at, length, 0.12, 1500, 5000, 0.05);
}
// An animal's voice: a sweep with a rich tone, opening and closing.
void voice(Wave& w, double at, double length, double from, double middle, double to, double volume, double rough = 0) {
    // The second sweep starts at 0.42 of the length, while the first lasts until 0.45, so the two
    // overlap and no gap is heard at the middle pitch. It ends exactly at the full length, since
    // 0.42 and 0.58 make 1.
    w.tone(at, length * 0.45, from, middle, volume, Tone::Reed, rough),
        w.tone(at + length * 0.42, length * 0.58, middle, to, volume, Tone::Reed, rough);
}

constexpr Mouth COW{{240, 900, 2100}, {560, 1050, 2400}, 0.05, 6, 0.05, 0.012};
constexpr Mouth SHEEP{{420, 1300, 2500}, {850, 1750, 2800}, 0.75, 8.5, 0.12, 0.015};
constexpr Mouth CAT{{560, 1900, 3300}, {1450, 2700, 4000}, 0.03, 7, 0.06, 0.006};

// Adds one cry of the given animal type, beginning at the given time. A type without a case of its
// own gets the two short falling calls of the default branch, so an unknown number still makes a
// sound.
void animal(Wave& w, int type, double at) {
    switch (type) {
    case 1:
        for (const double t : {0.0, 0.16, 0.3}) voice(w, at + t, 0.09, 420, 560, 380, 0.2, 0.02);
        voice(w, at + 0.46, 0.26, 480, 860, 560, 0.2, 0.03);
        break;
    case 2:  // mmm-ooo-uh
        // The first number of each point is its time, counted from the start of the cry. The last
        // one, 1.35, must stay inside the 1.6 seconds that addSounds gives an animal.
        w.call(at, {{0, 118, 0.1, 0}, {0.18, 132, 0.5, 0.05}, {0.5, 165, 1, 0.9}, {0.95, 158, 0.9, 1}, {1.35, 112, 0, 0.2}}, COW, 0.2);
        break;
    case 3:
        for (const double t : {0.0, 0.2, 0.36})
            w.noise(at + t, 0.14, 0.6, 150, 900, 0.02), voice(w, at + t, 0.12, 150, 190, 130, 0.2, 0.08);
        break;
    case 4:  // m-eh-eh-eh
        w.call(at, {{0, 290, 0.1, 0}, {0.07, 330, 0.7, 0.5}, {0.2, 345, 1, 1}, {0.7, 320, 0.8, 0.9}, {1.05, 270, 0, 0.4}}, SHEEP, 0.2);
        break;
    default:
        for (const double t : {0.0, 0.24}) voice(w, at + t, 0.17, 420, 380, 300, 0.2, 0.06);
    }
}

// Six singers, each with a call of its own. They begin when they like, and some are answered from further away.
struct Song { int count; double gap, length, from, to, waits; int answer; };
// The last number of a song names the singer that answers, counted from 1, and 0 means that nobody
// does. Within each song the notes are shorter than the gap between their starts, so they stay
// apart.
constexpr Song SONGS[] = {{4, 0.16, 0.09, 3100, 4200, 0.6, 0}, {2, 0.34, 0.24, 2600, 2050, 0, 4}, {7, 0.08, 0.05, 4300, 3700, 2.5, 0},
    {3, 0.2, 0.13, 2300, 3300, 1.2, 0}, {5, 0.13, 0.08, 3600, 2700, 0.3, 1}, {2, 0.42, 0.3, 880, 820, 1.8, 0}};

// Returns the time one gap after the start of the last note, so an answer can be placed behind it.
// For two notes 0.34 apart that begin at 0, this is 0.68.
double sing(Wave& w, double at, const Song& song, double volume) {
    const bool dove = song.from < 1000;
    for (int k = 0; k < song.count; ++k) {
        // Shifts each note by up to five percent so that the repeats do not sound copied: the
        // factors begin with 1, about 1.04 and about 0.96. They depend on the note's place alone,
        // so a song comes out the same each time.
        const double lift = 1 + 0.05 * std::sin(k * 2.1);
        w.tone(at + k * song.gap, song.length, song.from * lift, song.to * lift, volume, dove ? Tone::Soft : Tone::Sine, 0.01);
    }
    return at + song.count * song.gap;
}

// The number counts from 1 and is not checked here, so the loop in addSounds must not go beyond
// the entries of SONGS.
void bird(Wave& w, int number) {
    const Song& song = SONGS[number - 1];
    const double end = sing(w, song.waits, song, 0.1);
    // The answer follows after 0.35 seconds at half the volume, which makes it seem further away.
    // It takes only the notes of the other song: that singer's own wait and own answer are left
    // out, so the calls cannot go on in a circle.
    if (song.answer) sing(w, end + 0.35, SONGS[song.answer - 1], 0.05);
    w.echo(0.11, 0.25);
}

// As the wheel of the daily spin turns: fast, then slower and slower, for three seconds or four.
void ticks(Wave& w) {
    // The gap grows with the time already passed: 0.045 seconds at the start, 0.115 after two
    // seconds and about 0.18 at the end. The limit of 4 is the length of loginWheelSpinning in the
    // table.
    for (double t = 0; t < 4; t += 0.045 + 0.035 * t) w.mallet(t, 88, 0.2, 0.015), w.noise(t, 0.02, 0.35, 1500, 6000);
}

void trainArrives(Wave& w) {
    whistle(w, 0, 0.35), whistle(w, 0.5, 0.8);
    double t = 1.2, gap = 0.2;
    // The time moves on first, and then the gap grows, by 1.2 percent while the train rolls and by
    // 14 percent once 12 seconds have passed. The puffs double in volume over the first nine
    // seconds as the train comes near. They last 0.8 of the gap, at most 0.3 seconds, so they stay
    // apart.
    for (int k = 0; t < 14.3; ++k, t += gap, gap *= t < 12 ? 1.012 : 1.14)
        chuff(w, t, (k % 4 ? 0.048 : 0.062) * (1 + std::min(1.0, t / 9)), std::min(0.3, gap * 0.8));
    w.noise(12.6, 1.9, 0.04, 2500, 5000, 0.9), w.noise(14.2, 0.8, 0.08, 2000, 8000, 0.15);  // brakes, and steam is let off
}

void trainLeaves(Wave& w) {
    whistle(w, 0, 0.9);
    double t = 0.8;
    for (int k = 0; t < 13.3; ++k, t += 0.12 + 0.7 / (1 + t * 0.9))
        chuff(w, t, (k % 4 ? 0.09 : 0.12) * std::min(1.0, (13.6 - t) / 7), std::max(0.12, 0.3 - t * 0.03));
}

// Each stretch begins where the one before it ends, but the beat drops from 25 to 18 and from 27
// to 22 at the joins, as an engine does at a change of gear. The last stretch fades almost to
// nothing.
void truckLeaves(Wave& w) {
    motor(w, 0, 1.3, 12, 14, 0.5, 0.6), motor(w, 1.3, 3.3, 15, 25, 0.8, 0.8), motor(w, 3.3, 6, 18, 27, 0.7, 0.5);
    motor(w, 6, 12.4, 22, 24, 0.5, 0.02);
}

// The name is the file's name without its ending, and the length is in seconds. The play member is
// a plain function pointer, so the lambdas in the table must not capture anything.
struct Effect { const char* name; double length, loudness; void (*play)(Wave&); };

const Effect EFFECTS[] = {
    {"SFX01_Common_UI_Click_VBR", 0.12, -5, [](Wave& w) { w.tone(0, 0.05, 620, 980, 0.3), w.mallet(0, 84, 0.12, 0.02); }},
    {"SFX02_Cancel_VBR_rev", 0.2, -4, [](Wave& w) { w.mallet(0, 74, 0.25, 0.05), w.mallet(0.07, 67, 0.25, 0.06); }},
    {"SFX03_Grab_VBR", 0.16, -5, [](Wave& w) { w.tone(0, 0.09, 300, 640, 0.3, Tone::Soft); }},
    {"SFX03_Grab_VBR_rev", 0.16, -5, [](Wave& w) { w.tone(0, 0.09, 640, 320, 0.3, Tone::Soft); }},
    {"SFX05_Coins_Collect_VBR", 0.8, -2,
        [](Wave& w) { w.bell(0, 95, 0.13, 0.12), w.bell(0.07, 100, 0.16, 0.2), w.bell(0.13, 95, 0.08, 0.15); }},
    {"SFX05_Coins_Collect_VBR_rev", 0.8, -2, [](Wave& w) { w.bell(0, 98, 0.13, 0.12), w.bell(0.06, 103, 0.16, 0.2); }},
    {"SFX06_Order_Filled_VBR", 1.6, 0,
        [](Wave& w) {
            // The two plucked notes fall at 0.27, together with the fourth and last bell, and give
            // the little run a chord to land on.
            sparkle(w, 0, {72, 76, 79, 84}, 0.09, 0.16), w.pluck(0.27, 60, 0.2, 0.5), w.pluck(0.27, 64, 0.15, 0.5);
        }},
    {"SFX07_Order_Items_Missing_VBR", 0.5, -2, [](Wave& w) { w.mallet(0, 62, 0.3, 0.09), w.mallet(0.14, 58, 0.3, 0.12); }},
    {"SFX08_Harvest_UI_Open_VBR", 0.35, -3,
        [](Wave& w) { w.noise(0, 0.16, 0.25, 900, 4200, 0.05), w.tone(0.05, 0.09, 480, 860, 0.2, Tone::Soft); }},
    {"SFX12_Harvest_2_VBR", 0.45, -2,
        [](Wave& w) {
            w.noise(0, 0.13, 0.8, 1800, 7000, 0.02), w.noise(0.08, 0.12, 0.5, 2500, 9000, 0.01), w.pluck(0.09, 79, 0.2, 0.12),
                w.pluck(0.15, 84, 0.16, 0.12);
        }},
    {"SFX15_Seed_2_VBR", 0.35, -4,
        [](Wave& w) {
            for (int k = 0; k < 6; ++k) w.noise(k * 0.028 + w.chance() * 0.015, 0.035, 0.5, 1200, 5200);
            w.thump(0.02, 0.25, 130, 0.1);
        }},
    {"SFX43_Collect_Product_VBR", 0.5, -2, [](Wave& w) { w.tone(0, 0.07, 420, 900, 0.22, Tone::Soft), w.pluck(0.06, 81, 0.2, 0.15); }},
    {"SFX43_Collect_Product_VBR_rev", 0.5, -2, [](Wave& w) { w.tone(0, 0.07, 500, 1050, 0.22, Tone::Soft), w.pluck(0.06, 84, 0.2, 0.15); }},
    {"SFX52_Feed_VBR", 0.6, -4,
        [](Wave& w) {
            for (const double t : {0.0, 0.15, 0.29, 0.42}) w.noise(t, 0.08, 0.7, 700, 3400, 0.01);
        }},
    {"SFX53_Cactus_Chop_VBR", 1.2, -2,
        [](Wave& w) {
            for (const double t : {0.18, 0.48}) chop(w, t);
            w.noise(0.85, 0.2, 0.4, 200, 1600, 0.02);
        }},
    {"SFX54_Rock_Destroy_VBR", 1.9, 2,
        [](Wave& w) {
            // The hiss ends at 0.68, just before the blast at 0.7. The six bits of rubble come
            // after 1 second, at times that chance picks.
            w.noise(0, 0.68, 0.16, 3500, 9000, 0.05), w.noise(0.7, 0.9, 1.5, 40, 1100), w.thump(0.7, 0.9, 52, 0.6);
            for (int k = 0; k < 6; ++k) w.noise(1 + w.chance() * 0.5, 0.05, 0.4, 500, 3000);
        }},
    {"SFX55_Tree_Chop_VBR", 1.9, 0,
        [](Wave& w) {
            for (const double t : {0.18, 0.48, 0.78}) chop(w, t);
            w.noise(0.95, 0.3, 0.35, 600, 2400, 0.1), w.noise(1.25, 0.45, 0.8, 150, 2400), w.thump(1.27, 0.6, 66, 0.3);
        }},
    {"SFX63_TruckSingleHorn_VBR", 0.6, 0, [](Wave& w) { horn(w, 0, 0.34); }},
    {"SFX63_TruckDoubleHorn_VBR", 0.8, 0, [](Wave& w) { horn(w, 0, 0.16), horn(w, 0.25, 0.32); }},
    {"SFX64_TruckEngineLoop_VBR", 2, -9, [](Wave& w) { motor(w, 0, 1.99, 20, 20, 0.2, 0.2); }},
    {"SFX64_TruckEngine_Leave_VBR", 12.6, -7, truckLeaves},
    {"SFX64_TruckEngine_Return_VBR", 2.9, -7, [](Wave& w) { motor(w, 0, 1.5, 26, 20, 0.3, 0.6), motor(w, 1.5, 2.85, 20, 10, 0.8, 0.5); }},
    {"SFX65_TruckCollect_VBR", 1.2, 0,
        [](Wave& w) {
            w.noise(0, 0.1, 0.5, 200, 1500), sparkle(w, 0.08, {79, 83, 86, 91}, 0.06);
        }},
    {"SFX67_SpeedUp_VBR", 1.1, -1,
        [](Wave& w) {
            w.tone(0, 0.4, 300, 1500, 0.12, Tone::Soft), sparkle(w, 0.18, {84, 88, 91, 96, 100}, 0.055, 0.1);
        }},
    {"SFX68_Placing_Item_VBR", 0.45, -3,
        [](Wave& w) { w.thump(0, 0.6, 95, 0.16), w.noise(0, 0.1, 0.5, 250, 1900), w.pluck(0.05, 72, 0.12, 0.12); }},
    {"SFX72_Card_Flip_VBR", 0.25, -4, [](Wave& w) { w.noise(0, 0.1, 0.5, 1500, 7000, 0.03), w.noise(0.1, 0.03, 0.5, 900, 5000); }},
    {"SFX73_Card_Shuffle_1", 0.8, -3,
        [](Wave& w) {
            for (int k = 0; k < 14; ++k) w.noise(k * 0.045, 0.04, 0.4, 1400, 6500);
        }},
    {"SFX74_Card_Shuffle_2", 0.7, -3,
        [](Wave& w) {
            for (int k = 0; k < 10; ++k) w.noise(k * 0.05, 0.045, 0.45, 1000, 5000);
        }},
    {"SFX75_Found_Item", 1.5, 1,
        [](Wave& w) {
            sparkle(w, 0, {76, 79, 84, 88, 91}, 0.08, 0.15);
        }},
    {"SFX82_Train_Arrive", 15, 1, trainArrives},
    {"SFX83_Train_Leave", 13.5, 1, trainLeaves},
    {"SFX84_Train_Steam", 1.4, -4, [](Wave& w) { w.noise(0, 1.3, 0.45, 1800, 8500, 0.12); }},
    {"SFX89_SiloBarn_Upgrade_VBR", 2.4, 1,
        [](Wave& w) {
            for (const double t : {0.0, 0.18, 0.36, 0.6}) knock(w, t, 64 + t * 10);
            sparkle(w, 0.85, {67, 72, 76, 79, 84}, 0.09, 0.16);
        }},
    {"SFX90_Farm_Expansion_VBR", 2.6, 2,
        [](Wave& w) {
            w.noise(0, 0.8, 0.9, 60, 900, 0.15);
            for (const double t : {0.1, 0.3, 0.5}) w.thump(t, 0.5, 60, 0.2);
            sparkle(w, 0.8, {60, 67, 72, 76, 79, 84}, 0.1, 0.15);
        }},
    {"SFX93_Mine_Select_VBR", 1, -2,
        [](Wave& w) {
            for (const double t : {0.0, 0.24, 0.48}) w.bell(t, 88 + t * 4, 0.14, 0.09), w.noise(t, 0.05, 0.5, 900, 5000);
            w.echo(0.13, 0.3);
        }},
    {"SFX94_Pet_Fetch_VBR", 0.9, -3, [](Wave& w) { w.tone(0, 0.2, 1500, 2500, 0.16), w.tone(0.27, 0.4, 2500, 1500, 0.16); }},
    {"SFX95_Pet_Dog_VBR", 0.8, -1,
        [](Wave& w) {
            for (const double t : {0.0, 0.28}) voice(w, t, 0.15, 300, 420, 210, 0.2, 0.04), w.noise(t, 0.1, 0.5, 300, 1800, 0.01);
        }},
    {"SFX96_Pet_Cat_VBR", 0.9, -2, // mi-a-ow
        [](Wave& w) {
            w.call(0, {{0, 480, 0.1, 0}, {0.12, 620, 0.6, 0.1}, {0.34, 740, 1, 1}, {0.55, 640, 0.8, 0.7}, {0.82, 430, 0, 0}}, CAT, 0.2);
        }},
    {"SFX97_Pet_Horse_VBR", 1.4, -1,
        [](Wave& w) { voice(w, 0, 0.9, 620, 900, 380, 0.12, 0.09), w.noise(0.95, 0.3, 0.5, 200, 1200, 0.03); }},
    {"LevelUp_96Kbps_Rev", 3.4, 3,
        [](Wave& w) {
            for (const auto& [t, key] :
                std::initializer_list<std::pair<double, int>>{{0, 67}, {0.14, 67}, {0.28, 72}, {0.5, 76}, {0.72, 79}})
                w.mallet(t, key, 0.25, 0.25), w.flute(t, 0.16, key, 0.1);
            // The chord at 0.98 closes the fanfare of five notes, and the bells run up over it
            // from 1.1 on while it still rings.
            for (const int key : {60, 64, 67, 72, 76, 84}) w.pluck(0.98, key, 0.12, 0.9);
            w.flute(0.98, 1.1, 84, 0.12), sparkle(w, 1.1, {88, 91, 96, 100, 103}, 0.09, 0.08);
        }},
    {"loginWheelSpinning", 4, -5, ticks},
    {"loginWheelStop", 1.6, 1, [](Wave& w) { w.mallet(0, 86, 0.2, 0.02), w.bell(0.12, 84, 0.2, 0.5), w.bell(0.2, 91, 0.16, 0.5); }},
};

// By their numbers in makers.txt, from 1 on.
constexpr void (*MAKERS[])(Wave& w, double at) = {
    [](Wave& w, double at) { w.bell(at, 84, 0.18, 0.3), w.bell(at + 0.12, 88, 0.12, 0.3); }, // the shop's door bell
    [](Wave& w, double at) {
        for (const double t : {0.0, 0.2, 0.4}) w.noise(at + t, 0.17, 0.5, 300, 1500, 0.06), knock(w, at + t, 50);
    }, // mill stones
    [](Wave& w, double at) {
        for (const double t : {0.0, 0.13}) w.bell(at + t, 72 + t * 30, 0.16, 0.12);
        w.tone(at + 0.2, 0.14, 300, 700, 0.15);
    }, // churns
    [](Wave& w, double at) {
        sparkle(w, at, {79, 84, 83, 88}, 0.08, 0.12);
    },
    [](Wave& w, double at) { w.noise(at, 0.6, 0.3, 2500, 8000, 0.05), w.bell(at, 79, 0.12, 0.1); }, // something sizzles
    [](Wave& w, double at) {
        // Eight stitches, 0.055 seconds apart, each a tick of noise with a knock. The last comes
        // at 0.385, so the bell at 0.5 stands alone.
        for (int k = 0; k < 8; ++k) w.noise(at + k * 0.055, 0.03, 0.42, 2200, 7000, 0.004), knock(w, at + k * 0.055, 76);
        w.bell(at + 0.5, 88, 0.1, 0.25);
    }, // a sewing machine, and its bell
    [](Wave& w, double at) {
        w.noise(at, 0.22, 0.35, 500, 2600, 0.08);
        for (int k = 0; k < 5; ++k) w.tone(at + 0.18 + k * 0.075, 0.07, 380 + k * 70, 640 + k * 90, 0.2);
    }, // a fruit gives way, and its juice gurgles into a jug
};
// Counted from 1 like the makers' numbers, so this is the fifth entry, the one that sizzles.
constexpr int KITCHEN = 5;

// A queued job first gets a dull thud, and the maker's own sound then starts 0.1 seconds later, so
// that both can be heard.
void makerSound(Wave& w, int maker, bool queued) {
    if (queued) w.noise(0, 0.09, 0.4, 250, 1800), w.thump(0, 0.3, 120, 0.12);
    // A number without an entry falls back to KITCHEN, so the index stays inside the table.
    MAKERS[(hasMakerSound(maker) ? maker : KITCHEN) - 1](w, queued ? 0.1 : 0);
}

// To be called once the wave holds its whole sound: the level is set for the finished wave,
// relative to the music, and only then is it encoded.
std::string finished(Wave& wave, double aboveMusic) {
    wave.end();
    wave.level(MUSIC_LOUDNESS + aboveMusic);
    return wave.vorbis();
}

}

// The upper bound comes from the table itself, so a maker appended to MAKERS counts at once.
bool hasMakerSound(int number) { return number >= 1 && number <= static_cast<int>(std::size(MAKERS)); }

void addSounds(const std::vector<Item>& items, Pictures& to) {
    // The longest first, for several threads work on them. Music keeps its old names; players go by the content.
    to.file("Ploverly_BGM_128Kbps.mp3", farmTune);
    to.file("PloverLyNewBGMusic.mp3", eveningTune);
    // The job may keep a reference to its entry because the table lives as long as the program
    // does.
    for (const Effect& effect : EFFECTS)
        to.file(std::string(effect.name) + ".ogg", [&effect] {
            // Only the truck's engine loop has this word in its name. Its beats fall at 0, 0.05
            // and so on up to 1.95, and the next would fall at 2, where the file starts again. Its
            // forty beats also keep the stress on each fourth one in step.
            Wave wave(effect.length, std::string(effect.name).find("Loop") != std::string::npos);
            effect.play(wave);
            return finished(wave, effect.loudness);
        });
    for (int k = 1; k <= 6; ++k)
        to.file("AmbientBird_" + std::to_string(k) + ".ogg", [k] {
            Wave wave(5);
            bird(wave, k);
            return finished(wave, -8);
        });

    for (const Item& item : items) {
        const int type = item.animalType, number = item.number();
        // Makes a job that holds copies of the type and the loudness, so it does not depend on the
        // item or the loop when it runs.
        const auto calls = [type](double loudness) {
            return [=] {
                Wave wave(1.6);
                animal(wave, type, 0);
                return finished(wave, loudness);
            };
        };
        if (item.art == "habitat") {
            to.file(item.key + "_Ambient.ogg", calls(-8), std::to_string(type));
            if (item.key == "1_2_2") to.file(item.key + "_0_Ambient.ogg", calls(-11), std::to_string(type));
        } else if (item.art == "animal") {
            to.file(item.folder() + "sound/" + item.key + "_Select.ogg", calls(-1), std::to_string(type));
        } else if (item.art == "building") {
            // Two files for each building, one for the tap and one for the queue. The job copies
            // the number and the flag, since both change with the loops.
            for (const bool queued : {false, true})
                to.file(item.folder() + "sound/" + item.key + (queued ? "_Queue.ogg" : "_Select.ogg"), [=] {
                    Wave wave(0.9);
                    makerSound(wave, number, queued);
                    return finished(wave, -3);
                });
        }
    }
}

}
