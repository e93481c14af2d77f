/*
 * Loads and saves a field with its crop and crop event, and works out how long the crop grows. The
 * event's factor divides the catalogue's time. To find the nearest field, updateDistance must run
 * on each one before compare is used, because compare reads just the stored distances.
 */
#include "PLPllowPatch.h"

#include "PLUtil.h"
#include "PLVGCropProduct.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>
#include <cstdlib>

bool PLPllowPatch::populate(const WTMap* map) {
    if (!PLHarvestable::populate(map)) return false;
    cropKey_ = WTMap::getStringValueForKey(map, "crop_id", "3_2_1");
    // The setter raises a factor below 1 to 1, which keeps the division in getGrowingTime from
    // dividing by zero.
    setEventTimeFactor(WTMap::getIntValueForKey(map, "eventProcessingTimeFactor", 1));
    setAssociatedEventId(WTMap::getIntValueForKey(map, "associated_event_id", 0));
    return true;
}

WTMap* PLPllowPatch::getMapR() const {
    WTMap* map = PLHarvestable::getMapR();
    map->setString("crop_id", cropKey_);
    map->setInt("eventProcessingTimeFactor", eventTimeFactor_);
    map->setInt("associated_event_id", eventId_);
    return map;
}

std::string PLPllowPatch::getAsJSON() const { return PLHarvestable::getAsJSON() + ",\"crop_id\":" + WTJsonUtil::quoted(cropKey_) + "}"; }

PLVGCropProduct* PLPllowPatch::getCropProduct() const {
    return cropKey_.empty() ? nullptr : dynamic_cast<PLVGCropProduct*>(VGObject::getObjectForKey(cropKey_));
}

std::int64_t PLPllowPatch::getGrowingTime() const {
    const PLVGCropProduct* crop = getCropProduct();
    // The fraction is dropped: 100 seconds with a factor of 3 give 33.
    return crop ? crop->getProcessingTime() / eventTimeFactor_ : 0;
}

std::int64_t PLPllowPatch::getRemainingTime() const { return PLUtil::getRemainingTime(getHarvestTime(), getGrowingTime()); }

void PLPllowPatch::removeEventInfo() {
    eventId_ = 0;
    eventTimeFactor_ = 1;
}

void PLPllowPatch::updateDistance(GridPoint cell) {
    // The longer axis counts: from 2,3 to 5,4 it is 3, so a diagonal step is as near as a straight
    // one.
    distance_ = std::max(std::abs(cell.x - getLocation().x), std::abs(cell.y - getLocation().y));
}

bool PLPllowPatch::compare(const WTObject* other, bool, bool) const {
    const auto* patch = dynamic_cast<const PLPllowPatch*>(other);
    return patch && distance_ < patch->distance_;
}
