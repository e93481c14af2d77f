// Goods that a producer gives.
#pragma once

#include "PLVGItemReference.h"

class PLVGOutputInfo : public PLVGItemReference {
public:
    explicit PLVGOutputInfo(std::string_view entry) : PLVGItemReference(entry, Width::Narrow) {}
};
