// The application: sets the screen up, chooses the first scene, and orders what is saved and brought up to date
// when the game leaves the screen and comes back. After hours it ends the game and launches it again.
#pragma once

#include "engine/Application.h"

#include <limits>

class AppDelegate : public Application {
public:
    ~AppDelegate() override;
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
    void applicationDidReceiveMemoryWarning() override;
    void applicationIsCutOff() override;
    void applicationWasHeld() override;
    Box* createMessage(const std::string& text, const std::string& title) override;
    Box* createLeaveQuestion() override;

    // The loading scene, as the first one or in place of the disclaimer.
    static void loadGameBeforeDisclamer() { showLoadingScene(); }
    static void loadGameAfterDisclamer() { showLoadingScene(); }

private:
    static void showLoadingScene();
    static void setUpScreen();
    static void connectHooks();
    static void endGame();
    bool beginAnew();

    static constexpr double NEVER = std::numeric_limits<double>::infinity();
    double leftAt_ = NEVER;                           // by Clock::monotonic: who sets his clock was not away
};
