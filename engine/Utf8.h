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

// With a capital in front, as captions have it. Numbers, signs and letters that have none stay as they are.
inline std::string capitalized(std::string_view text) {
    if (text.empty()) return {};
    std::size_t rest = 0;
    const char32_t first = take(text, rest);
    const bool latin = (first >= 'a' && first <= 'z') || (first >= U'à' && first <= U'þ' && first != U'÷');
    const char32_t capital = latin ? first - 0x20 : first == U'œ' ? U'Œ' : first == U'ÿ' ? U'Ÿ' : first;
    if (capital == first) return std::string(text);
    std::string result;
    append(result, capital);
    return result += text.substr(rest);
}

// Also the wide, narrow and unseen ones that come along with what is pasted, such as marks of a text's direction.
inline std::string withoutBlanks(std::string_view text) {
    std::string kept;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        const char32_t c = take(text, at);
        const bool blank = c == ' ' || c == 0xA0 || (c >= 0x2000 && c <= 0x200F) || (c >= 0x2028 && c <= 0x202F) ||
                           (c >= 0x205F && c <= 0x206F) || c == 0x3000 || c == 0xFEFF;
        if (!blank) kept += text.substr(start, at - start);
    }
    return kept;
}

// What one backspace deletes: a letter or accent, or a whole emoji with its variation, skin colour and joined parts, or a flag.
// "" for an empty text.
inline std::string_view lastCharacter(std::string_view text) {
    constexpr char32_t JOINER = 0x200D, KEYCAP = 0x20E3;
    const auto before = [text](std::size_t end) {
        while (end > 0 && continues(text[--end])) {}
        return end;
    };
    const auto at = [text](std::size_t start) { return start < text.size() ? take(text, start) : U'\0'; };
    const auto isFlagHalf = [](char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; };
    const auto isPicture = [](char32_t c) { return (c >= 0x2190 && c < 0x2C00) || (c >= 0x1F000 && c < 0x1FB00); };
    const auto isAddition = [](char32_t c) {
        return c == 0xFE0E || c == 0xFE0F || c == KEYCAP || (c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F);
    };
    std::size_t start = before(text.size());
    while (start > 0 && isAddition(at(start))) {
        const std::size_t base = before(start);
        if (at(start) >= 0x1F3FB && at(start) <= 0x1F3FF && !isPicture(at(base)) && !isAddition(at(base))) break;     // a colour alone
        start = base;
    }
    if (isFlagHalf(at(start))) {
        int halves = 0;                                // of all flags in a row
        for (std::size_t half = start; isFlagHalf(at(half)); half = before(half)) {
            ++halves;
            if (half == 0) break;
        }
        return text.substr(halves % 2 == 0 ? before(start) : start);
    }
    if (const std::size_t joiner = before(start); joiner > 0 && isPicture(at(start)) && at(joiner) == JOINER) {
        const std::size_t first = joiner - lastCharacter(text.substr(0, joiner)).size();
        if (isPicture(at(first))) return text.substr(first);
    }
    return text.substr(start);
}

}
