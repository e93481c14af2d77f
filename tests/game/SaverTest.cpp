// When the game is written, and who hears about it.
#include "farm/FarmWorld.h"
#include "game/SaveListener.h"

#include "PLDeltaManager.h"
#include "PLGameStateHandler.h"
#include "PLPopUpManager.h"
#include "PLSaveFile.h"
#include "PLSavePause.h"

namespace {

class SaverTest : public SavedWorld {
protected:
    static PLGameStateHandler* saver() { return state()->getGameStateHandler(); }

    // What a restart would find.
    static Ref<WTMap> onDisk() {
        PLSaveFile::shared().flush();
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(PLSaveFile::shared().getPath()).value_or("")));
    }
    static int coinsOnDisk() {
        const Ref<WTMap> game = onDisk();
        return WTMap::getIntValueForKey(WTMap::getValueForKey(game, "data") ? game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user") : nullptr, "coins", -1);
    }
    void settle() {
        PLSaveFile::shared().flush();
        frames(1);
    }
};

TEST_F(SaverTest, TicksWriteChangesAtOnceAndAFarmAtRestEachFourthTime) {
    const auto tick = [this] {
        const int status = saver()->postGameState();
        settle();
        return status;
    };
    while (tick() != PLGameStateHandler::Unchanged) {}
    saver()->forcePostGameState(nullptr, false);
    settle();
    for (int round = 0; round < 2; ++round) {
        for (int i = 0; i < 3; ++i) EXPECT_EQ(tick(), PLGameStateHandler::Unchanged);
        EXPECT_EQ(tick(), PLGameStateHandler::Saved);
    }
    player()->updateCoins(kOperationAdd, 5);
    EXPECT_EQ(tick(), PLGameStateHandler::Saved);
    EXPECT_EQ(coinsOnDisk(), player()->getCoins());
    state()->startPostMechanism();
    player()->updateCoins(kOperationAdd, 5);
    seconds(6);
    EXPECT_EQ(coinsOnDisk(), player()->getCoins());
}

TEST_F(SaverTest, EachForcedSaveAnswersItsDelegateOnceAndLater) {
    SaveListener first, second, gone;
    player()->updateCoins(kOperationAdd, 1);
    EXPECT_EQ(saver()->forcePostGameState(&first, true), PLGameStateHandler::Saved);
    EXPECT_EQ(saver()->forcePostGameState(&second, true), PLGameStateHandler::Saved);      // while the first is written
    EXPECT_EQ(saver()->forcePostGameState(&gone, true), PLGameStateHandler::Saved);
    saver()->forgetDelegate(&gone);
    PLSaveFile::shared().flush();
    EXPECT_EQ(first.heard + second.heard, "");
    frames(2);
    EXPECT_EQ(first.heard, "done ");
    EXPECT_EQ(second.heard, "done ");
    EXPECT_EQ(gone.heard, "");
}

TEST_F(SaverTest, SuccessMeansThatTheBytesAreOnDisk) {
    saver()->saveNow();
    const int before = coinsOnDisk();
    SaveListener waiting;
    breakDisk();
    player()->updateCoins(kOperationAdd, 7);
    saver()->forcePostGameState(&waiting, false);
    settle();
    EXPECT_EQ(waiting.heard, "failed 10 ");
    EXPECT_FALSE(saver()->saveNow());
    mendDisk();
    EXPECT_EQ(coinsOnDisk(), before);
    // What failed is tried again by itself.
    EXPECT_EQ(saver()->postGameState(), PLGameStateHandler::Saved);
    EXPECT_EQ(coinsOnDisk(), before + 7);
}

TEST_F(SaverTest, AForcedSaveRightAfterAnotherWritesNothing) {
    const std::string& path = PLSaveFile::shared().getPath();
    const auto writes = [&](SaveListener* listener = nullptr) {
        settle();
        std::filesystem::remove(path);
        EXPECT_EQ(saver()->forcePostGameState(listener, false), PLGameStateHandler::Saved);
        settle();
        return Files::exists(path);
    };
    SaveListener listener;
    EXPECT_TRUE(writes());
    EXPECT_FALSE(writes());
    player()->updateCoins(kOperationAdd, 1);
    EXPECT_TRUE(writes());
    EXPECT_FALSE(writes());
    EXPECT_TRUE(writes(&listener));                   // somebody waits for it
    EXPECT_EQ(listener.heard, "done ");

    player()->updateCoins(kOperationAdd, 1);
    breakDisk();
    saver()->forcePostGameState(nullptr, false);
    settle();
    mendDisk();
    EXPECT_TRUE(writes());                            // the last one failed
}

