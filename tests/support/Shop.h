// The side of the purchase manager that the store's gate reports to: notes what it hears.
#pragma once

#include "WTInAppCTransaction.h"
#include "WTInAppCWrapperDelegate.h"

#include <string>
#include <vector>

struct Shop : WTInAppCWrapperDelegate {
    std::vector<std::string> heard;
    // The entry runs the product id and the order id together with no separator, and a set
    // isUserCancelled adds "cancelled" straight after. Product "pack" with order "o1" becomes
    // "purchased packo1", or "purchased packo1cancelled". Tests compare these texts as they stand.
    // The transaction is used without a null check, so it has to exist.
    void note(const std::string& what, const WTInAppCTransaction* t) {
        heard.push_back(what + " " + t->getProductIdentifier() + t->getOrderId() + (t->isUserCancelled ? "cancelled" : ""));
    }

    // The overrides with empty bodies leave no entry, so a test cannot tell from the list whether
    // those calls came.
    void failedToLoadProducts() override {}
    void productsLoadedSuccessfully() override {}
    void inAppFlowEnded() override { heard.push_back("ended"); }
    void inAppFlowStarted() override { heard.push_back("started"); }
    void inAppHideProgress() override {}
    void inAppShowProgress() override {}
    // The amount is part of the entry: 100 gems are kept as "gems 100".
    void onAddGems(int count) override { heard.push_back("gems " + std::to_string(count)); }
    void onAddCoins(int count) override { heard.push_back("coins " + std::to_string(count)); }
    void setBundleString(const std::string&) override {}
    void awardCurrency(WTInAppCTransaction* t) override { note("award", t); }
    void awardFreeCurrency(WTInAppCTransaction* t) override { note("free", t); }
    void failedToRestoreProduct() override {}
    void failedToConsumeProduct(WTInAppCTransaction* t) override { note("consume failed", t); }
    void failedToPurchaseProduct(WTInAppCTransaction* t) override { note("purchase failed", t); }
    void productConsumedSuccessfully(WTInAppCTransaction* t) override { note("consumed", t); }
    void productPurchasedSuccessfully(WTInAppCTransaction* t) override { note("purchased", t); }
    void productRestoredSuccessfully(const std::string&, bool) override {}
};

// What Java reports of a finished purchase.
inline std::string purchaseJson(const std::string& order, const std::string& transaction) {
    // Each raw piece ends with the opening quote of a value, and the next one begins with its
    // closing quote. The order and the transaction are pasted in without escaping, so a quote or a
    // backslash in either would break the JSON. The numbers are quoted too: amount and currency
    // arrive as texts.
    return R"({"amount":"4.5","currency":"100","currencyType":"Gems","orderId":")" + order +
           R"(","requestId":"r","productId":"pack","transactionId":")" + transaction +
           R"(","exceptionTrace":"","paymentGateway":"g","transactionTimeStamp":"4000000000","awardCurrencyType":"","displaySuccessMsg":"m","security":"s"})";
}
