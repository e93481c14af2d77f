/*
 * Keeps the saved state of the train, reading it from a map and writing it back to one.
 * populateModel takes the cars first, then the times, the session and the rewards, and last the
 * repair, which depends on the arrival time. The cars lie in cars_ by their id. That map is null
 * after resetCarsMap, so updateTrainCar and populateModel make a new one when they need it.
 */
#include "PLTrainModel.h"

#include "Game.h"

#include <array>
#include <utility>

void PLTrainModel::updateTrainCar(const std::string& carId, pl_kTrainCarsType type, pl_kTrainCarsColorType color) {
    if (!cars_) cars_ = makeRef<WTMap>();
    const Ref<WTMap> car = makeRef<WTMap>();
    car->setInt("carType", type);
    car->setInt("carColor", color);
    cars_->set(carId, car);
}

// A missing map, car or key gives 0, which is None in both enums, so a car that isn't there does
// not fall to the defaults of the two getters below.
int PLTrainModel::numberOfCar(const std::string& carId, const char* key) const {
    const WTMap* car = cars_ ? cars_->getValueForKey<WTMap>(carId) : nullptr;
    return car ? WTMap::getIntValueForKey(car, key, 0) : 0;
}

pl_kTrainCarsType PLTrainModel::getTrainCarTypeForCarId(const std::string& carId) const {
    const int type = numberOfCar(carId, "carType");
    return type >= kTrainCarNone && type <= kTrainCarCrops ? static_cast<pl_kTrainCarsType>(type) : kTrainCarAnimals;
}

pl_kTrainCarsColorType PLTrainModel::getTrainCarColorForCarId(const std::string& carId) const {
    const int color = numberOfCar(carId, "carColor");
    // Green is 3, just past the range tested, and is also the fallback: 3 gives green, and so does
    // 7.
    return color >= kTrainColorNone && color <= kTrainColorBlue ? static_cast<pl_kTrainCarsColorType>(color) : kTrainColorGreen;
}

bool PLTrainModel::populateModel(const WTMap* map) {
    if (const auto* cars = map ? map->getValueForKey<WTMap>("train_cars_map") : nullptr) {
        if (!cars_) cars_ = makeRef<WTMap>();
        // Merged into what is there: cars whose ids the map lacks stay.
        for (const auto& [id, car] : *cars) if (!id.empty()) cars_->set(id, car);
    } else {
        constexpr std::array USUAL{kTrainCarAnimals, kTrainCarCrops, kTrainCarBakery, kTrainCarLast};
        for (std::size_t i = 0; i < USUAL.size(); ++i) updateTrainCar(std::to_string(i), USUAL[i], kTrainColorNone);
    }
    arrivedAt_ = WTMap::getLongLongValueForKey(map, "arrived_at", -1);
    if (arrivedAt_ == -1) return false;
    session_ = std::max(0, WTMap::getIntValueForKey(map, "session_num", 0));
    departedAt_ = WTMap::getLongLongValueForKey(map, "departed_at", -1);
    for (const auto& [key, value] : {std::pair{"help_used_count", &helpUsed_}, {"reward_xps", &rewardXps_},
             {"reward_vouchers", &rewardVouchers_}, {"reward_train_points", &rewardPoints_}}) {
        const int read = WTMap::getIntValueForKey(map, key, -1);
        // The order counts here: if reward_vouchers is missing, helpUsed_ and rewardXps_ are
        // already new, while the vouchers, the points and the repair stay as they were.
        if (read == -1) return false;
        *value = read;
    }
    populateRepair(map);
    return true;
}

// Who had trains before there were repairs keeps a working station.
void PLTrainModel::populateRepair(const WTMap* map) {
    const int status = WTMap::getIntValueForKey(map, "train_repair_status", -1);
    const bool unset = status == -1 || status == kTrainRepairUnset;
    if (unset || !isReskin()) {
        // With no status stored, an arrival time of 1000 gives Done and one of 0 gives Unset.
        // Without the reskin a stored status is dropped in favour of Unset.
        repair_ = unset && arrivedAt_ > 0 ? kTrainRepairDone : kTrainRepairUnset;
        if (!isReskin() || repair_ == kTrainRepairDone) return;
    } else {
        repair_ = static_cast<kGTrainRepairModeType>(status);
    }
    if (const std::int64_t start = WTMap::getLongLongValueForKey(map, "train_repair_start_time", -1); start != 0) repairStart_ = start;
}

WTMap* PLTrainModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", "1");                       // there is one
    map->set("train_cars_map", cars_);
    map->setLong("arrived_at", arrivedAt_);
    map->setLong("departed_at", departedAt_);
    map->setInt("session_num", session_);
    map->setInt("help_used_count", helpUsed_);
    map->setInt("reward_xps", rewardXps_);
    map->setInt("reward_vouchers", rewardVouchers_);
    map->setInt("reward_train_points", rewardPoints_);
    if (!isReskin()) return map;
    map->setLong("train_repair_start_time", repairStart_);
    map->setInt("train_repair_status", repair_);
    return map;
}
