/*
 * Parses JSON with cJSON, after a scan that answers null for text nested beyond the limit.
 */
#include "engine/Json.h"

#include "engine/Limits.h"

#include <string>

namespace {

bool nestsTooDeep(std::string_view text) {
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        // The character after a backslash is skipped, so an escaped quote does not end the string.
        if (quoted && c == '\\') ++i;
        else if (c == '"') quoted = !quoted;
        else if (quoted) continue;
        else if (c == '{' || c == '[') { if (++depth > Limits::NESTING) return true; }
        else if (c == '}' || c == ']') --depth;
    }
    return false;
}

}

Json::Value Json::parse(std::string_view text, After after) {
    if (nestsTooDeep(text)) return nullptr;
    // The closing zero is counted in the length, since cJSON looks for it when nothing may follow
    // the value.
    const std::string terminated(text);
    return Value(cJSON_ParseWithLengthOpts(terminated.c_str(), terminated.size() + 1, nullptr, after == After::Refused));
}
