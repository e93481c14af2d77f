// One step of the lessons: what the player reads, how often he does it, and which step follows.
#pragma once

#include "PLTutorialStep.h"
#include "WTObject.h"

#include <string>
#include <utility>

class PLTutorialModel : public WTObject {
public:
    PLTutorialModel(kTutorialStep step, kTutorialStep next, int repetitions, std::string layout, std::string message, std::string title)
        : step_(step), next_(next), repetitions_(repetitions), layout_(std::move(layout)), message_(std::move(message)),
          title_(std::move(title)) {}

    kTutorialStep getTutorialId() const { return step_; }
    kTutorialStep getNextTutorialId() const { return next_; }             // kStepNone: the chain ends
    int getTutorialRepeatationCount() const { return repetitions_; }      // 0: its view completes it
    const std::string& getCCBIfileName() const { return layout_; }
    // In the player's language; a step has one of the two.
    const std::string& getMessageString() const { return message_; }
    const std::string& getTitleLable() const { return title_; }

private:
    kTutorialStep step_, next_;
    int repetitions_;
    std::string layout_, message_, title_;
};
