// The player's mystery box as the saved game knows it: what is in it, when it appears and where it stands. There is one
// record; the next draw overwrites it, so whoever shows the box that stands on the farm holds a copy.
#pragma once

#include "PLObject.h"

#include <cstdint>
#include <string>

enum kMysteryBoxType : int { kMysteryBoxLocked = 0, kMysteryBoxUnlocked = 1 };
enum kMysteryBoxPlacement : int { kMysteryBoxNotPlaced = 0, kMysteryBoxOnOwnFarm = 1, kMysteryBoxOnNeighbourFarm = 2 };
enum kMysteryBoxInteraction : int {
    kMysteryBoxOpenedAtHome = 0,
    kMysteryBoxLostAtHome = 1,
    kMysteryBoxOpenedAtNeighbour = 2,
    kMysteryBoxLostAtNeighbour = 3,
    kMysteryBoxFirst = 4,
};
enum kMysteryBoxActionPerformed : int { kMysteryBoxOpened = 0, kMysteryBoxLost = 1 };

class PLMysteryBoxModel : public PLObject {
public:
    PLMysteryBoxModel();
    PLMysteryBoxModel(const PLMysteryBoxModel& other);

    void populateFromSaved(const WTMap* box);
    WTMap* getMapR() const override;

    // The draw of the next box; counts how many were opened in a row.
    void updateValues(
        const std::string& reward, int count, kMysteryBoxType type, std::int64_t spawnTime, kMysteryBoxInteraction interaction);
    void updateBoxLocation(GridPoint cell, kMysteryBoxPlacement placement);

    // Locked and with a reward: a film may open it.
    bool isValidModel() const { return hasReward() && type_ == kMysteryBoxLocked; }
    bool hasReward() const { return !reward_.empty() && itemCount_ > 0; }
    const std::string& getRewardKey() const { return reward_; }
    int getItemCount() const { return itemCount_; }
    int getOpenCount() const { return openCount_; }
    kMysteryBoxType getBoxType() const { return type_; }
    std::int64_t getSpawnTime() const { return spawnTime_; }
    void setSpawnTime(std::int64_t time);
    kMysteryBoxPlacement getPlacement() const { return placement_; }

    GridPoint getLocation() const override { return location_; }
    pl_kObjectType getObjectType() const override { return kObjectMysteryBox; }
    void setOrientation(pl_kObjectOrientation) override {}
    std::string getImagesPath(pl_kObjectOrientation) const override { return "mock_resource_icon.png"; }

private:
    std::string reward_;                              // no catalogue key of the box itself: it has none
    std::int64_t spawnTime_ = 0;
    int itemCount_ = 0, openCount_ = 0;
    kMysteryBoxType type_ = kMysteryBoxUnlocked;
    kMysteryBoxPlacement placement_ = kMysteryBoxNotPlaced;
};
