// The rules of the mystery boxes, from the data file "mysteryBox.json": what may be in one from which level on, how
// often they come and where they may not stand.
#pragma once

#include "PLMysteryBoxModel.h"

class WTMap;

class PLMysteryBoxMeta : public WTObject {
public:
    explicit PLMysteryBoxMeta(const WTMap* rules);
    bool isValid() const;

    int getUnlockLevel() const { return unlockLevel_; }
    float getBaseProbability() const { return baseProbability_; }
    const WTMap* getRestrictedPoints() const { return restricted_; }
    int getUnlockCostForKey(const std::string& reward) const;
    // For coins an amount that is drawn anew each time.
    int getItemCountForKey(const std::string& reward, int level) const;
    int getSpawnDuration(kMysteryBoxInteraction interaction) const;
    int getLongestSpawnDuration() const;
    // The rewards of a level with their weights; the caller owns the map.
    WTMap* getProbabilityMapWithSumR(int level, double& sum) const;

private:
    const WTMap* rangeFor(kMysteryBoxInteraction interaction) const;
    Ref<WTMap> rewards_, ownFarm_, neighbourFarm_, restricted_;
    int unlockLevel_ = 1;
    float baseProbability_ = 0;
};
