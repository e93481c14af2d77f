// The common form of the maps: objects by key, which it owns. Never holds null.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <map>

class WTArray;

template <class Key>
class WTKeyed : public WTCollection {
public:
    using Values = std::map<Key, Ref<WTObject>>;

    // May be asked of a map that is absent: that is logged, and the default is the answer.
    static WTObject* getValueForKey(const WTKeyed* map, const Key& key);
    static std::string getStringValueForKey(const WTKeyed* map, const Key& key, const std::string& fallback);
    static std::int64_t getDiscreteValue(const WTKeyed* map, const Key& key, std::int64_t fallback);
    static std::int64_t getLongLongValueForKey(const WTKeyed* map, const Key& key, std::int64_t fallback);
    static std::int64_t getLongValueForKey(const WTKeyed* map, const Key& key, std::int64_t fallback);
    static int getIntValueForKey(const WTKeyed* map, const Key& key, int fallback);
    static unsigned getUIntValueForKey(const WTKeyed* map, const Key& key, unsigned fallback);
    static bool getBoolValueForKey(const WTKeyed* map, const Key& key, bool fallback);
    static double getRealValue(const WTKeyed* map, const Key& key, double fallback);
    static double getDoubleValueForKey(const WTKeyed* map, const Key& key, double fallback);
    static float getFloatValueForKey(const WTKeyed* map, const Key& key, float fallback);

    std::size_t count() const override { return values_.size(); }
    std::string debugVal() const override { return "size of Map is = " + std::to_string(count()); }

    // Null when there is none.
    WTObject* getValueForKey(const Key& key) const;
    // Null when there is none or it is of another kind.
    template <class T> T* getValueForKey(const Key& key) const { return dynamic_cast<T*>(getValueForKey(key)); }
    void setKeyValue(const Key& key, WTObject* object);
    void setBool(const Key& key, bool value);
    void setInt(const Key& key, std::int32_t value);
    void setLong(const Key& key, std::int64_t value);
    void setDouble(const Key& key, double value);
    void setString(const Key& key, const std::string& value);
    void deleteValueForKey(const Key& key);
    void emptyMap();

    // In the order of the keys; null when the map is empty.
    WTArray* getAllKeysN() const;
    WTArray* getAllValuesN() const;

    typename Values::const_iterator findLocationOfKey(const Key& key) const { return values_.find(key); }
    typename Values::const_iterator startLocation() const { return values_.begin(); }
    typename Values::const_iterator endLocation() const { return values_.end(); }
    typename Values::const_iterator begin() const { return startLocation(); }
    typename Values::const_iterator end() const { return endLocation(); }

private:
    Values values_;
};
