// Achievements reached on a neighbour's farm.
#pragma once

#include "WTObject.h"

class PLSocialQuestManager : public WTObject {
public:
    void checkAndShowAcheivementNotification(float dt);
};
