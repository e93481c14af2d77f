#include "PLMaker.h"

#include "PLGameState.h"
#include "PLMakerOperationManager.h"
#include "PLVGMakerProduct.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>

PLMaker::PLMaker(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind)
    : PLObject(std::move(cid), location, std::move(metaId), kind), createdAt_(VGGameLoader::sharedInstance()->getServerTime()),
      availableSlots_(getMetaModel() ? getMetaModel()->getAvailableSlots() : 0) {}

PLVGMakerProduct* PLMaker::getMetaModel() const { return dynamic_cast<PLVGMakerProduct*>(getVGObject()); }
std::int64_t PLMaker::getConstructionTime() const { return getMetaModel() ? getMetaModel()->getConstructionTime() : 0; }

bool PLMaker::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    const std::int64_t now = VGGameLoader::sharedInstance()->getServerTime();
    const PLMakerOperationManager* queues = PLGameState::sharedGameState(true)->getMakerOperationManager();
    const WTArray* queue = queues ? queues->getMakerOperations(getClientId()) : nullptr;
    startedAt_ = WTMap::getLongValueForKey(map, "started_at", queue && queue->count() > 0 ? now : 0);
    createdAt_ = WTMap::getLongValueForKey(map, "created_at", now - getConstructionTime());
    boostedAt_ = WTMap::getLongValueForKey(map, "boostUpStartTime", 0);
    boostOn_ = WTMap::getBoolValueForKey(map, "isBoostUpON", false);
    availableSlots_ = WTMap::getIntValueForKey(map, "available_slots", getMetaModel() ? getMetaModel()->getAvailableSlots() : 0);
    state_ = std::clamp<int>(WTMap::getIntValueForKey(map, "state", UNDER_CONSTRUCTION), UNDER_CONSTRUCTION, COMPLETE);
    orientation_ = static_cast<pl_kObjectOrientation>(std::clamp<int>(WTMap::getIntValueForKey(map, "orientation", 0), kOrientation0, kOrientation3));
    return true;
}

WTMap* PLMaker::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setInt("available_slots", availableSlots_);
    map->setInt("orientation", orientation_);
    map->setLong("started_at", startedAt_);
    map->setLong("created_at", createdAt_);
    map->setInt("state", state_);
    map->setLong("boostUpStartTime", boostedAt_);
    map->setBool("isBoostUpON", boostOn_);
    return map;
}

std::string PLMaker::getAsJSON() const {
    return PLObject::getAsJSON() + ",\"available_slots\":" + std::to_string(availableSlots_) + ",\"orientation\":" + std::to_string(orientation_) +
           ",\"started_at\":" + std::to_string(startedAt_) + ",\"created_at\":" + std::to_string(createdAt_) + ",\"state\":" + std::to_string(state_) +
           ",\"isBoostUpON\":" + (boostOn_ ? "1" : "0") + ",\"boostUpStartTime\":" + std::to_string(boostedAt_) + "}";
}

std::string PLMaker::getImagesPath(pl_kObjectOrientation) const {
    if (imagesPath_.empty() && getVGObject()) imagesPath_ = VGLoadUtil::getResourcePath(getVGObject(), getVGObject()->getResourceCheckPath(1));
    return imagesPath_;
}
