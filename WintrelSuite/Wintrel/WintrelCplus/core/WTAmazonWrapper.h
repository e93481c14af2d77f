// Achievements of the app store's own games service.
#pragma once

#include <string>

class WTAmazonWrapper {
public:
    static void incrementAchievement(const std::string& achievementId, const std::string& percent);
    static void showAchivement();
    static void loadFromAmazon(const std::string& text);
    static void posttoAmazon(const std::string& first, const std::string& second);
};
