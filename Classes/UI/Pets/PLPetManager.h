// All pets of the farm, by the house they live in. Finds a house for a new one.
#pragma once

#include "PLAnimalManager.h"
#include "PLTypes.h"

#include <string>

class PLUIObject;
class PLUIPet;
class PLUIPetHouse;

class PLPetManager : public PLAnimalManager {
public:
    // The saved section; false at the first pet that cannot be read.
    bool loadPetsArrayFromServer(const WTArray* pets);
    // Whether a pet that is dropped on the cell finds a house; if not, the player reads why.
    bool checkPetAnimalPlacment(PLUIObject* pet, GridPoint cell);
    // Takes a new pet in, which is paid here, or off the map. Whether its house still has room afterwards.
    bool checkAndAddPet(PLUIObject* pet, GridPoint cell);

private:
    PLUIPetHouse* checkAndGetPetHouseForHabitantType(PLUIPet* pet, GridPoint cell) const;
};
