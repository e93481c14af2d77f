// The ripe crop on a field: it sways, and is cut.
#pragma once

#include "PLAnimationLayer.h"

class PLCropUI : public PLAnimationLayer {
public:
    static constexpr const char* CUT = "4";
    static PLCropUI* create() { return createObject<PLCropUI>(); }
    static PLCropUI* getInstance(const std::string& file, const std::string& folder) { return readAs<PLCropUI>(file, folder); }
};
