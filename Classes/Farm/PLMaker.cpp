/*
 * Combines what is saved about one maker with what the catalogue says of its product. Times, state
 * and bought places are fields that populate reads and getMapR and getAsJSON write; durations,
 * recipes, slot prices and the boost factor are asked of the product at each call, with a neutral
 * value when there is none. Whether the maker works is decided by its queue in the operation
 * manager, not by a field here.
 */
#include "PLMaker.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLMakerOperationManager.h"
#include "PLUtil.h"
#include "PLVGMakerProduct.h"
#include "PLVGSlotsInfo.h"
#include "VGLoadUtil.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>

// The base is built first, so the catalogue product can already be looked up when the places are
// set.
PLMaker::PLMaker(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind)
    : PLObject(std::move(cid), location, std::move(metaId), kind), createdAt_(now()),
      savedSlots_(getMetaModel() ? getMetaModel()->getAvailableSlots() : 0) {}

PLVGMakerProduct* PLMaker::getMetaModel() const { return dynamic_cast<PLVGMakerProduct*>(getVGObject()); }

std::int64_t PLMaker::getConstructionTime() const { return getMetaModel() ? getMetaModel()->getConstructionTime() : 0; }
int PLMaker::getTotalStates() const { return getMetaModel() ? getMetaModel()->getTotalStates() : 0; }
int PLMaker::getMakersType() const { return getMetaModel() ? getMetaModel()->getMakersType() : 0; }
WTArray* PLMaker::getOperations() const { return getMetaModel() ? getMetaModel()->getOperations() : nullptr; }
WTArray* PLMaker::getSlotsInfo() const { return getMetaModel() ? getMetaModel()->getSlotsInfo() : nullptr; }
int PLMaker::getTotalSlots() const { return getMetaModel() ? getMetaModel()->getTotalSlots() : 0; }

bool PLMaker::isMakerProcessing() const {
    const PLMakerOperationManager* queues = game()->getMakerOperationManager();
    const WTArray* queue = queues ? queues->getMakerOperations(getClientId()) : nullptr;
    // No manager, no queue yet and an emptied queue all count as not working.
    return queue && queue->count() > 0;
}

int PLMaker::getAvailableSlots() const {
    constexpr int LEAST = 2;                          // for a number that cannot be right
    const int slots = savedSlots_ > 0 ? savedSlots_ : LEAST;
    // The saved number is held between the places the product starts with and its total. With 3 at
    // the start and 6 in all, a saved 8 gives 6, a saved 1 gives 3 and a saved 5 stays 5.
    return getMetaModel() ? std::max(std::min(slots, getTotalSlots()), getMetaModel()->getAvailableSlots()) : slots;
}

bool PLMaker::addSlot() {
    if (!canAddSlot()) return false;
    // Counts on from the corrected number, not the saved one: a saved 1 that is read as 3 becomes
    // 4, so a purchase really adds a place.
    savedSlots_ = getAvailableSlots() + 1;
    return true;
}

PLVGSlotsInfo* PLMaker::getSlotInfoForIndex(int slots) const {
    const WTArray* sold = getSlotsInfo();
    // The price list begins with the first place beyond those the product starts with: starting
    // with 3, a maker that has 4 reads entry 1. Fewer than 3 gives a negative index and so null.
    const int index = getMetaModel() ? slots - getMetaModel()->getAvailableSlots() : -1;
    return sold && index >= 0 && static_cast<std::size_t>(index) < sold->count()
               ? sold->getValueAtIndex<PLVGSlotsInfo>(static_cast<std::size_t>(index))
               : nullptr;
}

std::int64_t PLMaker::getBoostUpTimeRequired() const { return getMetaModel() ? getMetaModel()->getBoostUpDuration() : 0; }
std::int64_t PLMaker::getBoostUpRemainingTime() const {
    // A start of 0 means that no boost was begun; a boost that has run out gives 0, not a negative
    // time. The flag boostOn_ plays no part in this.
    return boostedAt_ > 0 ? std::max<std::int64_t>(0, PLUtil::getRemainingTime(boostedAt_, getBoostUpTimeRequired())) : 0;
}
int PLMaker::getBoostUpFactor() const { return getMetaModel() ? std::max(1, getMetaModel()->getBoostUpFactor()) : 1; }

bool PLMaker::populate(const WTMap* map) {
    // Must come first: the defaults below need the client id to find the queue and the meta id to
    // find the product.
    if (!PLObject::populate(map)) return false;
    const std::int64_t now = ::now();
    // A maker without a saved start begins now if something is queued, otherwise it rests. For
    // this the queues must be loaded before the makers.
    startedAt_ = WTMap::getLongValueForKey(map, "started_at", isMakerProcessing() ? now : 0);
    // Without a saved creation time the maker is dated back by its whole construction time, so
    // that its construction counts as over.
    createdAt_ = WTMap::getLongValueForKey(map, "created_at", now - getConstructionTime());
    boostedAt_ = WTMap::getLongValueForKey(map, "boostUpStartTime", 0);
    boostOn_ = WTMap::getBoolValueForKey(map, "isBoostUpON", false);
    savedSlots_ = WTMap::getIntValueForKey(map, "available_slots", getMetaModel() ? getMetaModel()->getAvailableSlots() : 0);
    state_ = std::clamp<int>(WTMap::getIntValueForKey(map, "state", UNDER_CONSTRUCTION), UNDER_CONSTRUCTION, COMPLETE);
    orientation_ =
        static_cast<pl_kObjectOrientation>(std::clamp<int>(WTMap::getIntValueForKey(map, "orientation", 0), kOrientation0, kOrientation3));
    return true;
}

WTMap* PLMaker::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setInt("available_slots", savedSlots_);
    map->setInt("orientation", orientation_);
    map->setLong("started_at", startedAt_);
    map->setLong("created_at", createdAt_);
    map->setInt("state", state_);
    map->setLong("boostUpStartTime", boostedAt_);
    map->setBool("isBoostUpON", boostOn_);
    return map;
}

std::string PLMaker::getAsJSON() const {
    return PLObject::getAsJSON() + ",\"available_slots\":" + std::to_string(savedSlots_) +
           ",\"orientation\":" + std::to_string(orientation_) + ",\"started_at\":" + std::to_string(startedAt_) +
           ",\"created_at\":" + std::to_string(createdAt_) + ",\"state\":" + std::to_string(state_) +
           ",\"isBoostUpON\":" + (boostOn_ ? "1" : "0") + ",\"boostUpStartTime\":" + std::to_string(boostedAt_) + "}";
}

std::string PLMaker::getImagesPath(pl_kObjectOrientation) const {
    // Nothing is remembered while the catalogue object is missing, so a later call tries again.
    if (imagesPath_.empty() && getVGObject())
        imagesPath_ = VGLoadUtil::getResourcePath(getVGObject(), getVGObject()->getResourceCheckPath(1));
    return imagesPath_;
}
