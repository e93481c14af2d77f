// Offers that the server lists.
#pragma once

#include "WTObject.h"

#include <string>
#include <vector>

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
    std::vector<std::string> getAllInAppIDs();
    // A purchase that an earlier run left: gives what PLInAppOverlay kept as its contents. False when nothing is known.
    bool awardProduct(const std::string& productId);
};
