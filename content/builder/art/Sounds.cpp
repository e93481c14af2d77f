// Every sound of the game, named as the code asks for it.
#include "Item.h"
#include "Pictures.h"
#include "Wave.h"
#include <cmath>

namespace art {

namespace {

struct Note { int key; double beats; };  // key 0 is a rest

// A tune over chords: strings play the chords apart, a bass below, mallets and a flute take turns with the melody.
std::string tune(const std::vector<std::vector<int>>& chords, const std::vector<Note>& melody, int beatsInBar, double tempo, bool gentle) {
    const double beat = 60 / tempo, bar = beat * beatsInBar, whole = bar * double(chords.size());
    Wave wave(whole, true);
    for (std::size_t i = 0; i < chords.size(); ++i) {
        const double at = bar * double(i);
        const auto& chord = chords[i];
        wave.pluck(at, chord[0] - 12, 0.2, 0.8);
        if (beatsInBar == 4) wave.pluck(at + 2 * beat, chord[2] - 24, 0.15, 0.7);
        const int steps = beatsInBar * 2;
        constexpr int order[] = {0, 2, 1, 2, 3, 2, 1, 2};
        for (int k = 0; k < steps; ++k) {
            const int which = order[k % 8], note = which == 3 ? chord[0] + 12 : chord[std::size_t(which)];
            wave.pluck(at + k * beat / 2 + (k % 2 ? 0.012 : 0), note, k % 2 ? 0.055 : 0.075, 0.5);
        }
        if (!gentle)
            for (int k = 0; k < beatsInBar; ++k) wave.noise(at + (k + 0.5) * beat, 0.07, 0.035, 4000, 9000);
    }
    double at = 0;
    for (const Note& note : melody) {
        const double length = note.beats * beat;
        const bool second = at >= whole / 2;
        if (note.key && (gentle || second)) wave.flute(at, length * 0.92, note.key, 0.085);
        if (note.key && (!gentle || second)) wave.mallet(at, note.key, 0.14, 0.4);
        at += length;
    }
    wave.level(0.36);  // below the effects
    return wave.vorbis(0.15f);
}

std::string farmTune() {
    const std::vector<int> G{55, 59, 62}, E{52, 59, 64}, C{48, 60, 64}, D{50, 57, 66}, A{57, 60, 64};
    return tune({G, E, C, D, G, E, C, D, C, G, A, D, C, G, D, G},
        {{71, 1}, {74, 1}, {79, 1.5}, {78, .5}, {76, 1}, {79, .5}, {76, .5}, {71, 2}, {72, 1}, {76, 1}, {79, 1}, {76, 1}, {74, 1.5},
            {76, .5}, {78, 1}, {0, 1}, {71, 1}, {74, 1}, {79, 1}, {81, 1}, {83, 1.5}, {81, .5}, {79, 2}, {76, 1}, {79, .5}, {76, .5},
            {72, 1}, {76, 1}, {74, 3}, {0, 1}, {76, .5}, {76, .5}, {79, 1}, {84, 1}, {83, 1}, {83, .5}, {81, .5}, {79, 1}, {74, 2},
            {72, .5}, {76, .5}, {81, 1}, {79, 1}, {76, 1}, {78, 1.5}, {76, .5}, {74, 2}, {76, 1}, {79, 1}, {76, .5}, {74, .5}, {72, 1},
            {74, 1}, {79, 1}, {71, 2}, {69, .5}, {71, .5}, {72, .5}, {74, .5}, {78, 1}, {81, 1}, {79, 3}, {0, 1}},
        4, 92, false);
}

std::string eveningTune() {
    const std::vector<int> F{53, 60, 69}, B{58, 62, 65}, C{48, 64, 67}, D{50, 57, 65}, G{55, 58, 62};
    return tune({F, F, B, F, D, G, C, C, F, F, B, F, G, C, F, F, B, B, F, D, G, G, C, C, F, F, B, F, G, C, F, F},
        {{72, 2}, {69, 1}, {72, 2}, {77, 1}, {74, 2}, {77, 1}, {72, 3}, {74, 2}, {69, 1}, {70, 2}, {74, 1}, {72, 2}, {67, 1}, {67, 2},
            {0, 1}, {72, 2}, {69, 1}, {72, 2}, {77, 1}, {79, 1}, {77, 1}, {74, 1}, {72, 3}, {70, 1}, {69, 1}, {67, 1}, {64, 2}, {67, 1},
            {65, 3}, {0, 3}, {74, 1}, {77, 1}, {82, 1}, {81, 2}, {79, 1}, {77, 2}, {72, 1}, {74, 3}, {70, 1}, {74, 1}, {79, 1}, {77, 2},
            {74, 1}, {72, 2}, {76, 1}, {79, 2}, {0, 1}, {81, 2}, {77, 1}, {72, 2}, {77, 1}, {74, 1}, {77, 1}, {79, 1}, {77, 2}, {72, 1},
            {70, 1}, {69, 1}, {67, 1}, {76, 2}, {72, 1}, {77, 3}, {0, 3}},
        3, 104, true);
}

void chop(Wave& w, double at) {
    w.noise(at, 0.09, 0.9, 300, 3200), w.thump(at, 0.5, 150, 0.12), w.mallet(at, 52, 0.12, 0.05);
}
void knock(Wave& w, double at, double note) { w.noise(at, 0.05, 0.5, 500, 3000), w.mallet(at, note, 0.3, 0.07); }
void sparkle(Wave& w, double at, std::initializer_list<int> notes, double step = 0.07, double volume = 0.14) {
    for (const int note : notes) w.bell(at, note, volume, 0.35), at += step;
}
void horn(Wave& w, double at, double length) {
    for (const double f : {311.0, 392.0}) w.tone(at, length, f, f, 0.13, Tone::Reed);
}
void motor(Wave& w, double from, double to, double pitchFrom, double pitchTo, double volume) {
    double at = from;
    while (at < to) {
        const double share = (at - from) / (to - from), f = pitchFrom + (pitchTo - pitchFrom) * share;
        w.thump(at, volume, 74, 0.07), w.noise(at, 0.05, volume * 0.5, 100, 900);
        at += 1 / f;
    }
}
void chuff(Wave& w, double at, double volume) { w.noise(at, 0.16, volume, 300, 2600, 0.015), w.thump(at, volume * 0.3, 80, 0.1); }
void whistle(Wave& w, double at, double length) {
    for (const double f : {587.0, 740.0, 880.0}) w.tone(at, length, f * 0.98, f, 0.08, Tone::Soft, 0.003);
    w.noise(at, length, 0.12, 1500, 5000, 0.05);
}
// An animal's voice: a sweep with a rich tone, opening and closing.
void voice(Wave& w, double at, double length, double from, double middle, double to, double volume, double rough = 0) {
    w.tone(at, length * 0.45, from, middle, volume, Tone::Reed, rough),
        w.tone(at + length * 0.42, length * 0.58, middle, to, volume, Tone::Reed, rough);
}

void animal(Wave& w, int type, double at, double volume) {
    switch (type) {
    case 1:
        for (const double t : {0.0, 0.16, 0.3}) voice(w, at + t, 0.09, 420, 560, 380, volume, 0.02);
        voice(w, at + 0.46, 0.26, 480, 860, 560, volume, 0.03);
        break;
    case 2: voice(w, at, 1.1, 130, 172, 118, volume * 1.2, 0.012); break;
    case 3:
        for (const double t : {0.0, 0.2, 0.36})
            w.noise(at + t, 0.14, volume * 3, 150, 900, 0.02), voice(w, at + t, 0.12, 150, 190, 130, volume, 0.08);
        break;
    case 4: voice(w, at, 0.8, 330, 350, 290, volume, 0.05); break;
    default:
        for (const double t : {0.0, 0.24}) voice(w, at + t, 0.17, 420, 380, 300, volume, 0.06);
    }
}

void bird(Wave& w, int kind) {
    // Six singers, each with a call of its own.
    struct Call { int count; double gap, length, from, to; };
    constexpr Call calls[] = {{4, 0.16, 0.09, 3100, 4200}, {2, 0.34, 0.24, 2600, 2050}, {7, 0.08, 0.05, 4300, 3700},
        {3, 0.2, 0.13, 2300, 3300}, {5, 0.13, 0.08, 3600, 2700}, {2, 0.42, 0.3, 880, 820}};
    const Call& call = calls[kind - 1];
    for (int k = 0; k < call.count; ++k) {
        const double lift = 1 + 0.05 * std::sin(k * 2.1);
        w.tone(0.05 + k * call.gap, call.length, call.from * lift, call.to * lift, kind == 6 ? 0.1 : 0.055,
            kind == 6 ? Tone::Soft : Tone::Sine, 0.01);
    }
    w.echo(0.11, 0.25);
}

struct Effect { const char* name; double length; void (*play)(Wave&); double peak = 0.5; };

const Effect EFFECTS[] = {
    {"SFX01_Common_UI_Click_VBR", 0.12, [](Wave& w) { w.tone(0, 0.05, 620, 980, 0.3), w.mallet(0, 84, 0.12, 0.02); }, 0.3},
    {"SFX02_Cancel_VBR_rev", 0.2, [](Wave& w) { w.mallet(0, 74, 0.25, 0.05), w.mallet(0.07, 67, 0.25, 0.06); }, 0.3},
    {"SFX03_Grab_VBR", 0.16, [](Wave& w) { w.tone(0, 0.09, 300, 640, 0.3, Tone::Soft); }, 0.3},
    {"SFX03_Grab_VBR_rev", 0.16, [](Wave& w) { w.tone(0, 0.09, 640, 320, 0.3, Tone::Soft); }, 0.3},
    {"SFX05_Coins_Collect_VBR", 0.8,
        [](Wave& w) { w.bell(0, 95, 0.13, 0.12), w.bell(0.07, 100, 0.16, 0.2), w.bell(0.13, 95, 0.08, 0.15); }},
    {"SFX05_Coins_Collect_VBR_rev", 0.8, [](Wave& w) { w.bell(0, 98, 0.13, 0.12), w.bell(0.06, 103, 0.16, 0.2); }},
    {"SFX06_Order_Filled_VBR", 1.6,
        [](Wave& w) {
            sparkle(w, 0, {72, 76, 79, 84}, 0.09, 0.16), w.pluck(0.27, 60, 0.2, 0.5), w.pluck(0.27, 64, 0.15, 0.5);
        }},
    {"SFX07_Order_Items_Missing_VBR", 0.5, [](Wave& w) { w.mallet(0, 62, 0.3, 0.09), w.mallet(0.14, 58, 0.3, 0.12); }},
    {"SFX08_Harvest_UI_Open_VBR", 0.35,
        [](Wave& w) { w.noise(0, 0.16, 0.25, 900, 4200, 0.05), w.tone(0.05, 0.09, 480, 860, 0.2, Tone::Soft); }},
    {"SFX12_Harvest_2_VBR", 0.45,
        [](Wave& w) {
            w.noise(0, 0.13, 0.8, 1800, 7000, 0.02), w.noise(0.08, 0.12, 0.5, 2500, 9000, 0.01), w.pluck(0.09, 79, 0.2, 0.12),
                w.pluck(0.15, 84, 0.16, 0.12);
        }},
    {"SFX15_Seed_2_VBR", 0.35,
        [](Wave& w) {
            for (int k = 0; k < 6; ++k) w.noise(k * 0.028 + w.chance() * 0.015, 0.035, 0.5, 1200, 5200);
            w.thump(0.02, 0.25, 130, 0.1);
        },
        0.35},
    {"SFX43_Collect_Product_VBR", 0.5, [](Wave& w) { w.tone(0, 0.07, 420, 900, 0.22, Tone::Soft), w.pluck(0.06, 81, 0.2, 0.15); }},
    {"SFX43_Collect_Product_VBR_rev", 0.5, [](Wave& w) { w.tone(0, 0.07, 500, 1050, 0.22, Tone::Soft), w.pluck(0.06, 84, 0.2, 0.15); }},
    {"SFX52_Feed_VBR", 0.6,
        [](Wave& w) {
            for (const double t : {0.0, 0.15, 0.29, 0.42}) w.noise(t, 0.08, 0.7, 700, 3400, 0.01);
        }},
    {"SFX53_Cactus_Chop_VBR", 1.2,
        [](Wave& w) {
            for (const double t : {0.18, 0.48}) chop(w, t);
            w.noise(0.85, 0.2, 0.4, 200, 1600, 0.02);
        }},
    {"SFX54_Rock_Destroy_VBR", 1.9,
        [](Wave& w) {
            w.noise(0, 0.68, 0.16, 3500, 9000, 0.05), w.noise(0.7, 0.9, 1.5, 40, 1100), w.thump(0.7, 0.9, 52, 0.6);
            for (int k = 0; k < 6; ++k) w.noise(1 + w.chance() * 0.5, 0.05, 0.4, 500, 3000);
        },
        0.75},
    {"SFX55_Tree_Chop_VBR", 1.9,
        [](Wave& w) {
            for (const double t : {0.18, 0.48, 0.78}) chop(w, t);
            w.noise(0.95, 0.3, 0.35, 600, 2400, 0.1), w.noise(1.25, 0.45, 0.8, 150, 2400), w.thump(1.27, 0.6, 66, 0.3);
        },
        0.6},
    {"SFX63_TruckSingleHorn_VBR", 0.6, [](Wave& w) { horn(w, 0, 0.34); }, 0.35},
    {"SFX63_TruckDoubleHorn_VBR", 0.8, [](Wave& w) { horn(w, 0, 0.16), horn(w, 0.25, 0.32); }, 0.35},
    {"SFX64_TruckEngineLoop_VBR", 2, [](Wave& w) { motor(w, 0, 1.99, 20, 20, 0.16); }, 0.2},
    {"SFX64_TruckEngine_Leave_VBR", 2.6, [](Wave& w) { motor(w, 0, 1.2, 14, 24, 0.2), motor(w, 1.2, 2.5, 18, 28, 0.12); }, 0.25},
    {"SFX64_TruckEngine_Return_VBR", 2.6, [](Wave& w) { motor(w, 0, 1.4, 26, 22, 0.12), motor(w, 1.4, 2.5, 20, 11, 0.2); }, 0.25},
    {"SFX65_TruckCollect_VBR", 1.2,
        [](Wave& w) {
            w.noise(0, 0.1, 0.5, 200, 1500), sparkle(w, 0.08, {79, 83, 86, 91}, 0.06);
        }},
    {"SFX67_SpeedUp_VBR", 1.1,
        [](Wave& w) {
            w.tone(0, 0.4, 300, 1500, 0.12, Tone::Soft), sparkle(w, 0.18, {84, 88, 91, 96, 100}, 0.055, 0.1);
        }},
    {"SFX68_Placing_Item_VBR", 0.45,
        [](Wave& w) { w.thump(0, 0.6, 95, 0.16), w.noise(0, 0.1, 0.5, 250, 1900), w.pluck(0.05, 72, 0.12, 0.12); }},
    {"SFX72_Card_Flip_VBR", 0.25, [](Wave& w) { w.noise(0, 0.1, 0.5, 1500, 7000, 0.03), w.noise(0.1, 0.03, 0.5, 900, 5000); }, 0.35},
    {"SFX73_Card_Shuffle_1", 0.8,
        [](Wave& w) {
            for (int k = 0; k < 14; ++k) w.noise(k * 0.045, 0.04, 0.4, 1400, 6500);
        }},
    {"SFX74_Card_Shuffle_2", 0.7,
        [](Wave& w) {
            for (int k = 0; k < 10; ++k) w.noise(k * 0.05, 0.045, 0.45, 1000, 5000);
        }},
    {"SFX75_Found_Item", 1.5,
        [](Wave& w) {
            sparkle(w, 0, {76, 79, 84, 88, 91}, 0.08, 0.15);
        }},
    {"SFX82_Train_Arrive", 4.2,
        [](Wave& w) {
            whistle(w, 0, 0.35), whistle(w, 0.5, 0.8);
            double t = 0.3, gap = 0.2;
            for (int k = 0; k < 12; ++k) chuff(w, t, 0.5), t += gap, gap *= 1.07;
            w.noise(3.2, 0.9, 0.3, 2000, 8000, 0.1);
        }},
    {"SFX83_Train_Leave", 4.2,
        [](Wave& w) {
            whistle(w, 0, 0.9);
            double t = 0.6, gap = 0.45;
            for (int k = 0; k < 14; ++k) chuff(w, t, 0.6 - k * 0.03), t += gap, gap *= 0.91;
        }},
    {"SFX84_Train_Steam", 1.4, [](Wave& w) { w.noise(0, 1.3, 0.45, 1800, 8500, 0.12); }, 0.35},
    {"SFX89_SiloBarn_Upgrade_VBR", 2.4,
        [](Wave& w) {
            for (const double t : {0.0, 0.18, 0.36, 0.6}) knock(w, t, 64 + t * 10);
            sparkle(w, 0.85, {67, 72, 76, 79, 84}, 0.09, 0.16);
        }},
    {"SFX90_Farm_Expansion_VBR", 2.6,
        [](Wave& w) {
            w.noise(0, 0.8, 0.9, 60, 900, 0.15);
            for (const double t : {0.1, 0.3, 0.5}) w.thump(t, 0.5, 60, 0.2);
            sparkle(w, 0.8, {60, 67, 72, 76, 79, 84}, 0.1, 0.15);
        }},
    {"SFX93_Mine_Select_VBR", 1,
        [](Wave& w) {
            for (const double t : {0.0, 0.24, 0.48}) w.bell(t, 88 + t * 4, 0.14, 0.09), w.noise(t, 0.05, 0.5, 900, 5000);
            w.echo(0.13, 0.3);
        }},
    {"SFX94_Pet_Fetch_VBR", 0.9, [](Wave& w) { w.tone(0, 0.2, 1500, 2500, 0.16), w.tone(0.27, 0.4, 2500, 1500, 0.16); }, 0.3},
    {"SFX95_Pet_Dog_VBR", 0.8,
        [](Wave& w) {
            for (const double t : {0.0, 0.28}) voice(w, t, 0.15, 300, 420, 210, 0.2, 0.04), w.noise(t, 0.1, 0.5, 300, 1800, 0.01);
        }},
    {"SFX96_Pet_Cat_VBR", 0.9, [](Wave& w) { voice(w, 0, 0.65, 520, 780, 440, 0.12, 0.01); }},
    {"SFX97_Pet_Horse_VBR", 1.4, [](Wave& w) { voice(w, 0, 0.9, 620, 900, 380, 0.12, 0.09), w.noise(0.95, 0.3, 0.5, 200, 1200, 0.03); }},
    {"LevelUp_96Kbps_Rev", 3.4,
        [](Wave& w) {
            for (const auto& [t, key] :
                std::initializer_list<std::pair<double, int>>{{0, 67}, {0.14, 67}, {0.28, 72}, {0.5, 76}, {0.72, 79}})
                w.mallet(t, key, 0.25, 0.25), w.flute(t, 0.16, key, 0.1);
            for (const int key : {60, 64, 67, 72, 76, 84}) w.pluck(0.98, key, 0.12, 0.9);
            w.flute(0.98, 1.1, 84, 0.12), sparkle(w, 1.1, {88, 91, 96, 100, 103}, 0.09, 0.08);
        },
        0.6},
    {"loginWheelSpinning", 1.6,
        [](Wave& w) {
            for (int k = 0; k < 16; ++k) w.mallet(k * 0.1, 88, 0.2, 0.015), w.noise(k * 0.1, 0.02, 0.35, 1500, 6000);
        }},
    {"loginWheelStop", 1.6, [](Wave& w) { w.mallet(0, 86, 0.2, 0.02), w.bell(0.12, 84, 0.2, 0.5), w.bell(0.2, 91, 0.16, 0.5); }},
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
};
constexpr int KITCHEN = 5;

void makerSound(Wave& w, int maker, bool queued) {
    if (queued) w.noise(0, 0.09, 0.4, 250, 1800), w.thump(0, 0.3, 120, 0.12);
    MAKERS[(hasMakerSound(maker) ? maker : KITCHEN) - 1](w, queued ? 0.1 : 0);
}

}

bool hasMakerSound(int number) { return number >= 1 && number <= static_cast<int>(std::size(MAKERS)); }

void addSounds(const std::vector<Item>& items, Pictures& to) {
    for (const Effect& effect : EFFECTS)
        to.file(std::string(effect.name) + ".ogg", [&effect] {
            Wave wave(effect.length, std::string(effect.name).find("Loop") != std::string::npos);
            effect.play(wave);
            wave.level(effect.peak);
            return wave.vorbis();
        });
    for (int k = 1; k <= 6; ++k)
        to.file("AmbientBird_" + std::to_string(k) + ".ogg", [k] {
            Wave wave(1.2);
            bird(wave, k);
            return wave.vorbis();
        });
    // Music keeps its old names; players go by the content.
    to.file("Ploverly_BGM_128Kbps.mp3", farmTune);
    to.file("PloverLyNewBGMusic.mp3", eveningTune);

    for (const Item& item : items) {
        const int type = item.animalType, number = item.number();
        const auto calls = [type](double volume) {
            return [=] {
                Wave wave(1.4);
                animal(wave, type, 0, volume);
                return wave.vorbis();
            };
        };
        if (item.art == "habitat") {
            to.file(item.key + "_Ambient.ogg", calls(0.05), std::to_string(type));
            if (item.key == "1_2_2") to.file(item.key + "_0_Ambient.ogg", calls(0.035), std::to_string(type));
        } else if (item.art == "animal") {
            to.file(item.folder() + "sound/" + item.key + "_Select.ogg", calls(0.11), std::to_string(type));
        } else if (item.art == "building") {
            for (const bool queued : {false, true})
                to.file(item.folder() + "sound/" + item.key + (queued ? "_Queue.ogg" : "_Select.ogg"), [=] {
                    Wave wave(0.9);
                    makerSound(wave, number, queued);
                    wave.level(0.4);
                    return wave.vorbis();
                });
        }
    }
}

}
