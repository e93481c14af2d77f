// What can be done with an object that is being moved: turn it, put it into the inventory, delete it. Pressed, not
// dragged.
#pragma once

#include "PLOperation.h"

enum pl_kManipulationType : int { kManipulationRotate = 1, kManipulationDelete = 2, kManipulationStore = 3 };

class PLManipulationOperation : public PLOperation {
public:
    static PLManipulationOperation* spriteWithImageR(const std::string& file, pl_kManipulationType type);
    void ccTouchMoved(Touch*, Event*) override {}

protected:
    void handleTouchEnd(Touch* touch) override;

private:
    pl_kManipulationType type_ = kManipulationRotate;
};
