/*
 * Holds the terms of a pack in one map, checked against the list of entries that the derived class
 * hands to the constructor. populate() fills that map, the getters and getMapR() read from it, and
 * limitStart() may later move the start in it. What is saved is therefore what was accepted,
 * without entries that no term names.
 */
#include "PLPackModel.h"

#include "PLUtil.h"
#include "PLWaitLimits.h"
#include "WTConversion.h"
#include "WTFloat.h"
#include "WTMap.h"

#include <utility>

PLPackModel::PLPackModel(std::vector<Term> terms, const char* product, const char* start, const char* duration)
    : terms_(std::move(terms)), product_(product), start_(start), duration_(duration), values_(makeRef<WTMap>()) {}
PLPackModel::~PLPackModel() = default;

bool PLPackModel::populate(const WTMap* map) {
    // Filled apart and swapped in at the end, so a refused record leaves the earlier values whole.
    const Ref<WTMap> values = makeRef<WTMap>();
    for (const auto& [key, kind, least] : terms_) {
        if (!map || !map->getValueForKey(key)) return false;
        if (kind == Kind::Text) {
            const std::string text = WTMap::getStringValueForKey(map, key, "");
            if (text.empty()) return false;
            values->setString(key, text);
        } else if (kind == Kind::Price) {
            const float price = WTMap::getFloatValueForKey(map, key, -1);
            // Negated so that NaN is refused as well; a price of 0 passes.
            if (!(price > -1)) return false;
            values->setKeyValue(key, makeRef<WTFloat>(price));
        } else {
            const std::int64_t number = WTMap::getLongValueForKey(map, key, -1);
            // Compared before it is narrowed: with a least of 1, a saved 0 refuses the whole
            // record.
            if (number < least) return false;
            if (kind == Kind::Time) values->setLong(key, number);
            else values->setInt(key, WTConversion::saturated(number));
        }
    }
    values_ = values;
    return true;
}

std::int64_t PLPackModel::getTimeLeft() const { return PLUtil::getRemainingTime(getPackageStartAt(), getPackageExpireAfter()); }

bool PLPackModel::limitStart() {
    // Only the start moves; the duration stays, so the end moves with it.
    const std::int64_t start = getPackageStartAt(), right = PLWaitLimits::getRightStart(start);
    if (right != start) values_->setLong(start_, right);
    return right != start;
}

WTMap* PLPackModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    for (const auto& [key, value] : *values_) map->setKeyValue(key, value);
    return map.detach();
}

std::string PLPackModel::textOf(const char* key) const { return WTMap::getStringValueForKey(values_, key, ""); }
std::int64_t PLPackModel::numberOf(const char* key) const { return WTMap::getLongValueForKey(values_, key, 0); }
float PLPackModel::priceOf(const char* key) const { return WTMap::getFloatValueForKey(values_, key, 0); }
