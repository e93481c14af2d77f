#include "PLShopGameStateHandler.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLMainController.h"
#include "PLNeighborVisitManager.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadsideShop.h"
#include "PLSavePause.h"
#include "PLShopSlotModel.h"
#include "PLText.h"
#include "PLUser.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTDialogView.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int SOLD_BEFORE = 1004, SOLD = 1005, ANOTHER_LOGIN = 1012;
constexpr int DIALOG_Z = 10000;

void nextFrame(const Selector& selector) { Director::shared()->scheduler()->scheduleOnce(selector, 0); }

}

PLShopGameStateHandler::PLShopGameStateHandler(PLShopSlotModel* saleBefore) : sale_(saleBefore) {}

PLShopGameStateHandler::~PLShopGameStateHandler() {
    if (request_) request_->invalidate();
    if (!dialog_) return;
    dialog_->setDelegate(nullptr);
    dialog_->removeFromParent();
}

// What is sent

void PLShopGameStateHandler::prepareDeltaAndSetDelegate(PLShopHandlerDelegate* delegate, kGShopCallType type) {
    delegate_ = delegate;
    type_ = type;
    const PLRoadsideShop* shop = PLRoadSideShopManager::getRoadSideShopModel();
    trade_ = makeRef<WTMap>();
    trade_->setString("cid", sale_->getClientId());
    trade_->setString("shop_id", shop ? shop->getClientId() : "");
    trade_->setString("user_id", game()->getUser()->getUserId());
    if (type == kShopCallPurchase) trade_->setString("seller_id", game()->getNeighborUser() ? game()->getNeighborUser()->getUserId() : "");
}

bool PLShopGameStateHandler::isNeedlessCancel() const {
    return isUnsentCancel() && !game()->getGameStateHandler()->isKnownToServer(sale_->getcreatedAtTime());
}

void PLShopGameStateHandler::postSocialGameState() {
    if (request_) std::exchange(request_, nullptr)->invalidate();
    clockMoved_ = VGGameLoader::sharedInstance()->isClockMoved();
    if (clockMoved_) {
        WTLog::log("\n LOG: no trade: the device's clock was moved");
        if (type_ == kShopCallCancel) takeSaleBack();
        return showErrorDialog();
    }
    const std::string& user = game()->getUser()->getUserId();
    sent_ = true;
    const Ref<WTMap> body = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameToSendR());
    body->setString("user_id", user);
    body->set("social_data", trade_);
    sentAt_ = now();
    request_ = makeRef<VGRequestHandler>(this,
        "user/" + VGLoadUtil::encodeURLComponent(user) + (type_ == kShopCallPurchase ? "/shop/purchase" : "/shop/cancel"), type_,
        kWTRequestMethodPost);
    request_->setAnsweredInPause(type_ == kShopCallCancel);       // that a sale was sold is told once
    request_->start(body);
}

// The answer

void PLShopGameStateHandler::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLShopGameStateHandler> alive(this);
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    if (const VGResponse* reply = request->getResponse())
        VGGameLoader::sharedInstance()->setCurrentServerTime(static_cast<std::int64_t>(reply->getTime()));
    game()->getGameStateHandler()->noteAcceptedGame(sentAt_);
    succeed();
}

void PLShopGameStateHandler::succeed() {
    failures_ = code_ = 0;
    if (type_ == kShopCallCancel) delegate_->plShopRequestSucessForDeleteSale(this, sale_);
    else delegate_->plShopRequestSucess(this, sale_);
}

void PLShopGameStateHandler::vgRequestFailed(VGRequestHandler*, int code) {
    const Ref<PLShopGameStateHandler> alive(this);
    const Ref<VGRequestHandler> answered = std::exchange(request_, nullptr);
    ++failures_;
    code_ = code;
    WTLog::log("\n LOG: error status code = %d ", code);
    if (code == ANOTHER_LOGIN) return nextFrame(BIND(this, showMultiLoginDialog));
    const bool cancel = type_ == kShopCallCancel;
    if (isSaleGone()) {
        if (arrived_) return succeed();
        WTLog::log("\n LOG: Already purchase case = %d ", code);
        if (cancel) {
            takeSaleBack();
        } else {
            delegate_->plShopRequestFailure(this);
            undo(false);
        }
        return nextFrame(BIND(this, tellSaleGone));
    }
    if (VGRequestHandler::mayHaveArrived(code)) {
        arrived_ = true;
        game()->getGameStateHandler()->noteAcceptedGame(sentAt_);
    }
    sent_ = arrived_;
    if (failures_ < 2) return delegate_->plShopRequestAgain();
    if (cancel) takeSaleBack();
    nextFrame(BIND(this, showErrorDialog));
}

