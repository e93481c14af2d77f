// Knows whether leaving the screen ends the player's session or only shows something from outside, brings the
// farm up to date with the clock when the game comes back, and restarts the game with the newer of the local and
// the server's copy of the farm. Greets the player on his own farm, once for each time that it is built.
#pragma once

#include "PLLoadingScene.h"
#include "VGRequestHandlerDelegate.h"
#include "WTDialogDelegate.h"
#include "WTObject.h"

#include <limits>
#include <string>

class VGRequestHandler;
class WTDialogView;
class WTMap;

class PLGameRestartManager : public WTObject, public VGRequestHandlerDelegate, public WTDialogDelegate {
public:
    static PLGameRestartManager* getSharedInstance(bool create);
    static void releaseShared();
    PLGameRestartManager();
    ~PLGameRestartManager() override;

    // The counter of pauses, a stored setting: -1 until the farm stands, then 0. A pause that something announced
    // (a purchase, a login, a video) takes it below 0, and leaving the screen then runs no pause tasks.
    void resetGameRestartCounter();
    void gameCanRestartOnResume();
    int getIsGameRestartable() const;
    void gamePaused();
    // Whether an answer may come that this game has to hear. None comes of a banner, a page or a letter: who stays there for hours
    // gets a new start.
    void gameShouldNotRestartOnResume(bool awaited = true);
    // Whether that was said for the absence that began at this moment of the monotonic clock, just before it or meanwhile.
    bool wasSentAway(double leftAt) const;
    void forgetSendingAway() { sentAwayAt_ = NEVER; } // with each return, and when whoever was asked is done: he may never have left

    // After every return to the screen
    void performTimeSyncTasks(float dt);
    void renewTimers();                               // also when a visit came to nothing, and every minute
    void watchTime();                                 // from now on, with each own farm
    void greetOnNewFarm();                            // the player's own, which has just been built

    // The restart
    void resetGame();                                 // with the next frame
    void restartGame(float dt);
    void releaseGame();                               // ends what runs, saves, lets go of farm, managers and storages
    static void flushGame();                          // the game state and the managers that live as long as it
    Scene* getLoadingScene() const { return loading_.getScene(); }
    bool getIsFirstTimeFlag() const { return firstTime_; }
    void setIsFirstTimeFlag(bool firstTime) { firstTime_ = firstTime; }
    // In this run the server's copy was to be loaded and could not be: another restart would end the same way.
    bool isCopyUnreadable() const { return copyUnreadable_; }

    // Each minute, and after whatever held the farm up; changes nothing on a farm that is right already.
    void lookAtTime();

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    void clickButtonAtIndex(int index, WTDialogView* dialog) override;

private:
    void changeCounter(int value);
    void checkOncePerRun();
    void noticeEnds();
    void greetPlayer();
    void postWhilePlaying();
    void postAfterReturn();
    void makeGameRestartRequest();
    void updateGameEnvironment();
    void proceedToLoadUI();
    void showErrorDialog();

    std::string userId_;                              // kept while no game is loaded
    PLLoadingScene loading_;
    Ref<WTDialogView> dialog_;
    Ref<VGRequestHandler> request_;
    Ref<WTMap> localGame_, serverGame_;
    int announced_ = 0, counted_ = 0;                 // announcements without a pause, pauses without an announcement
    int counter_ = -1, failures_ = 0;
    static constexpr double NEVER = -std::numeric_limits<double>::infinity();
    double sentAwayAt_ = NEVER;
    bool resetInProgress_ = false, firstTime_ = true;
    bool greeted_ = true;                             // on this farm
    bool retried_ = false;                            // the player asked for another try
    bool copyUnreadable_ = false;
};
