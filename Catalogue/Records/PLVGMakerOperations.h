// A recipe that a maker offers.
#pragma once

#include "PLVGItemReference.h"

class PLVGMakerOperations : public PLVGItemReference {
public:
    explicit PLVGMakerOperations(std::string_view entry) : PLVGItemReference(entry, Width::Narrow) {}
};
