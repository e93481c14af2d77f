#include "PLAdsManager.h"

#include "Game.h"
#include "PLAdsCurrency.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomItemPopUp.h"
#include "PLDeltaManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLInAppOverlay.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLSavePause.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "PLUserState.h"
#include "VGObject.h"
#include "WTConversion.h"
#include "WTInAppCWrapper.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/MessageBox.h"
#include "engine/Random.h"
#include "engine/Scheduler.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace {

// Never destroyed by the end of the process, which a delegate may outlive.
Ref<PLAdsManager>& theAdsManager = *new Ref<PLAdsManager>;

constexpr const char* ITEMS[] = {"3_5_6", "3_5_7", "3_5_4", "3_5_5", "3_5_3", "3_5_9", "3_5_11", "3_5_8", "3_5_2", "3_5_10", "3_5_1"};

std::string giveForFilm(const PLFilmReward& reward) {
    const bool gems = reward.key == GEMS_KEY;
    if (gems || reward.key == COINS_KEY) {
        farm()->updateAndLogCurrency(reward.count, kOperationAdd, gems ? kPremiumGems : kPremiumCoins, "RewardedVideoAdBucks");
        return WTLocaleManager::sharedInstance()->getValueForKey(
            gems ? "WATCH_AD_MSG_GEM_AWARDED" : "WATCH_AD_MSG_COIN_AWARDED", {reward.count});
    }
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(reward.key, reward.count, {}, false, 1);
    const VGObject* item = VGObject::getObjectForKey(reward.key);
    return WTLocaleManager::sharedInstance()->getValueForKey("TEXT_REWARDED_VIDEO_MESSAGE", {item ? item->getName() : "special Item"});
}

}

PLAdsDelegate::~PLAdsDelegate() { PLAdsManager::removeDelegate(this); }

PLAdsManager* PLAdsManager::sharedInstance() {
    if (!theAdsManager) theAdsManager = makeRef<PLAdsManager>();
    return theAdsManager;
}
void PLAdsManager::releaseShared() {
    if (theAdsManager) Director::shared()->scheduler()->unscheduleAll(theAdsManager);
    theAdsManager = nullptr;
}
PLAdsManager::PLAdsManager() = default;
PLAdsManager::~PLAdsManager() = default;

void PLAdsManager::removeDelegate(const PLAdsDelegate* delegate) {
    if (theAdsManager && theAdsManager->delegate_ == delegate) theAdsManager->delegate_ = nullptr;
}

// Asking

void PLAdsManager::showRewardedVideoAdsWithDelegate(PLAdsDelegate* delegate) {
    if (delegate) delegate_ = delegate;
    showVideo(kRewardedVideoDelegate, delegate_ ? delegate_->getFilmReward() : PLFilmReward());
}

void PLAdsManager::showRewardedVideo(kRewardedVideoType kind) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Event ShowRewardedVideoGmes");
    showVideo(kind, kind == kRewardedVideoGems ? PLFilmReward{GEMS_KEY, PLAdsCurrency::VIDEO_GEMS} : PLFilmReward{item_, 1});
}

// A video covers the game: coming back from it must not load the farm anew, for the reward is still to come.
void PLAdsManager::showVideo(kRewardedVideoType kind, const PLFilmReward& reward) {
    pending_ = kind;
    WTOwedRewards::promiseFilm(reward.key, reward.count, kind == kRewardedVideoDelegate);
    if (WTUtil::isVideoLoaded()) PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    WTUtil::showSuperSonicRewardVideo();
}

void PLAdsManager::showOfferWallWithDelegate(PLAdsDelegate* delegate, const std::string& placement) {
    if (delegate) delegate_ = delegate;
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();      // it sends to other games for hours, and pays then
    WTUtil::showSuperSonicOW(placement);
}

// Offering

bool PLAdsManager::showSpcialItemPopUp() {
    if (!WTUtil::isVideoLoaded() || popUps()->getshowingPopUpCount() > 0) return false;
    const std::string item = ITEMS[Random::below(std::size(ITEMS))];
    const Ref<PLCustomItemPopUp> popUp = PLCustomItemPopUp::getInstance(kCustomItemForVideo, this, item);
    if (!popUp) return false;
    item_ = item;
    offer_ = popUp;
    popUps()->addAndShowPopUp(popUp);
    return true;
}

