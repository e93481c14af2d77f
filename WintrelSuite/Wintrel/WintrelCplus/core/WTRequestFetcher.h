// A request whose reply comes back in memory: a GET without parameters, a form post with a map, a raw post with a body.
#pragma once

#include "WTRequest.h"

class WTRequestFetcher : public WTRequest {
public:
    // Null when the address is empty.
    [[nodiscard]] static Ref<WTRequestFetcher> getNewInstance(const std::string& url, int tag, WTMap* parameters);
    [[nodiscard]] static Ref<WTRequestFetcher> getNewInstance(const std::string& url, int tag, const std::string& body);

private:
    using WTRequest::WTRequest;
};
