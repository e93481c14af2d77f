/*
 * Reads and writes the record of the shop building, adding four fields to those of PLObject.
 * populate, getMapR and getAsJSON use the same keys, so a new field has to go into all three or it
 * is lost between saving and loading.
 */
#include "PLRoadsideShop.h"

#include "PLUtil.h"
#include "WTMap.h"

#include <algorithm>

bool PLRoadsideShop::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    // A missing orientation becomes 0 and does no harm. The three numbers below are required: -1
    // stands for a missing one and makes the whole record fail.
    orientation_ = static_cast<pl_kObjectOrientation>(std::max(0, WTMap::getIntValueForKey(map, "orientation", -1)));
    premiumUnlock_ = WTMap::getIntValueForKey(map, "cash_upgrade_stage", -1);
    socialUnlock_ = WTMap::getIntValueForKey(map, "friends_upgrade_stage", -1);
    availableSlots_ = WTMap::getIntValueForKey(map, "available_slots", -1);
    return premiumUnlock_ != -1 && socialUnlock_ != -1 && availableSlots_ != -1;
}

WTMap* PLRoadsideShop::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setInt("orientation", orientation_);
    map->setInt("available_slots", availableSlots_);
    map->setInt("cash_upgrade_stage", premiumUnlock_);
    map->setInt("friends_upgrade_stage", socialUnlock_);
    return map;
}

std::string PLRoadsideShop::getAsJSON() const {
    // Continues the base's text with a comma and closes the brace here, so that text has to come
    // without its closing brace.
    return PLObject::getAsJSON() + ",\"orientation\":" + std::to_string(orientation_) +
           ",\"available_slots\":" + std::to_string(availableSlots_) + ",\"cash_upgrade_stage\":" + std::to_string(premiumUnlock_) +
           ",\"friends_upgrade_stage\":" + std::to_string(socialUnlock_) + "}";
}

std::string PLRoadsideShop::getImagesPath(pl_kObjectOrientation) const {
    // The folder is looked up once and kept. The picture is the same for each orientation.
    if (imagesPath_.empty()) imagesPath_ = PLUtil::getResourceFolderPath(getVGObject(), 2);
    return imagesPath_ + "1.png";
}
