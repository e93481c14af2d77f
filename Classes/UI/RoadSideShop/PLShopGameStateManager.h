// The trades between players that wait for the game server, in the order in which they were made; one is on its way at a
// time, and never beside a save or in the midst of a change. When a purchase is refused, those behind it are undone: they
// were made with money and goods that the player did not have. Goes with the farm, whose change waits until it is empty.
#pragma once

#include "PLShopGameStateHandler.h"
#include "WTObject.h"

#include <vector>

class PLShopGameStateManager : public WTObject, public PLShopHandlerDelegate {
public:
    PLShopGameStateManager();
    ~PLShopGameStateManager() override;

    // The sale as it was before the player bought it or took it back; the caller keeps no other hold on it.
    void postShopData(PLShopSlotModel* saleBefore) { add(saleBefore, kShopCallPurchase); }
    void postShopDataForDelete(PLShopSlotModel* saleBefore) { add(saleBefore, kShopCallCancel); }

    // Thrown away, and the server has not been asked yet; the last one first.
    std::vector<const PLShopSlotModel*> getSalesToEnd() const;

    void plShopRequestSucess(PLShopGameStateHandler* handler, PLShopSlotModel* sale) override;
    void plShopRequestSucessForDeleteSale(PLShopGameStateHandler* handler, PLShopSlotModel* sale) override;
    void plShopRequestFailure(PLShopGameStateHandler* handler) override;
    void plShopRequestAgain() override { sendNext(); }

private:
    void add(PLShopSlotModel* saleBefore, kGShopCallType type);
    void sendNext();
    bool finish(PLShopGameStateHandler* handler);     // whether it was the last
    std::vector<Ref<PLShopGameStateHandler>> queue_;
    Ref<PLShopGameStateHandler> refused_;             // the last one, while the player reads about it
};
