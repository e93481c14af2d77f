// One request to the social server: signed with that server's own key, answered with plain JSON whose "required"
// member says how it went.
#pragma once

#include "VGRequestHandler.h"
#include "WTNetworkHandlerDelegate.h"
#include "WTObject.h"

#include <string>

class PLNetworkHandler;

class PLNetworkHandlerDelegate {
public:
    virtual ~PLNetworkHandlerDelegate() = default;
    virtual void plRequestSucess(PLNetworkHandler* request) = 0;
    virtual void plRequestFailed(PLNetworkHandler* request, unsigned code) = 0;
};

class PLNetworkHandler : public WTObject, public WTNetworkHandlerDelegate {
public:
    PLNetworkHandler(PLNetworkHandlerDelegate* delegate, std::string path, int tag, kWTRequestMethod method = kWTRequestMethodGet);
    ~PLNetworkHandler() override;

    // Ignored while a request runs and after invalidate.
    void start(WTMap* body);
    // No answer comes any more.
    void invalidate();
    int getTag() const { return tag_; }
    unsigned getCurStatusCode() const { return statusCode_; }

    void webResponseSucess(WTResponse* response) override;
    void webResponseFailure(WTResponse* response, int code) override;
    bool webAuthResponse(WTResponse* response) override;
    bool webAuthResponse(WTResponse* response, const std::string& serverDigest) override;

private:
    WTMap* makeHeadersN(const std::string& body) const;
    bool takeReply();
    void fail(unsigned code);
    PLNetworkHandlerDelegate* delegate_;
    std::string path_;
    int tag_;
    kWTRequestMethod method_;
    unsigned statusCode_ = 0;
    Ref<WTNetworkHandler> network_;
    Ref<WTMap> reply_;                                // null without one that is JSON
};
