// Reads the updates feed, once a run, and hands its news, offers and reward codes to their managers. Also puts a
// downloaded recovery file in place of the saved game.
#pragma once

#include "WTObject.h"

#include <string>

class PLDownloadHelperDelegate;

class PLJsonManager : public WTObject {
public:
    static PLJsonManager* sharedPLJsonManager();
    static void releaseShared();

    void downloadJsonFile(PLDownloadHelperDelegate* delegate, const std::string& code);
    void loadDataFromJson();
    void performLanguageChangeTasks();
    float getJsonVersion() const { return version_; }
    bool isDataPopulated() const { return populated_; }
    bool isUpdateAvailable() const { return false; }

    // The outcome of a recovery download; each tells the player.
    void gameStateJsonDownloadSuccess();
    void gameStateJsonDownloadFail();
    // The recovered game waits on disk, and nothing that is played until the next start will be kept.
    void askForRestart();

private:
    float version_ = 1;
    bool populated_ = false;
};
