// The tutorial and the one-time introductions. Until it exists every step counts as done.
#pragma once

#include "PLTutorialStep.h"
#include "WTObject.h"
#include "engine/Geometry.h"

class PLTutorialManager : public WTObject {
public:
    bool isDone(kTutorialStep step);
    void setDone(kTutorialStep step);
    bool isTutorialActive();
    void embedTutorialBit(kTutorialStep step);
    void playTutorial(kTutorialStep step);
    void resumeTutorialsIfPending();
    void updateCounter(kTutorialStep step);
    void placeArrowOnGrid();
    void updateArrowPosition(int container, Point point, int animation);
    void setPositionsForTutorialArrow();
    void informationBoxShown();
    void performLanguageChangedTasks();
    void removeObjectsOnGameReset();
};
