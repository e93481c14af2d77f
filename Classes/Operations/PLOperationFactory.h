// Makes the operation that fits the selected object.
#pragma once

#include "engine/Geometry.h"

#include <string>

class PLOperation;

class PLOperationFactory {
public:
    // Null when nothing is selected or its kind has no operations. What the player's level does not allow yet is
    // disabled.
    static PLOperation* createObjectR(const std::string& key, const std::string& picture, Point home);
};
