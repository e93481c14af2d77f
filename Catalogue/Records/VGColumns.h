// Reads the columns of a catalogue row in the order of its select list. List columns become arrays of records:
// null for a NULL column, empty for an empty text.
#pragma once

#include "VGUtil.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTSqliteDbObject.h"

#include <algorithm>

class VGColumns {
public:
    VGColumns(sqlite3_stmt* row, int first) : row_(row), column_(first) {}

    int integer(int fallback = 0) { return WTSqliteDbObject::getIntVal(row_, column_++, fallback); }
    std::uint16_t narrow(int fallback = 0) { return static_cast<std::uint16_t>(integer(fallback)); }
    bool flag() { return integer() != 0; }
    double real(double fallback = 0) { return WTSqliteDbObject::getDoubleVal(row_, column_++, fallback); }
    std::string text(const char* fallback = "") { return WTSqliteDbObject::getStringVal(row_, column_++, fallback); }
    bool isNull() const { return WTSqliteDbObject::isNull(row_, column_); }
    // The text of the first entry.
    std::string firstEntry() { const std::string all = text(); return all.substr(0, all.find('|')); }
    // Versions below 1 mean 1 as a minimum and "none" (-1) as a maximum.
    float minimumVersion() { return std::max(1.0f, static_cast<float>(real(1))); }
    float maximumVersion() { const auto version = static_cast<float>(real(-1)); return version < 1 ? -1 : version; }
    // JSON columns; null when the text is no JSON object or array.
    Ref<WTMap> map(const char* fallback = "") {
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(VGUtil::removeEscapeCharactors(text(fallback))));
    }
    Ref<WTArray> array(const char* fallback) {
        return Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(VGUtil::removeEscapeCharactors(text(fallback))));
    }
    // `accept` may refuse a record and end the list; the column then counts as invalid (false in `valid`).
    template <class T, class Accept>
    Ref<WTArray> list(Accept accept, bool& valid) {
        if (isNull()) { ++column_; return nullptr; }
        Ref<WTArray> records = makeRef<WTArray>();
        for (const std::string& entry : VGUtil::getEntries(text())) {
            const Ref<T> record = makeRef<T>(entry);
            if (!accept(*record)) { valid = false; break; }
            records->addValue(record);
        }
        return records;
    }
    template <class T> Ref<WTArray> list() { bool valid = true; return list<T>([](const T&) { return true; }, valid); }

private:
    sqlite3_stmt* row_;
    int column_;
};
