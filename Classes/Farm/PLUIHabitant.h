// A habitat on the map, with its animals inside.
#pragma once

#include "PLUIObject.h"

#include <cstdint>
#include <vector>

class PLHabitant;
class PLUIAnimal;
class TileLayer;
class WTArray;

class PLUIHabitant : public PLUIObject {
public:
    PLUIHabitant(PLObject* model, Point position);
    ~PLUIHabitant() override;
    void populateAnimalsFromServer(TileLayer* layer);
    bool addAnimalToHabitant(PLUIObject* animal);
    int getAnimalLimitCount() const;
    int getAnimalCount() const;
    int getCurrentstate() const;
    std::vector<Ref<PLUIAnimal>> getAnimalsArray() const;             // the views, in their order
    // The one that a speed-up is for.
    void setSelectedAnimal(PLUIAnimal* animal);
    void speedUpCurrentProcess() override;
    Size getAnimalContentSize(int state) const;
    // Of the catalogue; the lists are borrowed and may be null
    const WTArray* getFeedInfoArray() const;
    const WTArray* getOutputInfoArray() const;
    std::int64_t getProductionTime() const;
    int getSpeedupCost() const;
    int getSpeedUpCurrencyType() const;

private:
    PLHabitant* habitat() const;
    // Where an animal stands: the habitat's places one after the other.
    Point placeFor(std::size_t number) const;
    Ref<PLUIAnimal> selectedAnimal_;
    std::size_t shown_ = 0;
};
