// Whoever asked for a video or the offer wall. One that goes away is forgotten by itself.
#pragma once

#include <string>

// So many of a thing of the catalogue; gems and coins are such things too.
struct PLFilmReward {
    std::string key{};
    int count = 0;
};

class PLAdsDelegate {
public:
    virtual ~PLAdsDelegate();
    // What the video pays that it asks for now: PLAdsManager gives it, also when the delegate is gone by then.
    virtual PLFilmReward getFilmReward() const { return {}; }
    virtual void onVideoAdResponse(int result) = 0;                   // a kVideoAdResult; ignore any other
    virtual void onOfferWallAdResponse(int total, int code) = 0;      // the gems earned there so far
};
