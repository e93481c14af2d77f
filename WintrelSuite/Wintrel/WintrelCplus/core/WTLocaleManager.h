// The texts of one language, by key. Every text that a player reads comes from here.
#pragma once

#include "WTObject.h"

#include <concepts>
#include <initializer_list>
#include <string_view>

class WTMap;

class WTLocaleManager : public WTObject {
public:
    // What goes into a placeholder: a text or a whole number.
    struct Argument {
        template <std::convertible_to<std::string_view> T> Argument(const T& value) : text(std::string_view(value)) {}
        template <std::integral T> Argument(T value) : text(std::to_string(value)) {}
        std::string text;
    };

    static WTLocaleManager* sharedInstance();

    // Takes the file's texts instead of those before; a missing file changes nothing.
    void configure(const std::string& path);
    // The key itself when there is no text.
    std::string getValueForKey(std::string_view key) const;
    // The text of the key with its placeholders filled.
    std::string getValueForKey(std::string_view key, std::initializer_list<Argument> values) const;

    // Puts the values in place of the %s and %d in their order; everything else stays as it is. One without a value
    // vanishes, and is logged like a value without a place.
    static std::string fill(std::string_view text, std::initializer_list<Argument> values);

private:
    Ref<WTMap> texts_;
};
