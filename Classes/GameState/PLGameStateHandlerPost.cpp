// Posts of the document to the game server, and what its answers bring.
#include "PLGameStateHandler.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameTrip.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLNotificationManager.h"
#include "PLOrderTruck.h"
#include "PLRewardsManager.h"
#include "PLShopGameStateManager.h"
#include "PLSocialManagerTwo.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLVoucherManager.h"
#include "VGGameLoader.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "VXNUser.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <utility>

namespace {

constexpr int OWN_FARM = 1, LOST_FARM = 2, NEIGHBOUR = 3;         // tags of requests
constexpr int ANOTHER_LOGIN = 1012, SERVER_RESTS = 503;

std::string cidOf(const WTObject* entry) { return WTMap::getStringValueForKey(dynamic_cast<const WTMap*>(entry), "cid", ""); }

}

// At once, unless the player is away from his farm, or from the game: then it waits for him.
void PLGameStateHandler::applyLaterUpdates() {
    if (!laterUpdates_ || game()->getGameMode() != kModeOwnFarm || Director::shared()->isPaused()) return;
    applyServerUpdates(std::exchange(laterUpdates_, nullptr));
}

int PLGameStateHandler::postGameStateToServer(PLGameStateDelegate* delegate) {
    applyLaterUpdates();
    if (!VGGameLoader::sharedInstance()->getSocialUser()) return NoDocument;      // nobody the server knows
    if (delegate) postDelegate_ = delegate;
    if (postInProgress_) {
        postWaits_ = request_ && request_->getTag() != OWN_FARM;      // its answer brings nothing of the own farm
        return Saved;
    }
    const int status = post(OWN_FARM);
    if (status == NoDocument) postDelegate_ = nullptr;        // no answer will come
    return status;
}

int PLGameStateHandler::postGameStateOnNeighbor() {
    if (postInProgress_) return Saved;
    if (isHeldBack()) return Disabled;
    if (!PLDeltaManager::sharedDeltaManager(true)->isDeltaAvailable() && idleRounds_ <= 2) return Unchanged;
    return post(NEIGHBOUR);
}

int PLGameStateHandler::post(int tag) {
    if (isHeldBack()) {
        postWaits_ = (postWaits_ || tag == OWN_FARM) && !PLGameState::isSavingSwitchedOff();
        if (PLGameStateDelegate* delegate = postWaits_ ? nullptr : std::exchange(postDelegate_, nullptr)) refuse({delegate});
        return Disabled;
    }
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    const PLUser* user = game()->getUser();
    if (!recorder->getDocument() || !user) return NoDocument;
    if (request_) request_->invalidate();             // was never answered
    trip_ = nullptr;
    if (VGGameLoader::sharedInstance()->isClockMoved()) {
        WTLog::log("\n LOG: no post: the device's clock was moved");
        if (PLGameStateDelegate* delegate = std::exchange(postDelegate_, nullptr)) delegate->plRequestAbort();
        showDialog(PLConnectionDialog::ClockMoved);
        return Unchanged;
    }
    if (tag == OWN_FARM) postedAt_ = Clock::monotonic();
    if (recorder->isFarmLost()) return askForLostFarm();
    if (!PLGameTrip::mayLeave(PLGameTrip::Post)) {    // goes out when what travels was answered
        postWaits_ |= tag == OWN_FARM;                // one from a visit does not take its place
        return Saved;
    }
    if (tag == NEIGHBOUR) recorder->notePostedUser(user->getUserId());
    trip_ = PLGameTrip::leave();
    const Ref<WTMap> document = trip_->getBody();
    document->setString("user_id", user->getUserId());
    postInProgress_ = true;
    request_ = makeRef<VGRequestHandler>(this, "user/" + user->getUserId() + "/gamestate", tag, kWTRequestMethodPost, false);
    request_->setAnsweredInPause(tag == OWN_FARM);    // reminders wait for it
    request_->start(document);
    return Saved;
}