void PLAdsManager::btnBuyOfferPressed() { showRewardedVideo(kRewardedVideoItem); }

// Results

void PLAdsManager::onOfferWallResponse(int total, int code) {
    if (delegate_) delegate_->onOfferWallAdResponse(total, code);
}

// A kit without a film may be followed by one that has some, for who asked himself; a film that was watched counts once.
void PLAdsManager::onVideoAdResponse(int result) {
    const kRewardedVideoType kind = pending_;
    const bool watched = result == kVideoAdWatched;
    PLGameRestartManager::getSharedInstance(true)->forgetSendingAway();
    if (watched) PLPromptManager::leaveInPeace();
    if (watched || kind != kRewardedVideoDelegate) pending_ = kRewardedVideoNone;
    if (watched && kind == kRewardedVideoItem) popUps()->closePopUp(std::exchange(offer_, nullptr));
    if (watched) payFilms();
    if (kind == kRewardedVideoNone) return WTLog::log("\n LOG: the result %d of a video that nobody asked for", result);
    if (kind != kRewardedVideoDelegate) {
        if (result == kVideoAdNone) MessageBox::show(text("WATCH_AD_MSG_TRY_AGAIN"), text("WATCH_AD_MSG_NO_VIDEO"));
    } else if (delegate_) {
        delegate_->onVideoAdResponse(result);
    } else {
        WTLog::log("\n LOG: the result %d of a video: whoever asked for it is gone", result);
    }
}

// A farm that is being loaded, or left for another copy, would forget the reward: it waits. The save comes before the thanks.
// Where it fails the notes stay, and a later start finds out which of them the saved game lacks; also when that is a lost
// farm which came back.
void PLAdsManager::payFilms() {
    constexpr float SOON = 0.5f;
    const Ref<const WTMap> notes = WTOwedRewards::getAll();
    if (!notes || notes->count() == 0) return;
    // The store lists what the catalogue has, which is there with the first farm.
    if (!PLMainController::getMainController() || !PLInAppOverlay::sharedInstance(true)->canAwardFreeCurrency())
        return Director::shared()->scheduler()->scheduleOnce(BIND(this, payFilms), SOON);
    std::map<std::string, std::int64_t> films;        // what they give together: nobody is thanked for each of many
    PLSavePause pause = PLSavePause::begin("the reward of a video is being given");
    for (const auto& [film, value] : *notes) {
        const auto* note = dynamic_cast<const WTMap*>(value.get());
        if (!note || game()->getUserStats()->isFilmPaid(film)) continue;
        game()->getUserStats()->noteFilmPaid(film);
        for (const auto& [key, number] : *note) {
            const std::int64_t due = WTMap::getIntValueForKey(note, key, 0) - PLSponsorPayOffersManager::getGemsGivenOf(film);
            if (due > 0 && !WTInAppCWrapper::giveGift(film, key, static_cast<int>(due), PLInAppOverlay::sharedInstance(true)))
                films[key] += due;
        }
    }
    std::vector<std::string> thanks;
    for (const auto& [key, count] : films)
        thanks.push_back(giveForFilm({key, WTConversion::saturated(count)}));
    pause.end();
    if (game()->getGameStateHandler()->saveNow() && !PLDeltaManager::sharedDeltaManager(true)->isFarmLost()) WTOwedRewards::forget(notes);
    if (thanks.empty()) return;
    hud()->updatePlayerHud(0.2f);
    std::ranges::move(thanks, std::back_inserter(thanks_));
    thank();
}

// It can wait for a finger: what was paid is there.
void PLAdsManager::thank() {
    constexpr float SOON = 0.25f;
    if (!Director::shared()->touches()->mayInterrupt()) return Director::shared()->scheduler()->scheduleOnce(BIND(this, thank), SOON);
    for (const std::string& message : std::exchange(thanks_, {})) MessageBox::show(message, text("CONGRATULATION_TEXT"));
}
