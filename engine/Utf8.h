// Steps over the characters of a UTF-8 text without decoding them.
#pragma once

#include <string_view>

namespace Utf8 {

inline bool continues(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

inline int countCharacters(std::string_view text) {
    int count = 0;
    for (const char byte : text) count += !continues(byte);
    return count;
}

// The first characters, at most `count`.
inline std::string_view firstCharacters(std::string_view text, int count) {
    std::size_t end = 0;
    while (end < text.size() && (continues(text[end]) || count-- > 0)) ++end;
    return text.substr(0, end);
}

// "" for an empty text.
inline std::string_view lastCharacter(std::string_view text) {
    std::size_t start = text.size();
    while (start > 0 && continues(text[--start])) {}
    return text.substr(start);
}

}
