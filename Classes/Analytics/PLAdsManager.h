// Rewarded videos and the offer wall.
#pragma once

#include "WTObject.h"

class PLAdsManager : public WTObject {
public:
    static PLAdsManager* sharedInstance();
    void onOfferWallResponse(int total, int code);
    void onVideoAdResponse(int code);
    bool showSpcialItemPopUp();
};
