#include "WTAmazonWrapper.h"

#include "engine/Java.h"

static constexpr const char* HELPER = "com/orv/wintrel/modules/AmazonHelper";

void WTAmazonWrapper::incrementAchievement(const std::string& achievementId, const std::string& percent) {
    Java::call(HELPER, "incrementAchievement", achievementId, percent);
}

void WTAmazonWrapper::showAchivement() { Java::call(HELPER, "showAchivement"); }

void WTAmazonWrapper::loadFromAmazon(const std::string& text) { Java::call(HELPER, "loadFromAmazon", text); }

void WTAmazonWrapper::posttoAmazon(const std::string& first, const std::string& second) { Java::call(HELPER, "postToAmazon", first, second); }
