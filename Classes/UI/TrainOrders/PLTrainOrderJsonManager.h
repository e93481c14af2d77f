// How many coins a train's order is worth at each level, and which goods a level is not asked for.
#pragma once

#include "WTMap.h"

#include <string>

class WTArray;

class PLTrainOrderJsonManager : public WTObject {
public:
    PLTrainOrderJsonManager() { updateCoinsInfoData(); }
    void updateCoinsInfoData();                       // reads it; a game without the file has one range for all levels
    void populateCoinsInfoMap(const std::string& json);
    WTMap* getCoinsInfoMap() const { return levels_; }
    void setCoinsInfoMap(WTMap* levels) { levels_ = levels; }
    WTMap* getCoinsInfoForLevel(int level);           // null: nothing is known of it
    WTArray* getExcludedItemsForLevel(int level);     // may be null
    int drawCoins(int level);                         // for one car's orders

private:
    Ref<WTMap> levels_;
};
