// One call to the game server or its log server: signed, sent, the reply's digest checked, and exactly one
// answer to the delegate, on the main thread.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTNetworkHandlerDelegate.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

class VGResponse;
class WTMap;
class WTNetworkHandler;

enum kWTRequestMethod : int { kWTRequestMethodGet = 1, kWTRequestMethodPost = 2 };

class VGRequestHandler : public WTObject, public WTNetworkHandlerDelegate {
public:
    VGRequestHandler(VGRequestHandlerDelegate* delegate, std::string path, int tag, kWTRequestMethod method = kWTRequestMethodGet,
        bool logServer = false);
    ~VGRequestHandler() override;

    // Ignored while a fetch runs and after invalidate.
    virtual void start(WTMap* body);
    // Before the start: the answer is taken while the game is off the screen too.
    void setAnsweredInPause(bool answered) { answeredInPause_ = answered; }
    // No answer comes any more.
    virtual void invalidate();
    int getTag() const { return tag_; }
    unsigned getCurStatusCode() const { return statusCode_; }
    VGResponse* getResponse() const { return envelope_; }        // null before the first answer
    WTMap* getResponseMap() const;                               // null: no answer, or none that is a map
    const std::string& getPath() const { return path_; }
    // Of a failure's code: the server may have done what it was asked, and only its answer got lost.
    static bool mayHaveArrived(int code);
    // The server's clock in the last signed answer of this run that named a time; 0 before.
    static std::int64_t getLastAnswerTime();

    void webResponseSucess(WTResponse* response) override;
    void webResponseFailure(WTResponse* response, int code) override;
    bool webAuthResponse(WTResponse* response) override;
    bool webAuthResponse(WTResponse* response, const std::string& serverDigest) override;

private:
    VGRequestHandlerDelegate* delegate_;
    std::string path_;
    int tag_;
    kWTRequestMethod method_;
    bool logServer_, answeredInPause_ = false;
    unsigned statusCode_ = 0;
    Ref<WTNetworkHandler> network_;
    Ref<VGResponse> envelope_;
};
