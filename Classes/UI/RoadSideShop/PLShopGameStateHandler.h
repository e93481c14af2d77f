// One trade on its way to the game server: something bought at a neighbour's stall, or an own sale that was thrown away and is
// ended there, too. It brings the game as it is when its turn comes. A purchase keeps the sale as it was before, so that it can be
// undone; once a try may have arrived, the server's "it is gone" speaks of the player's own deed. The player may leave that farm
// before the answer: the purchase then no longer knows its stall. What becomes of a sale that was thrown away is the business of
// the PLShopGameStateManager, which sends one after the other.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTMap.h"

#include <cstdint>
#include <string>

class PLGameTrip;
class PLShopGameStateHandler;
class PLShopSlotModel;
class VGRequestHandler;

// What a trade is, and the tag that it has on the network.
enum kGShopCallType : int { kShopCallCancel = 2, kShopCallPurchase = 3 };

class PLShopHandlerDelegate {
public:
    virtual ~PLShopHandlerDelegate() = default;
    virtual void plShopRequestSucess(PLShopGameStateHandler* handler, PLShopSlotModel* sale) = 0;
    virtual void plShopRequestSucessForDeleteSale(PLShopGameStateHandler* handler, PLShopSlotModel* sale) = 0;
    virtual void plShopRequestFailure(
        PLShopGameStateHandler* handler) = 0;         // a purchase undoes itself; what waits behind it is undone here
    virtual void plShopRequestAgain() = 0;            // lost on the way: sent once more when its turn comes
};

class PLShopGameStateHandler : public Object, public VGRequestHandlerDelegate {
public:
    explicit PLShopGameStateHandler(PLShopSlotModel* saleBefore);         // a purchase
    explicit PLShopGameStateHandler(const WTMap* saleToEnd);              // a cancel, with the entry of the saved game
    ~PLShopGameStateHandler() override;

    void prepareDeltaAndSetDelegate(PLShopHandlerDelegate* delegate);
    void postSocialGameState();
    bool isInFlight() const { return request_ != nullptr; }
    bool isGivenUp() const { return givenUp_; }       // at its stall the player reads about it, and the game restarts
    // Null: a purchase
    const WTMap* getSaleToEnd() const { return saleToEnd_; }
    bool isSaleGone() const;                          // says the server
    PLShopSlotModel* getCurrentSlotModel() const { return sale_; }
    std::string getSeller() const { return WTMap::getStringValueForKey(trade_, "seller_id", ""); }
    // The stall at which it was bought is the one that is loaded.
    bool isAtItsStall() const;
    void setDidItemPurchaseReverted(bool reverted) { othersUndone_ = reverted; }
    bool getDidItemPurchaseReverted() const { return othersUndone_; }

    // Money and goods of a purchase go back where they came from; with `restoreSale` the sale goes back on the shelf, too, if that
    // is still there.
    void undo(bool restoreSale);

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void succeed();
    void revertPurchaseOperation();
    void tell();                                      // why it failed, when the player can read it
    PLShopHandlerDelegate* delegate_ = nullptr;       // borrowed: the queue that holds this
    int failures_ = 0, code_ = 0;
    bool arrived_ = false, givenUp_ = false, othersUndone_ = false;
    std::uint64_t load_ = 0;                          // of the farm on which it was bought
    Ref<PLShopSlotModel> sale_;
    Ref<const WTMap> saleToEnd_;
    Ref<WTMap> trade_;                                // who sells what to whom
    Ref<VGRequestHandler> request_;
    Ref<PLGameTrip> trip_;
};
