/*
 * Holds what both kinds of request share, with either a map or a raw body as the payload.
 */
#include "WTRequest.h"

#include "WTMap.h"

WTRequest::WTRequest(kWTRequestType type, const std::string& url, int tag, WTMap* parameters)
    : type_(type), parameterKind_(Map), tag_(tag), url_(url), parameters_(parameters) {}

WTRequest::WTRequest(kWTRequestType type, const std::string& url, int tag, const std::string& body)
    : type_(type), parameterKind_(Body), tag_(tag), url_(url), body_(body) {}

WTRequest::~WTRequest() = default;

std::string WTRequest::getStringForMap(const WTMap* map) {
    std::string text;
    if (!map) return text;
    // The separator goes in only once there is text, so a map of a to 1 and b to 2 gives
    // "a=1&b=2", and an empty map gives "".
    for (auto entry = map->startLocation(); entry != map->endLocation(); ++entry) {
        if (!text.empty()) text += '&';
        text.append(entry->first).append("=").append(entry->second->toStr());
    }
    return text;
}

WTMap* WTRequest::getParameters() const { return parameters_; }

WTMap* WTRequest::getCustomHeaders() const { return headers_; }

void WTRequest::setCustomHeaders(WTMap* headers) { headers_ = headers; }
