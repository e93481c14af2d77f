// A maker: at rest, at work, tapped.
#pragma once

#include "PLAnimationLayer.h"

class PLMakerCCB : public PLAnimationLayer {
public:
    static PLMakerCCB* create() { return createObject<PLMakerCCB>(); }
    static PLMakerCCB* getInstance(const std::string& file, const std::string& folder) { return readAs<PLMakerCCB>(file, folder); }
};
