// What a request's delegate gets in every call: the request, its handler, the reply and how it went.
// Lives as long as its handler, which owns it.
#pragma once

#include "WTObject.h"

#include <string>

class WTNetworkHandler;
class WTRequest;

enum kWTResponseStatusCode : int {
    kWTResponseStatusCode_NotInitialized = 0,
    kWTResponseStatusCode_OK = 1,
    kWTResponseStatusCode_Unknown = 2,
    kWTResponseStatusCode_NoInternet = 3,
    kWTResponseStatusCode_Cancelled = 4,
    kWTResponseStatusCode_InvalidRequest = 5,
    kWTResponseStatusCode_Timeout = 6,
    kWTResponseStatusCode_AuthFailed = 7,
    kWTResponseStatusCode_Exception = 8,
    kWTResponseStatusCode_EmptyData = 9,
    kWTResponseStatusCode_FileNotWritten = 10,
};

class WTResponse : public WTObject {
public:
    explicit WTResponse(WTNetworkHandler* handler) : handler_(handler) {}

    WTNetworkHandler* getNetworkHandler() const { return handler_; }
    WTRequest* getRequest() const;
    // The body of a fetch, the path of a downloaded file; null when none came.
    const char* getResponseData() const;
    kWTResponseStatusCode getStatusCode() const;
    std::string getResponseMessage() const { return getMessageForCode(getStatusCode()); }
    static std::string getMessageForCode(int code);

private:
    WTNetworkHandler* handler_;
};
