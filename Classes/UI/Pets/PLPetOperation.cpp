#include "PLPetOperation.h"

#include "PLMainController.h"
#include "PLUIPetHouse.h"

#include <utility>

void PLPetOperation::handleCollision(Touch*) {
    overHouse_ = underFinger_ == PLMainController::sharedMainController(true)->getSelectedObject();
}

void PLPetOperation::handleTouchEnd(Touch*) {
    const Ref<PLUIPetHouse> house = dynamic_cast<PLUIPetHouse*>(underFinger_.get());
    if (!std::exchange(overHouse_, false) || !house) return;
    answered_ = true;
    PLMainController* controller = PLMainController::sharedMainController(true);
    if (getKey() == WHISTLE) house->performWhistleAction();
    else if (house->foodDragAction()) return controller->refreshAttributeWindow();
    controller->removeAttributeWindow(true);
}
