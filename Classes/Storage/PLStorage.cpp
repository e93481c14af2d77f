/*
 * Reads and writes the saved fields of a storage building and builds the path of its picture. The
 * loading and saving methods let PLObject handle its part first and then add the storage's own.
 * populate, getMapR and getAsJSON use the same key names, so a key that changes in one has to
 * change in the others.
 */
#include "PLStorage.h"

#include "PLUtil.h"
#include "PLVGStorageProduct.h"
#include "WTMap.h"

#include <algorithm>

PLVGStorageProduct* PLStorage::getMetaModel() const { return dynamic_cast<PLVGStorageProduct*>(getVGObject()); }
std::string PLStorage::getFolderPath() const { return PLUtil::getResourceFolderPath(getVGObject(), 2); }
// The picture follows pictureLevel_, not level_ or the orientation: at 10 the path ends in
// 10/1.png.
std::string PLStorage::getImagesPath(pl_kObjectOrientation) const { return getFolderPath() + std::to_string(pictureLevel_) + "/1.png"; }

bool PLStorage::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    capacity_ = WTMap::getIntValueForKey(map, "capacity", -1);
    level_ = WTMap::getIntValueForKey(map, "curr_stage", -1);
    // A number outside kOrientation0 to kOrientation3 is pulled to the nearer end before the cast.
    orientation_ =
        static_cast<pl_kObjectOrientation>(std::clamp<int>(WTMap::getIntValueForKey(map, "orientation", 0), kOrientation0, kOrientation3));
    upgradedAt_ = std::max<std::int64_t>(0, WTMap::getLongValueForKey(map, "upgraded_at", 0));
    pictureLevel_ = WTMap::getIntValueForKey(map, "last_img_replaced_level", 1);
    if (pictureLevel_ == 2 || pictureLevel_ == 9) pictureLevel_ = 10;      // pictures that older versions had
    // A missing capacity or stage was read as -1 and fails here; the fields are already
    // overwritten by then.
    return capacity_ >= 0 && level_ >= 0;
}

WTMap* PLStorage::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setInt("orientation", orientation_);
    map->setInt("curr_stage", level_);
    map->setInt("capacity", capacity_);
    map->setLong("upgraded_at", upgradedAt_);
    map->setLong("last_img_replaced_level", pictureLevel_);
    return map;
}

WTMap* PLStorage::getLogMapR() const {
    WTMap* map = PLObject::getLogMapR();
    map->setInt("capacity", capacity_);
    return map;
}

std::string PLStorage::getAsJSON() const {
    // The closing brace is added here, so the text from PLObject has to come without one.
    return PLObject::getAsJSON() + ",\"orientation\":" + std::to_string(orientation_) +
           ",\"last_img_replaced_level\":" + std::to_string(pictureLevel_) + ",\"curr_stage\":" + std::to_string(level_) +
           ",\"capacity\":" + std::to_string(capacity_) + ",\"upgraded_at\":" + std::to_string(upgradedAt_) + "}";
}
