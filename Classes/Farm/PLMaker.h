// A maker: how far its construction is, how many places its queue has, when it began its present work.
#pragma once

#include "PLObject.h"

#include <cstdint>

class PLVGMakerProduct;

class PLMaker : public PLObject {
public:
    enum State { UNDER_CONSTRUCTION = 1, BUILT = 2, COMPLETE = 3 };
    PLMaker() : PLObject(kObjectMaker) {}
    PLMaker(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind);
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;
    pl_kObjectOrientation getOrientation() const override { return orientation_; }
    void setOrientation(pl_kObjectOrientation orientation) override { orientation_ = orientation; }

    PLVGMakerProduct* getMetaModel() const;
    std::int64_t getStartTime() const { return startedAt_; }          // 0 while it rests
    std::int64_t getCreationTime() const { return createdAt_; }
    std::int64_t getBoostUpStartTime() const { return boostedAt_; }
    int getAvailableSlots() const { return availableSlots_; }
    int getState() const { return state_; }
    void setState(int state) { state_ = state; }
    std::int64_t getConstructionTime() const;

private:
    std::int64_t startedAt_ = 0, createdAt_ = 0, boostedAt_ = 0;
    int availableSlots_ = 0, state_ = UNDER_CONSTRUCTION;
    bool boostOn_ = false;
    pl_kObjectOrientation orientation_ = kOrientation0;
};
