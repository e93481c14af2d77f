// The sale of one good at a discount that the newspaper shows for a limited time. Each store platform has a record of
// its own, so that a player who changes his device keeps his sales; what is bought on one is over on all.
#pragma once

#include "PLItemSaleModel.h"
#include "PLPlatformOffers.h"

class PLItemSaleMeta;

class PLSpecialItemsSaleManager : public WTObject {
public:
    void loadModelFromServer(WTArray* sales) { sales_.load(sales); }
    // The record of this device; never null. With `peek` it is only read, else one that is over is renewed.
    PLItemSaleModel* checkAndGetActiveSaleItemData(bool peek);
    // Each window of the configuration brings one sale. True while one runs, and when a new one was made.
    bool checkIfSpecialItemSaleAvailable();
    void checkAndStartCurrentOffer();                 // the player sees it
    void expireCorrespondingOffers();                 // he has bought it
    void removeNotificationFeomMailBox();
    void unscheduleAllSchedulers();                   // before the manager goes

private:
    bool calculateSpecialItemSale(const PLItemSaleMeta& meta);
    void scheduleEnd();
    PLPlatformOffers<PLItemSaleModel> sales_;
};
