#include "WTKeyed.h"

#include "WTArray.h"
#include "WTBool.h"
#include "WTConversion.h"
#include "WTDouble.h"
#include "WTInt.h"
#include "WTLog.h"
#include "WTLong.h"
#include "WTString.h"

template <class Key>
WTObject* WTKeyed<Key>::getValueForKey(const WTKeyed* map, const Key& key) {
    if (map) return map->getValueForKey(key);
    WTLog::log("Calling getValueForKey from Map NULL ");
    return nullptr;
}

template <class Key>
std::string WTKeyed<Key>::getStringValueForKey(const WTKeyed* map, const Key& key, const std::string& fallback) {
    return WTConversion::text(getValueForKey(map, key), fallback);
}

template <class Key>
std::int64_t WTKeyed<Key>::getDiscreteValue(const WTKeyed* map, const Key& key, std::int64_t fallback) {
    if (map) return WTConversion::discrete(map->getValueForKey(key), fallback);
    WTLog::log("Calling getDiscreteValue from Map NULL ");
    return fallback;
}

template <class Key>
std::int64_t WTKeyed<Key>::getLongLongValueForKey(const WTKeyed* map, const Key& key, std::int64_t fallback) { return getDiscreteValue(map, key, fallback); }
template <class Key>
std::int64_t WTKeyed<Key>::getLongValueForKey(const WTKeyed* map, const Key& key, std::int64_t fallback) { return getDiscreteValue(map, key, fallback); }
template <class Key>
int WTKeyed<Key>::getIntValueForKey(const WTKeyed* map, const Key& key, int fallback) { return static_cast<int>(getDiscreteValue(map, key, fallback)); }
template <class Key>
unsigned WTKeyed<Key>::getUIntValueForKey(const WTKeyed* map, const Key& key, unsigned fallback) {
    return static_cast<unsigned>(getDiscreteValue(map, key, fallback));
}
template <class Key>
bool WTKeyed<Key>::getBoolValueForKey(const WTKeyed* map, const Key& key, bool fallback) { return getDiscreteValue(map, key, fallback ? 1 : 0) != 0; }
template <class Key>
double WTKeyed<Key>::getRealValue(const WTKeyed* map, const Key& key, double fallback) { return WTConversion::real(getValueForKey(map, key), fallback); }
template <class Key>
double WTKeyed<Key>::getDoubleValueForKey(const WTKeyed* map, const Key& key, double fallback) { return getRealValue(map, key, fallback); }
template <class Key>
float WTKeyed<Key>::getFloatValueForKey(const WTKeyed* map, const Key& key, float fallback) {
    return static_cast<float>(getRealValue(map, key, static_cast<double>(fallback)));
}

template <class Key>
WTObject* WTKeyed<Key>::getValueForKey(const Key& key) const {
    const auto place = values_.find(key);
    return place == values_.end() ? nullptr : place->second.get();
}

template <class Key>
void WTKeyed<Key>::setKeyValue(const Key& key, WTObject* object) {
    if (object) values_[key] = object;
}

template <class Key>
void WTKeyed<Key>::setBool(const Key& key, bool value) { values_[key] = makeRef<WTBool>(value); }
template <class Key>
void WTKeyed<Key>::setInt(const Key& key, std::int32_t value) { values_[key] = makeRef<WTInt>(value); }
template <class Key>
void WTKeyed<Key>::setLong(const Key& key, std::int64_t value) { values_[key] = makeRef<WTLong>(value); }
template <class Key>
void WTKeyed<Key>::setDouble(const Key& key, double value) { values_[key] = makeRef<WTDouble>(value); }
template <class Key>
void WTKeyed<Key>::setString(const Key& key, const std::string& value) { values_[key] = makeRef<WTString>(value); }

template <class Key>
void WTKeyed<Key>::deleteValueForKey(const Key& key) {
    const auto node = values_.extract(key);               // whatever the value does when it goes finds the map in order
}

template <class Key>
void WTKeyed<Key>::emptyMap() { const Values leaving = std::exchange(values_, {}); }

template <class Key>
WTArray* WTKeyed<Key>::getAllKeysN() const {
    if (values_.empty()) return nullptr;
    auto* keys = new WTArray(count());
    using Box = std::conditional_t<std::is_same_v<Key, int>, WTInt, WTString>;
    for (const auto& [key, value] : values_) keys->addValue(makeRef<Box>(key));
    return keys;
}

template <class Key>
WTArray* WTKeyed<Key>::getAllValuesN() const {
    if (values_.empty()) return nullptr;
    auto* all = new WTArray(count());
    for (const auto& [key, value] : values_) all->addValue(value);
    return all;
}

template class WTKeyed<std::string>;
template class WTKeyed<int>;
