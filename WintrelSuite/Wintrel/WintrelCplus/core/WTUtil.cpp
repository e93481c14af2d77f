/*
 * Turns numbers into text and back, checks user input, puts together mail bodies and query
 * strings, and converts between UTF-8 and wide text. The functions keep no state here; the mail
 * bodies also draw on the game name from AppHooks and on facts of the device. Number streams use
 * the classic locale, so the language of the phone does not change the decimal point. Input that
 * cannot be used mostly yields an empty text, 0 or false instead of an error.
 */
#include "WTUtil.h"

#include "AppHooks.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Number.h"
#include "engine/Utf8.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cstring>
#include <locale>
#include <sstream>

namespace {

// The stream's failure is not checked because the value already says enough: "42abc" gives 42,
// "abc" gives 0, and "99999999999" as an int gives the limit 2147483647.
template <class T> T numberOf(const std::string& text) {
    std::istringstream stream(text);
    stream.imbue(std::locale::classic());
    T value{};
    stream >> value;
    return value;
}

// The stream's default precision of six digits applies: 0.5 gives "0.5", 1234567.0 gives
// "1.23457e+06".
template <class T> std::string textOf(T value) {
    std::ostringstream stream;
    stream.imbue(std::locale::classic());
    stream << value;
    return stream.str();
}

// Missing fields stay empty and surplus ones are dropped: "a" gives {"a", ""} for two fields,
// "a,b,c" gives {"a", "b"}. A field cannot contain a comma.
template <std::size_t N> std::array<std::string, N> fields(const std::string& text) {
    std::array<std::string, N> result;
    std::istringstream stream(text);
    for (std::string& field : result) std::getline(stream, field, ',');
    return result;
}

std::string gameName() {
    const auto& name = AppHooks::shared().gameName;
    return name ? name() : std::string();
}

// The index is the kind. Place 0 stands for none: the lookup by kind starts at 1, and an unknown
// name answers 0.
constexpr std::array<std::string_view, 4> SPONSOR_PAY = {"", "interstitial_request", "offer_wall_request", "rewarded_video_request"};

}

std::size_t WTUtil::getCountOfCollection(const WTCollection* collection) { return collection ? collection->count() : 0; }

std::string WTUtil::floatToString(float value) { return textOf(value); }
std::string WTUtil::doubleToString(double value) { return textOf(value); }
int WTUtil::stringToInt(const std::string& text) { return numberOf<int>(text); }
std::int64_t WTUtil::stringToLong(const std::string& text) { return numberOf<std::int64_t>(text); }

// No stream: it takes every letter that a number could have, and then finds none in "4.99EUR"; the phone's not even in "42abc".
float WTUtil::stringToFloat(const std::string& text) {
    std::string_view rest = text;
    // For a text of nothing but blanks the search gives npos, which min() brings down to the size;
    // remove_prefix() must not go beyond it.
    rest.remove_prefix(std::min(rest.find_first_not_of(" \t\n\v\f\r"), rest.size()));
    // A plus is dropped, but not before a minus, or "+-5" would be read as -5.
    if (rest.starts_with('+') && !rest.starts_with("+-")) rest.remove_prefix(1);
    float value = 0;
    readNumber(rest, value);
    return value;
}

std::string WTUtil::getCurrencyString(std::int64_t value) {
    std::string text = std::to_string(value);
    const std::size_t first = value < 0 ? 1 : 0;
    // Works from the end so that earlier places stay valid: 1234567 becomes 1234,567 and then
    // 1,234,567. `first` keeps the sign out of the count, so -123 gets no comma after its minus.
    for (std::size_t place = text.size(); place > first + 3;) text.insert(place -= 3, ",");
    return text;
}

bool WTUtil::validateEmail(std::string_view text) {
    const std::size_t at = text.find('@');
    return text.size() >= 4 && text.find(' ') == std::string_view::npos && at != std::string_view::npos &&
           text.find('.', at) != std::string_view::npos;
}

