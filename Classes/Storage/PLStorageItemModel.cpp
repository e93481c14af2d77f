/*
 * Carries one item's count between a map, JSON and memory. The constructor and populate both set
 * the count through setCount, so what getMapR, getLogMapR and getAsJSON write out lies between 0
 * and MOST.
 */
#include "PLStorageItemModel.h"

#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>
#include <utility>

PLStorageItemModel::PLStorageItemModel(std::string metaId, int count, std::string storageId, std::string cid)
    : cid_(std::move(cid)), metaId_(std::move(metaId)), storageId_(std::move(storageId)) {
    setCount(count);
}

void PLStorageItemModel::setCount(int count) { count_ = std::clamp(count, 0, MOST); }

// The fields are overwritten even when the answer is false, so a caller must look at it before
// using the model.
bool PLStorageItemModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    storageId_ = WTMap::getStringValueForKey(map, "storage_id", "");
    // -1 stands for a missing count: the model then holds 0, but populate answers false.
    const std::int64_t count = WTMap::getLongLongValueForKey(map, "count", -1);
    // Clamped while still 64 bits wide: 4294967297 becomes 65535, where a bare cast to int would
    // leave 1.
    setCount(static_cast<int>(std::clamp<std::int64_t>(count, 0, MOST)));
    return !cid_.empty() && !metaId_.empty() && !storageId_.empty() && count != -1;
}

WTMap* PLStorageItemModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", cid_);
    map->setString("meta_id", metaId_);
    map->setString("storage_id", storageId_);
    map->setInt("count", count_);
    return map;
}

WTMap* PLStorageItemModel::getLogMapR() const {
    auto* map = new WTMap();
    map->setString("meta_id", metaId_);
    map->setInt("count", count_);
    return map;
}

std::string PLStorageItemModel::getAsJSON() const {
    return "{\"cid\":" + WTJsonUtil::quoted(cid_) + ",\"meta_id\":" + WTJsonUtil::quoted(metaId_) + ",\"count\":" + std::to_string(count_) +
           ",\"storage_id\":" + WTJsonUtil::quoted(storageId_) + "}";
}
