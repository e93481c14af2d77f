#include "WebAddress.h"

#include <algorithm>
#include <initializer_list>
#include <strings.h>

namespace {

// The rest after "scheme://", empty when the address has another scheme or holds what no address may hold.
std::string_view afterScheme(std::string_view url, std::string_view scheme) {
    if (url.size() <= scheme.size() || strncasecmp(url.data(), scheme.data(), scheme.size()) != 0) return {};
    if (std::any_of(url.begin(), url.end(), [](unsigned char c) { return c <= ' ' || c == 0x7f || c == '\\'; })) return {};
    return url.substr(scheme.size());
}

}

bool WebAddress::isTrusted(std::string_view url) {
    if (!afterScheme(url, "https://").empty()) return true;
    std::string_view host = afterScheme(url, "http://");
    host = host.substr(0, host.find_first_of("/?#"));
    for (const std::string_view own : {"127.0.0.1", "localhost", "[::1]"}) {
        if (!host.starts_with(own)) continue;
        if (host.size() == own.size() || (host[own.size()] == ':' && host.find_first_not_of("0123456789", own.size() + 1) == host.npos)) return true;
    }
    return false;
}

bool WebAddress::isPage(std::string_view url) {
    return !afterScheme(url, "https://").empty() || !afterScheme(url, "http://").empty();
}

bool WebAddress::isOpenable(std::string_view url) {
    return isPage(url) || !afterScheme(url, "market://").empty() || !afterScheme(url, "amzn://").empty();
}
