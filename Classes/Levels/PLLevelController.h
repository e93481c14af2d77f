// Turns experience into levels: adds it to the player, walks through the level-ups it covers and pays each one.
// Also keeps the numbers of new items that the build shop shows on its tabs.
#pragma once

#include "PLTypes.h"
#include "engine/Geometry.h"
#include "engine/Object.h"

#include <map>
#include <string>

class Label;
class WTMap;

class PLLevelController : public Object {
public:
    static PLLevelController* sharedPLLevelController(bool create);
    static void releaseShared();
    PLLevelController();

    // What points for an action bring the player: times his multiplication factor
    static int getGain(int xp);
    static void showGain(Label* label, int xp);       // before he gets it
    // That gain, with stars that fly from a point of the map to the level bar
    void updateExperienceLevel(int xp, Point from);
    // What finishing a good of the catalogue is worth.
    void giveCompletionXp(const std::string& key, Point from);
    void updateUserExperience(int xp);                // without either
    void playAinmationOnUpdateExperience(int xp, Point from, int level, int userXp);
    void performLevelUpTasks(int xp, int level);
    // Of what was not earned after all. Each level pays once: where one goes, what it paid goes too, as far as it is still
    // there.
    void takeExperienceBack(int xp, const std::string& reason);
    void insertUnlockOutputsToInventory(int level);
    void insertItemToInventory(const WTMap* counts);

    // The celebration. A level waits for it until its star has landed, or the next start; levels reached on a visit wait for
    // the way home.
    void levelShown(int level);
    int getCelebratedLevel() const;                   // the last one; the player's own when nothing waits
    int getLevelToCelebrate() const;                  // up to which; not above the last one when nothing is due
    void setCelebratedLevel(int level);

    int getFromUserLevel() const { return fromLevel_; }
    void setFromUserLevel(int level) { fromLevel_ = level; }

    // New items, by item key, by tab, and "shopButton"
    static std::string getStringKeyForTab(int category);
    static std::string getStringKeyForType(pl_kObjectType kind);
    static bool isUpdatedTab(int category, pl_kObjectType kind);
    int getNewItems(const std::string& key) const;
    int addNewItems(const std::string& key, int count);        // the sum
    void setNewItems(const std::string& key, int count) { newItems_[key] = count; }
    void updateShopCountAndFlags();
    int isTabUpdatedForLevel(int level, int category, const std::string& text);
    void updateCountFlagForTab(int category, bool flag);
    bool toShowCountForTab(int category) const;
    int getTabCount(int category) const;              // -2: show "new" instead of a number
    void resetBubbleCountForTab(int category);

private:
    void gain(int xp);
    static void inviteNewcomers();                    // the visitors, peddler and mystery box that a level brings
    void takeRewardBack(int level, const std::string& reason);
    std::map<std::string, int> newItems_;
    std::map<int, int> tabCounts_;
    std::map<std::string, bool> tabFlags_;
    int fromLevel_;
    int shown_;                                       // the last level whose star has landed
};
