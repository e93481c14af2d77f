// A pet. It tires from its last meal on, and gives experience when it is stroked after a while.
#pragma once

#include "PLAnimal.h"

class PLVGPetProduct;

// What a pet does next; the catalogue weighs these by its energy.
enum pl_kPetActionType : int { kPetWalk = 1, kPetRun, kPetStand, kPetSniff, kPetKnead, kPetSleep, kPetSit, kPetEat };

class PLPet : public PLAnimal {
public:
    PLPet() : PLAnimal(kObjectPet) {}
    // A new one, that will not give experience at once.
    PLPet(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind);
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    void setLocation(GridPoint location) override;
    GridPoint getPrevLocation() const { return previous_.x == -1 ? location_ : previous_; }
    int getAnimalType() const override;
    const PLVGPetProduct* getPetProduct() const;      // null when the catalogue does not know it

    int getEnergy() const;                            // 0 to 100
    bool isEnergyLow() const;
    bool canEatFood() const;
    // Drawn by weight, for its present energy; standing when the catalogue says nothing.
    int drawAction() const;
    // On its way to a bowl that it claimed
    bool getEatFlag() const { return eats_; }
    void setEatFlag(bool eats) { eats_ = eats; }

    std::int64_t getLastXpCollectionTime() const { return experienceAt_; }
    void setLastXpCollectionTime(std::int64_t time) { experienceAt_ = time; }
    int getRequiredXpCoolingTime() const;
    int getXpCoolingTimeRewardXps() const;

private:
    std::int64_t experienceAt_ = 0;
    GridPoint previous_{-1, -1};
    bool eats_ = false;
};
