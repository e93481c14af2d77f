// The truck's order board: one order for each place that the player's level gives it, and what the truck still holds
// for the player. Ships, deletes and replaces orders; its sign on the farm and the open popup show what it has.
#pragma once

#include "PLOrdersTruckModel.h"
#include "WTMap.h"

#include <string>

class PLOrderItemMenuCell;
class PLOrdersBoard;
class PLOrdersModel;
class PLOrdersPopup;

class PLOrdersManager : public WTObject {
public:
    PLOrdersManager();
    ~PLOrdersManager() override;

    // The saved game
    bool loadArrayFromServer(WTArray* orders, bool topUp);     // what cannot be read is left out
    bool populateTruckOrder(WTMap* truck);

    // The board: place in decimal to order
    WTMap* getOrdersMap() const { return orders_; }
    PLOrdersModel* getOrder(const std::string& key) const;
    // Fills free places, with two orders at most on an empty board.
    void addOrderToMapIfAvailable(WTMap* filledPositions);
    WTMap* getFilledPosMapR() const;                  // place to number; null for an empty board
    WTMap* getFilledPosClientsMapR() const;           // the clients with an order; null for an empty board
    int getCountOfImpossibleOrders() const;
    static int getShownCoins(const PLOrdersModel* order);             // what it pays, as the board says it
    bool getIsOrderCompleted(const PLOrdersModel* order) const;       // everything it asks for is there
    WTArray* getOrdersJsonR() const;

    // What the player does with an order
    void shipOrder(PLOrdersPopup* popup, PLOrderItemMenuCell* page, bool lastCropConfirmed);
    // The place of the order that came instead. The next one after a deleted order lets itself be waited for.
    std::string deletePrevAndGenerateNew(const std::string& key, PLOrderItemMenuCell* page, bool fulfilled);
    void speedupOrder(PLOrdersModel* order);          // is here now; paid by the caller

    // The truck's load
    PLOrdersTruckModel* getTruckOrder() const { return truck_; }
    void postDeliveredOrderToServer(int coins, int xps, const std::string& clientId);

    // What shows it
    void updateOrdersBoard();                         // soon, once for many changes
    PLOrdersBoard* getPLOrdersBoard() const;
    void setPLOrdersBoard(PLOrdersBoard* board);
    PLOrdersPopup* getOrdersPopupRefrence() const { return popup_; }
    void setOrdersPopupRefrence(PLOrdersPopup* popup) { popup_ = popup; }
    int getSelectedOrder() const { return selected_; }         // the page looked at last, from 1; 0: none
    void setSelectedOrder(int page) { selected_ = page; }

private:
    static int getAvailablePosition(WTMap* filled, int max);
    bool giveToWhoIsFree(PLOrdersModel* order) const;
    void place(PLOrdersModel* order, int position);
    int getCoinsMultiplierAndUpdateEventPointsForEvent();
    void playEventPointBrazierEffectForEventPoints(int points);
    static void makeLog(const PLOrdersModel* order, const std::string& event);
    Ref<WTMap> orders_;
    Ref<PLOrdersTruckModel> truck_;
    Ref<PLOrdersBoard> board_;
    PLOrdersPopup* popup_ = nullptr;                  // takes itself out when it goes
    int selected_ = 0;
};
