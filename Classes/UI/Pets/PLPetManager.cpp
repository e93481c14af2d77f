/*
 * Loads the farm's pets and settles new ones. Checking a cell and moving in share one search: the
 * ground must be valid, then the first house for the pet's kind with room is taken. Moving in
 * repeats that search, pays, and only then joins the pet to the house.
 */
#include "PLPetManager.h"

#include "Game.h"
#include "PLExtendedGridController.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLInventoryManager.h"
#include "PLMainController.h"
#include "PLPet.h"
#include "PLPetHouse.h"
#include "PLPetsGridController.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUIPet.h"
#include "PLUIPetHouse.h"
#include "Settings.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/TileMap.h"

bool PLPetManager::loadPetsArrayFromServer(const WTArray* pets) {
    for (std::size_t i = 0; pets && i < pets->count(); ++i) {
        const Ref<PLPet> pet = makeRef<PLPet>();
        if (!pet->populate(pets->getValueAtIndex<WTMap>(i))) return false;
        addAnimalFromServer(pet);
    }
    return true;
}

PLUIPetHouse* PLPetManager::checkAndGetPetHouseForHabitantType(PLUIPet* pet, GridPoint cell) const {
    TileLayer* tiles = farm()->getBackgroundTMXLayer();
    // Holds the reason for the furthest step reached: no ground, then no house of this kind, then
    // no room in one. It is shown only when no house is returned.
    const char* message = "NOT_ENOUGH_SPACE";
    if (farm()->getExtendedGridController()->isValidLocationToMove(cell, pet, tiles)) {
        message = "NO_PET_HOUSE_AVAILABLE";
        const Ref<WTArray> houses = Ref<WTArray>::adopt(game()->getFarmManager()->getCurrentFarm()->getPetHousesR());
        for (std::size_t i = 0; houses && i < houses->count(); ++i) {
            const auto* home = houses->getValueAtIndex<PLPetHouse>(i);
            if (!home || home->getHabitatType() != pet->getPet()->getAnimalType()) continue;
            auto* house = dynamic_cast<PLUIPetHouse*>(farm()->getGridController()->getUIObjectAtModelPoint(home->getLocation()));
            // At a limit of 3, a house with 2 pets is taken; one with 3 is passed over and the
            // search goes on.
            if (house && home->getAnimalCount() < house->getPetLimitCount()) return house;
            message = "NO_ADDITIONAL_SPACE_IN_PET_HOUSE";
        }
    }
    farm()->addStandardBubbleLabel(text(message), Settings::getPositionAt(tiles, cell));
    return nullptr;
}

bool PLPetManager::checkPetAnimalPlacment(PLUIObject* view, GridPoint cell) {
    auto* pet = dynamic_cast<PLUIPet*>(view);
    if (!pet) return false;
    // The pet moves to the cell even when no house is found for it.
    pet->setObjectLocation(cell);
    return checkAndGetPetHouseForHabitantType(pet, cell) != nullptr;
}

bool PLPetManager::checkAndAddPet(PLUIObject* view, GridPoint cell) {
    // Held, because taking the pet off the map below may drop the last other reference.
    const Ref<PLUIPet> pet = dynamic_cast<PLUIPet*>(view);
    if (!pet) return false;
    PLUIPetHouse* house = checkAndGetPetHouseForHabitantType(pet, cell);
    const PLSavePause pause = PLSavePause::begin("a pet moves in");
    PLInventoryManager* inventory = game()->getInventoryManager();
    // The order matters: without a house nothing is paid, and the purchase is tried only when the
    // inventory had no such pet to use up.
    if (!house || !(inventory->consumeItemForKey(pet->getPet()->getStoreKey(), 1) || farm()->purchaseProposedObject())) {
        pet->removeFromParent();                      // the farm went on while a popup asked for the tickets
        return false;
    }
    pet->setObjectLocation(cell);
    house->addPetToPetHouse(pet);
    pet->petPlacementSuccess();
    // False does not always mean refusal: the third pet in a house for 3 has moved in, but 3 < 3
    // fails.
    return house->getPetCount() < house->getPetLimitCount();
}