bool PLShopGameStateHandler::isSaleGone() const { return code_ == SOLD_BEFORE || code_ == SOLD; }

// Undoing

// It was sold, or nobody knows: the answer to the next post tells. The next trade shall bring it already, and it is saved at
// once, for a refusal is told only once.
void PLShopGameStateHandler::takeSaleBack() {
    undo(true);
    delegate_->plShopRequestFailure(this);
    game()->getGameStateHandler()->saveNow();
}

void PLShopGameStateHandler::undo(bool restoreSale) {
    const PLSavePause pause = PLSavePause::begin("a trade is being undone");
    PLShopSlotModel* place = restoreSale ? game()->getRoadsideShopMananger()->getSlotAtIndex(sale_->getPostion()) : nullptr;
    const bool free = place && place->getStatus() == kShopSlotEmpty;
    // Something else lies there by now: it pays if it was sold, or stays thrown away.
    if (type_ == kShopCallCancel && !free && !isSaleGone()) return;
    if (type_ == kShopCallPurchase) revertPurchaseOperation();
    else revertDeleteOperationForSale();
    if (free) {
        place->populate(sale_);
        if (type_ == kShopCallCancel) PLDeltaManager::sharedDeltaManager(true)->addObject(place, kObjectShopSlot);
    } else if (type_ == kShopCallCancel) {
        farm()->updateAndLogCurrency(static_cast<int>(sale_->getPrice()), kOperationAdd, kPremiumCoins, "ROADSIDESOLDITEMREWARD");
    }
    nextFrame(BIND(PLControlLayer::sharedControlLayer(true), updatePlayerHud));
}

void PLShopGameStateHandler::revertPurchaseOperation() {
    farm()->updateAndLogCurrency(static_cast<int>(sale_->getPrice()), kOperationAdd, kPremiumCoins, "REVERTPURCHASEOPERATION");
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    const int left = std::min(storage->getCountForKey(sale_->getMetaId()), sale_->getQuantity());
    if (left > 0) storage->consumeItemForKey(sale_->getMetaId(), left, {});
}

void PLShopGameStateHandler::revertDeleteOperationForSale() {
    farm()->updateAndLogCurrency(PLRoadSideShopManager::getSaleDeleteCost(), kOperationAdd, kPremiumGems, "SHOPSALEDELETE");
}

// Dialogs

void PLShopGameStateHandler::showErrorDialog() {
    if (clockMoved_) return showDialog("NETWORK_GAMESTATE_MISMATCH", "DEVICE_TIME_CHANGE_DETECTED", "NETWORK_ACTION_OK");
    if (!isSaleGone())
        return showDialog("NETWORK_CONNECTION_LOST", "NETWORK_MESSAGE_CONNECTION_LOST", "NETWORK_ACTION_RETRY");
    showDialog("NETWORK_INFORMATION", othersUndone_ ? "RSSHOP_SALES_REVERTED" : "RSSHOP_ITEM_SOLD", "NETWORK_ACTION_OK");
}

// Only at a stall, and never under a finger: everything is undone already.
void PLShopGameStateHandler::tellSaleGone() {
    constexpr float SOON = 0.25f;
    if (!isVisiting()) return;
    if (Director::shared()->touches()->mayInterrupt()) return showErrorDialog();
    Director::shared()->scheduler()->scheduleOnce(BIND(this, tellSaleGone), SOON);
}

void PLShopGameStateHandler::showMultiLoginDialog() {
    PLControlLayer::sharedControlLayer(true)->removeAllPopups();
    showDialog("NETWORK_CONNECTION_LOST", "NETWORK_MESSAGE_MULTI_LOGIN", "NETWORK_ACTION_EXIT");
}

void PLShopGameStateHandler::showDialog(const char* title, const char* message, const char* button) {
    if (!dialog_) dialog_ = WTDialogView::getInstance(false);
    Scene* loading = game()->getNeighborManager()->getLoadingScene();
    Scene* scene = loading ? loading : farm()->getMainScene();
    if (!dialog_ || !scene) return;
    dialog_->setDelegate(this);
    if (!dialog_->getParent()) scene->addChild(dialog_, DIALOG_Z);
    dialog_->setTitle(text(title), text(message), text(button), "");
    dialog_->showDialog();
    farm()->hideAttributeWindow();
}

void PLShopGameStateHandler::clickButtonAtIndex(int, WTDialogView* dialog) {
    const Ref<PLShopGameStateHandler> alive(this);
    const Ref<WTDialogView> answered = std::exchange(dialog_, nullptr);
    dialog->removeFromParent();
    if (code_ == ANOTHER_LOGIN) return WTUtil::quitGame();
    if (!clockMoved_ && isSaleGone()) return;
    failures_ = 0;
    PLGameRestartManager::getSharedInstance(true)->restartGame(0);
}
