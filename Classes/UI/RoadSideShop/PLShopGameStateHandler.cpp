/*
 * Carries a single trade from its making to its outcome. The trade's own data is put together once
 * and kept, while each try takes a fresh trip and a fresh request around it. An answer first
 * clears request and trip and only then reaches the delegate, which may send again or drop this
 * object at once. A purchase that is lost twice is given up, one that is refused is undone, and
 * tell() then looks again on a timer until the player can read the reason.
 */
#include "PLShopGameStateHandler.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLConnectionDialog.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLGameTrip.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadsideShop.h"
#include "PLSavePause.h"
#include "PLShopGameStateManager.h"
#include "PLShopSlotModel.h"
#include "PLUser.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int SOLD_BEFORE = 1004, SOLD = 1005, ANOTHER_LOGIN = 1012;
}

// The load is noted here, so a purchase must be constructed while the farm of its stall is still
// the current one.
PLShopGameStateHandler::PLShopGameStateHandler(PLShopSlotModel* saleBefore) : load_(PLGameState::currentLoad()), sale_(saleBefore) {}
PLShopGameStateHandler::PLShopGameStateHandler(const WTMap* saleToEnd) : sale_(makeRef<PLShopSlotModel>()), saleToEnd_(saleToEnd) {
    sale_->populate(saleToEnd);
}

// The request has this object as its delegate, so one that is still open is invalidated before the
// object goes.
PLShopGameStateHandler::~PLShopGameStateHandler() { if (request_) request_->invalidate(); }

// What is sent

void PLShopGameStateHandler::prepareDeltaAndSetDelegate(PLShopHandlerDelegate* delegate) {
    delegate_ = delegate;
    // Shop and seller of a purchase are read from the farm that is loaded now. A second try reuses
    // this map, because the player may be elsewhere by then.
    const PLRoadsideShop* shop = PLRoadSideShopManager::getRoadSideShopModel();
    trade_ = makeRef<WTMap>();
    trade_->setString("cid", sale_->getClientId());
    trade_->setString("shop_id", saleToEnd_ ? WTMap::getStringValueForKey(saleToEnd_, "shop_id", "") : shop ? shop->getClientId() : "");
    trade_->setString("user_id", player()->getUserId());
    // A cancel names no seller, so getSeller() gives an empty string for it.
    if (!saleToEnd_) trade_->setString("seller_id", game()->getNeighborUser() ? game()->getNeighborUser()->getUserId() : "");
}

void PLShopGameStateHandler::postSocialGameState() {
    if (request_) std::exchange(request_, nullptr)->invalidate();
    trip_ = nullptr;
    // Only a purchase is stopped by a moved clock. Being given up, it stays at the head of the
    // queue and bars sendNext, though no request was ever started.
    if (!saleToEnd_ && VGGameLoader::sharedInstance()->isClockMoved()) {
        givenUp_ = true;
        WTLog::log("\n LOG: no trade: the device's clock was moved");
        return PLConnectionDialog::show(PLConnectionDialog::ClockMoved);
    }
    const std::string& user = player()->getUserId();
    // The trip is kept until the answer, which must tell it either taken() or failed(); the trade
    // travels inside the body that the trip supplies.
    trip_ = PLGameTrip::leave(saleToEnd_);
    const Ref<WTMap> body = trip_->getBody();
    body->setString("user_id", user);
    body->set("social_data", trade_);
    request_ =
        makeRef<VGRequestHandler>(this, "user/" + VGLoadUtil::encodeURLComponent(user) + (saleToEnd_ ? "/shop/cancel" : "/shop/purchase"),
            saleToEnd_ ? kShopCallCancel : kShopCallPurchase, kWTRequestMethodPost);
    request_->setAnsweredInPause(true);               // that a sale was sold is told once, and what travels holds up the next post
    request_->start(body);
}

// The answer

void PLShopGameStateHandler::vgRequestSucess(VGRequestHandler*) {
    // The delegate's finish() drops the reference in the queue, which may be the last one; without
    // this hold the object could die inside its own method.
    const Ref<PLShopGameStateHandler> alive(this);
    // Cleared before the delegate is called: isInFlight() must be false by then, or sendNext would
    // take the trade for one still on its way and never send it again.
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    std::exchange(trip_, nullptr)->taken();
    succeed();
}

void PLShopGameStateHandler::succeed() {
    // Also reached from a refusal that turned out to be the player's own purchase, so the code is
    // wiped and isSaleGone() no longer reports a sale lost to others.
    failures_ = code_ = 0;
    if (saleToEnd_) delegate_->plShopRequestSucessForDeleteSale(this, sale_);
    else delegate_->plShopRequestSucess(this, sale_);
}

