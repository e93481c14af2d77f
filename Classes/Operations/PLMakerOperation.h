// A recipe: dropped on its maker, or on the queue that the window shows, it is made.
#pragma once

#include "PLOperation.h"

class PLMakerOperation : public PLOperation {
public:
    static PLMakerOperation* spriteWithImage(const std::string& file) { return make<PLMakerOperation>(file); }

protected:
    bool shouldShowCount() const override { return false; }
    void showInformation() const override;            // the ingredients
    void meetObjects(Touch*) override {}
    void handleTouchEnd(Touch* touch) override;
};
