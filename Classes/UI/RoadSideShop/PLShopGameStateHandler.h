// One trade on its way to the game server: something bought at a neighbour's stall, or an own sale that is taken back.
// It brings the game as it is when its turn comes, and keeps the sale as it was before, so that it can be undone. Once a try
// may have arrived, the server's "it is gone" speaks of the player's own deed.
// PLShopGameStateManager sends one after the other.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTDialogDelegate.h"
#include "WTMap.h"

#include <cstdint>

class PLShopGameStateHandler;
class PLShopSlotModel;
class VGRequestHandler;
class WTDialogView;

// What a trade is, and the tag that it has on the network.
enum kGShopCallType : int { kShopCallCancel = 2, kShopCallPurchase = 3 };

class PLShopHandlerDelegate {
public:
    virtual ~PLShopHandlerDelegate() = default;
    virtual void plShopRequestSucess(PLShopGameStateHandler* handler, PLShopSlotModel* sale) = 0;
    virtual void plShopRequestSucessForDeleteSale(PLShopGameStateHandler* handler, PLShopSlotModel* sale) = 0;
    virtual void plShopRequestFailure(
        PLShopGameStateHandler* handler) = 0;         // it undoes itself; what waits behind it is undone here or goes on
    virtual void plShopRequestAgain() = 0;            // lost on the way: sent once more when its turn comes
};

class PLShopGameStateHandler : public Object, public VGRequestHandlerDelegate, public WTDialogDelegate {
public:
    explicit PLShopGameStateHandler(PLShopSlotModel* saleBefore);
    ~PLShopGameStateHandler() override;

    void prepareDeltaAndSetDelegate(PLShopHandlerDelegate* delegate, kGShopCallType type);
    void postSocialGameState();
    bool isInFlight() const { return request_ != nullptr; }
    // The server has still to hear that this sale was thrown away.
    bool isUnsentCancel() const { return type_ == kShopCallCancel && !sent_; }
    // It has never heard of the sale, so there is nothing to send. Only known when it has answered all that took the game along.
    bool isNeedlessCancel() const;
    // Somebody had bought it before it could be taken back.
    bool isSoldCancel() const { return type_ == kShopCallCancel && isSaleGone(); }
    PLShopSlotModel* getCurrentSlotModel() const { return sale_; }
    void setDidItemPurchaseReverted(bool reverted) { othersUndone_ = reverted; }
    bool getDidItemPurchaseReverted() const { return othersUndone_; }

    // Money and goods go back where they came from. What was put back on the shelf of a stall is `restoreSale`.
    void undo(bool restoreSale);

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;
    void clickButtonAtIndex(int index, WTDialogView* dialog) override;

private:
    bool isSaleGone() const;                          // says the server
    void succeed();
    void takeSaleBack();
    void revertPurchaseOperation();
    void revertDeleteOperationForSale();
    void showErrorDialog();
    void tellSaleGone();
    void showMultiLoginDialog();
    void showDialog(const char* title, const char* message, const char* button);
    PLShopHandlerDelegate* delegate_ = nullptr;       // borrowed: the queue that holds this
    kGShopCallType type_ = kShopCallPurchase;
    int failures_ = 0, code_ = 0;
    bool sent_ = false, arrived_ = false, othersUndone_ = false, clockMoved_ = false;
    std::int64_t sentAt_ = 0;
    Ref<PLShopSlotModel> sale_;
    Ref<WTMap> trade_;                                // who sells what to whom
    Ref<VGRequestHandler> request_;
    Ref<WTDialogView> dialog_;
};
