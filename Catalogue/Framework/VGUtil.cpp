/*
 * Cuts catalogue columns at '|' into entries and entries at ',' into fields, converts fields to
 * numbers, translates between language numbers and codes, and creates two data folders at first
 * use. The field readers shorten the text they are given, so they must be called in the order of
 * the fields.
 */
#include "VGUtil.h"

#include "WTFileUtil.h"
#include "engine/Number.h"

#include <algorithm>
#include <array>
#include <charconv>

namespace {

// The position is the language number, so the order must agree with kVGLangugaeCode. The first
// entry is the fallback.
constexpr std::array<std::string_view, 15> CODES{"en", "ar", "jp", "zh", "fr", "it", "es", "de",
                                                 "ru", "ko", "hu", "pt", "th", "zh_smpl", "zh_hant"};

std::string madeFolder(const std::string& path) {
    WTFileUtil::createDirectoryStructure(path);
    return path;
}

// What stands before a number is passed over, as the C library does it.
std::string_view numberIn(std::string_view field) {
    while (!field.empty() && (field.front() == ' ' || field.front() == '\t')) field.remove_prefix(1);
    // from_chars accepts neither leading blanks nor a plus sign, so both are removed before it.
    if (!field.empty() && field.front() == '+') field.remove_prefix(1);
    return field;
}

std::int64_t wholeNumber(std::string_view field) {
    const std::string_view number = numberIn(field);
    // Remains 0 when there are no digits or the number overflows; "12abc" gives 12.
    std::int64_t value = 0;
    std::from_chars(number.data(), number.data() + number.size(), value);
    return value;
}

std::string_view nextField(std::string_view& rest) {
    const std::size_t comma = std::min(rest.find(','), rest.size());
    const std::string_view field = rest.substr(0, comma);
    // "1,4" yields "1" and leaves "4", then yields "4" and leaves nothing. Further calls yield
    // empty fields, so numbers missing at the end of an entry read as 0.
    rest.remove_prefix(std::min(comma + 1, rest.size()));
    return field;
}

}

const std::string& VGUtil::getStoresPath() {
    // A static local, so the folder is made once, at the first call.
    static const std::string path = madeFolder(WTFileUtil::getDocumentDirectoryPath() + "_meta/");
    return path;
}

const std::string& VGUtil::getResourcesPath() {
    static const std::string path = madeFolder(WTFileUtil::getCacheDirectoryPath() + "server_resources/");
    return path;
}

std::string VGUtil::removeEscapeCharactors(std::string text) {
    std::erase(text, '\\');
    return text;
}

std::string VGUtil::getLanguageStringFromCode(int language) {
    // Numbers outside the table fall back to English like 0 does.
    const bool known = language > 0 && language < static_cast<int>(CODES.size());
    return std::string(CODES[static_cast<std::size_t>(known ? language : 0)]);
}

std::string VGUtil::getLanguageCode(int language) {
    const std::string code = getLanguageStringFromCode(language);
    // English has no suffix; 2 gives "_jp".
    return code == "en" ? "" : "_" + code;
}

kVGLangugaeCode VGUtil::getLanguageCodeFromString(std::string_view text) {
    if (text.starts_with('_')) text.remove_prefix(1);
    // The usual code for Japanese is "ja", but the table has "jp"; both are understood.
    if (text == "ja") return kLanguageJapanese;
    // Skips "en", which like an unknown code ends as English. "_fr" has lost its underscore by now
    // and gives 4.
    const auto found = std::find(CODES.begin() + 1, CODES.end(), text);
    return found == CODES.end() ? kLanguageEnglish : static_cast<kVGLangugaeCode>(found - CODES.begin());
}

std::vector<std::string> VGUtil::getEntries(std::string_view column) {
    std::vector<std::string> entries;
    while (!column.empty()) {
        const std::size_t bar = std::min(column.find('|'), column.size());
        entries.emplace_back(column.substr(0, bar));
        // An empty entry between two bars is kept, but a bar at the end adds none: "a||b" gives
        // three entries, "a|" one.
        column.remove_prefix(std::min(bar + 1, column.size()));
    }
    return entries;
}

std::string VGUtil::getStrField(std::string_view& rest) { return std::string(nextField(rest)); }
int VGUtil::getIntField(std::string_view& rest) { return static_cast<int>(wholeNumber(nextField(rest))); }
std::int64_t VGUtil::getLongField(std::string_view& rest) { return wholeNumber(nextField(rest)); }
float VGUtil::getFloatField(std::string_view& rest) {
    float value = 0;
    readNumber(numberIn(nextField(rest)), value);
    return value;
}
