// An achievement with its stages.
#pragma once

#include "VGItem.h"
#include <map>

// Holds an achievement whose demands and rewards differ by stage. Each map is keyed by stage
// number and may lack a stage; the getters then return 0 or an empty text. populate fills the maps
// from list columns, and the two description getters build their text afresh at each call.
class PLVGQuestStageRewardCurrencyModel;

class PLVGQuestItem : public VGItem {
public:
    PLVGQuestItem();
    ~PLVGQuestItem() override;
    int getType() const { return type_; }
    int getSubType() const { return subType_; }
    bool isTimeBased() const { return timeBased_; }
    const std::string& getItemId() const { return itemKey_; }          // "0_0_0": any item
    float getMinimumVersion() const { return minVersion_; }
    float getMaximumVersion() const { return maxVersion_; }
    int getUnlockLevel() const { return unlockLevel_; }
    int getSortingOrder() const { return sortingOrder_; }
    // Three base columns and the fifteen that getQueryCols adds; a new column must be counted here
    // too.
    static int getQueryColCount() { return 18; }
    // By stage, from 1
    int getXP(int stage) const;
    int getCount(int stage) const;
    int getTimerMinutes(int stage) const;
    int getCurrencyType(int stage) const;
    int getCurrencyValue(int stage) const;
    std::string getRewardItemMetaKey(int stage) const;
    // Returned by value, since the numbers of the stage are put into a copy of the template.
    std::string getDescription(int stage) const { return filled(description_, stage); }
    std::string getHintDescription(int stage) const { return filled(hint_, stage); }
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    // The first "_" stands for the count, the first "-" of a timed quest for the minutes.
    std::string filled(std::string text, int stage) const;
    std::string description_, hint_, itemKey_, preRequisite_;
    int type_ = 0, subType_ = 0, unlockLevel_ = 1, sortingOrder_ = 1;
    std::map<int, int> counts_, xps_, minutes_;
    std::map<int, Ref<PLVGQuestStageRewardCurrencyModel>> currencies_;
    std::map<int, std::string> rewardItems_;
    float minVersion_ = 1, maxVersion_ = -1;
    // Decides whether a dash in the texts is replaced.
    bool timeBased_ = false;
};
