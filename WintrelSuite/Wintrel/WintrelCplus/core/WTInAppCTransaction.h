// What the platform store reported about one purchase. Texts are empty and numbers 0 where it said nothing.
#pragma once

#include "WTObject.h"
#include "engine/Object.h"

#include <cstdint>
#include <string>

class WTInAppCTransaction : public WTObject {
public:
    static constexpr int CANCELLED = 1008;               // the store's result code when the player cancelled

    explicit WTInAppCTransaction(int resultCode = 0) : isUserCancelled(resultCode == CANCELLED) {}
    // From the Java side's JSON; null, with a line in the log, when one of its thirteen texts is missing.
    [[nodiscard]] static Ref<WTInAppCTransaction> fromJson(const std::string& json);
    [[nodiscard]] static Ref<WTInAppCTransaction> forProduct(const std::string& productId);
    [[nodiscard]] static Ref<WTInAppCTransaction> forGift(const std::string& id, const std::string& currencyType, int count);

    const std::string& getTransactionIdentifier() const { return transactionId_; }
    const std::string& getTransactionReceipt() const { return orderId_; }
    const std::string& getProductIdentifier() const { return productId_; }
    float getAmount() const { return amount_; }
    int getCurrency() const { return currency_; }        // how many units the purchase gives
    const std::string& getCurrencyType() const { return currencyType_; }   // contains "Gems" for gems
    const std::string& getOrderId() const { return orderId_; }
    const std::string& getRequestId() const { return requestId_; }
    const std::string& getExceptionTrace() const { return exceptionTrace_; }
    const std::string& getPaymentGateway() const { return paymentGateway_; }
    std::int64_t getTransactionTimeStamp() const { return timeStamp_; }
    const std::string& getAwardCurrencyType() const { return awardCurrencyType_; }
    const std::string& getDisplayMsg() const { return displayMessage_; }
    const std::string& getSecurity() const { return security_; }
    int getTransactionState() const { return isUserCancelled ? 1 : 0; }

    const bool isUserCancelled;

private:
    std::string transactionId_, productId_, currencyType_, orderId_, requestId_, exceptionTrace_, paymentGateway_,
        awardCurrencyType_, displayMessage_, security_;
    float amount_ = 0;
    int currency_ = 0;
    std::int64_t timeStamp_ = 0;
};
