// One offer of the updates feed: a product of the store and what it gives.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <string>
#include <vector>

class WTMap;

class PLCustomOfferModel : public WTObject {
public:
    static constexpr int BOUGHT_AT_ONCE = 1, WITH_PICTURE = 2;        // kinds of offers

    // False when nothing can be sold with this entry. An empty one is listed, and sells nothing.
    bool populate(const WTMap* offer);
    int getOfferType() const { return type_; }
    int getNumberOfGems() const { return gems_; }
    int getNumberOfCoins() const { return coins_; }
    int getItemsCount() const { return itemCount_; }
    bool getIsWinterSale() const { return winterSale_; }
    float getPackagePrice() const { return price_; }
    float getOriginalPrice() const { return originalPrice_; }
    const std::vector<std::string>& getGetItemKeys() const { return items_; }
    std::string getFirstKeyItem() const { return items_.empty() ? "" : items_.front(); }
    // What the offer gives of one of its keys.
    int getAmountOf(const std::string& key) const { return key == GEMS_KEY ? gems_ : key == COINS_KEY ? coins_ : itemCount_; }
    const std::string& getImageName() const { return picture_; }
    const std::string& getTitleText() const { return title_; }
    const std::string& getDiscountPercent() const { return discount_; }
    const std::string& getDescriptionText() const { return description_; }
    const std::string& getPackageBundleId() const { return product_; }

private:
    int type_ = -1, gems_ = -1, coins_ = -1, itemCount_ = -1;
    bool winterSale_ = false;
    float price_ = -1, originalPrice_ = -1;
    std::vector<std::string> items_;
    std::string picture_, title_, discount_, description_, product_;
};
