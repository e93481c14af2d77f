/*
 * Keeps the fetched awards in pending_, a map by time stamp, so that its first entry is the oldest
 * and the only one that may be credited. An answer comes from the handler to populate, which
 * refills the map and has the popups queued a little later if other start popups are showing;
 * otherwise greetWithAwards does so. Crediting stores the award's time stamp with the user and
 * removes the entry. The same stamp goes out with the next request and filters its answer, which
 * keeps a credited award from coming back.
 */
#include "PLRewardsManager.h"

#include "Game.h"
#include "PLBezierEffectControlLayer.h"
#include "PLEventRewardsPopUp.h"
#include "PLGameState.h"
#include "PLInventoryManager.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLRewardItem.h"
#include "PLRewardsHandler.h"
#include "PLRewardsModel.h"
#include "PLSavePause.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "VGGameLoader.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

namespace {

constexpr const char* REASON = "REWARDSMANAGER_REWARDS";

void fly(Point from, int count, kBezierEffectType to, const std::string& picture, float seconds) {
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(from, count, to, picture, seconds);
}

}

PLRewardsManager::PLRewardsManager() = default;

PLRewardsManager::~PLRewardsManager() {
    unschedualAllSelectors();
    // The handler only borrows this pointer and may be held elsewhere for a moment longer, so it
    // has to forget the manager here.
    if (handler_) handler_->setDelegate(nullptr);
}

// Fetching

void PLRewardsManager::loadRewardsOnce() {
    if (!asked_ && VGGameLoader::sharedInstance()->getSocialUser()) sendCallToLoadRewards();       // else the server knows nobody
}

void PLRewardsManager::loadRewardsAgain() {
    if (failed_) sendCallToLoadRewards();
}

void PLRewardsManager::sendCallToLoadRewards() {
    fetching_ = asked_ = true;
    failed_ = false;
    // Cuts off the former handler, so that a late answer to the old question cannot reach
    // populate.
    if (handler_) handler_->setDelegate(nullptr);
    handler_ = makeRef<PLRewardsHandler>();
    handler_->setDelegate(this);
    handler_->sendRequestToServer();
}

bool PLRewardsManager::populate(const WTArray* awards) {
    fetching_ = false;
    failed_ = !awards;
    // After a failed fetch the awards already known stay in pending_, and failed_ lets
    // loadRewardsAgain ask once more.
    if (failed_) return false;
    pending_.clear();
    // The new list has not been queued yet, even if the one before it was.
    queued_ = false;
    const std::string& last = game()->getUserStats()->getLastRewardsTimeStamp();
    for (std::size_t i = 0; i < awards->count(); ++i) {
        const Ref<PLRewardsModel> award = makeRef<PLRewardsModel>();
        // Keeps what can be read and is strictly newer than the last one credited. Stamps are
        // compared as texts, where "1000" comes before "999", so the order is that of time only
        // for stamps of one length and form. Of two awards with the same stamp the later in the
        // list stays.
        if (award->populate(awards->getValueAtIndex<WTMap>(i)) && award->getTimeStamp() > last) pending_[award->getTimeStamp()] = award;
    }
    // Put off to the scheduler, so that no popup is built while the request's answer is still
    // being handled.
    Director::shared()->scheduler()->scheduleOnce(BIND(this, checkAndAddStartUpPopUp), 0);
    return true;
}

// Greeting

PLRewardsModel* PLRewardsManager::getRewardsModelToAward() const { return pending_.empty() ? nullptr : pending_.begin()->second.get(); }

void PLRewardsManager::checkAndAddStartUpPopUp(float) {
    // A direct call also takes the place of the one that populate has scheduled.
    unschedualAllSelectors();
    // If this does not hold, the awards simply stay in pending_ until greetWithAwards.
    if (!queued_ && PLPromptManager::isOwnFarmShown() && popUps()->isShowingStartupPopUp()) queueAwards();
}

// Those that the player was not shown to the end, for he left the farm, are there still.
void PLRewardsManager::greetWithAwards() {
    if (!displayAllowed_ || fetching_ || pending_.empty()) return;
    queueAwards();
    popUps()->beginStart();
}

void PLRewardsManager::queueAwards() {
    queued_ = true;
    // Gives the popups the priorities 1, 1.01, 1.02 and so on, which keeps them in the order of
    // the map, oldest first. An award whose popup cannot be made uses up no place.
    int place = 0;
    for (const auto& [timeStamp, award] : pending_)
        if (PLEventRewardsPopUp* popUp = PLEventRewardsPopUp::getInstance(award))
            popUps()->addStartUpPopUp(popUp, 1 + static_cast<float>(place++) / 100);
}

void PLRewardsManager::unschedualAllSelectors() { Director::shared()->scheduler()->unscheduleAll(this); }

// Crediting

bool PLRewardsManager::isDecorationStoreKey(const std::string& key) { return key.substr(0, key.rfind('_')) == "1_1"; }

bool PLRewardsManager::awardRewardsToUserForModel(const PLRewardsModel* award, Point itemPoint, Point currencyPoint) {
    const Ref<PLRewardsModel> next(getRewardsModelToAward());
    // Compared by time stamp and not by address, because a new fetch builds new models for the
    // same awards. Once credited, an award is no longer first, so a second call for it returns
    // false.
    if (!next || !award || next->getTimeStamp() != award->getTimeStamp() || !award->getRewardItems()) return false;
    // Lives to the end of the method and so spans the items, the new time stamp and the removal
    // together.
    const PLSavePause pause = PLSavePause::begin("an award is being credited");
    Point start = itemPoint;
    bool first = true, currencyShown = false;
    for (const auto& value : *award->getRewardItems()) {
        const auto* item = static_cast<const PLRewardItem*>(value.get());
        const std::string& key = item->getItemKey();
        const int count = item->getItemQuantity();
        if (key == COINS_KEY || key == GEMS_KEY) {
            const bool gems = key == GEMS_KEY;
            farm()->updateAndLogCurrency(count, kOperationAdd, gems ? kPremiumGems : kPremiumCoins, REASON);
            fly(currencyPoint, count, gems ? kBezierGems : kBezierCoins, gems ? "gem_icon.png" : "coin_icon.png", 1.2f);
            currencyShown = true;
        } else if (isDecorationStoreKey(key) && VGObject::getObjectForKey(key)) {
            // A later decoration starts from the currency's place if no currency has used it yet.
            // Of two decorations the first flies from itemPoint and the second from currencyPoint;
            // after coins, a decoration still flies from itemPoint.
            if (!first && !currencyShown) start = currencyPoint;
            game()->getInventoryManager()->addItemForKey(key, count, start, true);
            fly(start, count, kBezierShop, PLUtil::getThumnailImagePath(key), 1.5f);
        } else {
            // An unknown item is only logged: the others are credited all the same, and the award
            // counts as done.
            WTLog::log("\n LOG: an award names %s, which is not given out this way", key.c_str());
        }
        first = false;
    }
    game()->getUserStats()->updateLastRewardsTimeStamp(next->getTimeStamp());
    pending_.erase(pending_.begin());
    return true;
}
