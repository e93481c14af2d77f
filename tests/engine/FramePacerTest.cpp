// Minutes of play before screens of all kinds, in simulated time.
#include "engine/FramePacer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

namespace {

// The loop and its screen, which takes one picture with each refresh, and lets a swap wait while the picture before is still to come.
struct Play {
    // Without a rate there is no screen.
    void on(double rate, int told, double seconds = 120) {
        pictures = missed = 0;
        delay = 0;
        for (const double end = now + seconds; now < end; ++pictures) {
            const bool isLong = pictures % 700 == 600;
            const double begun = now, swap = now += isLong ? 0.04 : between(shortest, longest);
            now += between(leastSwap, mostSwap);
            if (rate > 0) {
                now = std::max(now, shown);
                const double next = (std::floor((now - phase) * rate + 1e-6) + 1) / rate + phase;
                if (pictures > 0 && !isLong) missed += static_cast<int>(std::lround((next - shown) * rate)) - 1;
                shown = next;
                delay += next - begun;
                if (waitsForItself) now = shown;
            }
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
    int pictures = 0, missed = 0;
    double delay = 0;                                         // from a frame's begin until it is seen

private:
    FramePacer pacer;
    std::mt19937 chance{1};
    double now = 1000, shown = 0;
};

}

TEST(FramePacerTest, EachRefreshOfAUsualScreenGetsItsPicture) {
    for (int i = 0; i < 10; ++i) {
        Play play;
        const auto misses = [&](double rate, int told) {
            play.phase += 0.0017 * i;
            play.on(rate, told);
            return play.missed;
        };
        for (const double rate : {30.0, 48.0, 59.94, 60.0, 75.0, 90.0})
            EXPECT_EQ(misses(rate, static_cast<int>(rate)), 0) << rate << " Hz, another surface each time";
        EXPECT_EQ(misses(60, 90), 0) << "it slowed down without a word";
        EXPECT_EQ(misses(90, 90), 0) << "and is as fast as before";
        EXPECT_EQ(misses(60, 0), 0) << "nobody knows its rate";
    }
}

// What a swap takes by itself looks like a wait, above all when each frame takes the same time.
TEST(FramePacerTest, WorkIsNotTakenForWaiting) {
    struct { double shortest, longest, leastSwap, mostSwap; } const CASES[] = {
        {0.001, 0.001, 0.0035, 0.0035}, {0.001, 0.0012, 0.003, 0.0032}, {0.002, 0.004, 0.0005, 0.004}};
    for (const auto& [shortest, longest, leastSwap, mostSwap] : CASES) {
        Play play;
        play.shortest = shortest;
        play.longest = longest;
        play.leastSwap = leastSwap;
        play.mostSwap = mostSwap;
        for (const double rate : {48.0, 59.94, 60.0, 75.0, 90.0}) {
            play.on(rate, static_cast<int>(rate), 1200);
            EXPECT_EQ(play.missed, 0) << rate << " Hz, frames of " << shortest;
        }
        for (const double rate : {0, 120}) {
            play.on(rate, static_cast<int>(rate), 1200);
            EXPECT_NEAR(play.pictures / 1200.0, 60, 1.2) << rate << " Hz";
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

TEST(FramePacerTest, PicturesDoNotQueueAlsoWhereThreadsAreHeldUp) {
    Play play;
    play.heldUp = 0.05;
    play.leastSwap = play.mostSwap = 0.002;
    play.on(59.94, 59, 1200);
    EXPECT_EQ(play.missed, 0);
    EXPECT_LT(play.delay, 0.020) << "a finger is answered one refresh later";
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
