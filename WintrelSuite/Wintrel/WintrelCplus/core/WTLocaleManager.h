// The texts of one language, by key. Every text that a player reads comes from here.
#pragma once

#include "WTObject.h"

#include <initializer_list>
#include <string_view>

class WTMap;

class WTLocaleManager : public WTObject {
public:
    static WTLocaleManager* sharedInstance();

    // Takes the file's texts instead of those before; a missing file changes nothing.
    void configure(const std::string& path);
    // The key itself when there is no text.
    std::string getValueForKey(const std::string& key) const;
    // The text of the key with its placeholders filled.
    std::string getValueForKey(const std::string& key, std::initializer_list<std::string_view> values) const;

    // Puts the values in place of the printf-like placeholders (%s, %d, %.1f, %@ ..) in their order. One without a
    // value vanishes, "%%" is a percent sign, and a "%" that begins nothing stays.
    static std::string fill(std::string_view text, std::initializer_list<std::string_view> values);

private:
    Ref<WTMap> texts_;
};
