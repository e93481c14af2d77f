// Objects by text or number; retains what it holds. Reads and prints a JSON object of texts, the form in
// which Java hands over small records.
#pragma once

#include "engine/Object.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

class Dictionary : public Object {
public:
    static Dictionary* create();
    // Null when the text is no JSON object. Numbers and booleans become their text.
    static Dictionary* createFromJson(std::string_view json);
    std::string toJson() const;

    void set(std::string_view key, Object* object);
    void set(std::int64_t key, Object* object) { set(std::to_string(key), object); }
    Object* get(std::string_view key) const;
    Object* get(std::int64_t key) const { return get(std::to_string(key)); }
    std::size_t count() const { return items_.size(); }
    // The text under the key, or the fallback when there is none.
    std::string text(std::string_view key, std::string_view fallback = "") const;
    void setText(std::string_view key, std::string_view value);

private:
    std::map<std::string, Ref<Object>, std::less<>> items_;
};
