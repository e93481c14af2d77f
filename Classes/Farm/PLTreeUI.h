// A fruit tree: its growth stages, its sway and the axe.
#pragma once

#include "PLAnimationLayer.h"

class PLTreeUI : public PLAnimationLayer {
public:
    static PLTreeUI* create() { return createObject<PLTreeUI>(); }
    static PLTreeUI* getInstance(const std::string& file, const std::string& folder) { return readAs<PLTreeUI>(file, folder); }
};
