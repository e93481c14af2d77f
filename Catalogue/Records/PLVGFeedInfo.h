// What the animals of a habitat eat.
#pragma once

#include "PLVGItemReference.h"

class PLVGFeedInfo : public PLVGItemReference {
public:
    explicit PLVGFeedInfo(std::string_view entry) : PLVGItemReference(entry, Width::Narrow) {}
};
