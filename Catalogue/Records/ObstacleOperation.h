// The tool that clears an obstacle or a withered tree.
#pragma once

#include "PLVGItemReference.h"

class ObstacleOperation : public PLVGItemReference {
public:
    explicit ObstacleOperation(std::string_view entry) : PLVGItemReference(entry, Width::Narrow) {}
};
