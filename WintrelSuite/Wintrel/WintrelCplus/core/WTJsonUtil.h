// JSON texts as trees of maps, arrays and boxes, and back. A number with a decimal point is a WTDouble, any other
// a WTLongLong; null is left out. Texts from outside are safe to read: nesting is limited, numbers are held.
#pragma once

#include <string>

struct cJSON;
class WTArray;
class WTMap;
class WTObject;

class WTJsonUtil {
public:
    // Null for an empty text and one that does not parse; the caller owns the result. What follows the first value
    // is ignored. A scalar gives an empty map.
    static WTMap* createWTMapFromString(const std::string& text);
    static WTArray* createWTArrayFromString(const std::string& text);
    // Without white space; "" for no map.
    static std::string getStringFromMap(const WTMap* map);
    static std::string getStringFromArray(const WTArray* array);
    // The text as a JSON string, with its quotes.
    static std::string quoted(const std::string& text);

    // The tree below. In nodes of this class `valueint` tells the form of a number: 2 with a decimal point, else 1.
    static cJSON* createCJsonObjFromString(const std::string& text);
    static WTObject* getWTObjectForcJson(const cJSON* node, WTMap* map, WTArray* array);
    static void populateWTMapWithJsonObj(WTMap* map, const cJSON* node);
    static void populateWTArrayWithJsonObj(WTArray* array, const cJSON* node);
    static cJSON* getCJsonForWTObject(const WTObject* object);
    static void populateJsonObjWithWTMap(const WTMap* map, cJSON* node);
    static void populateJsonObjWithWTArray(const WTArray* array, cJSON* node);
    static std::string getUnformatedString(const cJSON* node);
    static std::string getFormatedString(const cJSON* node);
};
