/*
 * Gives the lesson's patch its own class and layout; its changes of state come from
 * PLAnimationLayer.
 */
#include "PLTutorialHarvestPatch.h"

#include "PLCustomClassLoader.h"

LAYOUT_CLASS(PLTutorialHarvestPatch);

PLTutorialHarvestPatch* PLTutorialHarvestPatch::create() { return createObject<PLTutorialHarvestPatch>(); }
PLTutorialHarvestPatch* PLTutorialHarvestPatch::getInstance() { return readAs<PLTutorialHarvestPatch>("PLTutorialHarvestPatch.ccbi", ""); }
