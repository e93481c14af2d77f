// The tutorial and the one-time introductions. Until it exists every step counts as done.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

class PLTutorialManager : public WTObject {
public:
    bool isDone(int step);
    void setDone(int step);
    bool isTutorialActive();
    void embedTutorialBit(int step);
    void playTutorial(int step);
    void resumeTutorialsIfPending();
    void updateCounter(int step);
    void placeArrowOnGrid();
    void updateArrowPosition(int container, Point point, int animation);
    void setPositionsForTutorialArrow();
    void informationBoxShown();
    void performLanguageChangedTasks();
    void removeObjectsOnGameReset();
};
