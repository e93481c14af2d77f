// Goods that a recipe consumes.
#pragma once

#include "PLVGItemReference.h"

class PLVGInputInfo : public PLVGItemReference {
public:
    explicit PLVGInputInfo(std::string_view entry) : PLVGItemReference(entry, Width::Full) {}
};
