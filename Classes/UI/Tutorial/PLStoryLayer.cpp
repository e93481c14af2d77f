#include "PLStoryLayer.h"

#include "engine/NotBuiltYet.h"

Scene* PLStoryLayer::getStoryScene() { NOT_BUILT_YET(); return nullptr; }
