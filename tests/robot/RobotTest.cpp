// A robot that plays the whole game with random fingers, and whatever comes between: visits, purchases, the background,
// restarts, kills. After each step money adds up, nothing is below zero, and a kill leaves what was shown.
// FARM_ROBOT_SEED=17 plays that seed alone, step by step on the terminal.
#include "Robot.h"

#include <algorithm>
#include <cstdlib>
#include <sys/wait.h>
#include <unistd.h>

namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr int SEEDS = 1;         // of each group; every step takes several times as long
#else
constexpr int SEEDS = 13;
#endif
constexpr int GROUPS = 8, STEPS = 60;

class RobotTest : public testing::TestWithParam<int> {
protected:
    // Each seed has a process of its own: it finds the same world when it is played alone, and a crash tells its steps.
    static void play(int seed) {
        SCOPED_TRACE("FARM_ROBOT_SEED=" + std::to_string(seed));
        const std::string steps = (std::filesystem::temp_directory_path() / ("farm-robot-" + std::to_string(getpid()))).string();
        std::fflush(stdout);
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            Robot(static_cast<unsigned>(seed), steps).play(STEPS);
            std::exit(testing::Test::HasFailure());
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0) << (WIFSIGNALED(status) ? "the game crashed" : "a step failed") << ", after:\n"
                             << Files::read(steps).value_or("");
        std::filesystem::remove(steps);
    }
};

TEST_P(RobotTest, PlaysTheWholeGame) {
    if (const char* alone = std::getenv("FARM_ROBOT_SEED")) {
        if (GetParam() == 0) play(std::atoi(alone));
        return;
    }
    for (int i = 0; i < SEEDS && !HasFailure(); ++i) play(GetParam() * SEEDS + i);
}

TEST(RobotMemoryTest, DoesNotGrowWithTime) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "the sanitizer has a heap of its own, and looks for leaks itself";
#endif
    if (std::getenv("FARM_ROBOT_SEED")) GTEST_SKIP() << "one seed plays alone, in a process that no game was in before";
    constexpr std::ptrdiff_t CACHES = 16 * 1024;      // a popup or view that stays is more
    const std::vector<std::size_t> used = Robot(7, "/dev/null").repeat(8, 40);
    ASSERT_EQ(used.size(), 8u);
    // What leaks does so in each round; a table that doubles its room once, or a thread that still works, is no leak.
    std::vector<std::ptrdiff_t> grown;
    for (std::size_t round = 3; round < used.size(); ++round)
        grown.push_back(static_cast<std::ptrdiff_t>(used[round]) - static_cast<std::ptrdiff_t>(used[round - 1]));
    std::ranges::sort(grown);
    EXPECT_LT(grown[grown.size() / 2], CACHES) << testing::PrintToString(used);
}

INSTANTIATE_TEST_SUITE_P(Group, RobotTest, testing::Range(0, GROUPS));

}
