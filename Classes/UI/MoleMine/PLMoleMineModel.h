// The mole mine as the saved game knows it: what it does, since when and with how much dynamite, and what the moles found.
#pragma once

#include "PLObject.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>

enum kMoleMineState : int { kMineLocked = 0, kMineReady = 1, kMineDigging = 2, kMineRewardsReady = 3 };

class PLMoleMineModel : public PLObject {
public:
    static constexpr Point PLACE{1790, 2745};         // beside the farm, on the map layer

    explicit PLMoleMineModel(kMoleMineState state = kMineLocked);
    bool populateMineModel(const WTMap* mine);
    WTMap* getMapR() const override;

    kMoleMineState getState() const { return state_; }
    void setState(kMoleMineState state) { state_ = state; }
    std::int64_t getStartTime() const { return startTime_; }
    void setStartTime(std::int64_t time) { startTime_ = time; }
    int getDynamiteCount() const { return dynamites_; }
    void setDynamiteCount(int count) { dynamites_ = count; }

    // Rewards by identifier, which is a catalogue key, "-" and a number: the same good can be found twice. They are
    // taken in the order of the map.
    const WTMap* getRewards() const { return rewards_; }
    void addReward(const std::string& key, int count);
    void removeReward(const std::string& identifier);

    GridSize getSize() const override { return {3, 3}; }
    GridPoint getLocation() const override;
    pl_kObjectType getObjectType() const override { return kObjectMoleMine; }
    void setOrientation(pl_kObjectOrientation) override {}
    std::string getImagesPath(pl_kObjectOrientation) const override { return "mine.png"; }

private:
    kMoleMineState state_;
    std::int64_t startTime_ = 0;
    int dynamites_ = 0;
    Ref<WTMap> rewards_;
};
