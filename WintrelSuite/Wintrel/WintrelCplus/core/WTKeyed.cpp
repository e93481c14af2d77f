/*
 * Looks up, stores and lists boxed values by key, with one body of code for text keys and int
 * keys. The static getters accept a null map, which they log, and bring the stored object to the
 * wanted type through WTConversion: whole numbers and bools by way of getDiscreteValue, fractions
 * by way of getRealValue. The setters put a fresh box in place of the old one. All of them work on
 * values_, which owns the objects through Ref.
 */
#include "WTKeyed.h"

#include "WTArray.h"
#include "WTBool.h"
#include "WTConversion.h"
#include "WTDouble.h"
#include "WTInt.h"
#include "WTLog.h"
#include "WTLong.h"
#include "WTMap.h"
#include "WTString.h"

template <class Key>
WTObject* WTKeyed<Key>::getValueForKey(const WTKeyed* map, Argument key) {
    // A missing key gives null as well, but only a null map is logged.
    if (map) return map->getValueForKey(key);
    WTLog::log("Calling getValueForKey from Map NULL ");
    return nullptr;
}

template <class Key>
std::string WTKeyed<Key>::getStringValueForKey(const WTKeyed* map, Argument key, std::string_view fallback) {
    return WTConversion::text(getValueForKey(map, key), fallback);
}

template <class Key>
std::int64_t WTKeyed<Key>::getDiscreteValue(const WTKeyed* map, Argument key, std::int64_t fallback) {
    if (map) return WTConversion::discrete(map->getValueForKey(key), fallback);
    WTLog::log("Calling getDiscreteValue from Map NULL ");
    return fallback;
}

template <class Key> std::int64_t WTKeyed<Key>::getLongLongValueForKey(const WTKeyed* map, Argument key, std::int64_t fallback) {
    return getDiscreteValue(map, key, fallback);
}
template <class Key> std::int64_t WTKeyed<Key>::getLongValueForKey(const WTKeyed* map, Argument key, std::int64_t fallback) {
    return getDiscreteValue(map, key, fallback);
}
template <class Key> int WTKeyed<Key>::getIntValueForKey(const WTKeyed* map, Argument key, int fallback) {
    // Keeps the low 32 bits: 4294967297 comes out as 1. Larger values need getLongLongValueForKey.
    return static_cast<int>(getDiscreteValue(map, key, fallback));
}
template <class Key>
unsigned WTKeyed<Key>::getUIntValueForKey(const WTKeyed* map, Argument key, unsigned fallback) {
    // A stored -1 comes out as 4294967295.
    return static_cast<unsigned>(getDiscreteValue(map, key, fallback));
}
template <class Key> bool WTKeyed<Key>::getBoolValueForKey(const WTKeyed* map, Argument key, bool fallback) {
    // Anything but 0 is true, so a stored 2 is too.
    return getDiscreteValue(map, key, fallback ? 1 : 0) != 0;
}
template <class Key> double WTKeyed<Key>::getRealValue(const WTKeyed* map, Argument key, double fallback) {
    return WTConversion::real(getValueForKey(map, key), fallback);
}
template <class Key>
double WTKeyed<Key>::getDoubleValueForKey(const WTKeyed* map, Argument key, double fallback) { return getRealValue(map, key, fallback); }
template <class Key>
float WTKeyed<Key>::getFloatValueForKey(const WTKeyed* map, Argument key, float fallback) {
    // The fallback survives the trip through double unchanged, as a double holds every float
    // exactly.
    return static_cast<float>(getRealValue(map, key, static_cast<double>(fallback)));
}

template <class Key>
WTObject* WTKeyed<Key>::getValueForKey(Argument key) const {
    // The result is borrowed: the map's reference keeps it alive, until the entry is replaced or
    // removed.
    const auto place = values_.find(key);
    return place == values_.end() ? nullptr : place->second.get();
}

template <class Key>
void WTKeyed<Key>::setKeyValue(Argument key, WTObject* object) {
    // A null object changes nothing: an entry already there stays. To remove one, use
    // deleteValueForKey.
    if (object) values_[Key(key)] = object;
}

// Makes a new box and leaves the old one as it was, since others may hold it too.
template <class Key>
void WTKeyed<Key>::setBool(Argument key, bool value) { values_[Key(key)] = makeRef<WTBool>(value); }
template <class Key>
void WTKeyed<Key>::setInt(Argument key, std::int32_t value) { values_[Key(key)] = makeRef<WTInt>(value); }
template <class Key>
void WTKeyed<Key>::setLong(Argument key, std::int64_t value) { values_[Key(key)] = makeRef<WTLong>(value); }
template <class Key>
void WTKeyed<Key>::setDouble(Argument key, double value) { values_[Key(key)] = makeRef<WTDouble>(value); }
template <class Key>
void WTKeyed<Key>::setString(Argument key, std::string_view value) { values_[Key(key)] = makeRef<WTString>(value); }

template <class Key>
void WTKeyed<Key>::deleteValueForKey(Argument key) {
    const auto place = values_.find(key);
    if (place == values_.end()) return;
    const auto node = values_.extract(place);             // whatever the value does when it goes finds the map in order
}

// values_ is empty before the old objects go, so one that calls back into this map while it is
// destroyed does not meet a half-cleared container.
template <class Key>
void WTKeyed<Key>::emptyMap() { const Values leaving = std::exchange(values_, {}); }

template <class Key>
WTArray* WTKeyed<Key>::getAllKeysN() const {
    // Null, not an empty array, when there is nothing to list; otherwise the caller owns the new
    // array. It is separate from the map, so entries may be deleted while walking over it.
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
    // The same objects as in the map, not copies, and in the order of getAllKeysN while the map is
    // unchanged.
    for (const auto& [key, value] : values_) all->addValue(value);
    return all;
}

// The bodies above are in a source file, so other files can link only against the key types named
// here.
template class WTKeyed<std::string>;
template class WTKeyed<int>;

// A null map is passed over without a log line, so calls can be nested without a check at each
// level.
WTMap* mapIn(const WTMap* map, std::string_view key) { return map ? map->getValueForKey<WTMap>(key) : nullptr; }
WTArray* listIn(const WTMap* map, std::string_view key) { return map ? map->getValueForKey<WTArray>(key) : nullptr; }
