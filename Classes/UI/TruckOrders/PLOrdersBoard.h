// The truck orders' board on the farm.
#pragma once

#include "engine/Node.h"

#include <string>

class PLOrdersBoard : public Node {
public:
    static PLOrdersBoard* getInstance(const std::string& path, const std::string& folder);
};
