// Tests and takes every price and every recipe. Works for one layer: when the player is short, the popup that
// offers the rest answers that layer's resourceNeededCallback exactly once. Whoever pays has tested before.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"
#include "engine/Object.h"

#include <string>

class PLLayer;
class PLMakerOperationModel;
class PLResourceNeededInfo;
class WTArray;
class WTMap;

class PLResourceChecker : public WTObject {
public:
    static constexpr const char* DEFAULT_MESSAGE = "default_msg";
    explicit PLResourceChecker(PLLayer* layer);       // may be null
    ~PLResourceChecker() override;

    // Prices in a kGPremiumItemType. `shortcut` offers gems for the coins that are missing; missing vouchers are
    // always offered.
    bool canPurchaseItemWithPrice(int price, int currency, bool showPopup, bool shortcut);
    // With `shortcut` gems pay for what is missing. Coins are passed whole even then, but vouchers as the missing part.
    void performPurchaseActionWithPrice(int price, int currency, const std::string& event, bool shortcut);
    // The same for who knows the whole price only, after the player agreed.
    void payWithGemsForTheRest(int price, int currency, const std::string& event);
    // Prices in tickets: ticket key to count
    bool canPurchaseItemWithTicketCost(const WTMap* tickets, bool showPopup, bool unused = false);
    void performPurchaseActionWithTicketCost(const WTMap* tickets, const std::string& event, bool shortcut);
    // The gems that stand in for coins or vouchers, rounded up.
    static int getGemsForCoins(int coins);
    static int getGemsForVouchers(int vouchers);

    // Goods: key to count. The message goes on the popup that offers the missing ones; without one there is no popup.
    // A crop that is planted nowhere is not used up without a question, unless that is ignored.
    bool checkResourcesAvailablity(const WTMap* requirements, const std::string& message, bool ignoreLastCrop);
    bool checkResourcesAvailablity(const PLMakerOperationModel* operation, const std::string& message);
    bool checkResourcesAvailablity(const std::string& key, int count, const std::string& message);
    // Takes all, or nothing when one of them is missing. They drop at the point, one above the other.
    bool deductItemsFromInventory(const WTMap* requirements, Point point);
    bool deductItemsFromInventory(const PLMakerOperationModel* operation, Point point);
    static bool isCropKey(const std::string& key);
    // Whether nothing would be left to sow: the player holds no more of the crop, and no field has it.
    static bool wouldTakeLastSeeds(const std::string& key, int count);

    // What is missing; the caller owns it
    PLResourceNeededInfo* getResourceNeededInfoR(int currency) const;
    PLResourceNeededInfo* getResourceNeededInfoR(const std::string& key, int count) const;
    PLResourceNeededInfo* getResourceNeededInfoForTicketR(const std::string& key, int count) const;

private:
    bool refuse(int currency, int missing, bool showPopup) const;
    void offerCurrency(int currency, int missing) const;
    void offer(const WTArray* infos, const std::string& message) const;
    Ref<PLLayer> layer_;
};
