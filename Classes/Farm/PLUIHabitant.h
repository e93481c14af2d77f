// A habitat on the map, with its animals inside. They wander between the catalogue's places, and keep clear of each other
// where they rest and on their way.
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

    // Its animals
    void populateAnimalsFromServer(TileLayer* layer);
    // Takes a bought animal in; false when it is none, or there is no room.
    bool addAnimalToHabitant(PLUIObject* animal);
    const std::vector<Ref<PLUIAnimal>>& getAnimalsArray() const { return animals_; }
    int getAnimalCount() const;
    int getAnimalLimitCount() const;
    int getCurrentstate() const;
    bool checkAllAnimalsInState(int state) const;     // PLAnimal::State; true without animals
    // Where an animal goes next: a free place that it reaches without walking through another, or else where it is.
    Point getRandomTargetPointForAnimal(PLUIAnimal* animal);
    // Whether an animal that comes to rest should look the other way, since its head would cover a neighbour's.
    bool shouldTurn(const PLUIAnimal* animal) const;
    Size getAnimalContentSize(int state) const;

    PLUIAnimal* getAnimalDrawnAt(Point point) const;  // the front one, with its wish; null: none
    bool hasBubbleAt(Point point) const override { return getAnimalDrawnAt(point); }
    PLUIAnimal* getAnimalMeantAt(Point point) const;  // or close beside it

    // The one that a speed-up is for.
    void setSelectedAnimal(PLUIAnimal* animal);
    void speedUpCurrentProcess() override;
    void applyBubbleEffect() override {}
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

    // Of the catalogue; the lists are borrowed and may be null
    const WTArray* getFeedInfoArray() const;
    const WTArray* getOutputInfoArray() const;
    std::int64_t getProductionTime() const;
    int getSpeedupCost() const;
    int getSpeedUpCurrencyType() const;

private:
    PLHabitant* habitat() const;
    void show(PLUIAnimal* animal);
    void settle(std::size_t first);
    float getCrowdingAt(Point place, const PLUIAnimal* animal) const;
    void reOrderAnimals();
    bool restsNobodyAt(Point place, const PLUIAnimal* animal) const;
    bool isWayClear(Point place, const PLUIAnimal* animal) const;
    bool isHeadCovered(Point head, const PLUIAnimal* animal) const;
    bool leavesHeadsClear(Point place, const PLUIAnimal* animal) const;
    std::vector<Ref<PLUIAnimal>> animals_;
    Ref<PLUIAnimal> selectedAnimal_;
};
