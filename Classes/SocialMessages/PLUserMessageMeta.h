// A message to the player: its texts, picture and what its button does.
#pragma once

#include "WTObject.h"

#include <string>
#include <utility>

enum kUserMessageActionEvent : int {
    kUserMessageUpdate = 1,                           // opens the game's page in the store, then quits
    kUserMessageQuit = 2,
    kUserMessageContinue = 3,
    kUserMessageStorePage = 10,                       // the same as the first
    kUserMessageLoadingReport = 11,
    kUserMessageCloseAll = 12,                        // with the popup below
};

class PLUserMessageMeta : public WTObject {
public:
    // A message of the game itself. The image "default" is the usual picture, none gives the text all the room.
    PLUserMessageMeta(std::string title, std::string text, std::string image, std::string confirm, int action, std::string cancel, bool cross)
        : title_(std::move(title)), text_(std::move(text)), image_(std::move(image)), confirm_(std::move(confirm)),
          cancel_(std::move(cancel)), action_(action), cross_(cross || action == kUserMessageUpdate) {}

    const std::string& getTitle() const { return title_; }
    const std::string& getMessage() const { return text_; }
    const std::string& getImagePath() const { return image_; }
    const std::string& getConfirmButtonText() const { return confirm_; }
    const std::string& getCancelText() const { return cancel_; }
    int getAction() const { return action_; }
    bool isCrossShown() const { return cross_; }

private:
    std::string title_, text_, image_, confirm_, cancel_;
    int action_;
    bool cross_;
};
