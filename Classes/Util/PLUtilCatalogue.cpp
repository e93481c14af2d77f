/*
 * Reads prices, levels and display order off catalogue products, builds ordered or filtered lists
 * of them, and turns amounts into display text. A price lookup first settles on a currency from
 * the product's buckets and then fetches the amount for that currency. The list builders hand
 * their array back through detach(), so the caller takes over a reference to it. Goods unlocked by
 * a level are found by writing a JSON list of categories, parsing it again, and filtering the
 * products of each category by level and by the bundled version. Amount and price texts change
 * their separators when the current language is French.
 */
#include "PLUtil.h"

#include "PLIncrementalCostManager.h"
#include "PLVGGameConstants.h"
#include "PLVGInAppItem.h"
#include "PLVGProduct.h"
#include "VGBuyBucket.h"
#include "VGCategory.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTString.h"
#include "WTUtil.h"

#include <algorithm>
#include <cmath>
#include <map>

PLVGGameConstants* PLUtil::getGameConstants() { return VGObject::get<PLVGGameConstants>("2_5_1"); }

// Types 11 to 13 are numbered from one again under their own prefix, so 12 gives "1_12_2" while 3
// gives "1_4_3". A type outside both ranges gives an empty key.
std::string PLUtil::getAnimalKeyForAnimalType(int type) {
    if (type >= 1 && type <= 4) return "1_4_" + std::to_string(type);
    return type >= 11 && type <= 13 ? "1_12_" + std::to_string(type - 10) : "";
}

// The loop overwrites its result, so a product with several buckets is priced in the currency that
// the map yields last. A null or empty map gives 0.
static int lastCurrency(const WTMapI* buckets) {
    int currency = 0;
    if (buckets)
        for (const auto& [type, bucket] : *buckets) currency = type;
    return currency;
}

int PLUtil::getBuyCurrencyType(VGProduct* product) { return product ? lastCurrency(product->getBuyBuckets()) : 0; }
int PLUtil::getSellCurrencyType(VGProduct* product) { return product ? lastCurrency(product->getSellBuckets()) : 0; }

// Returns 0 both for a null product and for one without a bucket in the chosen currency, so a 0
// does not tell a free product from an unpriced one.
int PLUtil::getBuyPrice(VGProduct* product) {
    const VGBuyBucket* price = product ? product->getBuyBucketForCurrency(getBuyCurrencyType(product)) : nullptr;
    return price ? price->getAmount() : 0;
}

// Whatever is not kPremiumGems is logged as coins, including the currency 0 of a product without
// buckets.
void PLUtil::addPriceToLog(WTMap* info, VGProduct* product, const char* keyName) {
    if (!info || !product) return;
    info->setInt(getBuyCurrencyType(product) == kPremiumGems ? "gems_paid" : "coins_paid", getBuyPrice(product));
    info->setString(keyName, product->getKey());
}

// Matches the amount against the points of the packs in category 1 of store 2 and returns the key
// of the first pack that agrees. An amount that is positive but fits no pack gives "non_spender"
// too.
std::string PLUtil::getUserSpendingBehaviour(int amount) {
    const auto* packs = amount > 0 ? dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 1)) : nullptr;
    if (packs && packs->getItems())
        for (const auto& [id, value] : *packs->getItems())
            if (const auto* pack = dynamic_cast<const PLVGInAppItem*>(value.get()); pack && pack->getPoints() == amount)
                return pack->getKey();
    return "non_spender";
}

// Costs below zero are raised to 0. The manager takes the premium type first, unlike this method,
// so keep the argument order in mind.
int PLUtil::getIncrementalCostForItem(const std::string& key, int count, int premiumType) {
    return std::max(
        0, PLIncrementalCostManager::sharedIncrementalCostManager(true)->getIncrementalCostForItemAndId(premiumType, key, count));
}

// Lists of products

static const PLVGProduct* productAt(const WTArray* array, std::size_t index) {
    return dynamic_cast<const PLVGProduct*>(array->getValueAtIndex(index));
}

