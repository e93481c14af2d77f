// The event that pays for certain crops.
#pragma once

#include "PLEventManagerBase.h"

#include <string>

class PLEventManagerDoubleCoinsEvent : public PLEventManagerBase {
public:
    bool isCropEventActiveWithMetaId(const std::string& key);
    int getEventPointsPerAction();
    std::string getEventCropDescription(const std::string& key);
};
