/*
 * Looks texts up by key in a map read from a JSON file and fills their placeholders. Until
 * configure() has found a file, lookups give back the key itself.
 */
#include "WTLocaleManager.h"

#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Files.h"

#include <algorithm>

WTLocaleManager* WTLocaleManager::sharedInstance() {
    static const Ref<WTLocaleManager> manager = makeRef<WTLocaleManager>();
    return manager;
}

void WTLocaleManager::configure(const std::string& path) {
    if (const auto json = Files::read(path)) texts_ = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(*json));
}

std::string WTLocaleManager::getValueForKey(std::string_view key) const {
    return texts_ ? WTMap::getStringValueForKey(texts_, key, key) : std::string(key);
}

std::string WTLocaleManager::getValueForKey(std::string_view key, std::initializer_list<Argument> values) const {
    return fill(getValueForKey(key), values);
}

std::string WTLocaleManager::fill(std::string_view text, std::initializer_list<Argument> values) {
    std::string result;
    std::size_t places = 0;
    for (std::string_view rest = text;; ++places) {
        // npos is the largest size_t, so min() picks the nearer placeholder and gives npos only
        // when neither is left.
        const std::size_t place = std::min(rest.find("%s"), rest.find("%d"));
        result += rest.substr(0, place);
        if (place == rest.npos) break;
        if (places < values.size()) result += values.begin()[places].text;
        rest.remove_prefix(place + 2);
    }
    // The break skips the last ++places, so places counts the placeholders: "%s has %d" with "Ann"
    // and 3 gives "Ann has 3" and ends at 2.
    if (places != values.size()) WTLog::log("\n LOG: %zu values for the places of: %s", values.size(), std::string(text).c_str());
    return result;
}
