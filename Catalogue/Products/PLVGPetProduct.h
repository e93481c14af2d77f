// A pet: how it walks, tires and plays, and the tickets it costs.
#pragma once

#include "PLVGProduct.h"

// Holds the figures for a pet's movement, energy, actions, tickets and xp, as populate read them
// from one row. The two maps and the array of states are owned here and lent as raw pointers.
class WTArray;
class WTMap;

class PLVGPetProduct : public PLVGProduct {
public:
    PLVGPetProduct();
    ~PLVGPetProduct() override;
    int getAnimalType() const { return animalType_; }
    int getAnimalSubType() const { return animalSubType_; }
    int getEnergyLastDurationTime() const { return energyDuration_; }
    float getWalkingSpeed() const { return walkingSpeed_; }
    float getRunningSpeed() const { return runningSpeed_; }
    int getMinActionLoop() const { return minActionLoop_; }
    int getMaxActionLoop() const { return maxActionLoop_; }
    float getHighEnergyThreshold() const { return highEnergy_; }
    float getLowEnergyThreshold() const { return lowEnergy_; }
    int getMinDistance() const { return minDistance_; }
    int getXpCoolingTime() const { return xpCoolingTime_; }
    int getXpCoolingTimeRewardXps() const { return xpReward_; }
    // Borrowed; null when the row has none
    WTMap* getActionTable() const { return actionTable_; }
    WTMap* getCostInTickets() const { return ticketCost_; }        // ticket key to count
    WTArray* getAutonomousStates() const { return autonomousStates_; }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    // Starting values for an object that is not yet populated. populate overwrites these six
    // before it checks the tickets, so they change even for a rejected row.
    int animalType_ = 0, animalSubType_ = 1, energyDuration_ = 60, minActionLoop_ = 1, maxActionLoop_ = 2, minDistance_ = 2;
    // Read behind the ticket check, so a rejected row leaves both at 0 on a new object.
    int xpCoolingTime_ = 0, xpReward_ = 0;
    float walkingSpeed_ = 1, runningSpeed_ = 2, highEnergy_ = 70, lowEnergy_ = 30;
    // After a rejected row ticketCost_ still holds the map with the negative count.
    Ref<WTMap> actionTable_, ticketCost_;
    Ref<WTArray> autonomousStates_;
};