// Inserts before the first entry with a strictly greater order, so equal orders keep their order
// of arrival: into 1, 3, 3 a product of order 2 goes to index 1 and one of order 3 goes to the
// end. The array has to be in order already for this to hold.
void PLUtil::addAccordingToDisplayOrder(WTArray* array, VGProduct* product) {
    const auto* ordered = dynamic_cast<const PLVGProduct*>(product);
    if (!array || !product) return;
    // The tests of ordered and isActive() stand in the loop condition so that an inactive product,
    // or one that is no PLVGProduct, skips the search and is appended below.
    for (std::size_t i = 0; ordered && product->isActive() && i < array->count(); ++i) {
        const PLVGProduct* other = productAt(array, i);
        if (!other || other->getDisplayOrder() <= ordered->getDisplayOrder()) continue;
        array->insertValueAtIndex(i, product);
        return;
    }
    array->addValue(product);
}

// Builds the new array by repeated insertion and leaves the source untouched. Entries that are not
// products become null in the cast and are dropped. Inactive products are appended as they arrive,
// so later active ones can still end up behind them.
WTArray* PLUtil::reorderArrayAccordingToDisplayOrderR(const WTArray* array) {
    if (!array) return nullptr;
    Ref<WTArray> ordered = makeRef<WTArray>();
    for (std::size_t i = 0; i < array->count(); ++i)
        addAccordingToDisplayOrder(ordered, dynamic_cast<VGProduct*>(array->getValueAtIndex(i)));
    return ordered.detach();
}

// The multimap sorts by level and keeps products of equal level in their source order. Products
// with a level of 0 or less are left out, so a filled input can give an empty array, whereas an
// empty input gives null.
WTArray* PLUtil::getSortedVgProductsByLevelR(const WTArray* array) {
    if (!array || array->count() == 0) return nullptr;
    std::multimap<int, WTObject*> byLevel;
    for (std::size_t i = 0; i < array->count(); ++i)
        if (const auto* product = dynamic_cast<const VGProduct*>(array->getValueAtIndex(i)); product && product->getVisibleFromLevel() > 0)
            byLevel.emplace(product->getVisibleFromLevel(), array->getValueAtIndex(i));
    Ref<WTArray> sorted = makeRef<WTArray>();
    for (const auto& [level, product] : byLevel) sorted->addValue(product);
    return sorted.detach();
}

// Expects a JSON array of objects with store_key and category_key. Text that cannot be parsed
// gives null; categories that yield nothing merely leave the result shorter. Products follow the
// order of the requested categories, and a category named twice adds its products twice.
WTArray* PLUtil::getUnlockedProductsTillLevelR(int level, const std::string& json) {
    const Ref<WTArray> wanted = Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(json));
    if (!wanted) return nullptr;
    Ref<WTArray> unlocked = makeRef<WTArray>();
    for (std::size_t i = 0; i < wanted->count(); ++i) {
        const auto* entry = dynamic_cast<const WTMap*>(wanted->getValueAtIndex(i));
        // Keys below 1 are turned away before the casts to unsigned, where a negative number would
        // become a huge one.
        const int store = WTMap::getIntValueForKey(entry, "store_key", 0), number = WTMap::getIntValueForKey(entry, "category_key", 0);
        if (store < 1 || number < 1) continue;
        const auto* category =
            dynamic_cast<const VGCategory*>(VGObject::getCategory(static_cast<unsigned>(store), static_cast<unsigned>(number)));
        const Ref<WTMapI> products = Ref<WTMapI>::adopt(category ? category->getProductsTillLevelN(level) : nullptr);
        if (!products) continue;
        for (const auto& [id, value] : *products)
            if (const auto* product = dynamic_cast<const VGProduct*>(value.get());
                product && doVersionExistsBetween(WTUtil::getBundledVersion(), product->getMinVersion(), product->getMaxVersion()))
                unlocked->addValue(value);
    }
    return unlocked.detach();
}

