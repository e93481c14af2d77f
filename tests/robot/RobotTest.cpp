// A robot that plays the whole game with random fingers, and whatever comes between: visits, purchases, the background,
// restarts, kills. After each step money adds up, nothing is below zero, a kill leaves what was shown, and what the phone
// calls the player back for is there when he comes. And new players who do as they like, and still learn everything.
// FARM_ROBOT_SEED=17 plays that seed alone, step by step on the terminal. With FARM_ROBOT_DRAWS=1 it is drawn too, so that
// textures go and come back.
#include "NewPlayer.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <iterator>
#include <sys/wait.h>
#include <unistd.h>

namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr int SEEDS = 1, PUPILS = 1;                  // of each group; every step takes several times as long
#else
constexpr int SEEDS = 13, PUPILS = 3;
#endif
constexpr int GROUPS = 8, STEPS = 60;
constexpr NewPlayer::Edition EDITIONS[] = {
    {960, 640, false}, {1920, 1080, false}, {1024, 768, false}, {960, 640, true}, {1920, 1080, true}};
constexpr int CLASSES = std::size(EDITIONS);

class RobotTest : public testing::TestWithParam<int> {
protected:
    // Each seed has a process of its own: it finds the same world when it is played alone, and a crash tells its steps.
    static void play(int seed, const std::function<void(unsigned seed, const std::string& steps)>& game) {
        SCOPED_TRACE("FARM_ROBOT_SEED=" + std::to_string(seed));
        const std::string steps = (std::filesystem::temp_directory_path() / ("farm-robot-" + std::to_string(getpid()))).string();
        std::fflush(stdout);
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            game(static_cast<unsigned>(seed), steps);
            std::exit(testing::Test::HasFailure());
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0) << (WIFSIGNALED(status) ? "the game crashed" : "a step failed") << ", after:\n"
                             << Files::read(steps).value_or("");
        std::filesystem::remove(steps);
    }
    // Those of this group, one after the other
    static void playAll(int count, const std::function<void(unsigned seed, const std::string& steps)>& game) {
        if (const char* alone = std::getenv("FARM_ROBOT_SEED")) {
            if (GetParam() == 0) play(std::atoi(alone), game);
            return;
        }
        for (int i = 0; i < count && !HasFailure(); ++i) play(GetParam() * count + i, game);
    }
};
class NewPlayerTest : public RobotTest {};

TEST_P(RobotTest, PlaysTheWholeGame) {
    playAll(SEEDS, [](unsigned seed, const std::string& steps) { Robot(seed, steps).play(STEPS); });
}

TEST_P(NewPlayerTest, LearnsWhateverHeDoes) {
    playAll(PUPILS, [](unsigned seed, const std::string& steps) { NewPlayer(seed, steps, EDITIONS[seed % CLASSES]).learn(); });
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
INSTANTIATE_TEST_SUITE_P(Class, NewPlayerTest, testing::Range(0, CLASSES));

}
