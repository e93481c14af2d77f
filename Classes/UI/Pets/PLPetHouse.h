// A pet house. Its pets are in the pets' book.
#pragma once

#include "PLHabitant.h"

class PLVGPetHouseProduct;

class PLPetHouse : public PLHabitant {
public:
    PLPetHouse() : PLHabitant(kObjectPetHouse) {}
    using PLHabitant::PLHabitant;
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    pl_kObjectOrientation getOrientation() const override { return orientation_; }
    void setOrientation(pl_kObjectOrientation orientation) override { orientation_ = orientation; }

    const PLVGPetHouseProduct* getHouseProduct() const;      // null when the catalogue does not know it
    int getHabitatType() const override;
    int getCurrentstate() const override { return getAnimalCount() > 0 ? 1 : 0; }
    WTArray* getAnimalsArray() const override;
    int getAnimalCount() const override;

private:
    pl_kObjectOrientation orientation_ = kOrientation0;
};
