// The common form of the maps: objects by key, which it owns. Never holds null.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string_view>
#include <type_traits>

class WTArray;

template <class Key>
class WTKeyed : public WTCollection {
public:
    using Values = std::map<Key, Ref<WTObject>, std::less<>>;
    using Argument = std::conditional_t<std::is_same_v<Key, int>, int, std::string_view>;

    // May be asked of a map that is absent: that is logged, and the default is the answer.
    static WTObject* getValueForKey(const WTKeyed* map, Argument key);
    static std::string getStringValueForKey(const WTKeyed* map, Argument key, std::string_view fallback);
    static std::int64_t getDiscreteValue(const WTKeyed* map, Argument key, std::int64_t fallback);
    static std::int64_t getLongLongValueForKey(const WTKeyed* map, Argument key, std::int64_t fallback);
    static std::int64_t getLongValueForKey(const WTKeyed* map, Argument key, std::int64_t fallback);
    static int getIntValueForKey(const WTKeyed* map, Argument key, int fallback);
    static unsigned getUIntValueForKey(const WTKeyed* map, Argument key, unsigned fallback);
    static bool getBoolValueForKey(const WTKeyed* map, Argument key, bool fallback);
    static double getRealValue(const WTKeyed* map, Argument key, double fallback);
    static double getDoubleValueForKey(const WTKeyed* map, Argument key, double fallback);
    static float getFloatValueForKey(const WTKeyed* map, Argument key, float fallback);

    std::size_t count() const override { return values_.size(); }
    std::string debugVal() const override { return "size of Map is = " + std::to_string(count()); }

    // Null when there is none.
    WTObject* getValueForKey(Argument key) const;
    WTObject* get(Argument key) const { return getValueForKey(key); }
    // Null when there is none or it is of another kind.
    template <class T> T* getValueForKey(Argument key) const { return dynamic_cast<T*>(getValueForKey(key)); }
    // Null is not stored.
    void setKeyValue(Argument key, WTObject* object);
    void set(Argument key, WTObject* object) { setKeyValue(key, object); }
    void setBool(Argument key, bool value);
    void setInt(Argument key, std::int32_t value);
    void setLong(Argument key, std::int64_t value);
    void setDouble(Argument key, double value);
    void setString(Argument key, std::string_view value);
    void deleteValueForKey(Argument key);
    void emptyMap();

    // In the order of the keys; null when the map is empty.
    WTArray* getAllKeysN() const;
    WTArray* getAllValuesN() const;

    typename Values::const_iterator findLocationOfKey(Argument key) const { return values_.find(key); }
    typename Values::const_iterator startLocation() const { return values_.begin(); }
    typename Values::const_iterator endLocation() const { return values_.end(); }
    typename Values::const_iterator begin() const { return startLocation(); }
    typename Values::const_iterator end() const { return endLocation(); }

private:
    Values values_;
};
