// A request whose reply comes back in memory: a GET without parameters, a form post with a map, a raw post with a body.
#pragma once

#include "WTRequest.h"

class WTRequestFetcher : public WTRequest {
public:
    // The caller owns the request; null when the address is empty.
    [[nodiscard]] static WTRequestFetcher* getNewInstance(const std::string& url, int tag, WTMap* parameters);
    [[nodiscard]] static WTRequestFetcher* getNewInstance(const std::string& url, int tag, const std::string& body);

private:
    WTRequestFetcher(const std::string& url, int tag, WTMap* parameters) : WTRequest(kWTRequestType_Fetch, url, tag, parameters) {}
    WTRequestFetcher(const std::string& url, int tag, const std::string& body) : WTRequest(kWTRequestType_Fetch, url, tag, body) {}
};
