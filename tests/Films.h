// The end of a film for a reward, as the kits report it: 101 when it was watched.
#pragma once

#include "PLAdsManager.h"

inline void endFilm(int result) {
    WTOwedRewards::filmEnded(result);                 // on the kit's thread
    PLAdsManager::sharedInstance()->onVideoAdResponse(result);
}
