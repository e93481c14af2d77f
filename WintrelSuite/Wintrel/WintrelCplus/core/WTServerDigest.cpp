/*
 * Signs a text with a keyed SHA-256, and checks a received digest by computing the expected one
 * again.
 */
#include "WTServerDigest.h"

#include "BuildSettings.h"
#include "WTLog.h"
#include "WTUtil.h"

#include <string_view>

std::string WTServerDigest::getDigest(const std::string& text) {
    if (std::string_view(BuildSettings::GAME_SERVER_KEY).empty()) {
        WTLog::log("\n LOG: nothing can be signed: the build has no key of the game server");
        return {};
    }
    return WTUtil::getSHA256(BuildSettings::GAME_SERVER_KEY + text);
}

bool WTServerDigest::isValid(const std::string& digest, const std::string& text) {
    const std::string expected = getDigest(text);
    // A digest that could not be computed is empty as well, so without the first test an empty one
    // would match it and pass.
    if (digest.empty() || digest.size() != expected.size()) return false;
    unsigned char difference = 0;
    for (std::size_t i = 0; i < digest.size(); ++i) difference |= static_cast<unsigned char>(digest[i] ^ expected[i]);
    return difference == 0;
}
