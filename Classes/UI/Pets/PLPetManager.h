// The player's pets.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>

class PLUIObject;
class WTArray;

class PLPetManager : public WTObject {
public:
    int checkPetAnimalPlacment(PLUIObject* pet, GridPoint cell);
    void checkAndAddPet(PLUIObject* pet, GridPoint cell);
    bool loadPetsArrayFromServer(WTArray* pets);
    int getAnimalsCountByKey(const std::string& key);
};
