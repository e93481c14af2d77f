// Decides when a harvest brings a tool, or a thing for land and storage, and which: a count per player runs down, and
// the tools that this farm lacks come more often.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class PLToolGenerationController : public WTObject {
public:
    std::string checkAndGenerateTool();               // a key, or nothing this time

private:
    static std::string generateObstacleTool();
    static std::string getRandomKeyFromProbablityMap(const WTMap* weights);
    static void setNewToolGenerationCount();
};
