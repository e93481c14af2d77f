// One entry on its way to the log server. What fails is sent once more, and then given up: the log matters less than the
// player's connection.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTObject.h"

class PLEventLogManager;
class VGRequestHandler;
class WTMap;

class PLEventLogHandler : public WTObject, public VGRequestHandlerDelegate {
public:
    explicit PLEventLogHandler(WTMap* body);
    ~PLEventLogHandler() override;
    void setDelegate(PLEventLogManager* delegate) { delegate_ = delegate; }      // borrowed; null before it goes
    void sendRequestToServer();

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void end();
    Ref<WTMap> body_;
    Ref<VGRequestHandler> request_;
    PLEventLogManager* delegate_ = nullptr;
    bool sentAgain_ = false;
};
