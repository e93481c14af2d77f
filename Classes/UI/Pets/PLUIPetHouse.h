// A pet house on the map, with its bowls. Its pets walk about outside; it keeps them.
#pragma once

#include "PLUIObject.h"

#include <string>
#include <vector>

class PLPetHouse;
class PLPetHouseAnimUI;
class PLUIPet;
class PLVGFeedInfo;
class TileLayer;

class PLUIPetHouse : public PLUIObject {
public:
    PLUIPetHouse(PLObject* model, Point position);
    ~PLUIPetHouse() override;
    PLPetHouse* getPetHouse() const;
    int getCurrentstate() const;                      // 1 when somebody lives here
    bool handelClickOnObject() override;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;

    // Its pets
    void populatePetsFromServer(TileLayer* tiles);
    void addPetToPetHouse(PLUIPet* pet);              // a new one, which brings a bowl
    int getPetCount() const;
    int getPetLimitCount() const;
    PLUIPet* getLowEnergyPetToFeed() const;           // null when none is hungry
    void performWhistleAction();

    // Its bowls, by their place from 1 to 3
    void populatePetBowls();
    void updateBowlForBowlId(bool visible, int position, bool withFood);
    bool isEmptyBowlExist() const;
    const PLVGFeedInfo* getFeedInfo() const;          // null when the catalogue names no food
    // Fills an empty one. False: the food is missing, and a popup offers it.
    bool foodDragAction();
    void resourceNeededCallback(bool bought, int value) override;

private:
    void show(PLUIPet* pet);
    void performFeedAction();
    Ref<PLPetHouseAnimUI> layout_;                    // null: the house is only a picture
    std::vector<Ref<PLUIPet>> pets_;
};
