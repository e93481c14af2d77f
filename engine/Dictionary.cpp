#include "engine/Dictionary.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/String.h"

#include <charconv>

namespace {

std::string textOfItem(const cJSON* value) {
    if (cJSON_IsString(value)) return value->valuestring;
    if (cJSON_IsBool(value)) return cJSON_IsTrue(value) ? "true" : "false";
    if (cJSON_IsNumber(value)) {
        char digits[32];
        const double number = value->valuedouble;
        // Whole numbers without an exponent, for they are mostly ids.
        const bool whole = number >= -0x1p53 && number <= 0x1p53 && number == static_cast<double>(static_cast<std::int64_t>(number));
        const auto end = whole ? std::to_chars(digits, digits + sizeof digits, static_cast<std::int64_t>(number)).ptr
                               : std::to_chars(digits, digits + sizeof digits, number).ptr;
        return {digits, end};
    }
    const std::unique_ptr<char, decltype(&cJSON_free)> printed(cJSON_PrintUnformatted(value), cJSON_free);
    return printed ? printed.get() : "";
}

}

Dictionary* Dictionary::create() { return createObject<Dictionary>(); }

Dictionary* Dictionary::createFromJson(std::string_view json) {
    const Json::Value root = Json::parse(json);
    if (!cJSON_IsObject(root.get())) return nullptr;
    Dictionary* result = create();
    const cJSON* item = nullptr;
    cJSON_ArrayForEach(item, root.get()) if (!cJSON_IsNull(item)) result->setText(item->string, textOfItem(item));
    return result;
}

std::string Dictionary::toJson() const {
    const Json::Value root(cJSON_CreateObject());
    for (const auto& [key, object] : items_)
        if (const auto* text = dynamic_cast<const String*>(object.get()))
            cJSON_AddStringToObject(root.get(), key.c_str(), text->text().c_str());
    const std::unique_ptr<char, decltype(&cJSON_free)> printed(cJSON_PrintUnformatted(root.get()), cJSON_free);
    return printed ? printed.get() : "{}";
}

void Dictionary::set(std::string_view key, Object* object) {
    if (!Log::check(object, "null set in a dictionary")) return;
    Ref<Object> item(object);
    const auto [place, isNew] = items_.try_emplace(std::string(key));
    // The former object goes last: its destructor may look at this dictionary.
    std::swap(place->second, item);
}

Object* Dictionary::get(std::string_view key) const {
    const auto found = items_.find(key);
    return found == items_.end() ? nullptr : found->second.get();
}

std::string Dictionary::text(std::string_view key, std::string_view fallback) const {
    const auto* found = dynamic_cast<const String*>(get(key));
    return found ? found->text() : std::string(fallback);
}

void Dictionary::setText(std::string_view key, std::string_view value) { set(key, makeRef<String>(value)); }
