/*
 * Lets a tool dragged over a pen collect from or feed the animals it touches. The collision method
 * keeps the last animal and its result, and the end of the touch uses them to close or refresh the
 * action window and then resets them.
 */
#include "PLAnimalOperation.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLHabitant.h"
#include "PLMainController.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"

PLAnimalOperation::PLAnimalOperation() = default;
PLAnimalOperation::~PLAnimalOperation() = default;

void PLAnimalOperation::handleMultiCollision(Touch* touch) {
    const Ref<PLUIHabitant> habitat = dynamic_cast<PLUIHabitant*>(underFinger_.get());
    const PLUIObject* selected = farm()->getSelectedObject();
    const auto* there = habitat ? dynamic_cast<const PLHabitant*>(habitat->getobjectModel()) : nullptr;
    const auto* here = selected ? dynamic_cast<const PLHabitant*>(selected->getobjectModel()) : nullptr;
    // The pen under the finger must be of the same type as the selected one, so a drag can go on
    // into a neighbouring pen of that type but not into another.
    if (!isEnabled() || !there || !here || there->getHabitatType() != here->getHabitatType()) return;
    const auto around = [](Point middle, Size size) {
        return Rect(middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height);
    };
    const Rect area = around(touch->getLocation(), rect().size);
    for (const Ref<PLUIAnimal>& animal : habitat->getAnimalsArray()) {
        const Point middle = habitat->convertToWorldSpace(animal->getPosition());
        // The animal hit last is skipped, or it would be handled again with each small movement of
        // the finger.
        if (animal == lastHit_ || !area.intersects(around(middle, habitat->getAnimalContentSize(animal->getCurrentstate())))) continue;
        lastHit_ = animal;
        lastResult_ = animal->handleCollisionOnObject(type_, this, getKey());
        answered_ = answered_ || lastResult_ != kResultNothing;
        if (lastResult_ == kResultDone) {
            type_ = getKey() == NO_ITEM ? kAnimalCollect : kAnimalFeed;
            fed_ = type_ == kAnimalFeed;
            updateItemCount();
        } else if (lastResult_ == kResultShort || lastResult_ == kResultRefused) {
            // A shortage or refusal ends the round for the other animals too; lastResult_ keeps it
            // for handleTouchEnd.
            return;
        }
    }
}

void PLAnimalOperation::handleTouchEnd(Touch*) {
    lastHit_ = nullptr;
    const int result = std::exchange(lastResult_, kResultNothing);
    // After a shortage or refusal the window closes and the selection is forgotten.
    if (result == kResultShort || result == kResultRefused) return farm()->removeAttributeWindow(true);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logHarvestOrFeedEvent(
        std::exchange(fed_, false) ? "ANIMALFEED" : "ANIMALHARVEST", "animal_id", "animal_num");
    farm()->refreshAttributeWindow();
}
