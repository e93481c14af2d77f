// Runs a suite, also by hand: without a screen or a loudspeaker, unless the caller asks for them. The game's singletons
// last as long as the process, so of several tests each gets its own; the log of those that fail is shown, and of robots that
// somebody wants to hear.
#include "Zone.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <string>
#include <utility>
#include <vector>

namespace {

class OneByOne : public testing::EmptyTestEventListener {
public:
    explicit OneByOne(std::vector<std::string> arguments) : arguments_(std::move(arguments)) {}

    void OnTestProgramStart(const testing::UnitTest& suite) override {
        const int count = suite.test_to_run_count();
        if (count == 1) return;
        if (count == 0) {
            std::printf("No test is called so; --gtest_list_tests lists them all.\n");
            std::exit(1);
        }
        std::string failed;
        for (int i = 0; i < suite.total_test_suite_count(); ++i) {
            const testing::TestSuite* tests = suite.GetTestSuite(i);
            for (int k = 0; k < tests->total_test_count(); ++k) {
                const testing::TestInfo* test = tests->GetTestInfo(k);
                const std::string name = std::string(tests->name()) + '.' + test->name();
                if (test->should_run() && !passes(name)) failed += "  " + name + '\n';
            }
        }
        std::printf("%s%s", failed.empty() ? "All passed.\n" : "Failed:\n", failed.c_str());
        std::exit(failed.empty() ? 0 : 1);
    }

private:
    bool passes(const std::string& name) const {
        const bool heard = std::getenv("FARM_ROBOT_SEED") || std::getenv("FARM_ROBOT_DAYS");
        std::FILE* log = heard ? nullptr : std::tmpfile();
        std::fflush(nullptr);
        const pid_t child = log || heard ? fork() : -1;
        if (child == 0) {
            std::vector<std::string> arguments = arguments_;
            arguments.push_back("--gtest_filter=" + name);            // the last one counts
            std::vector<char*> pointers;
            for (std::string& argument : arguments) pointers.push_back(argument.data());
            pointers.push_back(nullptr);
            if (log) {
                dup2(fileno(log), STDOUT_FILENO);
                dup2(fileno(log), STDERR_FILENO);
            }
            execv("/proc/self/exe", pointers.data());
            _exit(127);
        }
        int status = -1;
        const bool passed = child > 0 && waitpid(child, &status, 0) == child && status == 0;
        if (!passed && log) {
            std::rewind(log);
            for (int letter = std::fgetc(log); letter != EOF; letter = std::fgetc(log)) std::putchar(letter);
        }
        if (log) std::fclose(log);
        const bool crashed = child > 0 && WIFSIGNALED(status);
        std::printf("%s %s%s\n", passed ? "passed" : "FAILED", name.c_str(), crashed ? ", which crashed" : "");
        std::fflush(stdout);
        return passed;
    }

    std::vector<std::string> arguments_;
};

}

int main(int argc, char** argv) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    Zone::moveTo(Zone::AUCKLAND);                     // with summer time, and far from UTC: a day ends there at another hour
    const std::vector<std::string> arguments(argv, argv + argc);
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new OneByOne(arguments));
    return RUN_ALL_TESTS();
}
