/*
 * Loads and saves a pet house with its orientation and answers questions about its pets. The house
 * keeps no list of them: it asks the pet manager by its client id, so the count follows the
 * manager's book.
 */
#include "PLPetHouse.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLPetManager.h"
#include "PLVGPetHouseProduct.h"
#include "WTArray.h"
#include "WTMap.h"

bool PLPetHouse::populate(const WTMap* map) {
    setObjectType(kObjectPetHouse);
    orientation_ = static_cast<pl_kObjectOrientation>(WTMap::getIntValueForKey(map, "orientation", kOrientation0));
    return PLHabitant::populate(map);
}

WTMap* PLPetHouse::getMapR() const {
    // The base makes the map, and this only adds to it; it passes to the caller.
    WTMap* map = PLHabitant::getMapR();
    map->setInt("orientation", orientation_);
    return map;
}

const PLVGPetHouseProduct* PLPetHouse::getHouseProduct() const { return dynamic_cast<const PLVGPetHouseProduct*>(getVGObject()); }
int PLPetHouse::getHabitatType() const { return getHouseProduct() ? getHouseProduct()->getAnimalType() : 0; }

WTArray* PLPetHouse::getAnimalsArray() const {
    const PLPetManager* pets = game()->getPetManager();
    // Null without a pet manager or a catalogue entry, which getAnimalCount turns into 0.
    return pets && getHouseProduct() ? pets->getAnimalsOfHabitat(getClientId()) : nullptr;
}

int PLPetHouse::getAnimalCount() const {
    const WTArray* pets = getAnimalsArray();
    return pets ? static_cast<int>(pets->count()) : 0;
}
