// Folders of stores and resources, language codes, and the text form of list columns: entries separated by
// "|", fields by ",".
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum kVGLangugaeCode : int {
    kLanguageEnglish = 0, kLanguageArabic, kLanguageJapanese, kLanguageChinese, kLanguageFrench, kLanguageItalian,
    kLanguageSpanish, kLanguageGerman, kLanguageRussian, kLanguageKorean, kLanguageHungarian, kLanguagePortuguese,
    kLanguageThai, kLanguageSimplifiedChinese, kLanguageTraditionalChinese,
};

class VGUtil {
public:
    static const std::string& getStoresPath();
    static const std::string& getResourcesPath();

    static std::string removeEscapeCharactors(std::string text);     // every backslash
    static std::string getLanguageStringFromCode(int language);      // "fr"
    static std::string getLanguageCode(int language);                // "_fr"; empty for English
    static kVGLangugaeCode getLanguageCodeFromString(std::string_view text);
    static bool isLanguageLeftAligned(std::string_view suffix) { return suffix != "_ar"; }

    static std::vector<std::string> getEntries(std::string_view column);
    // Each takes the next field off the front of the text; a missing one reads "" or 0.
    static std::string getStrField(std::string_view& rest);
    static int getIntField(std::string_view& rest);
    static std::int64_t getLongField(std::string_view& rest);
    static std::int64_t getLongLongField(std::string_view& rest) { return getLongField(rest); }
    static float getFloatField(std::string_view& rest);
};
