// The level table: what each level needs, pays and unlocks. Holds the levels around the player's own; set the
// player's level before asking for the next one's need. A table may end below a player who came further with an older
// one: orders and the shop go by its last row then.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>
#include <string_view>

class PLLevelUpCellInfo;
class WTMap;

class PLLevelManager : public WTObject {
public:
    static PLLevelManager* sharedPLLevelManager(bool create);
    static void releaseShared();
    PLLevelManager();
    ~PLLevelManager() override;

    void updateJsonFromServerFromLevel(int level);
    void populateLevelUpInfo(const std::string& json, int level);
    WTMap* getLevelUpInfoForLevel(int level);         // borrowed; null for an unknown level
    int getTableLevel(int level) const;               // the one whose orders, prices and limits hold

    // Of one level; 0 when it is unknown
    int getRequiredXpsForLevel(int level) { return value(level, "xps"); }
    int getRewardCoinsForLevel(int level);
    int getRewardBucksForLevel(int level);
    int getOrdersCountForLevel(int level) { return orderValue(level, "orders"); }
    int getOrderSpeedupCostForLevel(int level) { return orderValue(level, "Speedup_cost"); }
    int getOrderDeleteTimeForLevel(int level) { return orderValue(level, "Delete_Order_Time"); }
    int getMaxImpossibleOrdersCountForLevel(int level);
    bool isLevelExist(int level) { return getLevelUpInfoForLevel(level) != nullptr; }

    // What a level brings
    WTMap* getStoreItemsInfoForLevel(int level, const std::string& category) const;
    int getStoreItemCountForItemAndLevel(const std::string& item, int level, const std::string& category) const;
    bool isItemNewForLevel(const std::string& item, int level, int fromLevel) const;
    int getStoreItemUsedCountForItemAndLevel(const std::string& item, pl_kObjectType kind) const;
    PLLevelUpCellInfo* getInfoObjFromCountMap(const std::string& countText, const std::string& item) const;   // the caller owns it
    WTMap* getUnlockedDtoItemsForLevelR(int level) const;
    void updateBubbleCountOnShopForLevel(int level);

private:
    int value(int level, std::string_view key);
    int orderValue(int level, std::string_view key);
    Ref<WTMap> levels_, unlocks_;                     // level in decimal to what it holds, and to what is new in it
    Ref<WTMap> lastRow_;                              // what the table's last level holds
    int last_ = 0;
};