bool WTUtil::validatePassword(std::string_view text) {
    // The unsigned parameter matters, for isalnum() is undefined for negative values. The test
    // against 128 keeps out letters that a locale might add.
    return text.size() >= 4 && std::ranges::all_of(text, [](unsigned char c) { return c < 128 && std::isalnum(c); });
}

std::string WTUtil::getActivityNameForSponsorPayActivity(int kind) {
    return kind > 0 && kind < static_cast<int>(SPONSOR_PAY.size())
        ? std::string(SPONSOR_PAY[static_cast<std::size_t>(kind)])
        : std::string();
}

int WTUtil::getSponsorPayActivityForActivityName(std::string_view name) {
    const auto place = std::ranges::find(SPONSOR_PAY, name);
    return place == SPONSOR_PAY.end() ? 0 : static_cast<int>(place - SPONSOR_PAY.begin());
}

std::string WTUtil::getFeedbackBody(const std::string& userInfo) {
    // Only the length is logged, not the user's details.
    WTLog::log("\n LOG: WTUtil::getFeedbackBody() called, %zu characters", userInfo.size());
    const auto [level, nick, userId, v1, v2, v3] = fields<6>(userInfo);
    return "\n\n*****Write your feedback above and do not change information given change below*****\nDEVICE: " + getDeviceName() +
           ", OS: " + getOSVersion() + ", GAME: " + gameName() + ", BUILD: " + getBuildNumber() +
           ", VERSION: " + getAppVersionName() + ", User Nick: " + nick + ", User Id: " + userId + ", User Level: " + level +
           ", V1: " + v1 + ", V2: " + v2 + ", V3: " + v3 + ", Network: " + getNetworkType();
}

std::string WTUtil::getIviteEmailBody(const std::string& userInfo) {
    WTLog::log("\n LOG: WTUtil::getIviteEmailBody() called, %zu characters", userInfo.size());
    const auto [link, code] = fields<2>(userInfo);
    const std::string game = gameName();
    return "*****" + game + "*****\n Join me in " + game + " & get a reward by entering my \ncode: " + code + ", Link to download: " + link;
}

std::string WTUtil::getQueryStringFromWTMap(const WTMap* map) {
    std::string query;
    // The query is empty only before the first pair, so the separator stands between pairs:
    // "a=1&b=2". A null map gives an empty text.
    if (map) for (const auto& [key, value] : *map) query += (query.empty() ? "" : "&") + key + "=" + value->toStr();
    return query;
}

// The copy comes from malloc(), so it is released with free(), not with delete.
char* WTUtil::constCharPtrToCharPtrN(const char* text) { return strdup(text); }
char* WTUtil::strcatN(const char* first, const char* second) { return strdup((std::string(first) + second).c_str()); }

int WTUtil::w2utf8(char32_t codePoint, char* out) {
    // 0x1FFFFF is the most that the 21 bits of a four-byte sequence hold. Above it `out` is left
    // untouched, without even a closing zero.
    if (codePoint > 0x1FFFFF) return 0;
    std::string text;
    Utf8::append(text, codePoint);
    // The one more byte is the closing zero, so `out` needs room for five.
    std::memcpy(out, text.c_str(), text.size() + 1);
    return static_cast<int>(text.size());
}

std::string WTUtil::wstringToString(std::wstring_view wide) {
    constexpr char32_t BYTE_ORDER_MARK = 0xFEFF;
    std::string text;
    // The mark is dropped wherever it stands, not just at the start.
    for (const wchar_t c : wide) if (static_cast<char32_t>(c) != BYTE_ORDER_MARK) Utf8::append(text, static_cast<char32_t>(c));
    return text;
}

std::wstring WTUtil::stringToWString(std::string_view text, bool decode) {
    std::wstring wide;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        const char32_t c = decode ? Utf8::take(text, at) : text[at++];
        // When a single byte was used, its own value counts. This keeps a byte that belongs to no
        // character, and undoes the sign of a plain char above 127. With decoding the bytes C3 A9
        // become the one character E9; without it they stay two, C3 and A9.
        wide += static_cast<wchar_t>(at == start + 1 ? static_cast<unsigned char>(text[start]) : c);
    }
    return wide;
}
