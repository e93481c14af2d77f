/*
 * Reads the configuration of the special offer on each call and turns missing entries into
 * defaults, so callers need no null checks of their own. The terms for one kind of player are
 * copied into a PLOfferData, which no longer needs the map.
 */
#include "PLSpecialOfferMeta.h"

#include "WTArray.h"
#include "WTMap.h"

#include <algorithm>

PLOfferData::PLOfferData(const WTMap* data) {
    if (!data) return;
    maxGems_ = WTMap::getLongLongValueForKey(data, "max_gems", -1);
    discount_ = WTMap::getIntValueForKey(data, "discount", 0);
    product_ = WTMap::getStringValueForKey(data, "bundle_id", "");
}

// An empty map takes the place of a missing configuration, so the getters can use configuration_
// unchecked; the master flag then reads as off.
PLSpecialOfferMeta::PLSpecialOfferMeta(const WTMap* configuration)
    : configuration_(configuration ? configuration : makeRef<WTMap>().get()) {}
PLSpecialOfferMeta::~PLSpecialOfferMeta() = default;

bool PLSpecialOfferMeta::flag(const char* key, bool missing) const { return WTMap::getBoolValueForKey(configuration_, key, missing); }
int PLSpecialOfferMeta::number(const char* key) const { return WTMap::getIntValueForKey(configuration_, key, 0); }

std::int64_t PLSpecialOfferMeta::timeOf(const char* key) const {
    // Without the window both times are 0.
    const auto* window = configuration_->getValueForKey<WTMap>("master_duration");
    return window ? WTMap::getLongLongValueForKey(window, key, 0) : 0;
}

std::vector<int> PLSpecialOfferMeta::numbers(const char* key) const {
    std::vector<int> all;
    const auto* list = configuration_->getValueForKey<WTArray>(key);
    // An entry that gives no number becomes 0 and is kept, so the list keeps its length.
    for (std::size_t i = 0; list && i < list->count(); ++i) all.push_back(list->getIntValueAtIndex(i, 0));
    return all;
}

bool PLSpecialOfferMeta::isOfferAvailableForGroup(int group) const {
    const std::vector<int> groups = numbers("offer_group");
    return std::find(groups.begin(), groups.end(), group) != groups.end();
}

PLOfferData* PLSpecialOfferMeta::getOfferDataR(const std::string& behaviour) const {
    const auto* behaviours = configuration_->getValueForKey<WTMap>("spending_behaviour");
    // Never null: for an unknown behaviour it holds no product, and the manager then makes no
    // offer. The caller owns the result.
    return new PLOfferData(behaviours ? behaviours->getValueForKey<WTMap>(behaviour) : nullptr);
}
