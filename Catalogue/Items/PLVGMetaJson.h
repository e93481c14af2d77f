// Stands for one JSON data file; its reader takes the file from the folder of this key.
#pragma once

#include "VGItem.h"

class PLVGMetaJson : public VGItem {
public:
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
};
