// The file of the saved game: what a damaged one, a refused one and a full disk do to the farm.
#include "TestWorld.h"

#include "PLSaveFile.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <csignal>
#include <cstdlib>
#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Puts small games on the disk, has PLSaveFile load or save them, and checks which game is taken
// and what lies beside it afterwards. Each game carries a number, so a test can tell the newer
// from the one before and from the shipped one. Each load goes through a PLSaveFile of its own, as
// at a new start, so nothing but the files links one start to the next. The answer to a write
// arrives only once the file is flushed and the posted calls of the main thread have run. The last
// tests kill a saving process at each of its system calls, queue many saves at once, and replace
// the game.
class SaveFileTest : public TestWorld {
protected:
    // A game that counts as whole but has no farm: it loads when nothing better is there, and
    // gives way to one with a barn and a silo.
    static std::string game(int number) { return R"({"data":{"number":)" + std::to_string(number) + R"(,"user":{"cid":"u1"}}})"; }
    static std::string farm(int number) { return withPlaced(number, R"({"barn":{},"silo":{}})"); }
    // Inserts the objects just before the user, so withPlaced(3, "{}") gives
    // {"data":{"number":3,"grid_objs":{},"user":{"cid":"u1"}}}.
    static std::string withPlaced(int number, const std::string& things) {
        std::string text = game(number);
        return text.insert(text.find(R"("user")"), R"("grid_objs":)" + things + ",");
    }
    static Ref<WTMap> parsed(const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }
    static int numberIn(const WTMap* document) { return WTMap::getIntValueForKey(document->getValueForKey<WTMap>("data"), "number", 0); }
    void put(const char* suffix, const std::string& text) const { ASSERT_TRUE(Files::write(path() + suffix, text)); }
    std::string path() const { return folder + "game.json"; }
    // The callback holds a reference to a local variable, so it has to run before the return:
    // flush gets the writing done, runPosted delivers the answer.
    bool write(PLSaveFile& file, int number) const {
        bool answer = false;
        file.write(parsed(game(number)), [&answer](bool written) { answer = written; });
        file.flush();
        MainThread::runPosted();
        return answer;
    }

    // Far from the numbers the tests save, so that a load that gives 1000 can only have fallen
    // back on the shipped game.
    static constexpr int SHIPPED = 1000;
    // The number of the game that was taken, or 0.
    int load(const std::function<bool(int)>& accepts = [](int) { return true; }) const {
        // No game has the number 0, so it can stand for none. The callback may be offered several
        // games in one load, and only the accepted one counts.
        int taken = 0;
        PLSaveFile file(path());
        const bool loaded = file.load(game(SHIPPED), [&](WTMap* document) {
            if (!accepts(numberIn(document))) return false;
            taken = numberIn(document);
            return true;
        });
        EXPECT_EQ(loaded, taken != 0);
        return taken;
    }
};

TEST_F(SaveFileTest, ADamagedFileGivesWayToTheOneBefore) {
    // Its brackets all close, so nothing but the depth of 5000 is wrong with it.
    const std::string deep = std::string(R"({"data":{"user":{"cid":"u1"},"a":)") + std::string(5000, '[') + std::string(5000, ']') + "}}";
    for (const std::string& damaged : {std::string(), std::string("{"), game(3).substr(0, game(3).size() - 2), std::string("[]"),
             std::string("{}"), std::string("null"), std::string(R"({"data":[]})"), std::string(R"({"data":{"user":{}}})"),
             std::string(R"({"data":{"user":{"cid":7}}})"), std::string("\x00\xff\x1b", 3), deep}) {
        SCOPED_TRACE(damaged.substr(0, 40));
        put("", damaged);
        put(".before", game(2));
        EXPECT_EQ(load(), 2);
        EXPECT_EQ(Files::read(path() + ".damaged"), damaged);      // kept, for whoever wants to rescue it
        {
            PLSaveFile file(path());
            EXPECT_TRUE(write(file, 4));
        }
        EXPECT_EQ(load(), 4);
        // Game 2 is still the one before: the save of 4 did not push the damaged text into its
        // place.
        EXPECT_EQ(Files::read(path() + ".before"), game(2));
    }
}

