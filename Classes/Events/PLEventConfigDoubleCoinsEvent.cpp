/*
 * Adds the subtype and its factors to the shared settings. Without a subtype populate fails before
 * any factor is read.
 */
#include "PLEventConfigDoubleCoinsEvent.h"

#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>

PLEventConfigDoubleCoinsEvent::PLEventConfigDoubleCoinsEvent() = default;
PLEventConfigDoubleCoinsEvent::~PLEventConfigDoubleCoinsEvent() = default;

bool PLEventConfigDoubleCoinsEvent::populate(const WTMap* event) {
    PLEventConfigBase::populate(event);
    const auto number = [event](const char* key) { return WTMap::getIntValueForKey(event, key, 0); };
    subtype_ = static_cast<kPLDoubleCoinsEventSubtype>(number("sub_type"));
    if (subtype_ == kDoubleCoinsNone) return false;
    // A missing factor reads as 0 and is raised to 1, which changes nothing when multiplied or
    // divided by.
    cropFactor_ = std::max(1, number("crop_red_factor"));
    coinFactor_ = std::max(1, number("coins_incr_factor"));
    // Here 0 is kept, as it means no change; only negatives are cut off.
    visitorFactor_ = std::max(0, number("npc_reduce_time_factor"));
    points_ = std::max(0, number("base_event_points"));
    countFactor_ = std::max(0, number("count_factor"));
    crops_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTMap::getStringValueForKey(event, "crop_id", "")));
    return true;
}
