// A field and what grows on it.
#pragma once

#include "PLHarvestable.h"

class PLVGCropProduct;

enum pl_kPatchState : int { kPatchEmpty = 0, kPatchPlanted = 1 };

class PLPllowPatch : public PLHarvestable {
public:
    PLPllowPatch() : PLHarvestable(kObjectCrop) {}
    using PLHarvestable::PLHarvestable;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;

    const std::string& getCropKey() const { return cropKey_; }       // "" on an empty field
    void setCropKey(const std::string& key) { cropKey_ = key; }
    PLVGCropProduct* getCropProduct() const;
    pl_kPatchState getCurrentstate() const { return state_; }        // set by the view
    void setCurrentState(pl_kPatchState state) { state_ = state; }

    // Seconds from seed to harvest, with a crop event counted in; 0 without a crop.
    std::int64_t getGrowingTime() const;
    float getPercentComplete() const { return PLHarvestable::getPercentComplete(getGrowingTime()); }
    std::int64_t getRemainingTime() const;
    bool isFullyGrown() const { return getPercentComplete() >= 100; }

    // The crop event it was sown under
    int getEventTimeFactor() const { return eventTimeFactor_; }
    void setEventTimeFactor(int factor) { eventTimeFactor_ = factor < 1 ? 1 : factor; }
    int getAssociatedEventId() const { return eventId_; }
    void setAssociatedEventId(int id) { eventId_ = id < 0 ? 0 : id; }
    void removeEventInfo();

    // How far the field is from a cell, for finding the nearest one.
    void updateDistance(GridPoint cell);
    int getDistance() const { return distance_; }
    bool compare(const WTObject* other, bool caseSensitive, bool descending) const override;

private:
    std::string cropKey_;
    pl_kPatchState state_ = kPatchEmpty;
    int distance_ = 0, eventTimeFactor_ = 1, eventId_ = 0;
};
