// When the game is written, and who hears about it.
#include "farm/FarmWorld.h"
#include "game/SaveListener.h"

#include "KVDiscountManager.h"
#include "PLDeltaManager.h"
#include "PLGameStateHandler.h"
#include "PLMultiplierPkgManager.h"
#include "PLMysteryBoxManager.h"
#include "PLOfferPackManager.h"
#include "PLPopUpManager.h"
#include "PLSaveFile.h"
#include "PLSavePause.h"
#include "PLStarterPackManager.h"
#include "WTUtil.h"

namespace {

// Changes the player's coins and looks in the file for them, to learn when the saver writes, when
// it holds back and whom it tells. Writing goes on beside the game: flush() waits for the bytes,
// and the delegates hear of it in a later frame, so settle() does both. Ticks come from
// postGameState(), forced saves from forcePostGameState(), and saveNow() answers at once. Pauses
// and the flag that disables posting stand in the way of all three; the flag outlives a game
// state, so a test that sets it has to take it back.
class SaverTest : public SavedWorld {
protected:
    // Fetched anew each time, because a flush of the game state replaces the saver's owner.
    static PLGameStateHandler* saver() { return state()->getGameStateHandler(); }

    // What a restart would find.
    static Ref<WTMap> onDisk() {
        // Without the flush a write still under way would be missed and the former game read.
        PLSaveFile::shared().flush();
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(PLSaveFile::shared().getPath()).value_or("")));
    }
    // A file without a user or without coins gives -1, which no expected sum here equals.
    static int coinsOnDisk() {
        const Ref<WTMap> game = onDisk();
        return WTMap::getIntValueForKey(
            WTMap::getValueForKey(game, "data") ? game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user") : nullptr, "coins",
            -1);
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
    // Runs until a tick finds nothing new, so that changes from setting up the farm are not
    // counted below.
    while (tick() != PLGameStateHandler::Unchanged) {}
    // A forced save starts the count of idle ticks afresh: three stay Unchanged and the fourth
    // writes. The second round shows that this write starts it again.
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
    // Now the timer has to do it; six seconds are enough for one tick.
    seconds(6);
    EXPECT_EQ(coinsOnDisk(), player()->getCoins());
}

// The tick, and whoever forces a save, may meet a harvest: they wait for its end, not for the next tick.
TEST_F(SaverTest, ASaveThatWasHeldBackFollowsTheChange) {
    state()->startPostMechanism();
    for (const bool forced : {false, true}) {
        // Brings the file level with the player, so that exactly the 5 coins of this round are
        // missing from it below.
        saver()->saveNow();
        PLSavePause harvest = PLSavePause::begin("a test harvests");
        player()->updateCoins(kOperationAdd, 5);
        if (forced) saver()->forcePostGameState(nullptr, false);
        else seconds(5.1f);
        harvest.end();
        // The end of the pause does not write by itself. The save follows shortly after, within
        // 0.2 seconds and well before another tick.
        EXPECT_EQ(coinsOnDisk(), player()->getCoins() - 5);
        seconds(0.2f);
        EXPECT_EQ(coinsOnDisk(), player()->getCoins());
    }
    PLGameState::setPostingDisabled(true);            // nothing will ever be written: nobody looks for it all the time
    saver()->forcePostGameState(nullptr, false);
    seconds(5.1f);
    // The one timer left is the regular tick. A held-back save would add a second one, which is
    // pointless while posting is disabled for good.
    EXPECT_EQ(Director::shared()->scheduler()->count(saver()), 1u);
    // Must be taken back, or the tests after this one could not save.
    PLGameState::setPostingDisabled(false);
}

