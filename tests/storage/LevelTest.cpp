#include "StorageWorld.h"

#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLLevelUpPopUp.h"

namespace {

class LevelTest : public StorageWorld {
protected:
    static PLLevelManager* levels() { return PLLevelManager::sharedPLLevelManager(true); }
    static PLLevelController* controller() { return PLLevelController::sharedPLLevelController(true); }
    static int needOf(int level) {
        levels()->updateJsonFromServerFromLevel(level);
        return levels()->getRequiredXpsForLevel(level);
    }
};

TEST_F(LevelTest, OneGainWalksThroughAllItsLevelsAndPaysEach) {
    ASSERT_EQ(player()->getLevel(), 1);
    purse(0, 0);
    int coins = 0, gems = 0;
    for (const int level : {2, 3}) {
        needOf(level);
        coins += levels()->getRewardCoinsForLevel(level);
        gems += levels()->getRewardBucksForLevel(level);
    }
    ASSERT_GT(coins, 0);
    controller()->updateUserExperience(needOf(1) - 1 - player()->getExperience());
    EXPECT_EQ(player()->getLevel(), 1);
    controller()->updateUserExperience(1 + needOf(2) + 4);
    EXPECT_EQ(player()->getLevel(), 3);
    EXPECT_EQ(player()->getExperience(), 4);
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(player()->getBucks(), gems);
}

TEST_F(LevelTest, TheTableEndsWithoutLosingExperience) {
    int last = 1;
    while (player()->setLevel(last), levels()->updateJsonFromServerFromLevel(last), levels()->isLevelExist(last + 1)) ++last;
    ASSERT_GT(last, 10);
    player()->setExperience(0);
    controller()->updateUserExperience(1'000'000);
    EXPECT_EQ(player()->getLevel(), last);
    EXPECT_EQ(player()->getExperience(), 1'000'000);
}

TEST_F(LevelTest, StarsThatLandOpenTheLevelUp) {
    controller()->updateExperienceLevel(needOf(1), {400, 300});
    EXPECT_EQ(player()->getLevel(), 2) << "the level is safe before the stars land";
    seconds(3);
    auto* popup = popUp<PLLevelUpPopUp>(LEVEL_UP);
    ASSERT_TRUE(popup);
    EXPECT_GE(popup->numberOfCellsInTableView(nullptr), 1);
    popup->closeButtonPressed();
    EXPECT_FALSE(popUp<PLLevelUpPopUp>(LEVEL_UP));
    EXPECT_TRUE(popUps()->canAdd());
}

}
