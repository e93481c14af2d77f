// Warns before the last crops of a kind are used that is planted nowhere.
#pragma once

#include "PLBasePopUp.h"

#include <string>

class PLLayer;
class WTArray;
class WTMap;

class PLUseLastCrop : public PLBasePopUp {
public:
    static PLUseLastCrop* getInstance(const WTArray* crops, PLLayer* delegate, const WTMap* requirements, const std::string& message);
    void removePopUp() override { removeFromParent(); }
};
