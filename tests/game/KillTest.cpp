// The game is killed at random moments of random changes. Each restart must find a whole game that is no older
// than the last save that reported success.
#include "farm/FarmWorld.h"

#include "PLDeltaManager.h"
#include "PLGameStateDelegate.h"
#include "PLGameStateHandler.h"
#include "PLRecord.h"
#include "PLSaveFile.h"
#include "PLSavePause.h"

#include <csignal>
#include <optional>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Checks that the save file survives a SIGKILL at unplanned moments. The parent writes a first
// game, then forks one child per round that loads it, changes and saves it in an endless loop, and
// sends the log count of each forced save that succeeded through a pipe. After the kill the parent
// drains the pipe, loads the file itself and compares: the six shares must equal the coins, and
// the log count must not fall below the highest one reported. The file carries over, so each child
// goes on from what the last one left.
constexpr pl_kObjectType KINDS[] = {kObjectCrop, kObjectTree, kObjectInventoryItem, kObjectPet, kObjectBarnItem, kObjectTrain};
// Goes with KINDS entry by entry: a kind added only there would go unchecked, and a section added
// only here would make each game look half changed.
constexpr const char* SECTIONS[] = {"patches", "trees", "inventory", "pets", "barn_items", "train"};

// Every whole change sets all of these to the number of coins.
struct Share : PLRecord {
    int value;
    explicit Share(int number) : value(number) {}
    WTMap* getMapR() const override {
        Ref<WTMap> map = makeRef<WTMap>();
        map->setString("cid", "share");
        map->setInt("value", value);
        return map.detach();
    }
};

class KillTest : public SavedWorld {
protected:
    static PLGameStateHandler* saver() { return state()->getGameStateHandler(); }
    static PLDeltaManager* recorder() { return PLDeltaManager::sharedDeltaManager(true); }
    static const WTMap* userIn(const WTMap* game) { return game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user"); }

    // The count of changes in a whole game; nothing for one that holds half a change.
    static std::optional<std::int64_t> changesIn(const WTMap* game) {
        const auto* data = game->getValueForKey<WTMap>("data");
        const auto* grid = data->getValueForKey<WTMap>("grid_objs");
        const int coins = WTMap::getIntValueForKey(userIn(game), "coins", -1);
        for (const char* section : SECTIONS) {
            // A section is looked for under grid_objs first, then directly under data. A map is
            // taken as the share itself; an array is searched for the entry whose cid is "share".
            const WTObject* found = grid->getValueForKey(section) ? grid->getValueForKey(section) : data->getValueForKey(section);
            const WTMap* share = dynamic_cast<const WTMap*>(found);
            if (const auto* entries = dynamic_cast<const WTArray*>(found))
                for (const auto& entry : *entries)
                    if (const auto* map = static_cast<const WTMap*>(entry.get()); WTMap::getStringValueForKey(map, "cid", "") == "share")
                        share = map;
            // The fallbacks differ, -1 for coins and -2 for a value, so two missing numbers do not
            // pass as equal. With coins at 12, five shares at 12 and one at 11, the result is
            // empty.
            if (!share || WTMap::getIntValueForKey(share, "value", -2) != coins) return {};
        }
        return WTMap::getLongValueForKey(userIn(game), "log_count", 0);
    }

    // Reports each save that succeeded by the count of changes it must hold.
    struct Report : PLGameStateDelegate {
        int pipe;
        std::int64_t changes;
        Report(int end, std::int64_t count) : pipe(end), changes(count) {}
        // Deletes itself after reporting, so it must be created with new and be called only once.
        void plRequestSucess(VGRequestHandler*) override {
            if (::write(pipe, &changes, sizeof changes) != sizeof changes) std::_Exit(1);
            delete this;
        }
        void plRequestFailed(VGRequestHandler*, unsigned) override { std::_Exit(2); }
    };

    void change() {
        // Lives until the function returns, so the save calls in the loop fall inside the pause,
        // when the coins already count this change but some shares still hold the old number.
        const PLSavePause pause = PLSavePause::begin("a test changes something");
        player()->updateCoins(kOperationAdd, 1);
        for (const pl_kObjectType kind : KINDS) {
            if (random() % 20 == 0) saver()->saveNow();           // the app leaves the screen in the midst of it
            if (random() % 10 == 0) saver()->postGameState();
            recorder()->addObject(makeRef<Share>(player()->getCoins()), kind);
        }
    }

    // Runs in the forked child and must not return into the test, which belongs to the parent.
    // Each way out is _Exit with its own code, which the parent sees as a failure because it
    // expects death by SIGKILL.
    [[noreturn]] void play(int pipe, unsigned seed) {
        random.seed(seed);
        const bool found = PLSaveFile::shared().load("", [](WTMap* game) {
            recorder()->setgameStateData(game);
            return player()->loadFromServerMap(userIn(game));
        });
        if (!found) std::_Exit(3);
        while (true) {
            change();
            if (random() % 3 == 0) saver()->forcePostGameState(new Report(pipe, player()->getLogCount()), false);
            else if (random() % 3 == 0) saver()->postGameState();
            frames(1);
        }
    }

    std::mt19937 random{4711};
};

TEST_F(KillTest, EachRestartFindsAWholeGame) {
    constexpr int ROUNDS = 200;
    change();
    ASSERT_TRUE(saver()->saveNow());
    frames(1);
    PLSaveFile::releaseShared();                      // with its thread, which a fork would lose
    std::int64_t reported = player()->getLogCount(), saves = 0;
    unsigned longest = 80'000;                        // microseconds to live; a slow machine needs more to save at all
    for (int round = 0; round < ROUNDS; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const unsigned seed = static_cast<unsigned>(random()), wait = static_cast<unsigned>(random()) % longest;
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) play(ends[1], seed);
        // Without this the parent would hold a write end itself, and the read loop below would
        // block instead of meeting the end of the pipe.
        close(ends[1]);
        usleep(wait);
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "ended by itself: " << status;
        // Reports written before the kill stay readable in the pipe. The maximum is kept across
        // rounds, so a later game may not fall behind an earlier report either.
        for (std::int64_t count = 0; read(ends[0], &count, sizeof count) == sizeof count; ++saves) reported = std::max(reported, count);
        close(ends[0]);
        PLSaveFile file(PLSaveFile::shared().getPath());
        ASSERT_TRUE(file.load("", [&](WTMap* game) {
            const std::optional<std::int64_t> found = changesIn(game);
            EXPECT_TRUE(found) << "half a change in round " << round;
            EXPECT_GE(found.value_or(0), reported) << "lost changes in round " << round;
            return true;
        })) << "no game in round " << round;
        EXPECT_FALSE(Files::exists(file.getPath() + ".damaged"));
        if (HasFailure()) break;
        // Checked every tenth round: at round 9, fewer than 4 saves double the limit from 80,000
        // to 160,000. The last doubling starts at 1,280,000, so it ends at 2,560,000 at most.
        if (round % 10 == 9 && saves < round / 2 && longest < 2'000'000) longest *= 2;
    }
    EXPECT_GT(saves, ROUNDS / 4);                     // else the kills hit nothing
    RecordProperty("saves", static_cast<int>(saves));
    std::printf("%lld saves reported in %d rounds\n", static_cast<long long>(saves), ROUNDS);
}

}
