/*
 * Reads the wheel's two prices and two product ids from the server's map, stopping at the first
 * bad one.
 */
#include "PLDailyLoginModel.h"

#include "WTMap.h"

bool PLDailyLoginModel::populate(const WTMap* pack) {
    if (!pack || pack->count() == 0) return true;
    // A missing price becomes -1 and fails, while 0 passes.
    const auto price = [pack](const char* key, float& field) {
        return (field = static_cast<float>(WTMap::getDoubleValueForKey(pack, key, -1))) > -1;
    };
    const auto product = [pack](
                             const char* key, std::string& field) { return !(field = WTMap::getStringValueForKey(pack, key, "")).empty(); };
    return price("price", price_) && product("bundleId", product_) && price("double_spin_price", doublePrice_) &&
           product("double_spin_id", doubleProduct_);
}
