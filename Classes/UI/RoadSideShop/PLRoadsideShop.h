// The model of the roadside shop building: how many places it has, and which steps of buying more come next.
#pragma once

#include "PLObject.h"

class PLRoadsideShop : public PLObject {
public:
    using PLObject::PLObject;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;
    pl_kObjectOrientation getOrientation() const override { return orientation_; }
    void setOrientation(pl_kObjectOrientation orientation) override { orientation_ = orientation; }

    // The manager builds its places from this number when a farm is loaded and does not follow it
    // afterwards. A place added with addNewSlot therefore has to be counted here too, or it is
    // gone after the next load.
    int getAvaliableSlotsCount() const { return availableSlots_; }
    void setAvaliableSlotCount(int count) { availableSlots_ = count; }
    int getPremiumUnlockIndex() const { return premiumUnlock_; }
    void setPremiumUnlockIndex(int index) { premiumUnlock_ = index; }
    int getSocialUnlockIndex() const { return socialUnlock_; }
    void setSocialUnlockIndex(int index) { socialUnlock_ = index; }

private:
    pl_kObjectOrientation orientation_ = kOrientation0;
    // None of these may be saved as -1, which populate takes for a missing field.
    int premiumUnlock_ = 0, socialUnlock_ = 0, availableSlots_ = 0;
};
