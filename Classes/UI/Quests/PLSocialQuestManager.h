// Achievements that are earned on the farms of others, where no banner shows: notes before a visit which were still
// open, and tells at home of those that were reached, one after the other.
#pragma once

#include "WTObject.h"

#include <set>
#include <string>

class PLSocialQuestManager : public WTObject {
public:
    void initializeMapBeforeNeighbourVisit();
    void checkAndShowAcheivementNotification(float dt);                // each second, until nothing is left to tell

private:
    std::set<std::string> pending_;
};
