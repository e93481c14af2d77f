// One request about help to the game server: asking, helping, taking back. It sends the game as it is when its turn in
// the PLHelpRequestQueue comes, with what is its own. A failure is tried once more; then it is given up, for the saved game has
// what a friend is owed (PLOwedHelp), and tells the server of anything else. What it refuses goes to the manager, which
// lives until the answer, whatever farm is shown by then; "done already" is a success once a try may have arrived.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTMap.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>

class PLAskHelpManager;
class PLGameTrip;
class VGRequestHandler;

// The kind of a request, and the tag that it has on the network.
enum helpRequestTag : int {
    kHelpRequestNone = 0,
    kHelpRequestAsk = 1,
    kHelpRequestNeighbour = 2,
    kHelpRequestCancel = 3,
    kHelpRequestThank = 4,
    kHelpRequestHelp = 5,
    kHelpRequestCancelAll = 6
};
// What the server refuses with.
enum pl_kHelpRequestErrorCode : int {
    kHelpDone = 0,
    kHelpAlreadyGiven = 1013,
    kHelpNotFound = 1014,
    kHelpFilledBefore = 1015,
    kHelpRefused = 1016
};

class PLAskHelpHandler : public Object, public VGRequestHandlerDelegate {
public:
    explicit PLAskHelpHandler(helpRequestTag kind = kHelpRequestNone);
    explicit PLAskHelpHandler(const WTMap* owed);     // an entry of PLOwedHelp
    ~PLAskHelpHandler() override;

    // The path of each kind
    virtual std::string getAskForHelpFunction() const { return {}; }
    virtual std::string getRemoveFromServerFunction() const { return {}; }
    virtual std::string getHelpRequestFunction() const { return {}; }
    virtual std::string getDoHelpRequestFunction() const { return {}; }
    virtual std::string getSendGiftRequestFunction() const { return {}; }
    virtual std::string getCancelAllRequestFunction() const { return {}; }

    helpRequestTag getKind() const { return kind_; }
    void setDelegate(PLAskHelpManager* manager);
    void prepareDeltaToPostWR(const WTMap* data, bool withDelta);     // with the game, its own data on top
    void sendRequestToServer();
    bool isInFlight() const { return inFlight_; }
    // Help that was given, and thanks: a friend is owed them until the server has answered.
    bool isOwed() const { return kind_ == kHelpRequestNeighbour || kind_ == kHelpRequestHelp || kind_ == kHelpRequestThank; }
    const std::string& getOwedName() const { return owedName_; }
    void noteOwed();                                  // in the change of the game that is the deed
    // The farm that it began on is still the one in play, so its result may be shown.
    bool isOfThisFarm() const;
    // Where on the map the player reads about it
    Point getPosition() const { return position_; }
    void setPosition(Point position) { position_ = position; }

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

protected:
    virtual Ref<WTMap> makeOwed() const;              // all that it takes to send it after a restart

private:
    std::string getPath() const;
    bool isOwnDeed(int code, const WTMap* reply) const;
    void finish(WTMap* reply, int code);
    helpRequestTag kind_;
    int failures_ = 0;
    bool inFlight_ = false, withGame_ = false, arrived_ = false;
    std::string owedName_;
    std::uint64_t load_;
    Point position_;
    Ref<PLAskHelpManager> manager_;
    Ref<WTMap> data_;
    Ref<VGRequestHandler> request_;
    Ref<PLGameTrip> trip_;
};
