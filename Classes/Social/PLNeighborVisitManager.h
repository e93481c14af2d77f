// Takes the player to another farm and home again. A visit saves the own game, fetches the other farm, and only then
// takes the own one off the screen, so that a refusal or a missing network leaves all as it was. The own game stays with
// PLDeltaManager meanwhile: the way home asks the server for a newer one, but never needs it. Whatever hangs, nobody waits long: the
// way home goes on without an answer, and the way to another farm asks whether to wait on.
#pragma once

#include "PLLoadingScene.h"
#include "VGRequestHandlerDelegate.h"
#include "WTDialogDelegate.h"
#include "WTObject.h"

#include <string>

class VGRequestHandler;
class WTDialogView;
class WTMap;

enum kVisitInternalMode : int { kVisitAtHome = 0, kVisitAtNeighbour = 1, kVisitReturning = 2, kVisitLeaving = 3, kVisitMovingOn = 4 };

class PLNeighborVisitManager : public WTObject, public VGRequestHandlerDelegate, public WTDialogDelegate {
public:
    PLNeighborVisitManager();
    ~PLNeighborVisitManager() override;

    bool visitNeighbor(const std::string& userId);    // false when it is refused
    void loadHome();
    void likeNeighborFarm();

    // A post of the game, or a trade, has been answered: a switch that waits for it goes on.
    void postStateSuccessCb() { fetchWhenFree(); }
    void postSocialDataSuccessCb() { fetchWhenFree(); }
    void unschedualAllSelectors();

    int getInternalMode() const { return mode_; }
    bool isSwitching() const { return mode_ > kVisitAtNeighbour; }
    bool isFetching() const { return isSwitching() && !fetchWaits_; }      // the other farm is on its way
    Scene* getLoadingScene() const { return loading_.getScene(); }          // null unless a switch runs
    void setIsFBFriend(bool) {}                       // every farm is found by its player's id
    // The player changed his own things on a neighbour's farm, so that they are worth a post from there.
    void setUserStateChangedAtNeighbour(bool changed) { ownStateChanged_ = changed; }
    bool shouldPostGameOnCrossStoragePopup() const { return ownStateChanged_; }

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    void clickButtonAtIndex(int index, WTDialogView* dialog) override;

private:
    void beginSwitch(kVisitInternalMode mode);
    void fetchWhenFree();
    void fetch();
    void endFetch();
    void limitWait();
    void askNoLonger();
    void waitNoLonger();
    void updateGameEnvironment();
    void proceedToLoadUI();
    void goBack();
    void showErrorDialog();
    void closeDialog();

    kVisitInternalMode mode_ = kVisitAtHome;
    std::string target_, liked_;                      // whose farm is fetched; whose is being liked
    int code_ = 0, failures_ = 0;                     // of the running fetch
    bool fetchWaits_ = false, unreadable_ = false, ownStateChanged_ = false;
    Ref<VGRequestHandler> fetch_, like_;
    Ref<WTMap> answer_;
    PLLoadingScene loading_;
    Ref<WTDialogView> dialog_;
};
