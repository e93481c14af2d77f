// The event that pays for certain crops.
#pragma once

#include "PLEventManagerBase.h"

#include <string>

class PLEventManagerDoubleCoinsEvent : public PLEventManagerBase {
public:
    // The running event, if it pays for harvests and for this crop.
    static PLEventManagerDoubleCoinsEvent* forCrop(const std::string& cropKey);
    bool isCropEventActiveWithMetaId(const std::string& key);
    int getEventPointsPerAction();
    std::string getEventCropDescription(const std::string& key);
};
