// What the bridge to Java reports upwards, to parts of the game that stand on this library. The game sets
// these at its start; one that is not set loses the call. All run on the main thread.
#pragma once

#include <functional>
#include <string>

struct AppHooks {
    std::function<std::string()> gameName;                       // for e-mails and the window; "" while unset
    std::function<void()> saveGame;                              // the app is about to be closed: write the game-state document
    std::function<void(const std::string& json)> jsonDownloaded; // of the updates feed or a recovery; "" = failed
    std::function<void(int result)> videoAdResponse;             // 100 none or failed, 101 watched to the end
    std::function<void(int first, int second)> offerWallResponse;
    std::function<void()> rewardNoted;                           // there is something to pay (WTOwedRewards)

    // The second maker's service kit, through which purchases go while it is switched on.
    std::function<bool()> isMunerisIntegrated;
    std::function<void(const std::string& productId)> munerisBuyProduct;
    std::function<void()> munerisRemovePending;
    std::function<void()> munerisConsumePendingItem;

    static AppHooks& shared();
};
