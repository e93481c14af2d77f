// Minutes of play before screens of all kinds, in simulated time.
#include "engine/FramePacer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>
#include <utility>

namespace {

// The loop and its screen, which takes one picture with each refresh, and lets a swap wait while the picture before is still to come.
struct Play {
    // Without a rate there is no screen.
    void on(double rate, int told, double seconds = 120) {
        pictures = missed = jumps = 0;
        delay = 0;
        for (const double end = now + seconds; now < end; ++pictures) {
            const bool isLong = pictures % 700 == 600;
            const double begun = now, before = std::exchange(last, begun);
            const double swap = now += isLong ? 0.04 : between(shortest, longest);
            now += hitch > 0 && pictures % hitch == hitch / 2 ? 0.03 : between(leastSwap, mostSwap);
            if (rate > 0) {
                now = std::max(now, shown);
                const double next = (std::floor((now - phase) * rate + 1e-6) + 1) / rate + phase;
                if (pictures > 0 && !isLong) {
                    missed += static_cast<int>(std::lround((next - shown) * rate)) - 1;
                    jumps += begun - before > 1.5 / rate && pictures % 700 != 601;
                }
                shown = next;
                delay += next - begun;
                if (waitsForItself) now = shown;
            }
            now += between(0, 0.0007);                        // a thread wakes late
            if (between(0, 1) < heldUp) now += between(0, 0.005);
            if (const double next = pacer.next(1 / 60.0, told, swap, now); next > now) now = next + 0.001;   // a sleep ends late
        }
        delay /= pictures;
    }
    double between(double low, double high) { return std::uniform_real_distribution<double>(low, high)(chance); }

    double phase = 0;
    bool waitsForItself = false;                              // until its own picture is shown
    double shortest = 0.004, longest = 0.008;                 // what a frame takes, and its swap without any wait
    double leastSwap = 0, mostSwap = 0;
    double heldUp = 0;                                        // the part of all frames after which other work comes first
    int hitch = 0;                                            // of so many swaps one lasts, whatever the screen does
    int pictures = 0, missed = 0;
    int jumps = 0;                                            // a map moves by two steps at once
    double delay = 0;                                         // from a frame's begin until it is seen

private:
    FramePacer pacer;
    std::mt19937 chance{1};
    double now = 1000, shown = 0, last = 0;
};

}

TEST(FramePacerTest, EachRefreshOfAUsualScreenGetsItsPictureAndNoneQueues) {
    struct { double rate; double shortest, longest; } const CASES[] = {
        {30, 0.004, 0.008}, {48, 0.004, 0.008}, {59.94, 0.004, 0.008}, {60, 0.004, 0.008}, {75, 0.004, 0.008}, {90, 0.004, 0.008},
        {60, 0.009, 0.011}, {75, 0.008, 0.010}, {90, 0.006, 0.009}};
    for (const auto& [rate, shortest, longest] : CASES)
        for (const int told : {static_cast<int>(rate), 0, 30, 90, 144}) {
            if (rate > 60 && told != static_cast<int>(rate)) continue;           // nobody can know that it is so fast
            for (int i = 0; i < 10; ++i) {
                Play play;
                play.phase = 0.0017 * i;
                play.shortest = shortest;
                play.longest = longest;
                play.on(rate, told);
                EXPECT_EQ(play.missed, 0) << rate << " Hz, told as " << told << ", frames up to " << longest;
                EXPECT_LE(play.jumps, 1) << rate << " Hz, told as " << told << ", frames up to " << longest;
                EXPECT_LT(play.delay, 1 / rate + (shortest + longest) / 2) << rate << " Hz, told as " << told << ": pictures queue";
            }
        }
}

TEST(FramePacerTest, AScreenMayChangeItsRateWithoutAWord) {
    Play play;
    play.on(90, 90);
    play.on(60, 90);
    EXPECT_EQ(play.missed, 0);
    EXPECT_LT(play.delay, 0.022);
    play.on(90, 90, 20);
    play.on(90, 90);
    EXPECT_EQ(play.missed, 0) << "and is soon as fast as before";
}

// What a swap takes by itself looks like a wait, above all when each frame takes the same time.
TEST(FramePacerTest, WorkIsNotTakenForWaiting) {
    struct { double shortest, longest, leastSwap, mostSwap; } const CASES[] = {
        {0.001, 0.001, 0.0035, 0.0035}, {0.001, 0.0012, 0.003, 0.0032}, {0.002, 0.004, 0.0005, 0.004}};
    for (const auto& [shortest, longest, leastSwap, mostSwap] : CASES) {
        for (const double rate : {48.0, 59.94, 60.0, 75.0, 90.0, 0.0, 120.0}) {
            Play play;
            play.shortest = shortest;
            play.longest = longest;
            play.leastSwap = leastSwap;
            play.mostSwap = mostSwap;
            play.on(rate, static_cast<int>(rate), 1200);
            if (rate > 0 && rate < 120) EXPECT_LE(play.missed, 1) << rate << " Hz, frames of " << shortest;
            else EXPECT_NEAR(play.pictures / 1200.0, 60, 1.2) << rate << " Hz";
        }
    }
}

TEST(FramePacerTest, AFastScreenGetsAsManyPicturesAsFitAndNoScreenSixtyASecond) {
    struct { double rate; int told; double pictures; } const CASES[] = {
        {119.88, 119, 59.94}, {120, 120, 60}, {144, 144, 72}, {165, 165, 82.5}, {240, 240, 60}, {60, 120, 60}, {0, 0, 60}};
    Play play;
    for (const auto& [rate, told, pictures] : CASES) {
        play.on(rate, told);
        EXPECT_NEAR(play.pictures / 120.0, pictures, pictures * 0.02) << rate << " Hz, told as " << told;
    }
}

// A frame that lasts lets pictures queue, and so does a swap that lasts while the clock goes back.
TEST(FramePacerTest, AQueueNeverStays) {
    Play play;
    play.hitch = 400;
    play.on(60, 60, 600);
    EXPECT_LT(play.delay, 0.024);
    play.hitch = 0;
    play.shortest = play.longest = 0.011;
    play.leastSwap = play.mostSwap = 0.01;
    play.on(60, 60, 60);                                      // more than it can show
    play.shortest = 0.005;
    play.longest = 0.007;
    play.leastSwap = play.mostSwap = 0;
    play.on(60, 60, 60);
    play.on(60, 60);
    EXPECT_LT(play.delay, 0.022);
}

TEST(FramePacerTest, PicturesDoNotQueueAlsoWhereThreadsAreHeldUp) {
    Play play;
    play.heldUp = 0.05;
    play.leastSwap = play.mostSwap = 0.002;
    play.on(59.94, 59, 1200);
    EXPECT_LE(play.missed, 1) << "of 72000";
    EXPECT_LT(play.delay, 0.024) << "a finger is answered one refresh later";
}

// There a refresh that passes without a frame is lost.
TEST(FramePacerTest, WhereEachSwapWaitsRefreshesAreLostEverMoreRarely) {
    Play play;
    play.waitsForItself = true;
    play.on(60, 60);
    EXPECT_LT(play.missed, 10);
    play.on(60, 60, 1200);
    EXPECT_LE(play.missed, 40) << "of 72000";
}