TEST_F(SaverTest, EachForcedSaveAnswersItsDelegateOnceAndLater) {
    SaveListener first, second, gone;
    player()->updateCoins(kOperationAdd, 1);
    EXPECT_EQ(saver()->forcePostGameState(&first, true), PLGameStateHandler::Saved);
    EXPECT_EQ(saver()->forcePostGameState(&second, true), PLGameStateHandler::Saved);      // while the first is written
    EXPECT_EQ(saver()->forcePostGameState(&gone, true), PLGameStateHandler::Saved);
    // Whoever goes away before the answer has to be forgotten first, since the saver holds only a
    // pointer to the delegate.
    saver()->forgetDelegate(&gone);
    PLSaveFile::shared().flush();
    // The bytes are written by now, but the answers wait for the next frames. A caller is thus not
    // called back from within its own call.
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
    // The disk is mended before the file is read again. It still holds the former sum: a failed
    // write leaves the old file whole.
    mendDisk();
    EXPECT_EQ(coinsOnDisk(), before);
    // What failed is tried again by itself.
    EXPECT_EQ(saver()->postGameState(), PLGameStateHandler::Saved);
    EXPECT_EQ(coinsOnDisk(), before + 7);
}

TEST_F(SaverTest, AForcedSaveRightAfterAnotherWritesNothing) {
    const std::string& path = PLSaveFile::shared().getPath();
    // Deletes the file, forces a save and looks whether the file is back. The answer is Saved in
    // either case, so only the file tells whether something was written. The first settle() keeps
    // an earlier write from bringing it back.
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
    // Nothing has changed since the failed save, but that one does not count as written, so this
    // one may not be skipped.
    EXPECT_TRUE(writes());                            // the last one failed
}

TEST_F(SaverTest, TheLogSaysOnceWhyNothingIsSaved) {
    Log::keepIn("");
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    PLSavePause outer = PLSavePause::begin("a field is being carried");
    // The pause is not kept, so it ends with this very statement. It must not get a line about its
    // length.
    PLSavePause::begin("something short");
    for (int i = 0; i < 3; ++i) saver()->postGameState();
    Clock::advance(45);
    outer.end();
    // The log may go to either stream, so both are joined. They have to be fetched before the
    // checks, or failures would be caught as well.
    const std::string log = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
    const std::string line = "not saved: a field is being carried";
    EXPECT_NE(log.find(line), std::string::npos) << log;
    // The first and the last find are the same place, so three refused ticks gave one line.
    EXPECT_EQ(log.find(line), log.rfind(line)) << log;
    const std::size_t told = log.find("nothing was saved for 45 seconds: a field is being carried");
    ASSERT_NE(told, std::string::npos) << log;
    // Steps back to the start of the line, which has to begin with the present time. If it is the
    // first line, rfind gives npos, and adding 1 makes that 0.
    EXPECT_TRUE(log.substr(log.rfind('\n', told) + 1).starts_with(std::to_string(Clock::now()) + " ")) << log;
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
        // The delegate gets no answer yet: a pause passes, so its save is put off, not failed.
        EXPECT_EQ(saver()->forcePostGameState(&waiting, false), PLGameStateHandler::Disabled);
        inner.end();
        // Ending a pause twice counts once. Otherwise the second call would end the outer one too,
        // and the half-done change could be written.
        inner.end();
        EXPECT_TRUE(state()->isPostingDisabled());
        EXPECT_FALSE(saver()->saveNow());             // the app is closed now: the state before the change counts
        // saveNow() reports failure as the latest state is not written, but it does write the
        // state from before the pause: the 10 coins are there, the 100 are not.
        EXPECT_EQ(coinsOnDisk(), before + 10);
        frames(1);
        EXPECT_EQ(waiting.heard, "");
    }
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_EQ(saver()->postGameState(), PLGameStateHandler::Saved);
    settle();
    EXPECT_EQ(waiting.heard, "done ");
    // Both changes, 10 and 100, are there once the outer pause has ended with its block.
    EXPECT_EQ(coinsOnDisk(), before + 110);
}

