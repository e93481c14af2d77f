/*
 * Decides from the maker's state whether a tap collects finished products, offers the recipes
 * along with the time of the running one, or shows the time of the construction. maker_ is set
 * first, and the other methods rely on it being there. With refresh on, nothing is collected, no
 * tap is played and a built maker is not completed.
 */
#include "PLMakerOperationController.h"

#include "PLMaker.h"
#include "PLMakerOperationModel.h"
#include "PLUIMaker.h"
#include "PLUtil.h"
#include "PLVGMakerOperations.h"
#include "PLVGMakerProduct.h"
#include "PLVGOperationProduct.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTMap.h"

static std::string finishNow() { return WTLocaleManager::sharedInstance()->getValueForKey("FINISH_NOW"); }

WTMap* PLMakerOperationController::getOperationItems(bool refresh) {
    maker_ = dynamic_cast<PLUIMaker*>(selected_.get());
    if (!maker_) return nullptr;
    const WTArray* finished = maker_->getMakerOutPuts();
    // Noted before collectOutput, which may empty the list. When collecting fails, a completed
    // maker still gets its window, but without the select sound.
    const bool hadOutputs = finished && finished->count() > 0;
    if (hadOutputs && !refresh && maker_->collectOutput()) {
        SoundManager::sharedSoundManager()->playCollectProductEffect();
        return nullptr;
    }
    if (maker_->isConstructionComplete()) {
        if (!refresh) {
            maker_->playTap();
            if (!hadOutputs) SoundManager::sharedSoundManager()->playMakerEffect(maker_->getobjectModel()->getStoreKey(), "Select");
        }
        populateTimer();
        populateIdleInputItems();
        return result_;
    }
    if (maker_->getState() == PLMaker::BUILT) {
        if (!refresh) maker_->constructionComplete(true);
        return nullptr;
    }
    return populateConstructionTimer() ? result_.get() : nullptr;
}

void PLMakerOperationController::populateIdleInputItems() {
    const PLVGMakerProduct* product = maker_->getMakerModel()->getMetaModel();
    const WTArray* recipes = product ? product->getOperations() : nullptr;
    std::vector<const VGProduct*> offered;
    for (std::size_t i = 0; recipes && i < recipes->count(); ++i)
        if (const auto* recipe = recipes->getValueAtIndex<PLVGMakerOperations>(i))
            offered.push_back(VGObject::get<VGProduct>(recipe->getKey()));
    addOffered(offered);
}

void PLMakerOperationController::populateTimer() {
    const auto running = [this] {
        const WTArray* queue = maker_->getMakerOperations();
        return queue && queue->count() > 0 ? queue->getValueAtIndex<PLMakerOperationModel>(0) : nullptr;
    };
    const PLMakerOperationModel* first = running();
    if (first && PLUtil::getRemainingTime(maker_->getStartTime(), first->getDuration()) <= 1) {
        maker_->scheduleMakerOperation(0);            // as good as done: the next one is shown
        // Read again because the queue may have changed, and the old pointer with it. This is done
        // once, so the entry that follows is shown even if it is nearly done too.
        first = running();
    }
    // An empty queue or an entry without a recipe sets no timer, and the recipes are offered all
    // the same.
    const PLVGOperationProduct* recipe = first ? first->getRecipe() : nullptr;
    if (recipe)
        setTimer({recipe->getKey(), maker_->getStartTime(), first->getDuration(), finishNow(), recipe->getSpeedUpCost(),
            recipe->getSpeedUpCurrencyType()});
}

bool PLMakerOperationController::populateConstructionTimer() {
    const PLMaker* maker = maker_->getMakerModel();
    const PLVGMakerProduct* product = maker->getMetaModel();
    if (!product) return false;
    // With less than 1 left the construction counts as over: preConstruction is called, no timer
    // is set, and getOperationItems returns null.
    if (PLUtil::getRemainingTime(maker->getCreationTime(), maker->getConstructionTime()) < 1) {
        maker_->preConstruction(0);
        return false;
    }
    setTimer({maker->getStoreKey(), maker->getCreationTime(), maker->getConstructionTime(), finishNow(),
              product->getConstructionSpeedupCost(), product->getConstructionSpeedupCostType()});
    return true;
}
