// The event that pays more for truck orders, certain crops or visitors, and by how much.
#pragma once

#include "PLEventConfigBase.h"

class PLEventConfigDoubleCoinsEvent : public PLEventConfigBase {
public:
    PLEventConfigDoubleCoinsEvent();
    ~PLEventConfigDoubleCoinsEvent() override;
    bool populate(const WTMap* event) override;
    kPLDoubleCoinsEventSubtype getDoubleCoinsEventSubtype() const { return subtype_; }
    // Factors are never below 1: they multiply and divide.
    int getCropReducingFactor() const { return cropFactor_; }
    int getCoinsIncrementFactor() const { return coinFactor_; }
    int getNPCReduceTimeFactor() const { return visitorFactor_; }       // 0: visitors come as usual
    int getBaseEventsPoints() const { return points_; }
    int getCountFactor() const { return countFactor_; }
    const WTMap* getCropMetaIds() const { return crops_; }               // crop key, or "all", to 1; null: none

private:
    kPLDoubleCoinsEventSubtype subtype_ = kDoubleCoinsNone;
    int cropFactor_ = 1, coinFactor_ = 1, visitorFactor_ = 0, points_ = 0, countFactor_ = 0;
    Ref<WTMap> crops_;
};
