// The train as it is saved: its cars, when it comes, what it brings when all its orders are filled, and how far the
// station's repair has come.
#pragma once

#include "PLRecord.h"
#include "WTMap.h"

#include <cstdint>
#include <string>

// Stored numbers.
enum pl_kTrainCarsType : int {
    kTrainCarNone = 0,
    kTrainCarBakery = 1,
    kTrainCarMakers = 2,
    kTrainCarCrops = 3,
    kTrainCarAnimals = 4,
    kTrainCarLast = 5
};
enum pl_kTrainCarsColorType : int { kTrainColorNone = 0, kTrainColorRed = 1, kTrainColorBlue = 2, kTrainColorGreen = 3 };
enum kGTrainRepairModeType : int {
    kTrainRepairUnset = 0,
    kTrainRepairBroken = 1,
    kTrainRepairRunning = 2,
    kTrainRepairOver = 3,
    kTrainRepairDone = 4
};

class PLTrainModel : public PLRecord {
public:
    PLTrainModel() : cars_(makeRef<WTMap>()) {}
    bool populateModel(const WTMap* map);             // false: an entry is missing; those read before it are kept
    WTMap* getMapR() const override;

    // Its cars, by "0" to "3": {"carType", "carColor"}; null once they were reset
    WTMap* getTrainCarsMap() const { return cars_; }
    void updateTrainCar(const std::string& carId, pl_kTrainCarsType type, pl_kTrainCarsColorType color);
    void resetCarsMap() { cars_ = nullptr; }
    pl_kTrainCarsType getTrainCarTypeForCarId(const std::string& carId) const;
    pl_kTrainCarsColorType getTrainCarColorForCarId(const std::string& carId) const;

    // When; in seconds of the server
    std::int64_t getTrainArrivedAt() const { return arrivedAt_; }     // or will arrive
    void setTrainArrivedAt(std::int64_t time) { arrivedAt_ = time; }
    std::int64_t getTrainDepartedAt() const { return departedAt_; }
    void setTrainDepartedAt(std::int64_t time) { departedAt_ = time; }

    // Each train has its number, by which late answers about another are told apart.
    int getTrainSessionNum() const { return session_; }
    void updateTrainSessionNum() { session_ = session_ % 25000 + 1; }
    int getHelpUsedOrderCount() const { return helpUsed_; }
    void setHelpUsedOrderCount(int count) { helpUsed_ = count; }

    // What the whole train brings. Its points are set when it has been seen at the station.
    int getTrainOrderRewardXps() const { return rewardXps_; }
    void setTrainOrderRewardXps(int xps) { rewardXps_ = xps; }
    int getTrainOrderRewardVouchers() const { return rewardVouchers_; }
    void setTrainOrderRewardVouchers(int tickets) { rewardVouchers_ = tickets; }
    int getTrainOrderRewardTrainPoints() const { return rewardPoints_; }
    void setTrainOrderRewardTrainPoints(int points) { rewardPoints_ = points; }
    bool isTrainPointsSet() const { return rewardPoints_ != 0; }

    // The station
    kGTrainRepairModeType getTrainRepairStatus() const { return repair_; }
    void setTrainRepairStatus(kGTrainRepairModeType status) { repair_ = status; }
    std::int64_t getTrainRepairStartTime() const { return repairStart_; }
    void setTrainRepairStartTime(std::int64_t time) { repairStart_ = time; }

private:
    int numberOfCar(const std::string& carId, const char* key) const;
    void populateRepair(const WTMap* map);
    Ref<WTMap> cars_;
    std::int64_t arrivedAt_ = 0, departedAt_ = 0, repairStart_ = 0;
    int session_ = 0, helpUsed_ = 0, rewardXps_ = 0, rewardVouchers_ = 0, rewardPoints_ = 0;
    kGTrainRepairModeType repair_ = kTrainRepairUnset;
};
