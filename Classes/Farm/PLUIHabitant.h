// A habitat on the map, with its animals inside.
#pragma once

#include "PLUIObject.h"

class PLHabitant;
class TileLayer;

class PLUIHabitant : public PLUIObject {
public:
    PLUIHabitant(PLObject* model, Point position);
    void populateAnimalsFromServer(TileLayer* layer);
    bool addAnimalToHabitant(PLUIObject* animal);
    int getAnimalLimitCount() const;
    int getAnimalCount() const;
    int getCurrentstate() const;

private:
    PLHabitant* habitat() const;
    // Where an animal stands: the habitat's places one after the other.
    Point placeFor(std::size_t number) const;
    std::size_t shown_ = 0;
};
