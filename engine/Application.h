// The application's lifecycle, overridden by the game. The native start creates one and runs it.
#pragma once

#include <string>

class Box;

class Application {
public:
    Application();
    virtual ~Application();
    static Application* shared();

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
    virtual void applicationDidReceiveMemoryWarning() = 0;
    // The process ends at once under the game, whose screen may be gone already: it writes what was played, and no more.
    virtual void applicationIsCutOff() {}
    // The last box or dialog has gone: until now the scene stood still, though the clock went on.
    virtual void applicationWasHeld() {}

    // Boxes in the game's own look and language; null when it has none.
    virtual Box* createMessage(const std::string& /*text*/, const std::string& /*title*/) { return nullptr; }
    virtual Box* createLeaveQuestion() { return nullptr; }

    // 0 English, 2 Chinese (simplified), 3 French, 4 Italian, 5 German, 6 Spanish, 8 Russian, 9 Korean,
    // 10 Japanese, 11 Hungarian, 12 Portuguese, 13 Arabic, 14 Thai, 15 other Chinese; by the locale.
    static int getCurrentLanguage();
    static int getTargetPlatform() { return 3; }
};
