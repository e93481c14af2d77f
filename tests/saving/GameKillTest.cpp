// The whole game, played from a script, is killed at random moments and started again with what it left.
#include "TestWorld.h"

#include "PLSaveFile.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <random>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace {

class GameKillTest : public TestWorld {
protected:
    static std::string host() { return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "host/farm_host"; }

    // Starts the game with a script; what it reports goes to the log in its folder.
    pid_t start(const std::string& script, std::int64_t clock) const {
        const pid_t child = fork();
        if (child != 0) return child;
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        dup2(nowhere, STDERR_FILENO);
        const std::string program = host(), time = std::to_string(clock), data = folder + "farm";
        execl(program.c_str(), program.c_str(), "--headless", "--log", "--size", "240x160", "--script", script.c_str(), "--data",
            data.c_str(), "--clock", time.c_str(), nullptr);
        std::_Exit(127);
    }
    std::string logFile() const { return folder + "farm/log.txt"; }
    // The end of what the game said
    std::string log() const {
        const std::string text = Files::read(logFile()).value_or("");
        return text.substr(text.size() - std::min<std::size_t>(text.size(), 3000));
    }
    std::string write(const std::string& name, const std::string& lines) const {
        EXPECT_TRUE(Files::write(folder + name, lines));
        return folder + name;
    }
    // The time of the last save that reported success.
    std::int64_t reported() const {
        std::istringstream log(Files::read(logFile()).value_or(""));
        std::int64_t last = 0;
        for (std::string line; std::getline(log, line);)
            if (const std::size_t place = line.rfind("the game of ");
                line.find("saved ") != std::string::npos && place != std::string::npos)
                last = std::atoll(line.c_str() + place + 12);
        return last;
    }
};

// A reaped crop gives two goods and a point, a sown one takes a good: whatever is played, this stays the same. A
// game that was saved in the midst of a harvest would break it.
int balance(const WTMap* game) {
    const auto* data = game->getValueForKey<WTMap>("data");
    int sum = -WTMap::getIntValueForKey(data->getValueForKey<WTMap>("user"), "xp", 0);
    for (const auto& item : *data->getValueForKey<WTArray>("silo_items"))
        sum += WTMap::getIntValueForKey(static_cast<const WTMap*>(item.get()), "count", 0);
    for (const auto& patch : *data->getValueForKey<WTMap>("grid_objs")->getValueForKey<WTArray>("patches"))
        sum += !WTMap::getStringValueForKey(static_cast<const WTMap*>(patch.get()), "crop_id", "").empty();
    return sum;
}

// Reaps and sows in turns, beginning with what the fields of the game need.
std::string play(const WTMap* game, int turns) {
    const std::string fields = " cell:9,19 cell:11,19 cell:13,19 cell:13,21 cell:11,21 cell:9,21\nwait 3\n";
    const std::string reap = "drag class:PLPllowPatchOperation" + fields, sow = "drag key:3_2_1" + fields;
    std::string cell = "11,21", lines = "wait 12\nlater 300\nwait 1\n";
    bool ripe = false;
    for (const auto& patch : *game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("grid_objs")->getValueForKey<WTArray>("patches")) {
        const auto* map = static_cast<const WTMap*>(patch.get());
        if (WTMap::getStringValueForKey(map, "crop_id", "").empty()) continue;
        ripe = true;
        cell = std::to_string(WTMap::getIntValueForKey(map, "pos_x", 0)) + "," + std::to_string(WTMap::getIntValueForKey(map, "pos_y", 0));
    }
    if (ripe) lines += "tap cell:" + cell + "\nwait 1\n" + reap;
    for (int i = 0; i < turns; ++i)
        lines += "tap cell:11,21\nwait 1\n" + sow + "background\nforeground\nwait 3\nlater 300\nwait 1\ntap cell:11,21\nwait 1\n" + reap;
    return lines;
}

TEST_F(GameKillTest, EachStartGoesOnFromAWholeGame) {
    if (!std::filesystem::exists(host())) GTEST_SKIP() << "this build has no desktop app";
    // A player who knows the game already
    const Ref<WTMap> first = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read("SampleGameState.json").value_or("")));
    ASSERT_TRUE(PLSaveFile::isWholeGame(first));
    auto* user = first->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user");
    for (const char* key : {"tutorial_completion_flag", "tutorial_completion_flag2"}) user->setInt(key, -1);
    user->setInt("level", 15);                        // the next one is far, for it would take the experience away
    const char* rated = R"({"rate_us_map":{"2":{"rated":1}}})";       // else he is asked at the fourth start
    first->getValueForKey<WTMap>("data")->set("user_info", Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(rated)));
    first->getValueForKey<WTMap>("data")
        ->getValueForKey<WTMap>("grid_objs")
        ->getValueForKey<WTMap>("silo")
        ->setInt("capacity", 5000); // never full
    const Ref<WTMap> stats = makeRef<WTMap>();
    stats->setInt("rated", 1);                        // no popup asks in the midst of a round
    first->getValueForKey<WTMap>("data")->setKeyValue("user_info", stats);
    const std::string path = folder + "farm/document/SampleGameState.json";
    std::filesystem::create_directories(folder + "farm/document");
    ASSERT_TRUE(Files::write(path, WTJsonUtil::getStringFromMap(first)));
    int status = 0;
    waitpid(start(write("first.txt", "wait 1\ntap \"OK\"\nwait 12\nquit\n"), START), &status, 0);
    ASSERT_EQ(status, 0) << log();

#ifdef __SANITIZE_ADDRESS__
    constexpr int ROUNDS = 4;    // each start takes several times as long
#else
    constexpr int ROUNDS = 10;
#endif
    std::mt19937 random(std::random_device{}());
    std::int64_t newest = START + 60;
    int saves = 0;
    Ref<WTMap> last = first;
    for (int round = 0; round < ROUNDS; ++round) {
        const pid_t child = start(write("played.txt", play(last, 200)), newest + 1);
        ASSERT_GT(child, 0);
        // Half of the kills come around the start of the game, the others once it has saved what was played.
        for (int i = 0; round % 2 != 0 && i < 6000 && reported() < newest + 300; ++i) usleep(10'000);
        usleep(static_cast<unsigned>(random() % (round % 2 == 0 ? 3'000'000 : 1'000'000)));
        kill(child, SIGKILL);
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status)) << "ended by itself in round " << round << ":\n" << log();
        newest = std::max(newest, reported());
        saves += reported() > 0;
        PLSaveFile file(path);
        EXPECT_TRUE(file.load("", [&](WTMap* game) {
            EXPECT_GE(PLSaveFile::getTime(game), reported()) << "round " << round;
            EXPECT_EQ(balance(game), balance(first)) << "round " << round << "\n" << WTJsonUtil::getStringFromMap(game);
            newest = std::max(newest, PLSaveFile::getTime(game));
            last = game;
            return true;
        }));
        EXPECT_FALSE(std::filesystem::exists(path + ".damaged") || std::filesystem::exists(path + ".refused"));
        if (HasFailure()) return;
    }
    EXPECT_GE(saves, ROUNDS / 2);
    EXPECT_GT(newest, START + ROUNDS / 2 * 300) << "too little was played";

    waitpid(start(write("last.txt", play(last, 1) + "quit\n"), newest + 1), &status, 0);
    EXPECT_EQ(status, 0) << log();
}

}
