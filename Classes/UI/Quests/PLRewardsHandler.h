// Asks the game server for the player's awards, once more when the first time fails. PLRewardsManager gets the answer.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTObject.h"

class PLRewardsManager;
class VGRequestHandler;

class PLRewardsHandler : public WTObject, public VGRequestHandlerDelegate {
public:
    PLRewardsHandler();
    ~PLRewardsHandler() override;
    void setDelegate(PLRewardsManager* delegate) { delegate_ = delegate; }       // borrowed; null before it goes
    void sendRequestToServer();
    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void dropRequest();
    PLRewardsManager* delegate_ = nullptr;
    Ref<VGRequestHandler> request_;
    int failures_ = 0;
};
