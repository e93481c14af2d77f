/*
 * Books experience on the player, carries what exceeds a level's need into the next level, and
 * pays or takes back coins, gems and items as levels come and go. Gains enter through
 * updateExperienceLevel or updateUserExperience and end in gain, which runs performLevelUpTasks
 * once per level reached; takeExperienceBack walks the same way down. The celebration works from
 * two markers, the level last celebrated and the last one shown. Shop counts start in newItems_,
 * which updateShopCountAndFlags turns into tab counts and flags and resetBubbleCountForTab takes
 * away again.
 */
#include "PLLevelController.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLMysteryBoxManager.h"
#include "PLNpcVisitorManager.h"
#include "PLPeddlerManager.h"
#include "PLQuestManager.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "VGObject.h"
#include "WTConversion.h"
#include "WTMap.h"
#include "engine/Label.h"

#include <algorithm>
#include <cstdlib>

namespace {

Ref<PLLevelController> theLevelController;

// The need of the player's level; the table is read anew when it does not reach that far.
int needOf(int level) {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    // A 0 can mean that the row is not held yet, so the rows around this level are read once. A
    // second 0 stands, and the callers then stop.
    if (levels->getRequiredXpsForLevel(level) == 0) levels->updateJsonFromServerFromLevel(level);
    return levels->getRequiredXpsForLevel(level);
}

// Key and number of each good in a level's lists, where something new is written "N2"
template <class Each>
void forEachGift(const WTMap* counts, Each each) {
    if (!counts) return;
    for (const auto& [item, unused] : *counts) {
        if (item.empty() || !VGObject::getObjectForKey(item)) continue;
        const std::string text = WTMap::getStringValueForKey(counts, item, "");
        const std::size_t mark = text.find('N');
        // The digits after the mark count, or the whole text without one: "N2" gives 2, "1" gives
        // 1, and "N0" gives 0 and is passed over.
        const int count = std::atoi(text.c_str() + (mark == std::string::npos ? 0 : mark + 1));
        if (count > 0) each(item, count);
    }
}

template <class Each>
void forEachGiftOfLevel(int level, Each each) {
    // Goods for sale and outputs of trees and makers are not given away. The level's unlocks must
    // have been read before, otherwise nothing is visited.
    for (const char* category : {"siloItems", "Animalfeed", "obstacles"})
        forEachGift(PLLevelManager::sharedPLLevelManager(true)->getStoreItemsInfoForLevel(level, category), each);
}

void store(const std::string& item, int count) { PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(item, count); }

}

PLLevelController* PLLevelController::sharedPLLevelController(bool create) {
    if (!theLevelController && create) theLevelController = makeRef<PLLevelController>();
    return theLevelController;
}

void PLLevelController::releaseShared() { theLevelController = nullptr; }
PLLevelController::PLLevelController() : fromLevel_(player()->getLevel()), shown_(fromLevel_) {}

// Experience

int PLLevelController::getGain(int xp) {
    // The product is formed in 64 bits and then cut to the range of int, so a large factor cannot
    // turn a gain negative. A negative xp counts as one point: with a factor of 2 it brings 2,
    // while 0 stays 0.
    const std::int64_t wanted = static_cast<std::int64_t>(xp < 0 ? 1 : xp) * player()->getMulitplicatinFactor();
    return WTConversion::saturated(wanted);
}

// Also as long as he reads it: the store may bring another factor meanwhile.
void PLLevelController::showGain(Label* label, int xp) {
    const auto show = [label, xp](float) { label->setString(PLUtil::getAmountText(getGain(xp))); };
    show(0);
    label->unschedule("showGain");
    label->schedule({label, "showGain", show}, 1);
}

void PLLevelController::updateExperienceLevel(int xp, Point from) {
    const int gained = getGain(xp);
    // The stars get level and experience from before the gain, so this must precede gain(). Both
    // use one result, so they agree even if the factor changes.
    playAinmationOnUpdateExperience(gained, from, player()->getLevel(), player()->getExperience());
    gain(gained);
}

void PLLevelController::giveCompletionXp(const std::string& key, Point from) {
    const auto* good = dynamic_cast<const PLVGStorageOperationProduct*>(VGObject::getObjectForKey(key));
    if (good && good->getCompletionXp() != 0) updateExperienceLevel(good->getCompletionXp(), from);
}

void PLLevelController::updateUserExperience(int xp) {
    gain(xp);
    levelShown(playerLevel());                        // no star comes that would show it
}

void PLLevelController::playAinmationOnUpdateExperience(int xp, Point from, int level, int userXp) {
    const Ref<PLBezierEffectControlLayer> stars = makeRef<PLBezierEffectControlLayer>();
    stars->setUserLevel(level);
    stars->setUserXps(userXp);
    stars->createBezierStars(from, xp, kBezierXp, "xpStar.png", 0.7f);
}

