// What the store offers to players of some levels: up to four items and the texts that sell them.
#pragma once

#include "WTObject.h"

#include <string>
#include <utility>
#include <vector>

class WTMap;

class PLLevelOfferModel : public WTObject {
public:
    static constexpr std::size_t MOST_ITEMS = 4;

    bool populate(const WTMap* offer);                // false without a usable id
    const std::string& getOfferId() const { return id_; }             // also its product in the store
    const std::string& getOfferTitle() const { return title_; }
    const std::string& getOfferDescription() const { return description_; }
    const std::string& getDiscountText() const { return discount_; }
    const std::string& getOfferPrice() const { return price_; }
    const std::string& getOriginalPrice() const { return originalPrice_; }
    const std::vector<std::pair<std::string, int>>& getItems() const { return items_; }      // key and count

private:
    std::string id_, title_, description_, discount_, price_, originalPrice_;
    std::vector<std::pair<std::string, int>> items_;
};
