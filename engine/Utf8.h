// The characters of UTF-8 texts.
#pragma once

#include <string>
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

// Stands for what cannot be read.
inline constexpr char32_t REPLACEMENT = 0xFFFD;

inline void append(std::string& text, char32_t c) {
    if (c < 0x80) text += static_cast<char>(c);
    else {
        const int following = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        constexpr unsigned LEAD[] = {0, 0xC0, 0xE0, 0xF0};
        text += static_cast<char>(LEAD[following] | (c >> (6 * following)));
        for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | ((c >> (6 * i)) & 0x3F));
    }
}

// The character at `at`, which moves behind it; broken bytes count one by one.
inline char32_t take(std::string_view text, std::size_t& at) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned lead = byte(at++);
    if (lead < 0x80) return lead;
    const std::size_t following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC2 || lead > 0xF4 || at + following > text.size()) return REPLACEMENT;
    char32_t c = lead & (0x3Fu >> following);
    for (std::size_t i = 0; i < following; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return REPLACEMENT;
        c = (c << 6) | (byte(at + i) & 0x3F);
    }
    constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
    if (c < LEAST[following] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return REPLACEMENT;
    at += following;
    return c;
}

}