void PLLevelController::gain(int xp) {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    int level = player()->getLevel(), need = needOf(level);
    if (need == 0) return;
    std::int64_t total = static_cast<std::int64_t>(player()->getExperience()) + xp;
    // On the last level of the table the experience keeps growing past the need, since there is
    // nothing to go up to.
    if (total < need || !levels->isLevelExist(level + 1)) return player()->setExperience(total);
    // performLevelUpTasks stores the rest in each round, so nothing is left to write after the
    // loop. With 90 points at level 5, which needs 100, a gain of 130 makes 220: level 6 starts
    // with 120 and, if it needs 150, the loop ends there.
    while (need > 0 && total >= need && levels->isLevelExist(level + 1)) {
        total -= need;
        performLevelUpTasks(static_cast<int>(total), ++level);
        need = needOf(level);
    }
}

void PLLevelController::performLevelUpTasks(int xp, int level) {
    const PLSavePause pause = PLSavePause::begin("a new level is being paid out");
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    game()->getUserStats()->setOrderIndex(0);
    // A value above 0 means that an earlier level still waits for its celebration and must stay:
    // going from 5 to 7 in one gain keeps 5. It is taken before setLevel, or it would name the new
    // level.
    if (game()->getUserStats()->getCelebratedLevel() <= 0) game()->getUserStats()->setCelebratedLevel(playerLevel());
    player()->setLevel(level);
    player()->setExperience(xp);
    levels->updateJsonFromServerFromLevel(level);     // the table follows the player
    insertUnlockOutputsToInventory(level);
    if (const int coins = levels->getRewardCoinsForLevel(level); coins > 0) {
        farm()->updateAndLogCurrency(coins, kOperationAdd, kPremiumCoins, "LEVELUPREWARDS");
        hud()->updateCoinsBarWithEffect(player()->getCoins());
    }
    if (const int gems = levels->getRewardBucksForLevel(level); gems > 0) {
        farm()->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, "LEVELUPREWARDS");
        hud()->updateBucksBarWithEffect(player()->getBucks());
    }
    PLAnalyticsManager::sharedPLAnalyticsManager()->logLevelUpEvent("LEVELUP");
    if (game()->getQuestManager()) game()->getQuestManager()->appendQuestItemsUptoCurrentLevel();
    inviteNewcomers();
}

// Who was there before, or comes only where the own farm is loaded again, is begun by its loading.
void PLLevelController::inviteNewcomers() {
    if (isVisiting() || !PLMainController::getMainController()) return;
    game()->getNPCVisitorManager()->schedualNewNPC();
    if (!game()->getPeddlerManager()->getPeddlerModel()) game()->getPeddlerManager()->schedulePeddler();
    if (!game()->getMysteryBoxManager()->getModel()) game()->getMysteryBoxManager()->checkAndRunScheduleForMysteryBox();
}

// The reverse of gain()
void PLLevelController::takeExperienceBack(int xp, const std::string& reason) {
    const PLSavePause pause = PLSavePause::begin("experience is being taken back");
    int level = player()->getLevel();
    if (needOf(level) == 0) return;
    std::int64_t left = static_cast<std::int64_t>(player()->getExperience()) - xp;
    // Level 7 with 20 points less 150 gives -130; level 6 needs 100, leaving -30, and level 5
    // needs 80, so the player ends at level 5 with 50. Where no need is known below, the loop ends
    // and the rest of the debt is dropped.
    for (int need = 0; left < 0 && (need = needOf(level - 1)) > 0; left += need) takeRewardBack(level--, reason);
    player()->setLevel(level);
    player()->setExperience(std::max<std::int64_t>(0, left));
}

void PLLevelController::takeRewardBack(int level, const std::string& reason) {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    levels->updateJsonFromServerFromLevel(level);
    // What was spent meanwhile does not become a debt: of 50 coins paid, a player who has 30 left
    // loses 30. Items go by the same rule.
    const int coins = std::min(levels->getRewardCoinsForLevel(level), player()->getCoins()),
              gems = std::min(levels->getRewardBucksForLevel(level), player()->getBucks());
    if (coins > 0) farm()->updateAndLogCurrency(coins, kOperationSubtract, kPremiumCoins, reason);
    if (gems > 0) farm()->updateAndLogCurrency(gems, kOperationSubtract, kPremiumGems, reason);
    forEachGiftOfLevel(level, [storage](const std::string& item, int count) {
        if (const int left = std::min(count, storage->getCountForKey(item)); left > 0) storage->consumeItemForKey(item, left, {});
    });
}

// The celebration

void PLLevelController::levelShown(int level) { shown_ = std::max(shown_, level); }

