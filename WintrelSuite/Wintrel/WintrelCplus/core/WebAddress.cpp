/*
 * Sorts addresses by scheme and, for plain http, by host too. Every question goes through
 * afterScheme, whose empty answer means no, so scheme and characters are checked in one place.
 */
#include "WebAddress.h"

#include <algorithm>
#include <strings.h>

namespace {

// The rest after "scheme://", empty when the address has another scheme or holds what no address may hold.
std::string_view afterScheme(std::string_view url, std::string_view scheme) {
    if (url.size() <= scheme.size() || strncasecmp(url.data(), scheme.data(), scheme.size()) != 0) return {};
    if (std::any_of(url.begin(), url.end(), [](unsigned char c) { return c <= ' ' || c == 0x7f || c == '\\'; })) return {};
    return url.substr(scheme.size());
}

}

bool WebAddress::isWeb(std::string_view url) {
    return !afterScheme(url, "https://").empty() || !afterScheme(url, "http://").empty();
}

bool WebAddress::isOpenable(std::string_view url) {
    return isWeb(url) || !afterScheme(url, "market://").empty() || !afterScheme(url, "amzn://").empty();
}

bool WebAddress::isPrivate(std::string_view url) {
    if (!afterScheme(url, "https://").empty()) return true;
    const std::string_view rest = afterScheme(url, "http://"), server = rest.substr(0, rest.find_first_of("/?#"));
    const std::string_view host = server.substr(0, server.find(':'));
    // What stands before an @ is a user name: in localhost:80@other the cut at the colon gives
    // localhost, though the server reached would be other.
    return server.find('@') == std::string_view::npos && (host == "127.0.0.1" || host == "localhost");
}
