// JSON texts as trees of maps, arrays and boxes, and back. A number with a decimal point is a WTDouble, any other
// a WTLongLong; null is left out. Texts from outside are safe to read: nesting is limited, numbers are held within
// their type, broken UTF-8 becomes the replacement character. Numbers look the same in every language.
#pragma once

#include <string>
#include <string_view>

class WTArray;
class WTMap;

class WTJsonUtil {
public:
    // Null for an empty text and one that does not parse; the caller owns the result. What follows the first value
    // is ignored. A value without members gives an empty map or array.
    static WTMap* createWTMapFromString(std::string_view text);
    static WTArray* createWTArrayFromString(std::string_view text);
    // Without white space; "" for no map. What JSON cannot hold is left out.
    static std::string getStringFromMap(const WTMap* map);
    static std::string getStringFromArray(const WTArray* array);
    // The text as a JSON string, with its quotes.
    static std::string quoted(std::string_view text);
};
