// Advertisements of a marketing kit that take the place of some of the newspaper's.
#pragma once

#include "WTObject.h"

class WTMap;

class InMobiManager : public WTObject {
public:
    static InMobiManager* sharedInstance();
    void reloadNativeAds(int rowCount);               // draws anew which rows carry one
    void removeAllAds();
    bool isNativeAdLocation(int location);
    bool isNativeAdLoaded(int location);
    int covertAdLocationToIndex(int location);        // -1 for a row without one
    WTMap* getNativeAdforIndex(int index);
    void nativeAdAtached(int index);
};