// Each character stands for one category number, so "25" becomes
// [{"store_key":3,"category_key":2},{"store_key":3,"category_key":5}]. Numbers of two digits
// cannot be passed this way.
WTArray* PLUtil::getUnlockedGoodsTillLevelR(int level, std::string_view categories) {
    std::string wanted;
    for (const char category : categories)
        wanted += (wanted.empty() ? "[" : ",") + std::string("{\"store_key\":3,\"category_key\":") + category + "}";
    return getUnlockedProductsTillLevelR(level, wanted + "]");
}

// Both ends are inclusive, and a maximum of -1 means that there is no upper end.
bool PLUtil::doVersionExistsBetween(float version, float minimum, float maximum) {
    return version >= minimum && (maximum == -1 || version <= maximum);
}

// Collections

void PLUtil::mergeWTArrays(WTArray* destination, const WTArray* source) {
    // The count is taken once before the loop, so merging an array into itself appends its first
    // entries once instead of running on as it grows.
    for (std::size_t i = 0, count = destination && source ? source->count() : 0; i < count; ++i)
        destination->addValue(source->getValueAtIndex(i));
}

// Walks the top level only; nested maps are handed on as they are, without being cloned here.
WTMap* PLUtil::cloneMap(const WTMap* map) {
    if (!map) return nullptr;
    Ref<WTMap> copy = makeRef<WTMap>();
    for (const auto& [key, value] : *map) copy->setKeyValue(key, value);
    return copy.detach();
}

// Sorts in place by numeric value, so "9" comes before "10". Equal neighbours are not swapped,
// which lets the passes come to an end. A swapped entry is written anew from its number and may
// lose its former spelling, such as leading zeros.
void PLUtil::sortArrayOfStringValues(WTArray* array) {
    if (!array) return;
    for (bool swapped = true; swapped;) {
        swapped = false;
        for (std::size_t i = 1; i < array->count(); ++i) {
            // Both numbers are read before either slot is replaced, since the first replacement
            // overwrites the text that the second one needs.
            const int before = WTUtil::stringToInt(array->getValueAtIndex(i - 1)->toStr()),
                      after = WTUtil::stringToInt(array->getValueAtIndex(i)->toStr());
            if (before <= after) continue;
            array->replaceValueAtIndex(i - 1, makeRef<WTString>(WTUtil::intToString(after)));
            array->replaceValueAtIndex(i, makeRef<WTString>(WTUtil::intToString(before)));
            swapped = true;
        }
    }
}

// Prices

float PLUtil::roundUp(float value) { return static_cast<float>(std::floor(static_cast<double>(value) * 100 + 0.5) / 100); }

// French groups digits with a no-break space, which also keeps the amount from being split across
// two lines.
std::string PLUtil::getAmountText(std::int64_t amount) {
    const std::string text = WTUtil::getCurrencyString(amount);
    return isFrench() ? replaceCharacters(text, ",", "\u00a0") : text;
}

// roundUp goes to the nearest cent, not always upward: 2.344 becomes 2.34 and 2.346 becomes 2.35.
std::string PLUtil::getPriceNumber(float price) {
    const std::string number = WTUtil::floatToString(roundUp(price));
    return isFrench() ? replaceCharacters(number, ".", ",") : number;
}

std::string PLUtil::getDollarText(float price) { return isFrench() ? getPriceNumber(price) + "\u00a0$" : "$" + getPriceNumber(price); }

std::string PLUtil::getPercentSign() { return isFrench() ? "\u00a0%" : "%"; }

double PLUtil::getSalePrice(double price, double percent) { return price - percent * price / 100; }
// The added millionth lifts a result that binary fractions left just under a whole number, such as
// 28.9999999996, past that number before it is converted.
int PLUtil::getWholeAmount(double amount) { return WTConversion::saturated(WTConversion::whole(amount + 1e-6), 0); }
// Adding 99 before the integer division rounds a fraction up: 10 with a bonus of 25 percent is
// (1250 + 99) / 100 = 13. The product is formed in 64 bits because amount times percentage can
// exceed an int.
int PLUtil::getInAppBonusAmount(int amount, int percent) {
    return static_cast<int>((static_cast<std::int64_t>(amount) * (100 + percent) + 99) / 100);
}