TEST_F(SaverTest, ALoadVoidsOlderPauses) {
    PLSavePause old = PLSavePause::begin("a test changes something");
    const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
    ASSERT_TRUE(state()->loadGameStateFromServer(game));
    EXPECT_FALSE(state()->isPostingDisabled());
    const PLSavePause current = PLSavePause::begin("a test changes something");
    // The load has already voided this pause. Ending it now must not count against the one that
    // began after the load.
    old.end();
    EXPECT_TRUE(state()->isPostingDisabled());
    state()->resumePosting();
    state()->resumePosting();
    // One pause is open, so the first resume leads to 0 and the second must leave it there. If it
    // went to -1, this stop would only lead back to 0 and posting would go on.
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
    // Unlike a pause, which keeps the delegate waiting, the disabled state will not pass, so the
    // failure is told.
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
    const Ref<WTMap> other =
        Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"data":{"user":{"cid":"1001","coins":1},"pets":[]}})"));
    EXPECT_FALSE(state()->loadGameStateFromServer(other));      // a player without a level
    // After the refusal a save is still allowed, but it must hold the former game: the old coins,
    // and the farm sections that the refused one lacks.
    saver()->saveNow();
    EXPECT_EQ(coinsOnDisk(), before);
    EXPECT_TRUE(onDisk()->getValueForKey<WTMap>("data")->getValueForKey("grid_objs"));
}

TEST_F(SaverTest, WhatARefusedGameHadIsNotInTheNextOne) {
    // Read before anything is refused; it has none of the five offers, as the first check makes
    // sure.
    const Ref<WTMap> former = onDisk();
    const auto has = [] {
        const PLStarterPackManager* starter = state()->getStarterPackManager();
        return std::vector<bool>{state()->getMysteryBoxManager()->getModel() != nullptr, starter->getStarterPackModel() != nullptr,
            state()->getOfferPackManager()->getOfferPackModel() != nullptr,
            state()->getMuliplicationOfferManager()->getMultiplierPackModel() != nullptr,
            state()->getKVDiscountManager()->getStarterPackModel() != nullptr};
    };
    ASSERT_EQ(has(), std::vector<bool>(5, false));
    // Every term that one of the packs asks for
    std::string pack = R"({"cid":")" + std::to_string(WTUtil::getDevicePlatform()) + '"';
    for (const char* text : {"bundleId", "offer_pack_item_1_key", "offer_pack_item_2_key", "offer_pack_item_3_key", "offer_pack_item_4_key",
             "offer_pack_item_5_key", "offer_pack_bundle_id", "starter_pack_deco_item_key", "starter_pack_bundle_id"})
        pack += ",\"" + std::string(text) + R"(":"a")";
    for (const char* number : {"multiplier_factor", "price", "multiplier_pack_starts", "multiplier_pack_ends", "offer_pack_gems",
             "offer_pack_coins", "offer_pack_price", "offer_pack_start_at", "offer_pack_expire_after", "starter_pack_gems",
             "starter_pack_coins", "starter_pack_price", "starter_pack_discount_rate", "starter_pack_discounted_price",
             "starter_pack_start_at", "starter_pack_expire_after"})
        pack += ",\"" + std::string(number) + R"(":5)";
    pack += '}';
    const std::string box = R"({"type":0,"meta_id":"2_1_1","item_count":2,"open_count":1,"time_to_spawn":1800000016})";
    const Ref<WTMap> refused = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
        R"({"data":{"user":{"cid":"1001","coins":1},"mystery_box":)" + box + R"(,"starter_pack_model":)" + pack +
        R"(,"offer_pack_model":)" + pack + R"(,"muliplier_pack":)" + pack + R"(,"kv_discount_model":)" + pack + "}}"));
    EXPECT_FALSE(state()->loadGameStateFromServer(refused));
    // The models were taken in before the missing level made the load fail. Without this the last
    // check would prove nothing, as there would be nothing to clear.
    EXPECT_EQ(has(), std::vector<bool>(5, true));
    EXPECT_TRUE(state()->loadGameStateFromServer(former));
    EXPECT_EQ(has(), std::vector<bool>(5, false));
}

// A full disk takes the game only from who does not know of it.
class FullDiskTest : public FarmWorld {};

TEST_F(FullDiskTest, ThreeFailedSavesTellThePlayerOnce) {
    PLPopUpManager* popUps = state()->getPopUpManager();
    // Makes the given number of failing saves and notes for each whether a message came up, "!"
    // for yes. The new coin gives each save something to write, and clearing the messages keeps
    // one from being counted twice.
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
    // The third failure in a row tells the player, the fourth and fifth stay silent. A good save
    // in between starts the count again, so the next three end with a message too.
    EXPECT_EQ(failures(5), "..!..");
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
    EXPECT_EQ(failures(3), "..!");
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());
}

}
