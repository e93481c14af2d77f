/*
 * Picks the picture of a featured building; the award board's changes with the number of completed
 * achievements.
 */
#include "PLFeaturedItem.h"

#include "Game.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLQuestManager.h"
#include "PLUtil.h"

std::string PLFeaturedItem::getImagesPath(pl_kObjectOrientation) const {
    if (imagesPath_.empty()) imagesPath_ = PLUtil::getResourceFolderPath(getVGObject(), 2);
    int picture = 1;
    PLQuestManager* quests = getObjectType() == kObjectAwardBoard ? game()->getQuestManager() : nullptr;
    // Other kinds keep picture 1. The stage two limit is tested first, since a count that reaches
    // it would normally pass stage one too.
    if (quests) {
        const int done = quests->getCompletedAchievementsCount();
        const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
        picture = done >= constants->getLimitAchievementCompleteStageTwo()   ? 3
                  : done >= constants->getLimitAchievementCompleteStageOne() ? 2
                                                                             : 1;
    }
    return imagesPath_ + std::to_string(picture) + ".png";
}
