// The receivers of a request's outcome. Everything arrives on the main thread, never inside the call that
// started the request. A receiver may invalidate or release the handler, and itself, in any of these calls.
#pragma once

#include "WTResponse.h"

#include <cstdint>
#include <string>

class WTNetworkHandlerDelegate {
public:
    virtual ~WTNetworkHandlerDelegate() = default;
    virtual void webResponseSucess(WTResponse* response) = 0;
    virtual void webResponseFailure(WTResponse* response, int code) = 0;   // a kWTResponseStatusCode
    // Asked before a success is reported: false turns it into failure 7. The first form is for a reply
    // that came without the server's digest.
    virtual bool webAuthResponse(WTResponse* response) = 0;
    virtual bool webAuthResponse(WTResponse* response, const std::string& digest) = 0;
};

class WTDownloaderProgressDelegate : public WTNetworkHandlerDelegate {
public:
    virtual void webResponseProgress(WTResponse* response, std::int64_t first, std::int64_t second, int percent) = 0;
};
