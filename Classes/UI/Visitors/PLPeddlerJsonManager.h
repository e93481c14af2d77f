// What the peddler's offers may cost and must not be, by level: the catalogue's table, or a built-in one without it.
#pragma once

#include "WTMap.h"

class WTArray;

class PLPeddlerJsonManager : public WTObject {
public:
    PLPeddlerJsonManager() { updateLevelInfoData(); }
    void updateLevelInfoData();
    void populateLevelInfoMap(const std::string& json);
    // The band of levels that the player is in; null when there is none.
    WTMap* getLevelInfoForLevel(int);
    int getMaxCoinsForLevel(int level);
    WTArray* getExcludedItemsForLevel(int level);

private:
    Ref<WTMap> levels_;                               // "first_last" or "level" to the band's facts
    int firstLevel_ = 1;                              // of the band found last
};
