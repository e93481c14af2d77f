// Achievements, fed by the actions that every feature reports.
#pragma once

#include "WTObject.h"

#include <string>

class WTArray;

class PLQuestManager : public WTObject {
public:
    void appendQuestItemsUptoCurrentLevel();
    int getFirstClaimableQuestIndex();
    void resetQuestState(int action);
    void refreshMetaModelsForQuestManager();
    bool loadFromServer(WTArray* quests);
    void populateSortedVGItems();
    void unscheduleAllSchedulers();
    void performQuestAction(int action, const std::string& itemKey, int count);
    int getCompletedAchievementsCount();
};
