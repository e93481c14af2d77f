#include "PLMailBoxManager.h"

#include "engine/NotBuiltYet.h"

void PLMailBoxManager::showBlinkingSprite() { NOT_BUILT_YET(); }
void PLMailBoxManager::hideBlinkingSprite() { NOT_BUILT_YET(); }
