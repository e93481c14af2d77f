// The train's calls to the game server: it fetches the orders of a farm's train, and posts the player's train points for
// the leaderboards. One call at a time, tried three times; the player never hears of a failure.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTMap.h"

#include <string>

class PLTrainOrdersHandlerDelegate;
class VGRequestHandler;

class PLTrainOrdersHandler : public WTObject, public VGRequestHandlerDelegate {
public:
    PLTrainOrdersHandler();
    ~PLTrainOrdersHandler() override;
    void setDelegate(PLTrainOrdersHandlerDelegate* delegate) { delegate_ = delegate; }         // borrowed
    void sendRequestToServer();                       // of the neighbour whom the player visits, else his own
    // An event's points go along while it runs, and later when those of an earlier post never came there. Whether they did.
    bool postTrainPointsToServer(bool withPastEvent);
    bool isRunning() const { return request_ != nullptr; }

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void send(const std::string& path, int tag, WTMap* body);
    void finish();
    PLTrainOrdersHandlerDelegate* delegate_ = nullptr;
    Ref<VGRequestHandler> request_;                   // while it runs
    int failures_ = 0;
    bool withPastEvent_ = false;
};
