// The trades between players that wait for the game server; one is on its way at a time.
// Purchases go in the order in which they were made. When one is refused, those behind it are undone: they were made with money
// and goods that the player did not have. Nobody waits for them: they go on while the player is at home again or elsewhere, and end
// with a restart.
// The server knows only the last game that it took, and there a sale by its place alone. So an own sale that was thrown away is
// ended there once it has taken a game that holds this very sale: "it is gone" then means that somebody bought it. Until then it
// waits in the saved game, over visits and restarts.
#pragma once

#include "PLShopGameStateHandler.h"
#include "WTObject.h"

#include <vector>

class WTArray;

class PLShopGameStateManager : public WTObject, public PLShopHandlerDelegate {
public:
    PLShopGameStateManager();
    ~PLShopGameStateManager() override;

    // The sale as it was before the player bought it; the caller keeps no other hold on it.
    void postShopData(PLShopSlotModel* saleBefore);
    // The sale as it was before it was thrown away, and what that cost; in the same change of the game.
    void postShopDataForDelete(const PLShopSlotModel* saleBefore, int gems);
    // An answer names what was sold: what was thrown away of it pays, and goes from this list.
    void payThrownAway(WTArray* sold);
    void sendNext();                                  // what may leave by now
    void giveUp(PLShopGameStateHandler* purchase) { finish(purchase); }            // lost twice: the player keeps what he paid for
    bool isEndingSale() const { return cancel_ != nullptr; }       // a cancel is on its way

    // A friend's farm that is loaded may not know yet what the player has bought there.
    void expectFarm() { boughtOnTheWay_.clear(); }
    bool isBought(const std::string& seller, const PLShopSlotModel* sale) const;
    // At home: the goals hear what was paid while their owner was away.
    void countPaidAway();

    void plShopRequestSucess(PLShopGameStateHandler* handler, PLShopSlotModel* sale) override;
    void plShopRequestSucessForDeleteSale(PLShopGameStateHandler* handler, PLShopSlotModel* sale) override;
    void plShopRequestFailure(PLShopGameStateHandler* handler) override;
    void plShopRequestAgain() override { sendNext(); }

private:
    void finish(PLShopGameStateHandler* handler);
    void noteWaiting();
    std::vector<Ref<PLShopGameStateHandler>> queue_;  // purchases
    std::vector<Ref<PLShopGameStateHandler>> boughtOnTheWay_;      // answered while a farm was being fetched
    Ref<PLShopGameStateHandler> cancel_;              // on its way
    Ref<PLShopGameStateHandler> refused_;             // the last one, while the player reads about it
};