// A post would bury it. So each one that falls due asks first, until the server answers.
int PLGameStateHandler::askForLostFarm() {
    const VXNUser* account = VGGameLoader::sharedInstance()->getSocialUser();
    if (!account) return NoDocument;
    postInProgress_ = true;
    request_ = makeRef<VGRequestHandler>(this, "user/" + account->getUserKey() + "/gamestate", LOST_FARM);
    request_->start(nullptr);
    return Saved;
}

void PLGameStateHandler::hearOfLostFarm(WTMap* copy) {
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    failures_ = 0;
    postInProgress_ = false;
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    const Ref<WTMap> own = Ref<WTMap>::adopt(recorder->getGameStateDeltaR());
    if (!copy || PLDeltaManager::newer(own, copy) != copy) {
        WTLog::log("\n LOG: the server has no farm that was lost here");
        recorder->endSearchForFarm();
        post(OWN_FARM);
        return;
    }
    // The question stays open until that farm is loaded. From a visit, or where it cannot be loaded, the next post at home asks again.
    postedAt_ = Clock::monotonic();
    WTLog::log("\n LOG: the server still has the farm that was lost here");
    if (PLGameStateDelegate* delegate = std::exchange(postDelegate_, nullptr)) refuse({delegate});
    PLGameRestartManager* restart = PLGameRestartManager::getSharedInstance(true);
    if (game()->getGameMode() == kModeOwnFarm && !restart->isCopyUnreadable()) restart->resetGame();
}

void PLGameStateHandler::vgRequestSucess(VGRequestHandler* request) {
    if (request->getTag() == LOST_FARM) {
        WTMap* copy = request->getResponseMap();
        if (PLDeltaManager::isOfAnotherAccount(copy)) {
            WTLog::log("\n LOG: the server sent another player's farm for the one that was lost here");
            return vgRequestFailed(request, SERVER_RESTS);           // it did not look for this one
        }
        return hearOfLostFarm(copy);
    }
    PLNotificationManager::sharedNotificationManager(true)->onDeltaPostSuccess();
    if (const Ref<PLGameTrip> trip = std::exchange(trip_, nullptr)) trip->taken();
    failures_ = 0;
    postInProgress_ = false;
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    const VGResponse* reply = request->getResponse();
    if (request->getTag() != OWN_FARM) return game()->getTreeRevivalManager()->gameStatePostSuccess();
    WTMap* updates = reply ? mapIn(reply->getResponseMap(), "server_updates") : nullptr;
    if (updates && updates->count() > 0) laterUpdates_ = updates;
    applyLaterUpdates();
    if (game()->getGameMode() != kModeOwnFarm) game()->getNeighborManager()->postStateSuccessCb();
    if (game()->getTreeRevivalManager()) game()->getTreeRevivalManager()->gameStatePostSuccess();
    Director::shared()->scheduler()->scheduleOnce(BIND(this, callPostNotification), 0);
    PLAnalyticsManager::sharedPLAnalyticsManager()->onDeltaPostSuccess();
    if (PLGameStateDelegate* delegate = std::exchange(postDelegate_, nullptr)) delegate->plRequestSucess(request);
    WTLog::log("\n LOG: ********** postGameState Success");
}

