// Saves the game: a tick while the own farm is loaded, and at once when something asks for it. Also posts the
// document to the game server, beside the game: local saves never wait for it.
#pragma once

#include "PLGameStateDelegate.h"
#include "VGRequestHandlerDelegate.h"
#include "WTDialogDelegate.h"
#include "engine/Object.h"

#include <cstdint>
#include <map>

class VGRequestHandler;
class WTArray;
class WTDialogView;
class WTMap;

class PLGameStateHandler : public Object, public VGRequestHandlerDelegate, public WTDialogDelegate {
public:
    enum Status : int { NoDocument = 0, Saved = 1, Disabled = 2, Unchanged = 3 };      // Saved: taken by the writer, or busy

    PLGameStateHandler();
    ~PLGameStateHandler() override;

    // The tick
    void startPostMechanism();
    void stopPostMechanism();
    void postGameStateSchedular(float dt);

    // Local saves. A forced one always writes; its delegate hears once, on a later frame, and of success only when
    // the bytes are on disk. While something keeps the saver out it waits for the next tick.
    int postGameState();
    int forcePostGameState(PLGameStateDelegate* delegate, bool stopTick);
    // Writes and waits for the disk: before the app leaves the screen or ends.
    bool saveNow();
    int getPostDataStatus() const;
    bool getPostInProgress() const { return postInProgress_; }
    void setPostInProgress(bool inProgress) { postInProgress_ = inProgress; }
    void resetForcePostInProressFlag() { forced_ = false; }
    // A delegate that dies before its answer.
    void forgetDelegate(const PLGameStateDelegate* delegate);

    // Server posts
    int postGameStateToServer(PLGameStateDelegate* delegate = nullptr);    // after loading, and when leaving for a visit
    int postGameStateOnNeighbor();

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    void clickButtonAtIndex(int index, WTDialogView* dialog) override;

private:
    int save(bool forced);
    void saved(bool written, std::uint64_t revision);
    int post(int tag);
    void applyServerUpdates(const WTMap* updates);
    static void removeDuplicateShopItems(WTArray* from, const WTArray* known);
    void callPostNotification();
    void showErrorDialog();
    void showMultiLoginDialog();
    void showDialog(int tag, const char* title, const char* message, const char* button);

    PLGameStateDelegate* delegate_ = nullptr;         // of the forced save that waits
    std::map<std::uint64_t, PLGameStateDelegate*> writing_;   // by the revision that is being written
    PLGameStateDelegate* postDelegate_ = nullptr;     // of the server post that runs
    Ref<VGRequestHandler> request_;
    Ref<WTDialogView> dialog_;
    int failures_ = 0, idleRounds_ = 0;
    bool forced_ = false, postInProgress_ = false, clockMoved_ = false;
};
