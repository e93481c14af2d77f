/*
 * Remembers during a drag whether the finger is over the selected object, and on lifting feeds or
 * whistles there if that is a pet house.
 */
#include "PLPetOperation.h"

#include "Game.h"
#include "PLMainController.h"
#include "PLUIPetHouse.h"

#include <utility>

void PLPetOperation::handleCollision(Touch*) {
    overHouse_ = underFinger_ == farm()->getSelectedObject();
}

void PLPetOperation::handleTouchEnd(Touch*) {
    const Ref<PLUIPetHouse> house = dynamic_cast<PLUIPetHouse*>(underFinger_.get());
    // The exchange clears the mark even when nothing is done.
    if (!std::exchange(overHouse_, false) || !house) return;
    answered_ = true;
    if (getKey() == WHISTLE) house->performWhistleAction();
    else if (house->foodDragAction()) return farm()->refreshAttributeWindow();
    farm()->removeAttributeWindow(true);
}
