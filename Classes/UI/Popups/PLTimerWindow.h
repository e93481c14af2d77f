// The time that is left of what an object is doing.
#pragma once

#include "engine/Node.h"

#include <string>

class PLTimerWindow : public Node {
public:
    static PLTimerWindow* getInstance(Point point, const std::string& text, int kind);
    void setWindowPosition(Point point);
};