int PLLevelController::getCelebratedLevel() const {
    // A level noted before a visit takes precedence over the one in the stats. Values of 0 or less
    // mean that nothing waits.
    const int away = game()->getUserLevelBeforeVisitNeighbour(), last = away > 0 ? away : game()->getUserStats()->getCelebratedLevel();
    return last > 0 ? std::min(last, playerLevel()) : playerLevel();
}

int PLLevelController::getLevelToCelebrate() const {
    // Coming from a visit, no star has to land first. At home, with 5 celebrated, level 7 reached
    // and the star of 6 landed, the answer is 6.
    return game()->getUserLevelBeforeVisitNeighbour() > 0 ? playerLevel() : std::min(shown_, playerLevel());
}

void PLLevelController::setCelebratedLevel(int level) {
    // Stores 0 once the player's own level is celebrated, which lets the next level-up note a new
    // start. Celebrating 6 while the player is at 7 stores 6, so 7 still waits.
    game()->getUserStats()->setCelebratedLevel(level < playerLevel() ? level : 0);
    if (game()->getUserLevelBeforeVisitNeighbour() > 0) game()->setUserLevelBeforeVisitNeighbour(0);
}

void PLLevelController::insertUnlockOutputsToInventory(int level) { forEachGiftOfLevel(level, store); }
void PLLevelController::insertItemToInventory(const WTMap* counts) { forEachGift(counts, store); }

// New items in the shop

std::string PLLevelController::getStringKeyForTab(int category) {
    constexpr const char* KEYS[] = {"", "decoration", "container", "container", "animal", "tree", "maker"};
    return category >= 1 && category <= 6 ? KEYS[category] : "";
}

std::string PLLevelController::getStringKeyForType(pl_kObjectType kind) {
    switch (kind) {
    case kObjectCrop: case kObjectHabitat: case kObjectPetHouse: return "container";
    case kObjectMaker: return "maker";
    case kObjectDecoration: case kObjectBarn: case kObjectSilo: case kObjectAwardBoard: case kObjectSpecialDecoration: return "decoration";
    case kObjectAnimal: case kObjectPet: return "animal";
    case kObjectTree: return "tree";
    default: return "";
    }
}

bool PLLevelController::isUpdatedTab(int category, pl_kObjectType kind) {
    const std::string key = getStringKeyForType(kind);
    // Unknown kinds and unknown tabs both give an empty key; without the check they would match.
    return !key.empty() && key == getStringKeyForTab(category);
}

int PLLevelController::getNewItems(const std::string& key) const {
    const auto found = newItems_.find(key);
    return found == newItems_.end() ? 0 : found->second;
}

int PLLevelController::addNewItems(const std::string& key, int count) { return newItems_[key] += count; }

int PLLevelController::isTabUpdatedForLevel(int, int category, const std::string&) {
    const int count = getNewItems(getStringKeyForTab(category));
    if (count < 1) return 0;
    // Not a plain query: a tab with news gets its flag raised here, and resetBubbleCountForTab
    // lowers it.
    updateCountFlagForTab(category, true);
    return count;
}

void PLLevelController::updateCountFlagForTab(int category, bool flag) {
    if (const std::string key = getStringKeyForTab(category); !key.empty()) tabFlags_[key] = flag;
}

bool PLLevelController::toShowCountForTab(int category) const {
    const auto found = tabFlags_.find(getStringKeyForTab(category));
    return found != tabFlags_.end() && found->second;
}

int PLLevelController::getTabCount(int category) const {
    const auto found = tabCounts_.find(category);
    return found == tabCounts_.end() ? 0 : found->second;
}

void PLLevelController::updateShopCountAndFlags() {
    int total = 0;
    for (const int category : {kShopContainers, kShopTrees, kShopAnimals, kShopMakers}) {
        const int count = isTabUpdatedForLevel(0, category, "");
        if (count < 1) continue;
        tabCounts_[category] = count;
        total += count;
    }
    const bool decorations = isTabUpdatedForLevel(0, kShopDecorations, "") >= 1;
    if (decorations) tabCounts_[kShopDecorations] = -2;
    hud()->showCountBubbleOnShop(total, decorations);
}

void PLLevelController::resetBubbleCountForTab(int category) {
    const std::string key = getStringKeyForTab(category);
    // The count must be read before the entry is erased, since the bubble is reduced by it.
    if (const int count = getNewItems(key); count > 0) hud()->reduceCountBubbleOnShopBy(count);
    newItems_.erase(key);
    updateCountFlagForTab(category, false);
    if (std::ranges::any_of(tabFlags_, [](const auto& flag) { return flag.second; })) return;
    tabCounts_.clear();
    newItems_.clear();                                // the goods that nobody scrolled to are no news at the next level
}
