/*
 * Fills the action window's timer for the selected mole mine. The start time and the dynamite come
 * from the model, the waiting time and the price from the manager's rules.
 */
#include "PLMoleMineOperationController.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLMoleMineManager.h"
#include "PLText.h"
#include "PLUIObject.h"
#include "WTMap.h"

WTMap* PLMoleMineOperationController::getOperationItems() {
    const auto* mine = selected_ ? dynamic_cast<const PLMoleMineModel*>(selected_->getobjectModel()) : nullptr;
    // With nothing selected, or something else than a mine, result_ goes back as it is.
    if (!mine) return result_;
    const PLMoleMineManager* rules = game()->getMoleMineManager();
    const int dynamites = mine->getDynamiteCount();
    setTimer({"", mine->getStartTime(), rules->getWaitTime(dynamites), text("FINISH_NOW"), rules->speedUpCost(dynamites),
        PLMoleMineManager::getCurrencyType()});
    // setTimer has to run first: the "Timer" entry is fetched from result_ and used without a
    // check.
    auto* timer = result_->getValueForKey<WTMap>("Timer");
    timer->setBool("is_special_object", true);        // no good of the catalogue: name and picture are its own
    timer->setString("name", PLMoleMineManager::getMoleMineName());
    timer->setString("image_path", PLMoleMineManager::getMoleMineImage());
    return result_;
}
