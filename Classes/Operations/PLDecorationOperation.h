// The basket over decorations: it only leaves the window.
#pragma once

#include "PLOperation.h"

class PLDecorationOperation : public PLOperation {
public:
    static PLDecorationOperation* spriteWithImage(const std::string& file) { return make<PLDecorationOperation>(file); }

protected:
    void handleCollision(Touch* touch) override;
    void handleTouchEnd(Touch*) override { removeDetached(); }
};
