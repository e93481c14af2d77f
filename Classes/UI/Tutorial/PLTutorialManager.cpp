#include "PLTutorialManager.h"

#include "engine/NotBuiltYet.h"

bool PLTutorialManager::isDone(kTutorialStep) { NOT_BUILT_YET(); return true; }
void PLTutorialManager::setDone(kTutorialStep) { NOT_BUILT_YET(); }
bool PLTutorialManager::isTutorialActive() { NOT_BUILT_YET(); return false; }
void PLTutorialManager::embedTutorialBit(kTutorialStep) { NOT_BUILT_YET(); }
void PLTutorialManager::playTutorial(kTutorialStep) { NOT_BUILT_YET(); }
void PLTutorialManager::resumeTutorialsIfPending() { NOT_BUILT_YET(); }
void PLTutorialManager::updateCounter(kTutorialStep) { NOT_BUILT_YET(); }
void PLTutorialManager::placeArrowOnGrid() { NOT_BUILT_YET(); }
void PLTutorialManager::updateArrowPosition(int, Point, int) { NOT_BUILT_YET(); }
void PLTutorialManager::setPositionsForTutorialArrow() { NOT_BUILT_YET(); }
void PLTutorialManager::informationBoxShown() { NOT_BUILT_YET(); }
void PLTutorialManager::performLanguageChangedTasks() { NOT_BUILT_YET(); }
void PLTutorialManager::removeObjectsOnGameReset() { NOT_BUILT_YET(); }
