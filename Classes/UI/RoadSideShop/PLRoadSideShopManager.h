// The places of the roadside shop on the farm that is shown, each with its sale. Reads them with the saved game and
// takes over what others bought meanwhile. The places are as many as the building, PLRoadsideShop, has.
#pragma once

#include "PLShopSlotModel.h"
#include "VGRequestHandlerDelegate.h"
#include "WTArray.h"

class PLRoadsideShop;
class VGRequestHandler;

class PLRoadSideShopManager : public WTObject, public VGRequestHandlerDelegate {
public:
    PLRoadSideShopManager();
    ~PLRoadSideShopManager() override;
    static PLRoadsideShop* getRoadSideShopModel();    // null when the farm has none

    WTArray* getShopSlots() const { return slots_; }  // of PLShopSlotModel, by position
    int getAvaliableSlotsCount() const { return static_cast<int>(slots_->count()); }
    PLShopSlotModel* getSlotAtIndex(int index) const;

    // The places of the current farm's shop with the sales that were saved. A sale that cannot be read is left out: it
    // must not keep the player from his farm. A neighbour's farm that came without them has the server asked.
    void loadSavedSales(const WTArray* sales);
    void getShopSlotItemsFromServer();                // of the farm that is shown; tried twice
    void loadAvaliableSoltsFromModel();               // all of them empty
    // What others bought: each sale is marked as sold and saved so, once.
    void updateFromServer(const WTArray* sold);
    void showBlinkNotificationOnshop();               // the sign over the building: there are coins to take

    // Selling
    void updateSlotAtIndex(int index, const PLShopSlotModel* sale);
    void CollectSoldItemReward(const PLShopSlotModel* slot);
    // A further place for gems or coins, or, with kPremiumNone, for so many friends; false when they are short. The caller
    // records the building.
    bool addNewSlot(int currency, int cost);
    void setIsRoadSideShopOpened(bool opened) { opened_ = opened; }
    bool getIsRoadSideShopOpened() const { return opened_; }

    // Advertisements: a free one from time to time
    static bool getIsFreeAdAvaliable() { return getFreeAdAvaliableDiff() == 0; }
    static std::int64_t getFreeAdAvaliableDiff();     // seconds until then
    static int getBuyAdCost();                        // gems for the whole time
    static int getAdCostNow();                        // gems for what is left of it
    // For the gems that were shown. The next one is free at once; false when gems are short.
    bool buyAdvertisement(int cost, const char* event);
    static int getSaleDeleteCost();                   // gems

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void addEmptySlot(const std::string& seller);
    void fillSlots(const WTArray* sales);
    void endRequest();
    bool opened_ = false;
    Ref<VGRequestHandler> request_;                   // while it runs
    int failures_ = 0;
    Ref<WTArray> slots_ = makeRef<WTArray>();
};
