// All animals of the farm, by the habitat they live in.
#pragma once

#include "WTObject.h"

class PLAnimal;
class WTArray;
class WTMap;

class PLAnimalManager : public WTObject {
public:
    PLAnimalManager();
    ~PLAnimalManager() override;
    // The saved section; false at the first animal that cannot be read.
    bool loadAnimalsArrayFromServer(const WTArray* animals);
    void addAnimalFromServer(PLAnimal* animal);
    void addAnimal(PLAnimal* animal);                  // a new one: recorded too
    WTArray* getAnimalsOfHabitat(const std::string& habitatCid) const;     // null when there never was one
    WTMap* getAnimalsMap() const { return animals_; }
    int getAllAnimalsCount() const;
    int getAnimalsCountByKey(const std::string& key) const;
    WTArray* getAllAnimalsJsonR() const;

private:
    Ref<WTMap> animals_;
};
