/*
 * Passes achievement and store calls straight on to static methods of one Java class, keeping no
 * state and handing no result back.
 */
#include "WTAmazonWrapper.h"

#include "engine/Java.h"

static constexpr const char* AMAZON_HELPER = "com/orv/wintrel/modules/AmazonHelper";

void WTAmazonWrapper::incrementAchievement(const std::string& achievementId, const std::string& percent) {
    Java::call(AMAZON_HELPER, "incrementAchievement", achievementId, percent);
}

void WTAmazonWrapper::showAchivement() { Java::call(AMAZON_HELPER, "showAchivement"); }

void WTAmazonWrapper::loadFromAmazon(const std::string& text) { Java::call(AMAZON_HELPER, "loadFromAmazon", text); }

// The Java method is spelled differently, postToAmazon: the string has to match the Java side, not
// this name.
void WTAmazonWrapper::posttoAmazon(const std::string& first, const std::string& second) {
    Java::call(AMAZON_HELPER, "postToAmazon", first, second);
}
