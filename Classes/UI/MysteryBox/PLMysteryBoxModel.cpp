/*
 * Keeps the mystery box record, turns it into a saved map and back, and reports changes to the
 * delta manager. populateFromSaved and getMapR share their keys and must stay in step. The methods
 * that change the record in play set their fields first and then register it, while loading and
 * copying register nothing.
 */
#include "PLMysteryBoxModel.h"

#include "PLDeltaManager.h"
#include "WTMap.h"
#include "engine/Clock.h"

#include <algorithm>
#include <limits>

namespace {

// Stands for no cell. getMapR tests x alone for it and then leaves the position out, which
// populateFromSaved reads back as this value.
constexpr int NOWHERE = -99;
constexpr const char* ONLY_BOX = "1";

}

PLMysteryBoxModel::PLMysteryBoxModel() : PLObject(ONLY_BOX, {NOWHERE, NOWHERE}, "", kObjectMysteryBox) {}

PLMysteryBoxModel::PLMysteryBoxModel(const PLMysteryBoxModel& other)
    : PLObject(ONLY_BOX, other.location_, "", kObjectMysteryBox), reward_(other.reward_), spawnTime_(other.spawnTime_),
      itemCount_(other.itemCount_), openCount_(other.openCount_), type_(other.type_), placement_(other.placement_) {}

// Forces saved values into range. A type other than locked counts as unlocked, but a missing one
// counts as locked; a placement of 7 becomes not placed, and a negative spawn time becomes 0.
void PLMysteryBoxModel::populateFromSaved(const WTMap* box) {
    const int placement = WTMap::getIntValueForKey(box, "box_placed_on", kMysteryBoxNotPlaced);
    type_ = WTMap::getIntValueForKey(box, "type", kMysteryBoxLocked) == kMysteryBoxLocked ? kMysteryBoxLocked : kMysteryBoxUnlocked;
    reward_ = WTMap::getStringValueForKey(box, "meta_id", "");
    itemCount_ = WTMap::getIntValueForKey(box, "item_count", 0);
    openCount_ = WTMap::getIntValueForKey(box, "open_count", 0);
    spawnTime_ = std::clamp<std::int64_t>(WTMap::getLongValueForKey(box, "time_to_spawn", 0), 0, Clock::LATEST);
    placement_ = placement == kMysteryBoxOnOwnFarm || placement == kMysteryBoxOnNeighbourFarm
        ? static_cast<kMysteryBoxPlacement>(placement)
        : kMysteryBoxNotPlaced;
    location_ = {WTMap::getIntValueForKey(box, "pos_x", NOWHERE), WTMap::getIntValueForKey(box, "pos_y", NOWHERE)};
}

WTMap* PLMysteryBoxModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", ONLY_BOX);
    map->setInt("type", type_);
    map->setString("meta_id", reward_);
    map->setInt("item_count", itemCount_);
    map->setInt("open_count", openCount_);
    map->setLong("time_to_spawn", spawnTime_);
    map->setInt("box_placed_on", placement_);
    if (location_.x != NOWHERE) {
        map->setInt("pos_x", location_.x);
        map->setInt("pos_y", location_.y);
    }
    return map.detach();
}

void PLMysteryBoxModel::updateValues(
    const std::string& reward, int count, kMysteryBoxType type, std::int64_t spawnTime, kMysteryBoxInteraction interaction) {
    const bool opened = interaction == kMysteryBoxOpenedAtHome || interaction == kMysteryBoxOpenedAtNeighbour;
    type_ = type;
    reward_ = reward;
    itemCount_ = count;
    spawnTime_ = spawnTime;
    placement_ = kMysteryBoxNotPlaced;
    location_ = {NOWHERE, NOWHERE};
    // After two boxes opened in a row a third makes it 3, while a lost or first one sets it to 0.
    // At the largest int it stays put, since adding 1 would overflow.
    openCount_ = !opened ? 0 : openCount_ < std::numeric_limits<int>::max() ? openCount_ + 1 : openCount_;
    PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectMysteryBox);
}

// Moves the time alone; reward, type and place stay as they were drawn.
void PLMysteryBoxModel::setSpawnTime(std::int64_t time) {
    spawnTime_ = time;
    PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectMysteryBox);
}

void PLMysteryBoxModel::updateBoxLocation(GridPoint cell, kMysteryBoxPlacement placement) {
    location_ = cell;
    placement_ = placement;
    PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectMysteryBox);
}
