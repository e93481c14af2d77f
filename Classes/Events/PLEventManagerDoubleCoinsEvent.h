// The event that pays more for certain crops, truck orders or visitors.
#pragma once

#include "PLEventManagerBase.h"

#include <string>

class PLEventManagerDoubleCoinsEvent : public PLEventManagerBase {
public:
    // The running event, if it pays for harvests and for this crop.
    static PLEventManagerDoubleCoinsEvent* forCrop(const std::string& cropKey);
    static PLEventManagerDoubleCoinsEvent* forTruckOrders();           // the same, if it pays for orders
    static PLEventManagerDoubleCoinsEvent* forVisitors();              // .. or more to those who sell to visitors
    int getIncrementFactor();                         // by which it multiplies the coins
    bool isCropEventActiveWithMetaId(const std::string& key);
    int getEventPointsPerAction();
    std::string getEventCropDescription(const std::string& key);
    int getNPCTimeReducingFactor();                   // by which visitors come sooner

private:
    static PLEventManagerDoubleCoinsEvent* payingFor(int part);
};
