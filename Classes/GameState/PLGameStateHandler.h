// Saves the game: a tick while the own farm is loaded, and at once when something asks for it. Also posts the
// document to the game server, beside the game: local saves never wait for it.
#pragma once

#include "PLConnectionDialog.h"
#include "PLGameStateDelegate.h"
#include "VGRequestHandlerDelegate.h"
#include "engine/Object.h"

#include <cstdint>
#include <limits>
#include <map>
#include <optional>
#include <string_view>
#include <vector>

class PLGameTrip;
class VGRequestHandler;
class WTArray;
class WTMap;

class PLGameStateHandler : public Object, public VGRequestHandlerDelegate {
public:
    enum Status : int { NoDocument = 0, Saved = 1, Disabled = 2, Unchanged = 3 };      // Saved: taken by the writer, or busy

    PLGameStateHandler();
    ~PLGameStateHandler() override;

    // The tick
    void startPostMechanism();
    void stopPostMechanism();
    void postGameStateSchedular(float dt);

    // Local saves. A forced one writes unless nothing changed since the last forced one; its delegate hears once, on a
    // later frame, and of success only when both files of the saved game hold it. While a half-done change keeps the
    // saver out, it waits until that is done, as the tick does. The tick runs on during visits, whatever the second argument says: only the
    // player's own things are recorded there.
    int postGameState();
    int forcePostGameState(PLGameStateDelegate* delegate, bool stopTick);
    // Writes and waits for the disk, for an app that leaves the screen or ends. In the midst of a change it writes
    // the state before it, and says false.
    bool saveNow();
    // A copy of the game without a change that is half done; the caller owns it.
    WTMap* getWholeGameR() const;
    int getPostDataStatus() const;
    // Whether somebody waits for a post to the server; a forced save need not.
    bool getPostInProgress() const { return (postInProgress_ || postWaits_) && postDelegate_; }
    void setPostInProgress(bool inProgress) { postInProgress_ = inProgress; }
    void resetForcePostInProressFlag() { forceWaits_ = false; forcedRevision_.reset(); }
    // A delegate that dies before its answer.
    void forgetDelegate(const PLGameStateDelegate* delegate);

    // Server posts. What keeps the saver out keeps them waiting for a tick too.
    int postGameStateToServer(PLGameStateDelegate* delegate = nullptr);    // after loading, and when leaving for a visit
    int postGameStateOnNeighbor();
    double getLastPostTime() const { return postedAt_; }                   // when it began, by Clock::monotonic()
    void postIfDue();                                 // one that waited may leave by now

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    using Delegates = std::vector<PLGameStateDelegate*>;
    bool isHeldBack();
    void refuse(Delegates delegates);
    int save(bool forced);
    void write(const WTMap* document, std::uint64_t revision, bool toBoth = false);
    void saved(bool written, std::uint64_t number, std::uint64_t revision);
    void answer(std::uint64_t number, bool written);
    int post(int tag);
    int askForLostFarm();
    void hearOfLostFarm(WTMap* copy);                 // null: there is none
    void applyServerUpdates(const WTMap* updates);
    void applyLaterUpdates();
    static void removeDuplicateShopItems(WTArray* from, const WTArray* known);
    void callPostNotification();
    void showErrorDialog();
    void showMultiLoginDialog();
    void showDialog(PLConnectionDialog::Reason reason);

    Delegates waiting_;                               // for the next save
    std::map<std::uint64_t, Delegates> writing_;      // for a save that is being written, by its number
    std::uint64_t saves_ = 0;
    PLGameStateDelegate* postDelegate_ = nullptr;     // of the server post that runs
    Ref<VGRequestHandler> request_;
    Ref<PLGameTrip> trip_;                            // of the game that is being posted
    Ref<WTMap> laterUpdates_;                         // came while the player was away
    int failures_ = 0, idleRounds_ = 0;
    double postedAt_ = -std::numeric_limits<double>::infinity();
    std::optional<std::uint64_t> forcedRevision_;     // what the last forced save wrote
    std::string_view obstacle_;                       // the last one that was logged
    bool forceWaits_ = false, postWaits_ = false;     // for the next tick
    bool postInProgress_ = false;
};
