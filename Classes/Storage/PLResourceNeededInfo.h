// One thing that the player is short of, as the popups list it and sell it.
#pragma once

#include "PLTypes.h"
#include "WTConversion.h"
#include "WTObject.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>

class PLResourceNeededInfo : public WTObject {
public:
    // Stands for them where a list names goods.
    static constexpr const char* VOUCHERS = "99_99_99";

    const std::string& getEventId() const { return eventId_; }
    void setEventId(const std::string& id) { eventId_ = id; }
    const std::string& getTitleText() const { return title_; }
    void setTitleText(const std::string& text) { title_ = text; }
    const std::string& getMessageText() const { return message_; }
    void setMessageText(const std::string& text) { message_ = text; }
    const std::string& getButtonText() const { return button_; }
    void setButtonText(const std::string& text) { button_ = text; }
    // The price of one good or ticket; for coins and vouchers the gems that all the missing ones cost.
    int getCurrency() const { return currency_; }
    void setCurrency(int currency) { currency_ = currency; }
    int getRequiredItemCount() const { return count_; }
    void setRequiredItemCount(int count) { count_ = count; }
    const std::string& getRequireItemKey() const { return key_; }
    void setRequireItemKey(const std::string& key) { key_ = key; }
    kGPremiumItemType getBuyType() const { return buyType_; }
    void setBuyType(kGPremiumItemType type) { buyType_ = type; }

    bool isGood() const { return buyType_ != kPremiumTickets && key_ != GEMS_KEY && key_ != COINS_KEY && key_ != VOUCHERS; }
    // What all that is missing costs: the one price that is shown, tested and taken, in coins or in gems.
    kGPremiumItemType getPriceType() const { return buyType_ == kPremiumCoins ? kPremiumCoins : kPremiumGems; }
    int getPrice() const {
        const bool each = buyType_ == kPremiumCoins || buyType_ == kPremiumGems || buyType_ == kPremiumTickets;
        const std::int64_t price = each ? static_cast<std::int64_t>(currency_) * count_ : currency_;
        return WTConversion::saturated(price, 0);
    }

private:
    std::string eventId_, title_, message_, button_, key_;
    int currency_ = 0, count_ = 0;
    kGPremiumItemType buyType_ = kPremiumNone;
};
