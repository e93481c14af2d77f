#include "PLToolGenerationController.h"

#include "engine/NotBuiltYet.h"

std::string PLToolGenerationController::checkAndGenerateTool() { NOT_BUILT_YET(); return std::string(); }
