/*
 * Turns a gift box into the map that is saved and back, and reports a new box and each change of
 * its cell to the delta manager.
 */
#include "PLGiftModel.h"

#include "PLDeltaManager.h"
#include "WTMap.h"

// Comes from saved data, so it is not reported. A missing position reads as NOWHERE, and the box
// waits for the postman.
PLGiftModel::PLGiftModel(const WTMap* map)
    : PLObject(WTMap::getStringValueForKey(map, "cid", ""),
          {WTMap::getIntValueForKey(map, "pos_x", NOWHERE), WTMap::getIntValueForKey(map, "pos_y", NOWHERE)},
          WTMap::getStringValueForKey(map, "meta_id", ""), kObjectGiftBox) {}

PLGiftModel::PLGiftModel(const std::string& cid, const std::string& gift) : PLObject(cid, {NOWHERE, NOWHERE}, gift, kObjectGiftBox) {
    PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectGiftBox);
}

// The caller owns the map. Its keys must stay those that the constructor reads.
WTMap* PLGiftModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", cid_);
    map->setString("meta_id", metaId_);
    map->setInt("pos_x", location_.x);
    map->setInt("pos_y", location_.y);
    return map;
}

void PLGiftModel::updateBoxLocation(GridPoint cell) {
    // Set before the report, so that the delta manager is given the box with its new cell.
    location_ = cell;
    PLDeltaManager::sharedDeltaManager(true)->addObject(this, kObjectGiftBox);
}
