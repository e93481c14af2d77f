// The whole game, played from a script, is killed at random moments and started again with what it left.
#include "TestWorld.h"

#include "PLSaveFile.h"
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

    // Starts the game with a script; what it reports goes to a file.
    pid_t start(const std::string& script, std::int64_t clock) const {
        const pid_t child = fork();
        if (child != 0) return child;
        const int log = open(logFile().c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        dup2(log, STDOUT_FILENO);
        dup2(log, STDERR_FILENO);
        const std::string program = host(), time = std::to_string(clock), data = folder + "farm";
        execl(program.c_str(), program.c_str(), "--headless", "--script", script.c_str(), "--data", data.c_str(), "--clock", time.c_str(), nullptr);
        std::_Exit(127);
    }
    std::string logFile() const { return folder + "log"; }
    std::string write(const std::string& name, const std::string& lines) const {
        EXPECT_TRUE(Files::write(folder + name, lines));
        return folder + name;
    }
    // The time of the last save that reported success.
    std::int64_t reported() const {
        std::istringstream log(Files::read(logFile()).value_or(""));
        std::int64_t last = 0;
        for (std::string line; std::getline(log, line);)
            if (const std::size_t place = line.rfind("the game of "); line.find("saved ") != std::string::npos && place != std::string::npos)
                last = std::atoll(line.c_str() + place + 12);
        return last;
    }
};

TEST_F(GameKillTest, EachStartGoesOnFromAWholeGame) {
    if (!std::filesystem::exists(host())) GTEST_SKIP() << "this build has no desktop app";
    constexpr int ROUNDS = 10;
    constexpr std::int64_t APART = 10'000'000;        // no run's clock may reach that of the next
    std::ostringstream lines;
    lines << "wait 12\n";
    for (int i = 0; i < 2000; ++i) {
        for (const char* cell : {"9,19", "11,19", "13,21", "5,19"}) lines << "tap cell:" << cell << "\nwait 0.5\n";
        lines << (i % 3 == 0 ? "background\nforeground\n" : "wait 4\n");
    }
    const std::string played = write("played.txt", lines.str());
    std::mt19937 random(std::random_device{}());
    std::int64_t newest = 0;
    int saves = 0;
    for (int round = 0; round < ROUNDS; ++round) {
        const pid_t child = start(played, START + round * APART);
        ASSERT_GT(child, 0);
        // Half of the kills come soon after the first save, the others anywhere.
        for (int i = 0; round % 2 == 0 && i < 3000 && reported() == 0 && waitpid(child, nullptr, WNOHANG) == 0; ++i) usleep(10'000);
        usleep(static_cast<unsigned>(random() % 3'000'000));
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status)) << "ended by itself in round " << round << ":\n" << Files::read(logFile()).value_or("").substr(0, 3000);
        newest = std::max(newest, reported());
        saves += reported() > 0;
        PLSaveFile file(folder + "farm/document/SampleGameState.json");
        if (!std::filesystem::exists(file.getPath())) {
            EXPECT_EQ(newest, 0);                     // killed before there was a farm
            continue;
        }
        EXPECT_TRUE(file.load("", [&](WTMap* game) {
            EXPECT_GE(PLSaveFile::getTime(game), newest) << "round " << round;
            return true;
        }));
        EXPECT_FALSE(std::filesystem::exists(file.getPath() + ".damaged"));
        if (HasFailure()) return;
    }
    EXPECT_GE(saves, ROUNDS / 2);

    int status = 0;
    waitpid(start(write("last.txt", "wait 12\ntap cell:9,19\nquit\n"), START + ROUNDS * APART), &status, 0);
    EXPECT_EQ(status, 0) << Files::read(logFile()).value_or("").substr(0, 3000);
}

}
