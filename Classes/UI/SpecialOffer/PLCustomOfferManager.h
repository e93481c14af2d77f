// Offers that the server lists, each a product of the store: those of the updates feed behind the HUD's news button, the
// one for players of some levels, and the record of the mega sale. All are given when the store reports the payment.
// PLCustomOfferManager.cpp: the list and the buying; ..LevelOffer.cpp and ..MegaSale.cpp: the others.
#pragma once

#include "PLCustomOfferDelegate.h"
#include "PLInAppOverlayDelegate.h"
#include "PLMegaSaleModel.h"
#include "WTObject.h"

#include <string>
#include <utility>
#include <vector>

class PLCustomOfferModel;
class PLLevelOfferModel;
class WTArray;
class WTMap;

class PLCustomOfferManager : public WTObject, public PLCustomOfferDelegate, public PLInAppOverlayDelegate {
public:
    PLCustomOfferManager();
    ~PLCustomOfferManager() override;

    // The list
    void populateOffersData(WTArray* offers, int version);            // a feed without offers leaves the last ones
    WTArray* getOffersData() const { return offers_; }                // PLCustomOfferModels; null: none
    std::vector<std::string> getAllInAppIDs() const;
    bool shouldShowOfferNotification() const;                         // a list with something in it that he has not seen
    void updateNotificationStatus();                                  // the player sees the list now
    void handleCellTap(PLCustomOfferModel* offer);
    void showMegaSalePopUp();                                         // the offer that was tapped

    // Buying
    void btnBuyOfferPressed() override;                               // what the popup on the screen offers
    void purchaseMegaSalePack();                                      // the offer that was tapped
    // A purchase that an earlier run left. False when the product is another's.
    bool awardProduct(const std::string& productId);
    void inAppFailedForIdentifier() override { purchaseEnded(); }
    void inAppPurchaseSuccessForIdentifier() override;
    void inAppSuccessForIdentifier() override { purchaseEnded(); }
    void inAppSuccessForIdentifierBeforeForcePost() override { purchaseEnded(); }

    // The offer for a level
    static int getOfferLevelForLevel(int level);                      // the first level of its band; 0: none
    static bool hasOfferForLevel(int level);                          // one that was not bought yet
    bool showLevelOfferForLevel(int level);                           // also true when there is none for the level
    static bool isShowingLevelOffer();
    static void forgetBoughtLevelOffers();                            // it was another player

    // The mega sale. Nothing sells or ends it yet.
    bool checkAndPersistSalePackModel();                              // whether one begins
    void loadModelFromServer(const WTMap* saved);                     // null: the game that was loaded has none
    void putMegaSalePackInDelta();
    void limitMegaSale();                                             // after a clock that was ahead
    const PLMegaSaleModel* getMegaSale() const { return megaSale_; }
    int getMegaSaleStatus() const;
    bool getIsMegaSaleOver() const { return getMegaSaleStatus() != 0; }
    std::int64_t getPackageRemainingTime();                           // seconds; notices when the time is over
    bool shoulShowdSaleOfferPack();
    void megaSalePurchased();
    void addMegaSaleItemToUserState();
    void deleteMegaSalePackFromUserState();

private:
    // What a product gives and how the player is thanked, in the form in which PLInAppOverlay keeps it.
    using Items = std::vector<std::pair<std::string, int>>;
    static Ref<WTMap> makeContents(const Items& items, const char* thanks, const std::string& levelOffer);
    static Ref<WTMap> contentsOf(const PLCustomOfferModel* offer);
    static Ref<WTMap> contentsOf(const PLLevelOfferModel* offer);
    Ref<const WTMap> findContents(const std::string& productId) const;
    static constexpr int BANDS[] = {10, 20, 30};                      // their first levels
    static Ref<PLLevelOfferModel> readLevelOffer(int band);
    static bool isForSale(const PLLevelOfferModel* offer);
    void buy(const std::string& productId, const Ref<WTMap>& contents);
    static void give(const WTMap* contents);
    void purchaseEnded();
    static void setMegaSaleStatus(int kind, int status);

    Ref<WTArray> offers_;
    int version_ = 0;
    bool unseen_ = false;
    Ref<PLCustomOfferModel> current_;                                 // tapped last
    Ref<PLLevelOfferModel> levelOffer_;
    Ref<const WTMap> contents_;                                       // of what is being bought
    Ref<PLMegaSaleModel> megaSale_;
};