TEST_F(SaverTest, TheLogSaysOnceWhyNothingIsSaved) {
    Log::keepIn("");
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    PLSavePause outer = PLSavePause::begin("a field is being carried");
    PLSavePause::begin("something short");
    for (int i = 0; i < 3; ++i) saver()->postGameState();
    Clock::advance(45);
    outer.end();
    const std::string log = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    const std::string line = "not saved: a field is being carried";
    EXPECT_NE(log.find(line), std::string::npos) << log;
    EXPECT_EQ(log.find(line), log.rfind(line)) << log;
    EXPECT_NE(log.find("nothing was saved for 45 seconds: a field is being carried"), std::string::npos) << log;
    EXPECT_EQ(log.find("seconds: something short"), std::string::npos) << log;
}

TEST_F(SaverTest, AHalfDoneChangeIsNeverWritten) {
    EXPECT_TRUE(saver()->saveNow());
    const int before = coinsOnDisk();
    player()->updateCoins(kOperationAdd, 10);         // a whole change that waits for the next tick
    Clock::advance(1);
    SaveListener waiting;
    {
        const PLSavePause outer = PLSavePause::begin("a test changes something");
        PLSavePause inner = PLSavePause::begin("a test changes something");
        player()->updateCoins(kOperationAdd, 100);
        EXPECT_EQ(saver()->postGameState(), PLGameStateHandler::Disabled);
        EXPECT_EQ(saver()->forcePostGameState(&waiting, false), PLGameStateHandler::Disabled);
        inner.end();
        inner.end();
        EXPECT_TRUE(state()->isPostingDisabled());
        EXPECT_FALSE(saver()->saveNow());             // the app is closed now: the state before the change counts
        EXPECT_EQ(coinsOnDisk(), before + 10);
        frames(1);
        EXPECT_EQ(waiting.heard, "");
    }
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(saver()->postGameState(), PLGameStateHandler::Saved);
    settle();
    EXPECT_EQ(waiting.heard, "done ");
    EXPECT_EQ(coinsOnDisk(), before + 110);
}

TEST_F(SaverTest, ALoadVoidsOlderPauses) {
    PLSavePause old = PLSavePause::begin("a test changes something");
    const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    ASSERT_TRUE(state()->loadGameStateFromServer(game));
    EXPECT_FALSE(state()->isPostingDisabled());
    const PLSavePause current = PLSavePause::begin("a test changes something");
    old.end();
    EXPECT_TRUE(state()->isPostingDisabled());
    state()->resumePosting();
    state()->resumePosting();
    state()->stopPosting();
    EXPECT_TRUE(state()->isPostingDisabled());        // never below 0
}

TEST_F(SaverTest, NothingIsWrittenOverARestoredGame) {
    saver()->saveNow();
    const int before = coinsOnDisk();
    PLGameState::setPostingDisabled(true);
    player()->updateCoins(kOperationAdd, 5);
    SaveListener waiting;
    EXPECT_EQ(saver()->forcePostGameState(&waiting, false), PLGameStateHandler::Disabled);
    EXPECT_FALSE(saver()->saveNow());
    frames(1);
    EXPECT_EQ(waiting.heard, "failed 10 ");
    EXPECT_EQ(coinsOnDisk(), before);

    state()->flushGameState();                        // a restart makes a new game state
    EXPECT_TRUE(state()->isPostingDisabled());
    EXPECT_FALSE(saver()->saveNow());
    EXPECT_EQ(coinsOnDisk(), before);
    PLGameState::setPostingDisabled(false);
}

TEST_F(SaverTest, ARefusedGameLeavesTheFormerOne) {
    saver()->saveNow();
    const int before = coinsOnDisk();
    const Ref<WTMap> other = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"data":{"user":{"cid":"1001","coins":1},"pets":[]}})"));
    EXPECT_FALSE(state()->loadGameStateFromServer(other));      // a player without a level
    saver()->saveNow();
    EXPECT_EQ(coinsOnDisk(), before);
    EXPECT_TRUE(onDisk()->getValueForKey<WTMap>("data")->getValueForKey("grid_objs"));
}

// A full disk takes the game only from who does not know of it.
class FullDiskTest : public FarmWorld {};

TEST_F(FullDiskTest, ThreeFailedSavesTellThePlayerOnce) {
    PLPopUpManager* popUps = state()->getPopUpManager();
    const auto failures = [&](int count) {
        breakDisk();
        std::string alerts;
        for (int save = 0; save < count; ++save) {
            player()->updateCoins(kOperationAdd, 1);
            state()->getGameStateHandler()->postGameState();
            PLSaveFile::shared().flush();
            frames(1);
            alerts += popUps->shouldRemovePopUp() ? "!" : ".";
            popUps->removeAllPopUps();
        }
        mendDisk();
        return alerts;
    };
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
    EXPECT_EQ(failures(5), "..!..");
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
    EXPECT_EQ(failures(3), "..!");
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
}

}
