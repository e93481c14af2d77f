// The requests for help of one kind: who asked for what, and what comes of it. Each kind derives its own, reads the
// answers in askHelpSuccessCallback and then calls the one here, which lets the next request go.
#pragma once

#include "PLAskHelpHandler.h"
#include "WTObject.h"

#include <string>

class PLHelpModel;
class WTArray;

class PLAskHelpManager : public WTObject {
public:
    PLAskHelpManager();
    ~PLAskHelpManager() override;
    virtual bool loadFromServer(WTArray* maps);       // adds those that can be read
    virtual void updateFromServer(WTArray*) {}
    virtual void updateHandlerQueue(PLAskHelpHandler* handler);
    virtual void askHelpSuccessCallback(PLAskHelpHandler* handler, WTMap* reply, pl_kHelpRequestErrorCode code, int kind);
    virtual void sendOwed(const WTMap*) {}            // an entry of PLOwedHelp, once more
    void gameStatePostSuccess();                      // the game was posted: there is a connection

    WTArray* getHelpItems() const { return items_; }
    void addObject(PLHelpModel* help);
    void removeObject(const PLHelpModel* help);       // the first one for the same thing
    void releaseHelpItems();
    PLHelpModel* getHelpFor(const std::string& clientId) const;

    // Shows the player a result where he acted.
    void setErrorMessage(const std::string& message, Point position);
    void showErrorMessage(float dt = 0);

private:
    static constexpr Point NOWHERE{-1, -1};
    Ref<WTArray> items_;
    std::string message_;
    Point position_ = NOWHERE;
};
