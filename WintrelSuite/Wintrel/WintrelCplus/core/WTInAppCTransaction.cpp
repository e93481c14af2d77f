/*
 * Builds transaction records from three sources: the store's JSON, a bare product id, or a gift.
 * The JSON way is all or nothing: every listed text must be there before the three numeric ones
 * are converted, otherwise the caller gets null. The other two fill in what they know and leave
 * the rest at its defaults.
 */
#include "WTInAppCTransaction.h"

#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTString.h"
#include "WTUtil.h"

#include <utility>

Ref<WTInAppCTransaction> WTInAppCTransaction::fromJson(const std::string& json) {
    auto result = makeRef<WTInAppCTransaction>();
    WTInAppCTransaction& t = *result;
    std::string amount, currency, timeStamp;
    // Pairs each JSON key with the text it fills. The three locals are turned into numbers below.
    // A key added here becomes required, and purchases without it are dropped.
    const std::pair<const char*, std::string*> members[] = {
        {"amount", &amount}, {"currency", &currency}, {"currencyType", &t.currencyType_}, {"orderId", &t.orderId_},
        {"requestId", &t.requestId_}, {"productId", &t.productId_}, {"transactionId", &t.transactionId_},
        {"exceptionTrace", &t.exceptionTrace_}, {"paymentGateway", &t.paymentGateway_}, {"transactionTimeStamp", &timeStamp},
        {"awardCurrencyType", &t.awardCurrencyType_}, {"displaySuccessMsg", &t.displayMessage_}, {"security", &t.security_}};
    const Ref<WTMap> map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    for (const auto& [key, text] : members) {
        // The value must be a JSON string: "5" is accepted, a bare 5 counts as missing. A null map
        // fails at the first key, so the log then names "amount".
        const auto* value = map ? dynamic_cast<WTString*>(WTMap::getValueForKey(map, key)) : nullptr;
        if (!value) {
            WTLog::log("\n LOG: a purchase of %zu bytes is dropped: it lacks \"%s\"", json.size(), key);
            return nullptr;
        }
        *text = value->getValue();
    }
    t.amount_ = WTUtil::stringToFloat(amount);
    t.currency_ = WTUtil::stringToInt(currency);
    t.timeStamp_ = WTUtil::stringToLong(timeStamp);
    return result;
}

Ref<WTInAppCTransaction> WTInAppCTransaction::forProduct(const std::string& productId) {
    auto result = makeRef<WTInAppCTransaction>();
    result->productId_ = productId;
    return result;
}

// The count goes into the currency member, where a purchase has its number of units; the product
// id stays empty.
Ref<WTInAppCTransaction> WTInAppCTransaction::forGift(const std::string& id, const std::string& currencyType, int count) {
    auto result = makeRef<WTInAppCTransaction>();
    result->transactionId_ = id;
    result->currencyType_ = currencyType;
    result->currency_ = count;
    return result;
}
