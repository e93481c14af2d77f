/*
 * Reads a pet's fifteen columns behind the shop product's eighteen: kind, speeds, energy limits,
 * actions, tickets, autonomous states and xp cooling. populate goes through them in select order
 * and rejects the row at the first negative ticket count. The states and xp fields behind that
 * check are then not set.
 */
#include "PLVGPetProduct.h"

#include "VGColumns.h"
#include "WTMap.h"
#include "WTSqliteStatus.h"
#include "WTString.h"

PLVGPetProduct::PLVGPetProduct() = default;
PLVGPetProduct::~PLVGPetProduct() = default;

std::string PLVGPetProduct::getQueryCols() const {
    return PLVGProduct::getQueryCols() +
           ",animal_type,animal_sub_type,energy_last_duration,walking_speed,running_speed,min_action_loop,max_action_loop,"
           "high_energy_threshold,low_energy_threshold,min_distance,action_table,"
           "purchase_ticket_cost,autonomy_states,xp_cooling_time,xp_cooling_time_reward_xps";
}

void PLVGPetProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGProduct::COLUMNS);
    animalType_ = columns.integer();
    animalSubType_ = columns.integer();
    energyDuration_ = columns.integer();
    walkingSpeed_ = static_cast<float>(columns.real());
    runningSpeed_ = static_cast<float>(columns.real());
    minActionLoop_ = columns.integer();
    maxActionLoop_ = columns.integer();
    highEnergy_ = static_cast<float>(columns.real());
    lowEnergy_ = static_cast<float>(columns.real());
    minDistance_ = columns.integer();
    actionTable_ = columns.map();
    ticketCost_ = columns.map();
    if (ticketCost_) {
        for (const auto& [key, value] : *ticketCost_) {
            // The count is read as an int through its key, with 0 as the fallback; 0 passes, -1
            // rejects the row.
            if (WTMap::getIntValueForKey(ticketCost_, key, 0) >= 0) continue;
            status.setCode(WTSqliteStatus::INVALID_DATA);
            return;
        }
    }
    // A column that is not null gets an array even if it yields no state, so callers can tell
    // empty from null.
    if (!columns.isNull()) autonomousStates_ = makeRef<WTArray>();
    // The text is read for a null column too, which moves the cursor on to xp_cooling_time.
    for (const std::string& state : VGUtil::getEntries(columns.text()))
        if (!state.empty()) autonomousStates_->addValue(makeRef<WTString>(state));
    xpCoolingTime_ = columns.integer();
    xpReward_ = columns.integer();
}
