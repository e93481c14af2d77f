/*
 * Acts on the object being moved when the finger lifts while still on the card; the type given at
 * creation picks between turning, deleting and storing. Deleting only opens a popup through the
 * window, and does nothing to the object here.
 */
#include "PLManipulationOperation.h"

#include "Game.h"
#include "PLAttributeWindow.h"
#include "PLMainController.h"
#include "PLUIObject.h"
#include "SoundManager.h"

PLManipulationOperation* PLManipulationOperation::spriteWithImageR(const std::string& file, pl_kManipulationType type) {
    Ref<PLManipulationOperation> operation = make<PLManipulationOperation>(file);
    operation->type_ = type;
    return operation.detach();
}

void PLManipulationOperation::handleTouchEnd(Touch* touch) {
    // Held by reference, since storing takes the object off the grid during the call.
    const Ref<PLUIObject> moving = farm()->getMovingObject();
    if (!moving || !isDragged() || !isOnCard(touch->getLocation())) return;         // who slides off has thought better of it
    answered_ = true;
    SoundManager* sounds = SoundManager::sharedSoundManager();
    switch (type_) {
    case kManipulationRotate:
        moving->rotateClockWise();
        return sounds->playGrabEffect();
    case kManipulationDelete:
        if (PLAttributeWindow* window = farm()->getAttributeWindow()) window->openDeleteObjectPopup();
        return sounds->playOrderItemsMissingEffect();
    case kManipulationStore:
        moving->removeSelfFromGrid(kRemoveToInventory);
        return sounds->playCropHarvestEffect();
    }
}