TEST_F(SaveFileTest, AGameWithoutItsFarmGivesWayToOneThatHasIt) {
    for (const std::string& bare : {game(3), withPlaced(3, "[]"), withPlaced(3, "{}"), withPlaced(3, R"({"barn":{}})"),
             withPlaced(3, R"({"barn":{},"silo":[]})"), withPlaced(3, R"({"barn":1,"silo":{}})")}) {
        SCOPED_TRACE(bare);
        put("", bare);
        put(".before", farm(2));
        for (int start = 0; start < 3; ++start) EXPECT_EQ(load(), 2) << "also when nothing was saved since";
        EXPECT_EQ(Files::read(path() + ".damaged"), bare);
        {
            PLSaveFile file(path());
            EXPECT_TRUE(write(file, 4));
        }
        EXPECT_EQ(Files::read(path() + ".before"), farm(2));
        put("", bare);
        put(".before", withPlaced(2, "{}"));
        EXPECT_EQ(load(), 3) << "neither has a farm: level and coins are better than nothing";
        EXPECT_EQ(Files::read(path()), bare);
    }
    put("", game(3));
    put(".before", farm(2));
    EXPECT_EQ(load([](int) { return false; }), 0);
    // Game 2 is preferred for its farm; once it is refused, the bare game 3 is taken after all.
    EXPECT_EQ(load([](int number) { return number != 2; }), 3);
    EXPECT_EQ(Files::read(path() + ".before.refused"), farm(2)) << "the next save would bury it";
}

TEST_F(SaveFileTest, OnlyWithoutAnyGameANewPlayerStarts) {
    EXPECT_EQ(load(), SHIPPED);
    EXPECT_EQ(Files::read(path()), game(SHIPPED));
    std::filesystem::remove(path());
    put(".before", game(5));                          // the power went between two renames
    EXPECT_EQ(load(), 5);
    EXPECT_EQ(load([](int) { return false; }), 0);    // a game that cannot be loaded is never replaced by a new one
    EXPECT_EQ(Files::read(path() + ".before"), game(5));
}

// Whoever gets it instead of a damaged one must know that there was another farm, also at a later start.
TEST_F(SaveFileTest, ALostFarmIsNoted) {
    const std::string noted = R"("farm_lost":1)";
    const auto isNoted = [&] { return Files::read(path()).value_or("").find(noted) != std::string::npos; };
    for (const char* damaged : {"", ".before"}) {
        SCOPED_TRACE(damaged);
        // Clears what the last round left, so that the first load finds no trace of an earlier
        // farm.
        for (const char* name : {"", ".before", ".damaged", ".before.damaged"}) std::filesystem::remove(path() + name);
        EXPECT_EQ(load(), SHIPPED);
        EXPECT_FALSE(isNoted());
        std::filesystem::remove(path());
        put(damaged, "{");
        EXPECT_EQ(load([](int) { return false; }), 0);    // the start was cut short
        EXPECT_EQ(load(), SHIPPED);
        EXPECT_TRUE(isNoted());
    }
    PLSaveFile file(path());
    // The text handed in still bears the note; replacing the game takes it out.
    EXPECT_TRUE(file.replace(Files::read(path()).value_or("")));
    EXPECT_FALSE(isNoted()) << "the player asked for this one";
}

// What was bought
TEST_F(SaveFileTest, BothFilesHoldWhatNobodyGivesAgain) {
    PLSaveFile file(path());
    EXPECT_TRUE(write(file, 1));
    bool answer = false;
    // With true at the end the game goes into both files, so game 1 is in neither afterwards.
    file.write(parsed(game(2)), [&answer](bool written) { answer = written; }, true);
    file.flush();
    MainThread::runPosted();
    EXPECT_TRUE(answer);
    EXPECT_EQ(Files::read(path() + ".before"), game(2));
    put("", "{");                                     // the one must not be the other under a second name
    EXPECT_EQ(load(), 2);
    // A directory of that name keeps the second file from being written, and a save that reaches
    // only one file counts as failed. The answer was true before, so false also shows that the
    // callback ran.
    std::filesystem::create_directory(path() + ".before.new");
    file.write(parsed(game(3)), [&answer](bool written) { answer = written; }, true);
    EXPECT_FALSE(file.flush());
    MainThread::runPosted();
    EXPECT_FALSE(answer);
}

TEST_F(SaveFileTest, ARefusedGameIsKeptBesideTheOneBefore) {
    put("", game(8));
    put(".before", game(7));
    EXPECT_EQ(load([](int) { return false; }), 0);
    EXPECT_EQ(load(), 8);
    // Only now that another game is accepted does 8 move aside. When all were refused, it stayed
    // where it was and could be loaded again.
    EXPECT_EQ(load([](int number) { return number != 8; }), 7);
    EXPECT_EQ(Files::read(path() + ".refused"), game(8));
    EXPECT_EQ(load(), 7);
}

