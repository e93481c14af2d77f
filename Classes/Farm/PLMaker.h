// A maker: how far its construction is, how many places its queue has, when it began its present work. What it works
// on stands in the book of the PLMakerOperationManager.
#pragma once

#include "PLObject.h"

#include <cstdint>

class PLVGMakerProduct;
class PLVGSlotsInfo;
class WTArray;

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

    PLVGMakerProduct* getMetaModel() const;           // null when the catalogue no longer has it
    std::int64_t getConstructionTime() const;
    int getTotalStates() const;
    int getMakersType() const;
    WTArray* getOperations() const;                   // the recipes; null when there are none
    WTArray* getSlotsInfo() const;

    std::int64_t getStartTime() const { return startedAt_; }          // 0 while it rests
    void setStartTime(std::int64_t time) { startedAt_ = time; }
    std::int64_t getCreationTime() const { return createdAt_; }
    void setCreationTime(std::int64_t time) { createdAt_ = time; }
    int getState() const { return state_; }
    void setState(int state) { state_ = state; }
    bool isMakerProcessing() const;                   // something stands in its queue

    // Places of the queue: those that were bought, as far as the catalogue has them by now
    int getAvailableSlots() const;
    int getTotalSlots() const;
    bool canAddSlot() const { return getAvailableSlots() < getTotalSlots(); }
    bool addSlot();
    // What the place costs that follows this many; null when none is sold.
    PLVGSlotsInfo* getSlotInfoForIndex(int slots) const;

    // The boost: for a while, what is queued takes a part of its time.
    std::int64_t getBoostUpStartTime() const { return boostedAt_; }
    void setBoostUpStartTime(std::int64_t time) { boostedAt_ = time; }
    bool isBoostUpOn() const { return boostOn_; }
    void setIsBoostUpOn(bool on) { boostOn_ = on; }
    std::int64_t getBoostUpTimeRequired() const;
    std::int64_t getBoostUpRemainingTime() const;
    int getBoostUpFactor() const;                     // at least 1
    bool isMakerBoosting() const { return getBoostUpRemainingTime() > 0; }

private:
    std::int64_t startedAt_ = 0, createdAt_ = 0, boostedAt_ = 0;
    int savedSlots_ = 0, state_ = UNDER_CONSTRUCTION; // places: a purchase alone changes what is saved
    bool boostOn_ = false;
    pl_kObjectOrientation orientation_ = kOrientation0;
};