// Example: the first try is lost with a code after which it may have arrived, so arrived_ is set
// and the purchase is sent again. If the second try brings 1005, the first one had bought it, and
// this counts as success. The same 1005 on the very first try means that somebody else was faster.
void PLShopGameStateHandler::vgRequestFailed(VGRequestHandler*, int code) {
    const Ref<PLShopGameStateHandler> alive(this);
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    std::exchange(trip_, nullptr)->failed(code);
    ++failures_;
    code_ = code;
    WTLog::log("\n LOG: error status code = %d ", code);
    if (code == ANOTHER_LOGIN) timers()->scheduleOnce(BIND(this, tell), 0);
    // A cancel is never repeated from here: its entry still waits in the saved game, and the
    // delegate decides what becomes of it.
    if (saleToEnd_) return delegate_->plShopRequestFailure(this);
    givenUp_ = code == ANOTHER_LOGIN;
    if (givenUp_) return;
    if (isSaleGone()) {
        if (arrived_) return succeed();
        WTLog::log("\n LOG: Already purchase case = %d ", code);
        // The delegate undoes the purchases queued behind this one before this one undoes itself,
        // so the order stays last in, first out. The sale is not put back on the shelf, since
        // another player has it.
        delegate_->plShopRequestFailure(this);
        undo(false);
        return timers()->scheduleOnce(BIND(this, tell), 0);
    }
    arrived_ = arrived_ || VGRequestHandler::mayHaveArrived(code);
    // The first loss leads to another try; the second, with failures_ at 2, gives the purchase up.
    if (failures_ < 2) return delegate_->plShopRequestAgain();
    givenUp_ = true;
    timers()->scheduleOnce(BIND(this, tell), 0);
}

bool PLShopGameStateHandler::isSaleGone() const { return code_ == SOLD_BEFORE || code_ == SOLD; }
bool PLShopGameStateHandler::isAtItsStall() const { return load_ == PLGameState::currentLoad(); }

// Undoing

void PLShopGameStateHandler::undo(bool restoreSale) {
    const PLSavePause pause = PLSavePause::begin("a trade is being undone");
    // A position means something only on the stall it came from; on another farm the same index
    // would hit a stranger's place.
    PLShopSlotModel* place = restoreSale && isAtItsStall() ? stall()->getSlotAtIndex(sale_->getPostion()) : nullptr;
    revertPurchaseOperation();
    // A place that has been filled meanwhile keeps what it holds.
    if (place && place->getStatus() == kShopSlotEmpty) place->populate(sale_);
    timers()->scheduleOnce(BIND(hud(), updatePlayerHud), 0);
}

void PLShopGameStateHandler::revertPurchaseOperation() {
    farm()->updateAndLogCurrency(static_cast<int>(sale_->getPrice()), kOperationAdd, kPremiumCoins, "REVERTPURCHASEOPERATION");
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    // Some of the goods may be used up by now. Of 10 bought with 4 left, 4 are taken, so the stock
    // never goes below zero, while the full price goes back.
    const int left = std::min(storage->getCountForKey(sale_->getMetaId()), sale_->getQuantity());
    if (left > 0) storage->consumeItemForKey(sale_->getMetaId(), left, {});
}

// What he reads must stay until he has read it, and the scene between two farms does not. Of what is undone already he can hear later:
// never under his finger.
void PLShopGameStateHandler::tell() {
    constexpr float SOON = 0.25f;
    if (!PLMainController::getMainController()) return;         // the game restarts
    // Only a sale that is gone can wait for the finger to lift, because its undoing is finished;
    // the other cases are told even during a touch.
    const bool canWait = isSaleGone() && !Director::shared()->touches()->mayInterrupt();
    if (canWait || game()->getNeighborManager()->getLoadingScene()) return timers()->scheduleOnce(BIND(this, tell), SOON);
    if (code_ == ANOTHER_LOGIN) {
        hud()->removeAllPopups();
        return PLConnectionDialog::show(PLConnectionDialog::AnotherLogin);
    }
    if (!isSaleGone()) {
        // Elsewhere he is not troubled with it: he holds what he paid for, and the seller keeps his sale, as after a restart.
        if (!isAtItsStall()) return game()->getShopStateManager()->giveUp(this);
        return PLConnectionDialog::show(PLConnectionDialog::ConnectionLost, "NETWORK_ACTION_RETRY");
    }
    // The wider text is chosen when more than this one purchase was undone, or when the player no
    // longer stands before the stall in question.
    PLConnectionDialog::tell("NETWORK_INFORMATION", othersUndone_ || !isAtItsStall() ? "RSSHOP_SALES_REVERTED" : "RSSHOP_ITEM_SOLD");
}
