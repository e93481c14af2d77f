// Whoever asked for a video or the offer wall and gives the reward itself. One that goes away is forgotten by itself.
#pragma once

class PLAdsDelegate {
public:
    virtual ~PLAdsDelegate();
    virtual void onVideoAdResponse(int result) = 0;                   // a kVideoAdResult; ignore any other
    virtual void onOfferWallAdResponse(int total, int code) = 0;      // the gems earned there so far
};
