#include "PLAdsManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomItemPopUp.h"
#include "PLGameRestartManager.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "VGObject.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/MessageBox.h"
#include "engine/Random.h"
#include "engine/Scheduler.h"

#include <iterator>
#include <utility>

namespace {

// Never destroyed by the end of the process, which a delegate may outlive.
Ref<PLAdsManager>& theAdsManager = *new Ref<PLAdsManager>;

constexpr const char* ITEMS[] = {"3_5_6", "3_5_7", "3_5_4", "3_5_5", "3_5_3", "3_5_9", "3_5_11", "3_5_8", "3_5_2", "3_5_10", "3_5_1"};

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
    showVideo(kRewardedVideoDelegate);
}

void PLAdsManager::showRewardedVideo(kRewardedVideoType kind) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Event ShowRewardedVideoGmes");
    showVideo(kind);
}

// A video covers the game: coming back from it must not load the farm anew, for the reward is still to come.
void PLAdsManager::showVideo(kRewardedVideoType kind) {
    pending_ = kind;
    if (WTUtil::isVideoLoaded()) PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    WTUtil::showSuperSonicRewardVideo();
}

void PLAdsManager::showOfferWallWithDelegate(PLAdsDelegate* delegate, const std::string& placement) {
    if (delegate) delegate_ = delegate;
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

void PLAdsManager::onVideoAdResponse(int result) {
    if (pending_ != kRewardedVideoDelegate) return rewardUser(std::exchange(pending_, kRewardedVideoNone), result);
    // A kit without a film may be followed by one that has some; a film that was watched counts once.
    if (result == kVideoAdWatched) pending_ = kRewardedVideoNone;
    if (delegate_) delegate_->onVideoAdResponse(result);
    else WTLog::log("\n LOG: the result %d of a video: whoever asked for it is gone", result);
}

void PLAdsManager::rewardUser(kRewardedVideoType kind, int result) {
    if (kind == kRewardedVideoNone) return WTLog::log("\n LOG: the result %d of a video that nobody asked for", result);
    if (result == kVideoAdNone) return MessageBox::show(text("WATCH_AD_MSG_TRY_AGAIN"), text("WATCH_AD_MSG_NO_VIDEO"));
    if (result != kVideoAdWatched) return;
    owed_ = kind;
    pay();
}

// A farm that is being loaded would forget the reward: it waits until the farm stands.
void PLAdsManager::pay() {
    constexpr float SOON = 0.5f;
    if (!PLMainController::getMainController()) return Director::shared()->scheduler()->scheduleOnce(BIND(this, pay), SOON);
    PLSavePause pause = PLSavePause::begin("the reward of a video is being given");
    const std::string message = owed_ == kRewardedVideoGems ? rewardWithGems() : rewardWithItem();
    pause.end();
    MessageBox::show(message, text("CONGRATULATION_TEXT"));
    PLControlLayer::sharedControlLayer(true)->updatePlayerHud(0.2f);
}

std::string PLAdsManager::rewardWithGems() {
    constexpr int GEMS = 2;
    PLMainController::sharedMainController(true)->updateAndLogCurrency(GEMS, kOperationAdd, kPremiumGems, "RewardedVideoAdBucks");
    return WTLocaleManager::sharedInstance()->getValueForKey("WATCH_AD_MSG_GEM_AWARDED", {GEMS});
}

std::string PLAdsManager::rewardWithItem() {
    popUps()->closePopUp(std::exchange(offer_, nullptr));
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(item_, 1, {}, false, 1);
    const VGObject* item = VGObject::getObjectForKey(item_);
    return WTLocaleManager::sharedInstance()->getValueForKey("TEXT_REWARDED_VIDEO_MESSAGE", {item ? item->getName() : "special Item"});
}
