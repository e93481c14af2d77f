#include "PLTutorialRacoon.h"

#include "engine/NotBuiltYet.h"

PLTutorialRacoon* PLTutorialRacoon::getInstance(const std::string&) { NOT_BUILT_YET(); return nullptr; }
