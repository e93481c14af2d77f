// A reward as tables write it: a catalogue key, a separator and a count, "3_5_2_4" for four of "3_5_2".
#pragma once

#include "WTUtil.h"

#include <string>
#include <string_view>

struct PLRewardEntry {
    std::string key;
    int count = 0;

    // Without a separator the whole text is the key.
    static PLRewardEntry parse(const std::string& entry, std::string_view separator = "_") {
        const std::size_t end = separator.empty() ? std::string::npos : entry.rfind(separator);
        if (end == std::string::npos) return {entry, 0};
        const std::string count = entry.substr(end + separator.size());
        return {entry.substr(0, end), count.empty() ? 0 : WTUtil::stringToInt(count)};
    }
};
