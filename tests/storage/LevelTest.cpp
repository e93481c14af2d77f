/*
 * Follows experience from the gain to the level-up card. A gain raises the level and pays its
 * rewards at once, while the celebration waits for the stars to land and is remembered separately
 * in the user's saved stats. The tests therefore check both paths: purse, goods and level directly
 * after the gain, and the popups after some seconds or a new start. The level table has to be
 * loaded from a level on before it is asked about it, which needOf() does for them.
 */
#include "StorageWorld.h"

#include "PLInformationBox.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLLevelUpCellInfo.h"
#include "PLLevelUpPopUp.h"
#include "PLUserState.h"
#include "engine/Label.h"

#include <limits>

namespace {

class LevelTest : public StorageWorld {
protected:
    // With a window, because some tests press, lift and take a picture.
    LevelTest() : StorageWorld({.window = true}) {}
    // The first shown node of a kind below another that fits.
    template <class T> static T* find(Node* root, const std::function<bool(const T*)>& fits = [](const T*) { return true; }) {
        // Goes depth first and tests a node before what lies below it. A hidden match is passed
        // over, but its children are still searched. Without a root the result is null.
        for (const auto& child : root ? root->getChildren() : std::vector<Ref<Node>>{}) {
            auto* wanted = dynamic_cast<T*>(child.get());
            if (wanted && wanted->isShown() && fits(wanted)) return wanted;
            if (T* below = find<T>(child, fits)) return below;
        }
        return nullptr;
    }
    static PLLevelManager* levels() { return PLLevelManager::sharedPLLevelManager(true); }
    static PLLevelController* controller() { return PLLevelController::sharedPLLevelController(true); }
    static int needOf(int level) {
        // Loading comes before asking. Some tests call needOf() for this alone and drop the
        // number.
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
    // Stops one point short of level 2, whatever experience the saved game brought along.
    controller()->updateUserExperience(needOf(1) - 1 - player()->getExperience());
    EXPECT_EQ(player()->getLevel(), 1);
    // One point completes level 1, needOf(2) completes level 2, and 4 are left over as the
    // experience within level 3.
    controller()->updateUserExperience(1 + needOf(2) + 4);
    EXPECT_EQ(player()->getLevel(), 3);
    EXPECT_EQ(player()->getExperience(), 4);
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(player()->getBucks(), gems);
    player()->setMulitplicatinFactor(2);
    controller()->updateExperienceLevel(3, {});
    EXPECT_EQ(player()->getExperience(), 4 + 2 * 3) << "who bought the multiplier gets more";
}

// What the card of a new level says is what the player gets: gifts with their number, permissions to buy with the shop's
// sign, and what the farm may make from now on without a number.
TEST_F(LevelTest, TheCardPromisesNoMoreThanTheLevelBrings) {
    needOf(2);
    const auto held = [](const std::string& key) { return goods()->getCountForKey(key); };
    const auto silo = {std::string("3_2_2"), std::string("3_3_1")};
    for (const int level : {2, 3}) {
        // Counted before the gain, because the gifts are in the silo as soon as the level is
        // reached.
        std::map<std::string, int> before;
        for (const std::string& key : silo) before[key] = held(key);
        controller()->updateUserExperience(needOf(level - 1));
        ASSERT_EQ(player()->getLevel(), level);
        const Ref<WTMap> card = Ref<WTMap>::adopt(levels()->getUnlockedDtoItemsForLevelR(level));
        ASSERT_TRUE(card);
        for (const std::string& key : silo)
            if (const auto* entry = card->getValueForKey<PLLevelUpCellInfo>(key)) {
                EXPECT_EQ(entry->getCount(), held(key) - before[key]) << key;
                EXPECT_FALSE(entry->isForSale());
                EXPECT_TRUE(entry->isNew());
            }
        ASSERT_TRUE(card->getValueForKey<PLLevelUpCellInfo>("1_2_1"));
        EXPECT_TRUE(card->getValueForKey<PLLevelUpCellInfo>("1_2_1")->isForSale());
    }
}

// The game ended while the stars of two levels flew: their card comes with the next start, and has what both brought.
TEST_F(LevelTest, ALevelThatWasNotCelebratedIsAfterTheNextStart) {
    // Enough for two levels at once. The level is 3 immediately, but until the stars land there is
    // nothing beyond level 1 to celebrate.
    controller()->updateExperienceLevel(needOf(1) + needOf(2), {});
    ASSERT_EQ(player()->getLevel(), 3);
    EXPECT_EQ(controller()->getLevelToCelebrate(), 1);
    const Ref<WTMap> saved = Ref<WTMap>::adopt(state()->getUserStats()->getMapR());
    // Imitates a new start: both managers are dropped and the celebrated level is wiped, so the 1
    // expected below can come only from the saved map.
    PLLevelController::releaseShared();
    PLLevelManager::releaseShared();
    state()->getUserStats()->setCelebratedLevel(0);
    state()->getUserStats()->loadFromServerMap(saved);
    EXPECT_EQ(controller()->getCelebratedLevel(), 1);
    EXPECT_EQ(controller()->getLevelToCelebrate(), 3);
    // Level 3 reached, level 1 the last one celebrated: the card has to cover 2 and 3 together.
    auto* card = PLLevelUpPopUp::getInstance(3, 1);
    popUps()->addAndShowPopUp(card);
    frames(2);
    EXPECT_TRUE(find<Label>(card, [](const Label* label) { return label->getString() == "Bakery"; })) << "of level 2";
    controller()->setCelebratedLevel(3);
    // Once the celebration has caught up with the level, the record is left out of the saved map.
    EXPECT_FALSE(Ref<WTMap>::adopt(state()->getUserStats()->getMapR())->getValueForKey("celebrated_level"));
}

TEST_F(LevelTest, TheTableEndsWithoutLosingExperience) {
    // The comma operators set the player to a level and load the table from there before asking
    // for the next level. The loop ends with last as the highest one that exists.
    int last = 1;
    while (player()->setLevel(last), levels()->updateJsonFromServerFromLevel(last), levels()->isLevelExist(last + 1)) ++last;
    ASSERT_GT(last, 10);
    player()->setExperience(0);
    // No further level can use these points up, so all of them must remain as experience.
    controller()->updateUserExperience(1'000'000);
    EXPECT_EQ(player()->getLevel(), last);
    EXPECT_EQ(player()->getExperience(), 1'000'000);
    for (const int level : {last - 1, last}) {
        const Ref<PLLevelUpPopUp> card(PLLevelUpPopUp::getInstance(level, level - 1));
        const std::string heading = static_cast<Label*>(memberOf(card, "unlockDescLabel"))->getString();
        EXPECT_EQ(heading.starts_with("The highest level"), level == last) << heading;
    }
    levels()->updateJsonFromServerFromLevel(std::numeric_limits<int>::max());     // a damaged record: it returns
}

TEST_F(LevelTest, StarsThatLandOpenTheLevelUp) {
    controller()->updateExperienceLevel(needOf(1), {400, 300});
    EXPECT_EQ(player()->getLevel(), 2) << "the level is safe before the stars land";
    seconds(3);
    auto* popup = popUp<PLLevelUpPopUp>(kPopUpLevelUp);
    ASSERT_TRUE(popup);
    EXPECT_GE(popup->numberOfCellsInTableView(nullptr), 1);
    // The first entry tells about itself while the finger is on it.
    press(280, 395);
    seconds(0.2f);
    auto* box = find<PLInformationBox>(PLControlLayer::sharedControlLayer(true));
    EXPECT_TRUE(find<Label>(box, [](const Label* label) { return label->getString().find("Field") != std::string::npos; }));
    shot("storage_level_pressed");
    popup->closeButtonPressed();
    EXPECT_FALSE(popUp<PLLevelUpPopUp>(kPopUpLevelUp));
    // The closed popup must not block the next one.
    EXPECT_TRUE(popUps()->canAdd());
    seconds(1);
    EXPECT_EQ(box->getPosition(), Point()) << "the box leaves with the popup, though the finger never lifted";
    lift(280, 395);
}

TEST_F(LevelTest, StarsInFlightTogetherCelebrateEachLevelOnce) {
    const int first = needOf(1), second = needOf(2);
    // Both gains come before any star has landed, so two celebrations are pending at the same
    // time.
    controller()->updateExperienceLevel(first, {400, 300});
    controller()->updateExperienceLevel(second, {400, 300});
    ASSERT_EQ(player()->getLevel(), 3);
    const auto patches = [](int level) { return levels()->getStoreItemCountForItemAndLevel("1_2_1", level, "storeItems"); };
    // Without a difference between the levels, the count of new items at the end would prove
    // nothing.
    ASSERT_GT(patches(3), patches(1));
    for (const char* reached : {"level 2", "level 3"}) {
        seconds(3);
        // The Ref keeps the popup alive while closing takes it off the screen.
        const Ref<PLLevelUpPopUp> popup(popUp<PLLevelUpPopUp>(kPopUpLevelUp));
        ASSERT_TRUE(popup) << reached;
        EXPECT_TRUE(find<Label>(popup, [&](const Label* label) { return label->getString().ends_with(reached); })) << reached;
        popup->closeButtonPressed();
    }
    // Each level adds its own share once. Counting from level 1 for both cards would give too
    // many.
    EXPECT_EQ(controller()->getNewItems("1_2_1"), patches(3) - patches(1));
    seconds(1);
    EXPECT_FALSE(popUp<PLLevelUpPopUp>(kPopUpLevelUp));
}

}
