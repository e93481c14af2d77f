// Decides when a harvest brings a tool.
#pragma once

#include "WTObject.h"

#include <string>

class PLToolGenerationController : public WTObject {
public:
    std::string checkAndGenerateTool();
};
