/*
 * Converts between bytes and base64, edits strings, and turns numbers into fixed names. Encoder
 * and decoder share one alphabet, which keeps them inverse to each other. The name lookups use
 * tables built once on first use and fall back to a fixed text for unknown numbers. Texts for the
 * player are chosen by the user's language, with English as the substitute.
 */
#include "PLUtil.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "WTMap.h"

#include <algorithm>
#include <array>
#include <map>

static constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string PLUtil::base64_encode(const unsigned char* bytes, std::size_t length) {
    std::string text;
    // Rounds up to whole groups of three bytes, as padding fills the last one: 4 bytes need 8
    // characters.
    text.reserve((length + 2) / 3 * 4);
    for (std::size_t i = 0; i < length; i += 3) {
        const std::size_t count = std::min<std::size_t>(3, length - i);
        unsigned group = static_cast<unsigned>(bytes[i]) << 16;
        if (count > 1) group |= static_cast<unsigned>(bytes[i + 1]) << 8;
        if (count > 2) group |= bytes[i + 2];
        // A group of count bytes fills count + 1 digits, and the rest become padding: the single
        // byte 65 gives 16, 16 and two signs, "QQ==".
        for (std::size_t digit = 0; digit < 4; ++digit)
            text += digit <= count ? ALPHABET[group >> (18 - 6 * digit) & 63] : '=';
    }
    return text;
}

// Stops at the first character outside the alphabet, as files are decoded until nothing comes back.
std::string PLUtil::base64_decode(std::string_view text) {
    // Built once, on the first call. Characters outside the alphabet map to -1, and the padding
    // sign is among them, so it ends the decoding as well.
    static const std::array<int, 256> VALUES = [] {
        std::array<int, 256> values{};
        values.fill(-1);
        for (std::size_t i = 0; i < ALPHABET.size(); ++i) values[static_cast<unsigned char>(ALPHABET[i])] = static_cast<int>(i);
        return values;
    }();
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    unsigned group = 0;
    int digits = 0;
    for (const char c : text) {
        const int value = VALUES[static_cast<unsigned char>(c)];
        if (value < 0) break;
        group = group << 6 | static_cast<unsigned>(value);
        if (++digits < 4) continue;
        for (const int shift : {16, 8, 0}) bytes += static_cast<char>(group >> shift & 255);
        group = 0;
        digits = 0;
    }
    // Two leftover digits hold 12 bits, of which the low 4 are filler; three hold 18, with 2 of
    // filler. "QQ" is 1040, and shifted by 4 that is 65. A single leftover digit is too short for
    // a byte and is dropped.
    if (digits >= 2) bytes += static_cast<char>(group >> (digits == 2 ? 4 : 10) & 255);
    if (digits == 3) bytes += static_cast<char>(group >> 2 & 255);
    return bytes;
}

// Doubles each single quote, the way SQL writes a quote inside a quoted text; other characters
// stay as they are.
std::string PLUtil::handleSQLInjection(const std::string& text) { return replaceCharacters(text, "'", "''"); }

// Changes ASCII letters only, so the bytes of accented UTF-8 characters stay intact whatever the
// locale.
std::string PLUtil::makeLower(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return text;
}

std::string PLUtil::replaceCharacters(std::string text, const std::string& from, const std::string& to) {
    if (from.empty()) return text;
    // The search resumes after the inserted text. Otherwise replacing a quote by two quotes would
    // find its own output and never end.
    for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) text.replace(at, from.size(), to);
    return text;
}

// Cuts at the last separator, so "a_b_c" with "_" gives "a_b". Without a separator the whole text
// is returned.
std::string PLUtil::getChoppedStringByString(const std::string& text, const std::string& separator) {
    return text.substr(0, text.rfind(separator));
}

bool PLUtil::isBotUser(const std::string& userId) { return userId == "50" || userId == "55" || userId == "60" || userId == "65"; }

// Several kinds share a name, such as 4, 5, 45 and 46, so a name cannot be turned back into its
// kind. An unknown kind gives an empty text, while kind 0 gives "NONE".
std::string PLUtil::getPLUIObjectType(int kind) {
    static const std::map<int, const char*> NAMES{
        {0, "NONE"}, {1, "CROP"}, {2, "MAKER"}, {3, "DECORATION"}, {4, "ANIMAL"}, {5, "ANIMAL"}, {6, "BARN"}, {7, "SILO"}, {8, "TREE"},
        {9, "HOME"}, {10, "OBSTACLE"}, {11, "ORDERBOARD"}, {12, "OUTPUT"}, {13, "SILOITEM"}, {14, "BARNITEM"}, {15, "MAKEROPERATION"},
        {16, "ROADSIDESHOP"}, {17, "MAILBOX"}, {18, "SHOPSLOT"}, {19, "QUEST"}, {20, "TRUCK"}, {21, "FEATUREDITEM"}, {22, "EXPANSION"},
        {23, "EXPANSIONBORDER"}, {25, "ORDER"}, {26, "SHOP"}, {27, "DECORATION"}, {28, "NPC"}, {31, "GIFT_SHOP"}, {35, "TRAINORDER"},
        {38, "MINE"}, {39, "MINE"}, {45, "ANIMAL"}, {46, "ANIMAL"}};
    const auto found = NAMES.find(kind);
    return found == NAMES.end() ? "" : found->second;
}

// The steps have gaps, such as 16, 17 and 27, and those give "NONE".
std::string PLUtil::getEventIdForTutorial(int step) {
    static const std::map<int, const char*> NAMES{
        {1, "V145_HARVESTANIM"}, {2, "V145_HARVEST6WHEAT"}, {3, "V145_SEEDANIM"}, {4, "V145_SEED6WHEAT"}, {5, "V145_NPCSEED"},
        {6, "V145_CROPMULTIANIM"}, {7, "V145_NPCCHICKEN"}, {8, "V145_HOWTOBUYANIM"}, {9, "V145_BUY3CHICKEN"}, {10, "V145_FEEDANIM"},
        {11, "V145_FEED3CHICKEN"}, {12, "V145_SPEEDUP3CHICKEN"}, {13, "V145_COLLECTEGGANIM"}, {14, "V145_COLLECT3EGG"},
        {15, "V145_NPCBREAD"}, {18, "V145_BREADOVENANIM"}, {19, "V145_BREADOVENREADY"}, {20, "V145_BREADPRODQUEUE"},
        {21, "V145_SPEEDUPBREAD"}, {22, "V145_TRUCKARRIVE"}, {23, "V145_NPCTRUCKORDER1"}, {24, "V145_NPCTRUCKORDER2"},
        {25, "V145_ORDERBOARD1"}, {26, "V145_NPCTRUCKWENT"}, {28, "V145_COLLECTTRUCK"}, {45, "V145_INFORBARSHOWN"}};
    const auto found = NAMES.find(step);
    return found == NAMES.end() ? "NONE" : found->second;
}

std::string PLUtil::getTextInPlayersLanguage(const WTMap* texts) {
    if (!texts) return {};
    const std::string& language = game()->getUser()->getLanguageCode();
    // Presence decides, not content: an entry in the player's language is used even when its text
    // is empty. English is tried only when that entry is absent.
    return texts->getValueForKey(language) ? WTMap::getStringValueForKey(texts, language, "")
                                           : WTMap::getStringValueForKey(texts, "en", "");
}
