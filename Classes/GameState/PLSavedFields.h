// A record names each saved field once, in a list that it shows to a visitor: one writes them, the other reads them.
// So nothing can be written that is not read back.
#pragma once

#include "WTArray.h"
#include "WTConversion.h"
#include "WTFloat.h"
#include "WTMap.h"
#include "WTString.h"

#include <cstdint>
#include <string>
#include <vector>

// Carries a record's fields into a map and back through two visitors that are called alike, with a
// key and a field. The type of the field picks the overload, and with it the stored form. The
// writer leaves out a null map and an empty list, and the reader turns the absent key back into
// just that.
class PLFieldWriter {
public:
    // The map is only borrowed, here and in the reader, and must outlive the visitor.
    explicit PLFieldWriter(WTMap* map) : map_(map) {}
    void operator()(const char* key, const std::string& field) { map_->setString(key, field); }
    void operator()(const char* key, std::int64_t field) { map_->setLong(key, field); }
    void operator()(const char* key, int field) { map_->setInt(key, field); }
    void operator()(const char* key, bool field) { map_->setInt(key, field ? 1 : 0); }
    // All 32 bits set are stored as -1. The reader's cast makes all bits set of it again, which is
    // why it does not saturate there.
    void operator()(const char* key, std::uint32_t bits) { map_->setInt(key, static_cast<int>(bits)); }
    void operator()(const char* key, float field) { map_->setKeyValue(key, makeRef<WTFloat>(field)); }
    void operator()(const char* key, const Ref<WTMap>& field) { if (field) map_->setKeyValue(key, field); }
    void operator()(const char* key, const std::vector<std::string>& field) {
        if (field.empty()) return;
        const Ref<WTArray> texts = makeRef<WTArray>();
        for (const std::string& text : field) texts->addValue(makeRef<WTString>(text));
        map_->setKeyValue(key, texts);
    }

private:
    WTMap* map_;
};

// What the map lacks becomes 0 or empty; numbers that do not fit saturate.
class PLFieldReader {
public:
    explicit PLFieldReader(const WTMap* map) : map_(map) {}
    void operator()(const char* key, std::string& field) { field = has(key) ? WTMap::getStringValueForKey(map_, key, "") : ""; }
    void operator()(const char* key, std::int64_t& field) { field = has(key) ? WTMap::getLongValueForKey(map_, key, 0) : 0; }
    void operator()(const char* key, int& field) {
        // Read with 64 bits first: 3000000000 becomes 2147483647 and does not wrap to a negative
        // number.
        std::int64_t number = 0;
        (*this)(key, number);
        field = WTConversion::saturated(number);
    }
    void operator()(const char* key, bool& field) { field = has(key) && WTMap::getBoolValueForKey(map_, key, false); }
    void operator()(const char* key, std::uint32_t& bits) {
        bits = has(key) ? static_cast<std::uint32_t>(WTMap::getLongValueForKey(map_, key, 0)) : 0;
    }
    void operator()(const char* key, float& field) { field = has(key) ? static_cast<float>(WTMap::getDoubleValueForKey(map_, key, 0)) : 0; }
    void operator()(const char* key, Ref<WTMap>& field) { field = has(key) ? map_->getValueForKey<WTMap>(key) : nullptr; }
    void operator()(const char* key, std::vector<std::string>& field) {
        const auto* texts = has(key) ? map_->getValueForKey<WTArray>(key) : nullptr;
        // Cleared even without a list, so that a record which is read again keeps no old entries.
        field.clear();
        for (std::size_t i = 0; texts && i < texts->count(); ++i) field.push_back(texts->getStringValueAtIndex(i, ""));
    }

private:
    // A null map lacks every key, so reading from it gives zeros and empty fields.
    bool has(const char* key) const { return map_ && map_->getValueForKey(key); }
    const WTMap* map_;
};