// What happened to the farm while nobody looked: sales, help, likes, gift cards.
void PLGameStateHandler::applyServerUpdates(const WTMap* updates) {
    if (!updates) return;
    PLMainController* controller = PLMainController::getMainController();
    if (WTArray* sold = listIn(updates, "shop_items")) {
        game()->getShopStateManager()->payThrownAway(sold);
        const PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
        removeDuplicateShopItems(sold, listIn(mapIn(recorder->getDeleteDelatMap(), "0"), "shop_items"));
        removeDuplicateShopItems(sold, listIn(mapIn(recorder->getDocument(), "delete_data"), "shop_items"));
        if (controller && sold->count() > 0) controller->handleShopItemSoldNotification(sold);
    }
    if (WTArray* trees = listIn(updates, "tree_revival")) game()->getTreeRevivalManager()->handleServerUpdates(trees);
    if (WTArray* train = listIn(updates, "train_orders_updates")) game()->getTrainOrdersManager()->handleServerUpdates(train);
    if (updates->get("new_liked_count") && WTMap::getIntValueForKey(updates, "new_liked_count", 0) > 0) {
        PLControlLayer* hud = ::hud();
        Director::shared()->scheduler()->scheduleOnce(BIND(hud, showLikeNotificationSprite), 0);
        game()->getUserStats()->updateLatestLikeTimeStamp(
            updates->get("last_liked_time") ? WTMap::getLongLongValueForKey(updates, "last_liked_time", 0) : 0);
    }
    if (updates->get("has_social_updates") && WTMap::getBoolValueForKey(updates, "has_social_updates", false))
        PLSocialManagerTwo::getSharedInstance(true)->requestServerForSocialUpdate();
    if (WTArray* vouchers = listIn(updates, "vouchers")) {
        const std::int64_t before = game()->getUser()->getVoucherTimeStamp();
        game()->getVoucherManager()->loadFromServer(vouchers);
        game()->getVoucherManager()->updateUserVoucherInfo(before);
        if (controller) Director::shared()->scheduler()->scheduleOnce(BIND(controller, addNotificationIconOnGiftCatalog), 0);
    }
}

void PLGameStateHandler::removeDuplicateShopItems(WTArray* from, const WTArray* known) {
    for (std::size_t i = 0; from && known && i < known->count(); ++i) {
        for (std::size_t j = 0; j < from->count(); ++j) {
            if (cidOf(from->at(j)) != cidOf(known->at(i))) continue;
            from->deleteValueAtIndex(j);
            break;
        }
    }
}

// What failed before goes out again: there is a connection now.
void PLGameStateHandler::callPostNotification() {
    if (PLRewardsManager* rewards = game()->getRewardsManager()) rewards->loadRewardsAgain();
    if (PLTrainOrdersManager* train = game()->getTrainOrdersManager()) train->postTrainPointsAgain();
    hud()->postDeltaSuccess();
    if (PLOrderTruck* truck = PLOrderTruck::sharedInstance()) truck->postDataSuccess();
}

// Without a delegate that waits a failed post is tried again at the next occasion; the game plays on.
void PLGameStateHandler::vgRequestFailed(VGRequestHandler* request, int code) {
    if (request->getTag() == LOST_FARM) {
        // What the server itself says, such as that it knows no such player, is an answer. The network's trouble is none, nor
        // is a server that did not look: the farm may still be there.
        const bool looked = request->getCurStatusCode() == 0 && code >= 100 && code != SERVER_RESTS && code != ANOTHER_LOGIN;
        if (looked) return hearOfLostFarm(nullptr);
        postedAt_ = -std::numeric_limits<double>::infinity();        // soon again: what is played until then may be in vain
    }
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    if (const Ref<PLGameTrip> trip = std::exchange(trip_, nullptr)) trip->failed(code);
    postInProgress_ = false;
    ++failures_;
    WTLog::log("\n LOG: posting the game failed with code %d", code);
    if (request->getTag() == NEIGHBOUR) return;
    if (code == ANOTHER_LOGIN) {
        Director::shared()->scheduler()->scheduleOnce(BIND(this, showMultiLoginDialog), 0);
    } else if (!postDelegate_) {
        failures_ = 0;
    } else if (failures_ == 1) {
        post(OWN_FARM);
    } else {
        failures_ = 0;
        hud()->removeAllPopups();
        Director::shared()->scheduler()->scheduleOnce(BIND(this, showErrorDialog), 0);
        std::exchange(postDelegate_, nullptr)->plRequestFailed(request, static_cast<unsigned>(code));
    }
}

// Dialogs

void PLGameStateHandler::showErrorDialog() { showDialog(PLConnectionDialog::ConnectionLost); }
void PLGameStateHandler::showMultiLoginDialog() { showDialog(PLConnectionDialog::AnotherLogin); }

void PLGameStateHandler::showDialog(PLConnectionDialog::Reason reason) {
    hud()->removeAllPopups();
    PLConnectionDialog::show(reason);
}
