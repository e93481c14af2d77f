// The whole way of a farm: played, saved, the game ended, started again.
#include "farm/FarmWorld.h"

#include "PLBarnManager.h"
#include "PLDeltaManager.h"
#include "PLGameStateHandler.h"
#include "PLSaveFile.h"
#include "PLStorageManager.h"
#include "PLUserState.h"

#include <map>

namespace {

// Compares the farm before and after a restart by the text that each model writes of itself.
// each() hands over the farm's lists together with the barn's and the silo's stock, and models()
// turns them into a sorted map. The test records all objects anew, changes stock and coins, saves,
// gives up the state and the shared objects, and loads from the file. The order matters: what is
// compared has to be noted after the last change and before the flush.
class RestartTest : public SavedWorld {
protected:
    // Every model that stands on the farm, as it writes itself.
    static std::map<std::string, std::string> models() {
        std::map<std::string, std::string> records;
        // Takes a null list as an empty one, because some of the farm's lists are passed on as
        // they come.
        const auto note = [&records](const WTArray* list) {
            for (std::size_t i = 0; list && i < list->count(); ++i)
                if (const auto* model = list->getValueAtIndex<PLRecord>(i)) {
                    const auto map = Ref<WTMap>::adopt(model->getMapR());
                    // Id and meta id together make the key, so models that share one of the two
                    // stay apart. The value is the whole record, so any differing field fails the
                    // comparison.
                    records[WTMap::getStringValueForKey(map, "cid", "") + WTMap::getStringValueForKey(map, "meta_id", "")] =
                        WTJsonUtil::getStringFromMap(map);
                }
        };
        each([&](const WTArray* list) { note(list); });
        return records;
    }
    template <class Do> static void each(Do take) {
        const PLFarm* own = currentFarm();
        // These lists are handed over to the caller. The references in the braces hold them until
        // the loop ends, and take() must not keep the bare pointer.
        for (const Ref<WTArray>& list : {Ref<WTArray>::adopt(own->getTreesR()), Ref<WTArray>::adopt(own->getMakersR()),
                 Ref<WTArray>::adopt(own->getHabitatsR()), Ref<WTArray>::adopt(own->getPetHousesR()),
                 Ref<WTArray>::adopt(PLBarnManager::sharedBarnManager(true)->getAllStorageItemsForStorageIdR("3")),
                 Ref<WTArray>::adopt(PLStorageManager::sharedStorageManager(true)->getAllStorageItemsForStorageIdR("2"))})
            take(list.get());
        // These lists belong to the farm and are only borrowed, so nothing is adopted here.
        for (const WTArray* list : {own->getBarns(), own->getSilos(), own->getPatches(), own->getDecorations(), own->getroadsideShops(),
            own->getFeaturedItems(), own->getObstacles()}) take(list);
    }
};

TEST_F(RestartTest, TheFarmComesBackAsItWas) {
    // Everything is recorded anew: kinds that are recorded elsewhere than the load reads them would be lost.
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    each([&](const WTArray* list) {
        for (std::size_t i = 0; list && i < list->count(); ++i)
            if (const auto* model = list->getValueAtIndex<PLObject>(i)) recorder->addObject(model, model->getStoredKind());
    });
    // The barn must hold 5 of this item after the restart, so 2 were there before; of the silo's
    // item there were none, and the 6 added are all.
    PLBarnManager::sharedBarnManager(true)->addItem("3_5_1", 3, "3");
    PLStorageManager::sharedStorageManager(true)->addItem("3_2_3", 6, "2");
    player()->updateCoins(kOperationAdd, 77);
    const int coins = player()->getCoins();
    const std::map<std::string, std::string> before = models();
    // Guards against two empty farms being found equal.
    ASSERT_GT(before.size(), 20u);
    ASSERT_TRUE(state()->getGameStateHandler()->saveNow());

    state()->flushGameState();
    // Changes the state that has just been flushed. The save that follows reports success, yet
    // this reward must not be in the file, as the last check shows.
    state()->getUserStats()->updateRewardMap("too early");
    EXPECT_TRUE(state()->getGameStateHandler()->saveNow());       // the app leaves the screen while the game restarts
    PLDeltaManager::releaseShared();
    PLSaveFile::releaseShared();
    // Here the real load reads the game, so a section that it looks for elsewhere than the
    // recorder wrote it is missing from models().
    EXPECT_TRUE(PLSaveFile::shared().load("", [](WTMap* game) { return state()->loadGameStateFromServer(game); }));
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(PLBarnManager::sharedBarnManager(true)->getCountForKey("3_5_1"), 5);
    EXPECT_EQ(PLStorageManager::sharedStorageManager(true)->getCountForKey("3_2_3"), 6);
    EXPECT_EQ(models(), before);
    EXPECT_FALSE(state()->getUserStats()->isRewardedAlready("too early"));
}

}
