#include "WTJsonUtil.h"

#include "WTArray.h"
#include "WTBool.h"
#include "WTConversion.h"
#include "WTDouble.h"
#include "WTLongLong.h"
#include "WTMap.h"
#include "WTNull.h"
#include "WTString.h"
#include "engine/Json.h"

#include <array>
#include <cfloat>
#include <cmath>
#include <cstdio>
#include <memory>
#include <vector>

namespace {

constexpr int WHOLE = 1, WITH_POINT = 2;

// The library tells only a number's value. The numbers stand in the tree in the order of the text, so their forms
// are found by going through both.
std::vector<int> formsOfNumbers(const std::string& text) {
    std::vector<int> forms;
    bool quoted = false, inNumber = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (quoted && c == '\\') ++i;
        else if (c == '"') quoted = !quoted;
        else if (!quoted && inNumber && c == '.') forms.back() = WITH_POINT;
        const bool digit = !quoted && ((c >= '0' && c <= '9') || c == '-');
        if (digit && !inNumber) forms.push_back(WHOLE);
        inNumber = !quoted && (digit || (inNumber && (c == '.' || c == 'e' || c == 'E' || c == '+')));
    }
    return forms;
}

void markForms(cJSON* node, const std::vector<int>& forms, std::size_t& next) {
    if (cJSON_IsNumber(node)) node->valueint = next < forms.size() ? forms[next++] : WHOLE;
    for (cJSON* child = node->child; child; child = child->next) markForms(child, forms, next);
}

// Whole numbers as such; fractions with six places, very small and very large ones with an exponent.
cJSON* numberNode(double value) {
    if (!std::isfinite(value)) return nullptr;
    std::array<char, 400> text{};
    const auto whole = static_cast<double>(WTConversion::whole(value));
    const char* format = "%f";
    if (std::fabs(value) >= 1e60) format = "%.17e";
    else if (std::fabs(whole - value) <= DBL_EPSILON || std::fabs(std::floor(value) - value) <= DBL_EPSILON) format = "%.0f";
    else if (std::fabs(value) < 1e-6 || std::fabs(value) > 1e9) format = "%e";
    if (std::string_view(format) == "%.0f") value = std::round(value) + 0.0;      // never "-0"
    std::snprintf(text.data(), text.size(), format, value);
    for (char& c : text) if (c == ',') c = '.';
    return cJSON_CreateRaw(text.data());
}

std::string printed(char* text) {
    const std::unique_ptr<char, decltype(&cJSON_free)> owner(text, cJSON_free);
    return text ? std::string(text) : std::string();
}

}

cJSON* WTJsonUtil::createCJsonObjFromString(const std::string& text) {
    if (text.empty()) return nullptr;
    Json::Value tree = Json::parse(text, Json::After::Ignored);
    if (!tree) return nullptr;
    std::size_t next = 0;
    markForms(tree.get(), formsOfNumbers(text), next);
    return tree.release();
}

WTObject* WTJsonUtil::getWTObjectForcJson(const cJSON* node, WTMap*, WTArray*) {
    if (cJSON_IsBool(node)) return new WTBool(cJSON_IsTrue(node));
    if (cJSON_IsNull(node)) return new WTNull();
    if (cJSON_IsString(node)) return new WTString(node->valuestring);
    if (cJSON_IsNumber(node)) {
        if (node->valueint == WITH_POINT) return new WTDouble(node->valuedouble);
        return new WTLongLong(WTConversion::whole(node->valuedouble));
    }
    if (cJSON_IsArray(node)) {
        auto* array = new WTArray();
        populateWTArrayWithJsonObj(array, node);
        return array;
    }
    if (cJSON_IsObject(node)) {
        auto* map = new WTMap();
        populateWTMapWithJsonObj(map, node);
        return map;
    }
    return nullptr;
}

void WTJsonUtil::populateWTMapWithJsonObj(WTMap* map, const cJSON* node) {
    for (const cJSON* child = node ? node->child : nullptr; child; child = child->next) {
        const auto value = Ref<WTObject>::adopt(getWTObjectForcJson(child, map, nullptr));
        if (value && child->string && value->getCID() != WTClassId::NIL) map->setKeyValue(child->string, value);
    }
}

void WTJsonUtil::populateWTArrayWithJsonObj(WTArray* array, const cJSON* node) {
    for (const cJSON* child = node ? node->child : nullptr; child; child = child->next) {
        const auto value = Ref<WTObject>::adopt(getWTObjectForcJson(child, nullptr, array));
        if (value && value->getCID() != WTClassId::NIL) array->addValue(value);
    }
}

WTMap* WTJsonUtil::createWTMapFromString(const std::string& text) {
    const Json::Value tree(createCJsonObjFromString(text));
    if (!tree) return nullptr;
    auto* map = new WTMap();
    populateWTMapWithJsonObj(map, tree.get());
    return map;
}

WTArray* WTJsonUtil::createWTArrayFromString(const std::string& text) {
    const Json::Value tree(createCJsonObjFromString(text));
    if (!tree) return nullptr;
    auto* array = new WTArray();
    populateWTArrayWithJsonObj(array, tree.get());
    return array;
}

cJSON* WTJsonUtil::getCJsonForWTObject(const WTObject* object) {
    if (!object) return nullptr;
    switch (object->getCID()) {
        case WTClassId::BOOL: return cJSON_CreateBool(WTConversion::discrete(object, 0) != 0);
        case WTClassId::INT:
        case WTClassId::INT_U:
        case WTClassId::LONG:
        case WTClassId::LONG_LONG:
        case WTClassId::FLOAT:
        case WTClassId::DOUBLE: return numberNode(WTConversion::real(object, 0));
        case WTClassId::STRING: return cJSON_CreateString(WTConversion::text(object, "").c_str());
        case WTClassId::ARRAY: {
            cJSON* node = cJSON_CreateArray();
            populateJsonObjWithWTArray(static_cast<const WTArray*>(object), node);
            return node;
        }
        case WTClassId::MAP: {
            cJSON* node = cJSON_CreateObject();
            populateJsonObjWithWTMap(static_cast<const WTMap*>(object), node);
            return node;
        }
        default: return nullptr;
    }
}

void WTJsonUtil::populateJsonObjWithWTMap(const WTMap* map, cJSON* node) {
    if (!map) return;
    for (const auto& [key, value] : *map)
        if (cJSON* member = getCJsonForWTObject(value)) cJSON_AddItemToObject(node, key.c_str(), member);
}

void WTJsonUtil::populateJsonObjWithWTArray(const WTArray* array, cJSON* node) {
    if (!array) return;
    for (const auto& value : *array)
        if (cJSON* element = getCJsonForWTObject(value)) cJSON_AddItemToArray(node, element);
}

std::string WTJsonUtil::getUnformatedString(const cJSON* node) { return printed(cJSON_PrintUnformatted(node)); }
std::string WTJsonUtil::getFormatedString(const cJSON* node) { return printed(cJSON_Print(node)); }

std::string WTJsonUtil::getStringFromMap(const WTMap* map) {
    return map ? getUnformatedString(Json::Value(getCJsonForWTObject(map)).get()) : std::string();
}

std::string WTJsonUtil::getStringFromArray(const WTArray* array) {
    return array ? getUnformatedString(Json::Value(getCJsonForWTObject(array)).get()) : std::string();
}

std::string WTJsonUtil::quoted(const std::string& text) {
    return getUnformatedString(Json::Value(cJSON_CreateString(text.c_str())).get());
}
