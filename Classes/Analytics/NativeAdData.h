// One advertisement that was asked of the marketing kit for a row of the newspaper.
#pragma once

#include "WTMap.h"

#include <string>

struct NativeAdData : WTObject {
    NativeAdData(int itsIndex, int row) : index(itsIndex), location(row) {}

    int index, location;
    bool shown = false;                               // the kit knows
    std::string json;
    Ref<WTMap> ad;                                    // as the kit delivered it; null until then
};
