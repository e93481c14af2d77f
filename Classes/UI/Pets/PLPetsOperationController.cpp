/*
 * Fills the inherited result with the tools for a selected pet house; with any other selection, or
 * none, the result stays as it was and no sound plays.
 */
#include "PLPetsOperationController.h"

#include "PLPetOperation.h"
#include "PLUIPetHouse.h"
#include "PLVGFeedInfo.h"
#include "SoundManager.h"
#include "WTMap.h"

WTMap* PLPetsOperationController::getOperationItems() {
    const auto* house = dynamic_cast<const PLUIPetHouse*>(selected_.get());
    if (!house) return result_;
    if (house->getFeedInfo() && house->isEmptyBowlExist()) addThumbnail(house->getFeedInfo()->getKey());
    addInput(PLPetOperation::WHISTLE, "whistle.png");
    SoundManager::sharedSoundManager()->playHarvestUIOpenEffect();
    return result_;
}
