/*
 * Keeps a pointer to the application built last, and finds the game's language: the first locale
 * variable that is set and not empty decides, and its beginning is looked up in a table, with 0
 * for no match.
 */
#include "engine/Application.h"

#include <cstdlib>
#include <string_view>

namespace {

Application* current = nullptr;

std::string_view locale() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return "";
}

}

Application::Application() { current = this; }

Application::~Application() { if (current == this) current = nullptr; }

Application* Application::shared() { return current; }

int Application::getCurrentLanguage() {
    // The first match wins, so zh_CN must stand before zh: "zh_TW.UTF-8" passes it by and gives
    // 15.
    constexpr struct { std::string_view code; int language; } LANGUAGES[] = {
        {"zh_CN", 2}, {"fr", 3}, {"it", 4}, {"de", 5}, {"es", 6}, {"ru", 8}, {"ko", 9},
        {"ja", 10}, {"hu", 11}, {"pt", 12}, {"ar", 13}, {"th", 14}, {"zh", 15}};
    const std::string_view wanted = locale();
    for (const auto& [code, language] : LANGUAGES) {
        // "fr", "fr_CA.UTF-8", but not "frr_DE".
        if (wanted.starts_with(code) && wanted.substr(code.size()).find_first_of("abcdefghijklmnopqrstuvwxyz") != 0) return language;
    }
    return 0;
}
