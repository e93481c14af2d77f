// The raccoon that explains something.
#pragma once

#include "engine/Node.h"

#include <string>

class PLTutorialRacoon : public Node {
public:
    static PLTutorialRacoon* getInstance(const std::string& text);
};