TEST_F(SaveFileTest, KeepsTheFormerGameWhileWriting) {
    PLSaveFile file(path());
    // If the second 3 were written like the others, the file before would hold 3 as well, and game
    // 2 would be lost.
    for (const int number : {1, 2, 3, 3}) EXPECT_TRUE(write(file, number));      // the last one has nothing to add
    EXPECT_EQ(Files::read(path()), game(3));
    EXPECT_EQ(Files::read(path() + ".before"), game(2));
    std::filesystem::create_directory(path() + ".new");      // nothing can be written
    EXPECT_FALSE(write(file, 4));
    EXPECT_FALSE(file.flush());
    EXPECT_EQ(Files::read(path()), game(3));
    EXPECT_EQ(Files::read(path() + ".before"), game(2)) << "a full disk takes neither";
    EXPECT_EQ(load(), 3);
}

// Another process saves, and is killed as it begins or ends one of its system calls; 0 once it gets to its end.
int killAt(int step, const std::function<void()>& save) {
    const pid_t child = fork();
    if (child == 0) {
        if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) != 0) std::_Exit(1);
        // Stops before the save, so that the parent has hold of the child from its first system
        // call on.
        raise(SIGSTOP);
        save();
        std::_Exit(0);
    }
    int status = -1;
    waitpid(child, &status, 0);
    // Each turn lets the child run to the next entry or exit of a system call, so a call takes two
    // steps. Step 0 kills it before the save begins.
    for (; WIFSTOPPED(status) && step > 0; --step) {
        ptrace(PTRACE_SYSCALL, child, nullptr, nullptr);
        waitpid(child, &status, 0);
    }
    // The child ended before the steps ran out, which tells the caller that there is nothing left
    // to interrupt.
    if (!WIFSTOPPED(status)) return status;
    kill(child, SIGKILL);
    waitpid(child, &status, 0);
    // For a killed process the raw status is the number of the signal, so callers compare it with
    // SIGKILL directly.
    return status;
}

TEST_F(SaveFileTest, NoStepOfASaveLeavesThePlayerWithoutAFarm) {
    if (killAt(0, [] {}) != SIGKILL) GTEST_SKIP() << "an emulator does not step through a process";
    for (const bool toBoth : {false, true}) {
        SCOPED_TRACE(toBoth);
        bool wasAlone = false;
        int step = 0, status = SIGKILL;
        // Goes one step further each time, from the same two files, until the save gets to its end
        // unharmed.
        for (; status == SIGKILL; ++step) {
            put("", farm(2));
            put(".before", farm(1));
            // Game 3 without a farm has to replace both files, or farm 1 or 2 would be preferred
            // to it at the next load.
            status = killAt(step, [&] { PLSaveFile(path()).replace(toBoth ? game(3) : farm(3)); });
            wasAlone = wasAlone || !Files::exists(path());
            const int found = load();
            // A killed save may leave the old game 2 or the new 3, a finished one only 3. Game 1,
            // the shipped one or none at all is a loss.
            EXPECT_TRUE(found == 3 || (status != 0 && found == 2)) << found << " after step " << step;
            // Whatever the kill left lying about must not hinder the next save.
            PLSaveFile file(path());
            EXPECT_TRUE(file.replace(farm(4)));
            EXPECT_EQ(load(), 4) << "after step " << step;
            if (HasFailure()) return;
        }
        EXPECT_EQ(status, 0);
        EXPECT_TRUE(wasAlone) << "none of " << step << " kills came between the two renames";
    }
}

TEST_F(SaveFileTest, AnswersEveryoneAndEndsWithTheNewest) {
    int answers = 0;
    {
        PLSaveFile file(path());
        // Nothing is flushed here: the end of the scope has to see the newest game written. The
        // sum counts successes only, so games overtaken by a newer one must be answered with true
        // as well.
        for (int i = 1; i <= 200; ++i) file.write(parsed(game(i)), [&answers](bool written) { answers += written; });
    }
    EXPECT_EQ(answers, 0);                            // on the main thread alone
    MainThread::runPosted();
    EXPECT_EQ(answers, 200);
    EXPECT_EQ(load(), 200);
}

TEST_F(SaveFileTest, RecoveryTakesOnlyWholeGames) {
    PLSaveFile file(path());
    EXPECT_TRUE(write(file, 1));
    for (const char* text : {"", "{}", R"({"data":{}})", R"({"data":{"user":{"cid":""}}})"}) EXPECT_FALSE(file.replace(text)) << text;
    EXPECT_EQ(Files::read(path()), game(1));
    EXPECT_TRUE(file.replace(farm(9)));
    EXPECT_EQ(load(), 9);
    EXPECT_EQ(Files::read(path() + ".before"), game(1));
    // The one before it has a farm and would take its place.
    EXPECT_TRUE(file.replace(game(8)));
    // The second start shows that the first load left the files so that 8 is still chosen.
    for (int start = 0; start < 2; ++start) EXPECT_EQ(load(), 8);
}

}
