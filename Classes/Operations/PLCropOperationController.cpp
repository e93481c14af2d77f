/*
 * Chooses what a tap on a field offers from the state of the patch: sorted seeds when it is empty,
 * the cutter when it is fully grown, otherwise the timer. The answer goes back through result_,
 * which is returned as it stands when no patch is selected.
 */
#include "PLCropOperationController.h"

#include "PLPllowPatch.h"
#include "PLUIObject.h"
#include "PLUtil.h"
#include "PLVGCropProduct.h"
#include "SoundManager.h"
#include "VGCategory.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "WTMapI.h"

WTMap* PLCropOperationController::getOperationItems() {
    const auto* patch = selected_ ? dynamic_cast<const PLPllowPatch*>(selected_->getobjectModel()) : nullptr;
    if (!patch) return result_;
    if (patch->getCurrentstate() == kPatchEmpty) populateIdleInputItems();
    else if (patch->isFullyGrown()) populateFilledInputItems();
    else populateTimer(patch);
    return result_;
}

void PLCropOperationController::populateIdleInputItems() {
    SoundManager::sharedSoundManager()->playHarvestUIOpenEffect();
    const auto* crops = dynamic_cast<const VGCategory*>(VGObject::getCategory(3, 2));
    const Ref<WTArray> all = Ref<WTArray>::adopt(crops && crops->getItems() ? crops->getItems()->getAllValuesN() : nullptr);
    const Ref<WTArray> sorted = Ref<WTArray>::adopt(PLUtil::getSortedVgProductsByLevelR(all));
    std::vector<const VGProduct*> seeds;
    for (std::size_t i = 0; sorted && i < sorted->count(); ++i) seeds.push_back(sorted->getValueAtIndex<VGProduct>(i));
    addOffered(seeds);
}

void PLCropOperationController::populateTimer(const PLPllowPatch* patch) {
    const PLVGCropProduct* crop = patch->getCropProduct();
    if (!crop) return;
    const int factor = patch->getEventTimeFactor();
    // The price is divided by the event's factor and rounded up: a cost of 5 with factor 2 gives
    // (5 + 1) / 2 = 3, and factor 1 leaves it at 5.
    setTimer({patch->getCropKey(), patch->getHarvestTime(), patch->getGrowingTime(),
        WTLocaleManager::sharedInstance()->getValueForKey("GROW_INSTANTLY"), (crop->getSpeedUpCost() + factor - 1) / factor,
        crop->getSpeedUpCurrencyType()});
    SoundManager::sharedSoundManager()->playHarvestUIOpenEffect();
}
