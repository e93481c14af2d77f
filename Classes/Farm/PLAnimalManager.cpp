/*
 * Keeps the animals in a map from habitat id to an array of residents, from which the counts and
 * lists are worked out on demand. Loaded and new animals go through the same insertion, and a new
 * one is also given to the delta manager. The habitat id is read at insertion, so it has to be set
 * before an animal is added.
 */
#include "PLAnimalManager.h"

#include "PLAnimal.h"
#include "PLDeltaManager.h"
#include "WTArray.h"
#include "WTMap.h"

PLAnimalManager::PLAnimalManager() : animals_(makeRef<WTMap>()) {}
PLAnimalManager::~PLAnimalManager() = default;

bool PLAnimalManager::loadAnimalsArrayFromServer(const WTArray* animals) {
    // A null section ends the loop at once and counts as success.
    for (std::size_t i = 0; animals && i < animals->count(); ++i) {
        const Ref<PLAnimal> animal = makeRef<PLAnimal>();
        // Animals read before the failing one stay in the map.
        if (!animal->populate(dynamic_cast<const WTMap*>(animals->getValueAtIndex(i)))) return false;
        addAnimalFromServer(animal);
    }
    return true;
}

void PLAnimalManager::addAnimalFromServer(PLAnimal* animal) {
    Ref<WTArray> residents = getAnimalsOfHabitat(animal->getHabitateCid());
    if (!residents) animals_->setKeyValue(animal->getHabitateCid(), residents = makeRef<WTArray>());
    residents->addValue(animal);
}

void PLAnimalManager::addAnimal(PLAnimal* animal) {
    addAnimalFromServer(animal);
    PLDeltaManager::sharedDeltaManager(true)->addObject(animal, animal->getStoredKind());
}

WTArray* PLAnimalManager::getAnimalsOfHabitat(const std::string& habitatCid) const { return animals_->getValueForKey<WTArray>(habitatCid); }

int PLAnimalManager::getAllAnimalsCount() const {
    std::size_t count = 0;
    for (const auto& [cid, residents] : *animals_) count += static_cast<const WTArray*>(residents.get())->count();
    return static_cast<int>(count);
}

int PLAnimalManager::getAnimalsCountByKey(const std::string& key) const {
    int count = 0;
    for (const auto& [cid, residents] : *animals_)
        for (const auto& animal : *static_cast<const WTArray*>(residents.get()))
            count += static_cast<const PLAnimal*>(animal.get())->getStoreKey() == key;
    return count;
}

WTArray* PLAnimalManager::getAllAnimalsJsonR() const {
    auto* list = new WTArray();
    for (const auto& [cid, residents] : *animals_) {
        const auto* animals = static_cast<const WTArray*>(residents.get());
        // An empty habitat has no first animal to take the key from.
        if (animals->count() == 0) continue;
        const Ref<WTMap> entry = makeRef<WTMap>();
        // The first resident's key stands for the whole habitat: five residents give one entry
        // with animal_num 5. Two habitats of one kind give two entries.
        entry->setString("animal_id", animals->getValueAtIndex<PLAnimal>(0)->getStoreKey());
        entry->setInt("animal_num", static_cast<int>(animals->count()));
        list->addValue(entry);
    }
    return list;
}
