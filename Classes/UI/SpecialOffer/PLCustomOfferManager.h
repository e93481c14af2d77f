// Offers that the server lists.
#pragma once

#include "WTObject.h"

class PLCustomOfferModel;
class WTArray;
class WTMap;

class PLCustomOfferManager : public WTObject {
public:
    void populateOffersData(WTArray* offers, int version);
    void loadModelFromServer(WTMap* model);
    bool shouldShowOfferNotification();
    void checkAndPersistSalePackModel();
    bool showLevelOfferForLevel(int level);
    WTArray* getOffersData();                         // PLCustomOfferModels; null: none
    void updateNotificationStatus();                  // the player sees the list now
    void handleCellTap(PLCustomOfferModel* offer);
    void showMegaSalePopUp();
};
