/*
 * Answers how many animals a habitat holds and whether one is ready, storing neither: the animals
 * are looked up in the animal manager by the habitat's client id at every call. The habitat's type
 * comes from its catalogue product; without that product, type and count fall back to 0.
 */
#include "PLHabitant.h"

#include "Game.h"
#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLGameState.h"
#include "PLUtil.h"
#include "PLVGHabitantProduct.h"
#include "WTArray.h"

PLVGHabitantProduct* PLHabitant::getMetaModel() const { return dynamic_cast<PLVGHabitantProduct*>(getVGObject()); }
int PLHabitant::getHabitatType() const { return getMetaModel() ? getMetaModel()->getAnimalType() : 0; }

std::string PLHabitant::getImagesPath(pl_kObjectOrientation) const {
    if (imagesPath_.empty()) imagesPath_ = PLUtil::getResourceFolderPath(getVGObject(), 2);
    return imagesPath_ + "1.png";
}

WTArray* PLHabitant::getAnimalsArray() const {
    const PLAnimalManager* animals = game()->getAnimalManager();
    return animals ? animals->getAnimalsOfHabitat(getClientId()) : nullptr;
}

int PLHabitant::getAnimalCount() const {
    const WTArray* animals = getAnimalsArray();
    // Without a catalogue product the count is 0 even if the manager lists animals;
    // getCurrentstate does not ask for the product.
    return animals && getMetaModel() ? static_cast<int>(animals->count()) : 0;
}

int PLHabitant::getCurrentstate() const {
    const WTArray* animals = getAnimalsArray();
    if (!animals || animals->count() == 0) return 0;
    for (const auto& animal : *animals)
        if (static_cast<const PLAnimal*>(animal.get())->getCurrentstate(getStoreKey()) == PLAnimal::READY) return 2;
    return 1;
}
