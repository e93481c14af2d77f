// Rewarded videos and the offer wall: the one place that starts them and hears how they ended. A video is paid once, and
// only when one was asked for. It also pays whatever else nobody reports again (WTOwedRewards).
#pragma once

#include "PLAdsDelegate.h"
#include "PLCustomOfferDelegate.h"
#include "WTObject.h"
#include "WTOwedRewards.h"

#include <string>
#include <vector>

class PLCustomItemPopUp;

enum kRewardedVideoType : int { kRewardedVideoNone = 0, kRewardedVideoDelegate = 1, kRewardedVideoGems = 2, kRewardedVideoItem = 3 };
enum kVideoAdResult : int { kVideoAdNone = 100, kVideoAdWatched = WTOwedRewards::WATCHED };

class PLAdsManager : public WTObject, public PLCustomOfferDelegate {
public:
    static PLAdsManager* sharedInstance();
    static void releaseShared();
    PLAdsManager();
    ~PLAdsManager() override;

    // The delegate hears the result, after its reward was given; without one the last delegate does.
    void showRewardedVideoAdsWithDelegate(PLAdsDelegate* delegate);
    void showOfferWallWithDelegate(PLAdsDelegate* delegate, const std::string& placement);
    void showRewardedVideo(kRewardedVideoType kind);
    void payFilms();                                  // what is owed, as soon as a farm stands
    void setDelegate(PLAdsDelegate* delegate) { delegate_ = delegate; }
    static void removeDelegate(const PLAdsDelegate* delegate);        // by a popup that closes

    // A random item for a video; false when there is no video, or when the farm still greets the player.
    bool showSpcialItemPopUp();
    void btnBuyOfferPressed() override;

    // From the kits; what a video pays is noted by then
    void onVideoAdResponse(int result);
    void onOfferWallResponse(int total, int code);

private:
    void showVideo(kRewardedVideoType kind, const PLFilmReward& reward);
    void thank();

    kRewardedVideoType pending_ = kRewardedVideoNone;
    PLAdsDelegate* delegate_ = nullptr;
    std::string item_;                                // the one last offered
    Ref<PLCustomItemPopUp> offer_;                    // the popup that offers it
    std::vector<std::string> thanks_;                 // not said yet
};
