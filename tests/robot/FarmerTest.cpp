// Who does what the screen offers comes to level 15, however often he plays and whatever he spends his coins on.
// FARM_ROBOT_DAYS=40 goes on for that many days and prints what each level was like; FARM_ROBOT_SEED=17 beside it plays
// another game.
#include "Farmer.h"

#include "engine/Random.h"

#include <cstdio>
#include <cstdlib>

namespace {

class FarmerTest : public testing::TestWithParam<Farmer::Habits> {};

TEST_P(FarmerTest, ComesToLevelFifteen) {
    const char *more = std::getenv("FARM_ROBOT_DAYS"), *seed = std::getenv("FARM_ROBOT_SEED");
    if (seed && !more) GTEST_SKIP() << "one seed plays alone";
    Farmer farmer(GetParam());
    if (seed) Random::pin(std::strtoull(seed, nullptr, 10));
    EXPECT_TRUE(farmer.reaches(15)) << farmer.report();
    if (!more) return;
    farmer.playOn(std::atoi(more));
    std::printf("%s", farmer.report().c_str());
}

// A new player comes back every ten minutes: the first evening decides whether he stays. Of the 72 visits of all these farms
// three may pass in vain. Each plays alone and knows nothing of the others, so none may: that happens on one farm in hundreds.
class FirstEveningTest : public testing::TestWithParam<unsigned> {};

TEST_P(FirstEveningTest, TheTruckHasSomethingToCarry) {
    if (std::getenv("FARM_ROBOT_SEED")) GTEST_SKIP() << "one seed plays alone";
    constexpr int VISITS = 6;
    Farmer farmer({"EveryTenMinutes", 144, false, 1});
    Random::pin(GetParam());
    EXPECT_EQ(farmer.idleVisits(VISITS), 0) << farmer.report();
}

INSTANTIATE_TEST_SUITE_P(Farm, FirstEveningTest, testing::Range(1u, 13u));

INSTANTIATE_TEST_SUITE_P(Who, FarmerTest,
    testing::Values(Farmer::Habits{"EveryFourHours", 6, false, 25}, Farmer::Habits{"TwiceADay", 2, false, 80},
        Farmer::Habits{"SpendsAllHeHas", 6, true, 40}),
    [](const auto& who) { return std::string(who.param.name); });

}
