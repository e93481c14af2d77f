/*
 * Gathers what the action window offers for a habitat. The constructor settles which animal is
 * meant, and getOperationItems later adds cards and a timer to the result_ that it returns. The
 * cards come from the habitat as a whole, the timer from a single animal. If the selected object
 * is no habitat, habitat_ stays null and result_ comes back with nothing added here.
 */
#include "PLAnimalOperationController.h"

#include "Game.h"
#include "PLAnimal.h"
#include "PLGameState.h"
#include "PLTutorialManager.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"
#include "PLUtil.h"
#include "PLVGFeedInfo.h"
#include "PLVGOutputInfo.h"
#include "SoundManager.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTMap.h"

static bool isDone(kTutorialStep step) { return game()->getTutorialManager()->isDone(step); }
static PLAnimal* modelOf(const PLUIAnimal* animal) { return dynamic_cast<PLAnimal*>(animal->getobjectModel()); }

PLAnimalOperationController::PLAnimalOperationController(Point point) : habitat_(dynamic_cast<PLUIHabitant*>(selected_.get())) {
    animal_ = getAnimalAt(point);
    // While the lesson is about gems that save time, the pen answers for the hens that still need it.
    if (animal_ && isDone(kStepFeedChicken) && !isDone(kStepSpeedUpChicken) && animal_->getCurrentstate() != PLAnimal::PRODUCING)
        animal_ = nullptr;
    // Beside the animals nothing is selected and no sound plays; getOperationItems then looks for
    // an animal itself.
    if (!animal_) return;
    habitat_->setSelectedAnimal(animal_);
    SoundManager::sharedSoundManager()->playAnimalEffect(animal_->getobjectModel()->getStoreKey(), "Select");
}

PLAnimalOperationController::~PLAnimalOperationController() = default;

PLUIAnimal* PLAnimalOperationController::getAnimalAt(Point point) const {
    if (!habitat_) return nullptr;
    // The habitat's own judgement goes first. The outlines are only a fallback, and where they
    // overlap the first in the array wins.
    if (PLUIAnimal* meant = habitat_->getAnimalMeantAt(point)) return meant;
    for (const Ref<PLUIAnimal>& animal : habitat_->getAnimalsArray())
        if (animal->isOutlineAt(point)) return animal;
    return nullptr;
}

WTMap* PLAnimalOperationController::getOperationItems() {
    if (!habitat_) return result_;
    populateInputOutputItems();
    // Until the feeding lesson is done there are cards but no timer.
    if (!isDone(kStepFeedChicken)) return result_;
    if (animal_) calulateProgressForTouchOnAnimal();
    else calulateProgressForTouchOnHabitate();
    return result_;
}

void PLAnimalOperationController::populateInputOutputItems() {
    const WTArray* feeds = habitat_->getFeedInfoArray();
    const WTArray* outputs = habitat_->getOutputInfoArray();
    // Only the first feed and the first output count; a missing or empty list gives null, and its
    // card is left out.
    const auto* feed = feeds && feeds->count() > 0 ? feeds->getValueAtIndex<PLVGFeedInfo>(0) : nullptr;
    const auto* output = outputs && outputs->count() > 0 ? outputs->getValueAtIndex<PLVGOutputInfo>(0) : nullptr;
    if (feed && VGObject::getObjectForKey(feed->getKey())) addThumbnail(feed->getKey());
    if (!output || !isDone(kStepSpeedUpChicken)) return;
    for (const Ref<PLUIAnimal>& animal : habitat_->getAnimalsArray()) {
        if (animal->getCurrentstate() != PLAnimal::READY) continue;
        addInput("0_0_0", PLUtil::getResource(VGObject::getObjectForKey(output->getKey()), "2/Collect.png"));
        // One ready animal is enough, as the card stands for the whole habitat.
        break;
    }
}

void PLAnimalOperationController::calulateProgressForTouchOnHabitate() {
    // The smallest feed time has produced longest: of animals fed at 100 and at 160, the first is
    // taken. On a tie the earlier one in the array stays.
    PLUIAnimal* longest = nullptr;
    for (const Ref<PLUIAnimal>& animal : habitat_->getAnimalsArray())
        if (animal->getCurrentstate() == PLAnimal::PRODUCING &&
            (!longest || modelOf(animal)->getFeedTime() < modelOf(longest)->getFeedTime()))
            longest = animal;
    if (!longest) return;
    habitat_->setSelectedAnimal(longest);
    populateTimer(longest);
}

void PLAnimalOperationController::populateTimer(PLUIAnimal* animal) {
    const PLAnimal* model = modelOf(animal);
    // The start is the animal's own, while duration, cost and currency come from the habitat.
    setTimer({model->getStoreKey(), model->getFeedTime(), habitat_->getProductionTime(),
        model->getStatusTextForCurrentState(habitat_->getobjectModel()->getStoreKey()), habitat_->getSpeedupCost(),
        habitat_->getSpeedUpCurrencyType()});
}
