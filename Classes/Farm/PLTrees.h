// A fruit tree: how often it was harvested and revived decides whether it still lives.
#pragma once

#include "PLHarvestable.h"
#include "engine/Geometry.h"

class PLVGTreeProduct;

class PLTrees : public PLHarvestable {
public:
    enum State { WITHERED = 0, GROWING = 1, READY = 2 };
    PLTrees() : PLHarvestable(kObjectTree) {}
    using PLHarvestable::PLHarvestable;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;

    PLVGTreeProduct* getMetaModel() const;
    int getState() const;
    float getPercentComplete() const;
    std::int64_t getRemainingTime() const;
    int getCurrentHarvestCount() const { return harvestCount_; }
    int getReviveCount() const { return reviveCount_; }
    void setReviveCount(int count) { reviveCount_ = count; }
    // Puts the fruit into the storage and begins to grow anew; false when there is no room for it.
    bool collectFruits(Point point);
    // Gives the experience for a felled tree, and forgets it in the saved game.
    void removeWitheredTree(Point point);

private:
    int harvestCount_ = 0, reviveCount_ = 0;
};
