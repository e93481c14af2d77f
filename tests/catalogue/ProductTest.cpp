// Holds every row of the shipped stores against the object made of it: each column that a class reads must come back
// from its getter. Columns are read by position, so one too many or too few shows in all that follow.
#include "GameWorld.h"

#include "ObstacleOperation.h"
#include "PLPoint.h"
#include "PLVGAnimalProduct.h"
#include "PLVGBarnProduct.h"
#include "PLVGContentSize.h"
#include "PLVGCropProduct.h"
#include "PLVGDailyLoginBonus.h"
#include "PLVGDecorationProduct.h"
#include "PLVGExpansionItem.h"
#include "PLVGFeaturedItemProduct.h"
#include "PLVGFeedInfo.h"
#include "PLVGGameConstants.h"
#include "PLVGGiftCatalogItem.h"
#include "PLVGHabitantProduct.h"
#include "PLVGInAppItem.h"
#include "PLVGInputInfo.h"
#include "PLVGMakerOperations.h"
#include "PLVGMakerProduct.h"
#include "PLVGMetaJson.h"
#include "PLVGNpcVisitor.h"
#include "PLVGObstacleItem.h"
#include "PLVGObstacleProduct.h"
#include "PLVGOperationInformation.h"
#include "PLVGOrderClient.h"
#include "PLVGOutputInfo.h"
#include "PLVGOutputProducts.h"
#include "PLVGPathPoints.h"
#include "PLVGPetHouseProduct.h"
#include "PLVGPetProduct.h"
#include "PLVGQuestItem.h"
#include "PLVGRoadsideShopProduct.h"
#include "PLVGSlotsInfo.h"
#include "PLVGStorageProduct.h"
#include "PLVGTicketItem.h"
#include "PLVGTreeProduct.h"
#include "PLVGUnlockInfo.h"
#include "PLVGUpgradeInfo.h"
#include "VGBuyBucket.h"
#include "VGCategory.h"
#include "VGCatalogueReading.h"
#include "VGGameLoader.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTSqliteDbManager.h"

#include <sstream>

namespace {

// What getters give, written as the columns write it

std::string text(const std::string& value) { return value; }
// Flags stand in the columns as 1 and 0. Being no template, this overload wins for bool over the
// integral one below. A pointer to a class unrelated to WTMap would also convert to bool and land
// here, so a getter that returns one needs lists or by, not is.
std::string text(bool value) { return value ? "1" : "0"; }
// Small integer types are promoted to int by std::to_string, so a one-byte value comes out as its
// number and not as a character.
template <std::integral T> std::string text(T value) { return std::to_string(value); }
// The stream writes at most six significant digits and drops trailing zeros, so 3.99 comes out as
// "3.99", where std::to_string would give "3.990000". The cast to float hides the digits a double
// has beyond that. Numbers of more than six digits come out rounded, such as 1.23457e+06.
std::string text(std::floating_point auto value) {
    std::ostringstream stream;
    stream << static_cast<float>(value);
    return stream.str();
}
// A missing map is answered with an empty text, which is also what a null column becomes when the
// row is queried.
std::string text(const WTMap* map) { return map ? WTJsonUtil::getStringFromMap(map) : ""; }

// Joins the values with commas in the order given, each through the text overload of its type: 1,
// true and 2.5 become "1,1,2.5". The order of the arguments must therefore be the order of the
// parts in the column.
template <class... T> std::string fields(const T&... values) {
    std::string all;
    ((all += text(values) + ","), ...);
    // Takes off the comma behind the last value. It needs at least one value, since an empty
    // string has no last character to remove.
    all.pop_back();
    return all;
}

std::string weightsOf(const PLVGGiftCatalogItem& gift) {
    float sum = 0;
    const Ref<WTMap> weights = Ref<WTMap>::adopt(gift.getProbabilityMapWithSumR(sum));
    return fields(weights.get(), sum);
}

// The entry overloads write one element of a list column, its parts in stored order. The compiler
// picks by static type, so the class named in lists or entries decides which one runs.
std::string entry(const PLVGItemReference& r) { return fields(r.getStoreId(), r.getCatId(), r.getProdId(), r.getQuantity()); }
// An operation carries no quantity here, so it is written with three parts, such as "3,5,1", where
// an item reference has four.
std::string entry(const ObstacleOperation& r) { return fields(r.getStoreId(), r.getCatId(), r.getProdId()); }
std::string entry(const PLVGPathPoints& r) { return fields(r.getX(), r.getY()); }
std::string entry(const PLPoint& r) { return fields(r.getX(), r.getY()); }
std::string entry(const PLVGContentSize& r) { return fields(r.getWidth(), r.getHeight()); }
std::string entry(const PLVGUnlockInfo& r) { return fields(r.getCurrancyType(), r.getCost()); }
std::string entry(const PLVGSlotsInfo& r) { return fields(r.getPriceType(), r.getPrice(), r.getUnlockLevel()); }
std::string entry(const PLVGOperationInformation& r) { return fields(r.getKey(), r.getQuantity()); }
// The last resort for elements that have no closer overload, such as plain strings or numbers. A
// new element class without an entry of its own takes that of its nearest base and may end up here
// without any compile error, and then the column is compared with toStr.
std::string entry(const WTObject& r) { return r.toStr(); }
// Nine parts: level, capacity, three pairs of item key and count, and the image flag. The flag
// passes through the bool overload of text, so it can only come out as 0 or 1.
std::string entry(const PLVGUpgradeInfo& r) {
    return fields(r.getUpgradeLevel(), r.getUpgradeCapacity(), r.getItem1Key(), r.getItem1Count(), r.getItem2Key(), r.getItem2Count(),
                  r.getItem3Key(), r.getItem3Count(), r.isImageUpdateRequired());
}

// Writes a list column back from the objects in it. T is named by the caller because the
// containers hold their elements under a more general type. The cast to T is unchecked, so a wrong
// T is undefined behaviour and not a failed expectation.
template <class T, class Values> std::string entries(const Values* values) {
    std::string all;
    // A null list and an empty one both give the empty text. Where the difference matters, the
    // edge cases further down ask for the pointer itself.
    if (!values) return all;
    for (const auto& value : *values) {
        const WTObject* object;
        // Maps yield pairs and arrays yield references, and the compiler settles which it is. A
        // std::vector of Ref works as well, which the storage upgrades rely on.
        if constexpr (requires { value.second; }) object = value.second.get();
        else object = value.get();
        // Puts a bar before each entry but the first, as in "3,2,5,2|3,2,6,3". Whether an entry is
        // the first is judged by the text so far being empty.
        all += (all.empty() ? "" : "|") + entry(*static_cast<const T*>(object));
    }
    return all;
}

// A column and how the object answers it

struct Column { std::string name; std::function<std::string(const VGObject&)> read; };
using Columns = std::vector<Column>;

// Pairs a column with a getter that answers it directly. The class C is deduced from the member
// pointer and is the one that declares the getter, possibly a base of the class named. The cast is
// to a reference, so an object of the wrong class throws std::bad_cast and fails the test instead
// of being read wrongly.
template <class C, class R> Column is(const char* name, R (C::*getter)() const) {
    return {name, [getter](const VGObject& object) { return text((dynamic_cast<const C&>(object).*getter)()); }};
}
// For getters that return a pointer to a container. Only T has to be given, the class of the
// elements; the rest is deduced.
template <class T, class C, class R> Column lists(const char* name, R* (C::*getter)() const) {
    return {name, [getter](const VGObject& object) { return entries<T>((dynamic_cast<const C&>(object).*getter)()); }};
}
// For columns made of several getters or needing an argument. C has to be named, because it cannot
// be deduced from a lambda. The function gets the object already cast.
template <class C> Column by(const char* name, std::function<std::string(const C&)> read) {
    return {name, [read](const VGObject& object) { return read(dynamic_cast<const C&>(object)); }};
}
// The left side is taken by value, so the shared lists stay unchanged while longer ones are built
// from them.
Columns operator+(Columns columns, const Columns& more) {
    columns.insert(columns.end(), more.begin(), more.end());
    return columns;
}

// A star at the end of a name marks a column that exists per language; the test replaces it by the
// local name before it queries. This list and those after it are built from one another during
// static initialisation, which follows the order of definition within a file, so a list must stand
// below the ones it uses.
const Columns OBJECT = {is("_name*", &VGObject::getName), is("_id", &VGObject::getID)};
const Columns PRODUCT = OBJECT + Columns{
    by<VGProduct>("_buy_buckets", [](const VGProduct& p) {
        // Only the first bucket is looked at. The last two parts of the column are compared with a
        // fixed 0, so a shipped row with a second bucket or with other values there would fail.
        const auto* price = p.getBuyBuckets() ? static_cast<const VGBuyBucket*>(p.getBuyBuckets()->begin()->second.get()) : nullptr;
        return price ? fields(price->getCurrency(), price->getAmount(), 0, 0) : "";
    }),
    is("_min_version", &VGProduct::getMinVersion), is("_max_version", &VGProduct::getMaxVersion), is("_is_new", &VGProduct::isNew),
    is("_is_active", &VGProduct::isActive), is("_visible_from_level", &VGProduct::getVisibleFromLevel)};
// For products that are bought and shown in a shop. Pets and animals use it as it is, while things
// that stand on the grid add to it.
const Columns SOLD = PRODUCT + Columns{
    is("description_*", &PLVGProduct::getDescription), is("xp_", &PLVGProduct::getXP), is("type_", &PLVGProduct::getType),
    is("display_order_", &PLVGProduct::getDisplayOrder), is("content_width_", &PLVGProduct::getContentWidth),
    is("content_height_", &PLVGProduct::getContentHeight)};
const Columns GRID = SOLD + Columns{
    is("width", &PLVGGridProduct::getWidth), is("height", &PLVGGridProduct::getHeight), is("pos_x", &PLVGGridProduct::getPositionX),
    is("pos_y", &PLVGGridProduct::getPositionY), is("anchor_x", &PLVGGridProduct::getAnchorX), is("anchor_y", &PLVGGridProduct::getAnchorY),
    is("is_rotatable", &PLVGGridProduct::getIsRotatable), is("is_animatable", &PLVGGridProduct::getIsAnimatable),
    is("is_movable", &PLVGGridProduct::getIsMovable), is("is_deletable", &PLVGGridProduct::getIsDeletable),
    is("total_states", &PLVGGridProduct::getTotalStates)};
// Starts from OBJECT and not from PRODUCT: obstacles and expansions are held against no price,
// activity or visibility columns. An expansion adds its own min_version in its entry.
const Columns GRID_ITEM = OBJECT + Columns{
    is("type", &PLVGGridItem::getType), is("width", &PLVGGridItem::getWidth), is("height", &PLVGGridItem::getHeight),
    is("pos_x", &PLVGGridItem::getPositionX), is("pos_y", &PLVGGridItem::getPositionY), is("anchor_x", &PLVGGridItem::getAnchorX),
    is("anchor_y", &PLVGGridItem::getAnchorY), is("content_width_", &PLVGGridItem::getContentWidth),
    is("content_height_", &PLVGGridItem::getContentHeight)};
// The price range is written as lowest, default and highest. A column that holds only "4" is read
// as 4, 0 and 0, so it would come back as "4,0,0" and not match; shipped rows need the three
// parts.
const Columns GOOD =
    PRODUCT + Columns{is("storage_type_", &PLVGStorageOperationProduct::getStorageType),
                  is("sell_price_type_", &PLVGStorageOperationProduct::getSellPriceType),
                  by<PLVGStorageOperationProduct>("sell_price_range_",
                      [](const auto& p) { return fields(p.getMinSellPrice(), p.getDefaultSellPrice(), p.getMaxSellPrice()); }),
                  is("sell_price_count_factor_", &PLVGStorageOperationProduct::getSellPriceCountFactor),
                  is("description_*", &PLVGStorageOperationProduct::getDescription),
                  is("completion_xp_", &PLVGStorageOperationProduct::getCompletionXp)};
// Adds times and order rewards. Obstacle products in store 3 stop at GOOD, because their class is
// asked for none of these columns.
const Columns DELIVERED = GOOD + Columns{is("processing_time", &PLVGStorageOperationProduct::getProcessingTime),
                                     is("order_reward_xp_", &PLVGStorageOperationProduct::getOrderRewardXps),
                                     is("order_reward_coins_", &PLVGStorageOperationProduct::getOrderRewardCoins),
                                     is("train_order_car_type_", &PLVGStorageOperationProduct::getTrainOrderCarType),
                                     is("train_order_group_", &PLVGStorageOperationProduct::getTrainOrderGroup)};
// Crops and barn products share this list; speedup_cost is rebuilt from currency and cost as "1,5"
// would be stored.
const Columns MADE = DELIVERED + Columns{
    by<PLVGOperationProduct>("speedup_cost", [](const auto& p) { return fields(p.getSpeedUpCurrencyType(), p.getSpeedUpCost()); }),
    is("output_count", &PLVGOperationProduct::getOutputCount)};
// Two categories of store 2 use this one list. available_sale_values holds JSON and is answered by
// a map, so it is compared without regard to the order of its members.
const Columns PACK =
    OBJECT + Columns{is("bundle_identifier", &PLVGInAppItem::getBundleIdentifier), is("description*", &PLVGInAppItem::getDescription),
                 is("points", &PLVGInAppItem::getPoints), is("price_tier", &PLVGInAppItem::getPriceTier),
                 is("value", &PLVGInAppItem::getDefaultPrice), is("type", &PLVGInAppItem::getPremiumItemType),
                 is("display_order", &PLVGInAppItem::getDisplayOrder),
                 lists<WTObject>("available_sale_sku", &PLVGInAppItem::getAvailableSaleSku),
                 is("min_version", &PLVGInAppItem::getMinmumVersion), is("max_version", &PLVGInAppItem::getMaximumVersion),
                 is("available_sale_values", &PLVGInAppItem::getSaleValuesMap), is("should_display", &PLVGInAppItem::getShouldDisplay)};

// "1,20|2,100" of what a quest answers stage by stage
template <class... R> Column stages(const char* name, R (PLVGQuestItem::*... getters)(int) const) {
    // The member pointers are captured by value, since the column is read long after this function
    // has returned. With two getters each stage has three parts: reward_currency gives the stage,
    // the currency type and the value.
    return by<PLVGQuestItem>(name, [=](const PLVGQuestItem& quest) {
        std::string all;
        // Stages run from 1 to 3. A column that mentions a fourth would not be matched by the
        // answer.
        for (int stage = 1; stage <= 3; ++stage) {
            const std::string values = fields((quest.*getters)(stage)...);
            // A stage that the column leaves out is answered with nothing or with 0, and must not
            // be written. With "1,10|2,25" the getter gives 0 for stage 3, so the text ends after
            // stage 2. The check looks only at the first character, so a value such as 0.5 would
            // be dropped too.
            if (!values.empty() && !values.starts_with("0")) all += (all.empty() ? "" : "|") + std::to_string(stage) + "," + values;
        }
        return all;
    });
}

// Store and number together name the table, the category and the first two parts of the key of
// each object.
struct Category { int store, number; Columns columns; };

// Only columns named here are held against shipped rows; others, such as _resource_info or
// probabilities, appear in the edge cases alone. Some answers fit one shape of column. gems_amount
// is asked at levels 0 and 9, and a level past the end gives the last entry, so "[5,10]" comes
// back as itself but "[5,10,15]" would not. premium_cost_list is likewise asked at three places.
const Category CATEGORIES[] = {
    {1, 1,
        GRID + Columns{is("movable_to_inventory", &PLVGDecorationProduct::getMovableToInventory),
                   is("is_fence", &PLVGDecorationProduct::getIsFence)}},
    {1, 2,
        GRID + Columns{is("animal_count", &PLVGHabitantProduct::getLimitCount), is("animal_type", &PLVGHabitantProduct::getAnimalType),
                   is("is_fenced", &PLVGHabitantProduct::getIsFenced), is("production_time", &PLVGHabitantProduct::getProductionTime),
                   by<PLVGHabitantProduct>(
                       "speedup_cost", [](const auto& p) { return fields(p.getSpeedUpCurrencyType(), p.getSpeedupCost()); }),
                   lists<PLVGFeedInfo>("feed_info", &PLVGHabitantProduct::getFeedInfo),
                   lists<PLVGPathPoints>("path_points", &PLVGHabitantProduct::getPathPoints),
                   is("production_xp", &PLVGHabitantProduct::getProductionXp),
                   lists<PLVGOutputInfo>("output", &PLVGHabitantProduct::getOutput),
                   lists<PLVGContentSize>("content_size", &PLVGHabitantProduct::getContentSizeArray)}},
    {1, 3, GRID + Columns{by<PLVGFeaturedItemProduct>("_id", [](const auto& p) { return text(p.getID()); })}},
    {1, 4,
        SOLD + Columns{is("animal_type", &PLVGAnimalProduct::getAnimalType), is("animal_velocity", &PLVGAnimalProduct::getAnimalVelocity)}},
    {1, 5,
        GRID +
            Columns{is("growing_time", &PLVGTreeProduct::getGrowingTime),
                by<PLVGTreeProduct>("speedup_cost", [](const auto& p) { return fields(p.getSpeedupCurrencyType(), p.getSpeedupCost()); }),
                is("growing_xp", &PLVGTreeProduct::getGrowingXP), is("harvest_frequency", &PLVGTreeProduct::getHarvestFrequency),
                lists<PLVGOutputInfo>("output", &PLVGTreeProduct::getOutput),
                by<PLVGTreeProduct>("withered_operation", [](const auto& p) { return entry(*p.getWitheredOperation()); }),
                lists<PLPoint>("poly_points", &PLVGTreeProduct::getPolyPoints), is("tree_type", &PLVGTreeProduct::getTreeType)}},
    {1, 6,
        GRID + Columns{is("total_slots", &PLVGMakerProduct::getTotalSlots), is("available_slots", &PLVGMakerProduct::getAvailableSlots),
                   lists<PLVGMakerOperations>("operations", &PLVGMakerProduct::getOperations),
                   is("construction_time", &PLVGMakerProduct::getConstructionTime),
                   by<PLVGMakerProduct>("construction_speedup_cost",
                       [](const auto& p) { return fields(p.getConstructionSpeedupCostType(), p.getConstructionSpeedupCost()); }),
                   is("makers_type", &PLVGMakerProduct::getMakersType), lists<PLVGSlotsInfo>("slots_info", &PLVGMakerProduct::getSlotsInfo),
                   is("max_count", &PLVGMakerProduct::getMaxCount), is("_boostUpDuration", &PLVGMakerProduct::getBoostUpDuration),
                   is("_boostUpPrice", &PLVGMakerProduct::getBoostUpPrice), is("_boostUpFactor", &PLVGMakerProduct::getBoostUpFactor)}},
    {1, 7,
        GRID + Columns{is("initial_storage_capacity", &PLVGStorageProduct::getInitialStorageCapacity),
                   by<PLVGStorageProduct>("storage_upgrade_info", [](const auto& p) {
                       std::vector<Ref<PLVGUpgradeInfo>> steps;        // the map has "10" before "2"
                       // Walks the levels from 2 upwards and stops at the first one without an
                       // upgrade. A column that mentions level 1 or skips a level would therefore
                       // give a shorter answer and fail.
                       for (int level = 2; auto* step = p.getUpgradeForLevel(level); ++level) steps.emplace_back(step);
                       return entries<PLVGUpgradeInfo>(&steps);
                   })}},
    {1, 8,
        GRID_ITEM + Columns{by<PLVGObstacleItem>("operations", [](const auto& p) { return entry(*p.getOperations()); }),
                        is("obstacle_type", &PLVGObstacleItem::getObstacleType), is("is_animatable", &PLVGObstacleItem::getIsAnimatable),
                        lists<PLPoint>("poly_points", &PLVGObstacleItem::getPolyPoints)}},
    {1, 9,
        GRID + Columns{lists<PLVGUnlockInfo>("slot_unlock_info", &PLVGRoadsideShopProduct::getSlotsUnlockInfo),
                   lists<WTObject>("slot_social_unlock_info", &PLVGRoadsideShopProduct::getSlotsSocialUnlockInfo),
                   is("sale_delete_cost", &PLVGRoadsideShopProduct::getSaleDeleteCost),
                   is("free_ad_time_interval", &PLVGRoadsideShopProduct::getFreeAdTimeInterval),
                   is("free_ad_cost", &PLVGRoadsideShopProduct::getFreeAdCost)}},
    {1, 10,
        GRID_ITEM + Columns{is("min_version", &PLVGExpansionItem::getMinVersion),
                        lists<PLVGOperationInformation>("unlock_info", &PLVGExpansionItem::getUnlockInformation),
                        is("unlock_level", &PLVGExpansionItem::getUnlockLevel), is("description*", &PLVGExpansionItem::getDescription),
                        is("xp", &PLVGExpansionItem::getXp)}},
    {1, 11,
        GRID + Columns{is("animal_count", &PLVGPetHouseProduct::getLimitCount), is("animal_type", &PLVGPetHouseProduct::getAnimalType),
                   is("is_fenced", &PLVGPetHouseProduct::getIsFenced), is("resting_area", &PLVGPetHouseProduct::getRestingArea),
                   is("playing_area", &PLVGPetHouseProduct::getPlayingArea),
                   lists<PLVGFeedInfo>("feed_info", &PLVGPetHouseProduct::getFeedInfo),
                   is("feeding_bowl_info", &PLVGPetHouseProduct::getFeedingBowlInfo)}},
    {1, 12,
        SOLD + Columns{is("animal_type", &PLVGPetProduct::getAnimalType), is("animal_sub_type", &PLVGPetProduct::getAnimalSubType),
                   is("energy_last_duration", &PLVGPetProduct::getEnergyLastDurationTime),
                   is("walking_speed", &PLVGPetProduct::getWalkingSpeed), is("running_speed", &PLVGPetProduct::getRunningSpeed),
                   is("min_action_loop", &PLVGPetProduct::getMinActionLoop), is("max_action_loop", &PLVGPetProduct::getMaxActionLoop),
                   is("high_energy_threshold", &PLVGPetProduct::getHighEnergyThreshold),
                   is("low_energy_threshold", &PLVGPetProduct::getLowEnergyThreshold), is("min_distance", &PLVGPetProduct::getMinDistance),
                   is("action_table", &PLVGPetProduct::getActionTable), is("purchase_ticket_cost", &PLVGPetProduct::getCostInTickets),
                   lists<WTObject>("autonomy_states", &PLVGPetProduct::getAutonomousStates),
                   is("xp_cooling_time", &PLVGPetProduct::getXpCoolingTime),
                   is("xp_cooling_time_reward_xps", &PLVGPetProduct::getXpCoolingTimeRewardXps)}},
    {2, 1, PACK},
    {2, 2, PACK},
    {2, 3,
        OBJECT + Columns{is("type", &PLVGQuestItem::getType), is("sub_type", &PLVGQuestItem::getSubType),
                     stages("count", &PLVGQuestItem::getCount), is("item_key", &PLVGQuestItem::getItemId),
                     stages("reward_xp", &PLVGQuestItem::getXP),
                     stages("reward_currency", &PLVGQuestItem::getCurrencyType, &PLVGQuestItem::getCurrencyValue),
                     stages("reward_items", &PLVGQuestItem::getRewardItemMetaKey), is("unlock_level", &PLVGQuestItem::getUnlockLevel),
                     is("sorting_order", &PLVGQuestItem::getSortingOrder), stages("stage_timer", &PLVGQuestItem::getTimerMinutes),
                     is("min_version", &PLVGQuestItem::getMinimumVersion), is("max_version", &PLVGQuestItem::getMaximumVersion)}},
    {2, 4, OBJECT + Columns{by<PLVGMetaJson>("_id", [](const auto& p) { return text(p.getID()); })}},
    {2, 5,
        OBJECT + Columns{is("npc_constants", &PLVGGameConstants::getNPCConstants),
                     is("invite_constants", &PLVGGameConstants::getInviteConstants),
                     is("rate_us_constants", &PLVGGameConstants::getRateUsConstants),
                     is("train_order_constants", &PLVGGameConstants::getTrainOrderConstants),
                     is("peddler_constants", &PLVGGameConstants::getPeddlerConstants),
                     is("mine_constants", &PLVGGameConstants::getMoleMineConstants)}},
    {2, 7,
        OBJECT +
            Columns{is("xp_multiplier", &PLVGOrderClient::getXpMultiplier), is("coin_multiplier", &PLVGOrderClient::getCoinMultiplier)}},
    {2, 8,
        OBJECT + Columns{is("dialog_text*", &PLVGNpcVisitor::getDialogText), is("walking_speed", &PLVGNpcVisitor::getWalkingSpeed),
                     is("idle_interval", &PLVGNpcVisitor::getIdleInterval), is("success_rate", &PLVGNpcVisitor::getSuccessRate),
                     is("coin_multiplier", &PLVGNpcVisitor::getCoinMultiplier)}},
    {2, 9,
        OBJECT + Columns{is("description*", &PLVGGiftCatalogItem::getGiftDesc), is("no_of_vouchers", &PLVGGiftCatalogItem::getNoOfVoucher),
                     is("gems_awarded", &PLVGGiftCatalogItem::getGemsAwarded), is("display_order", &PLVGGiftCatalogItem::getDisplayOrder),
                     is("min_version", &PLVGGiftCatalogItem::getMinimumVersion),
                     is("max_version", &PLVGGiftCatalogItem::getMaximumVersion)}},
    {2, 10,
        OBJECT + Columns{is("premium_plays_day", &PLVGDailyLoginBonus::getPremiumPlaysCount),
                     is("number_of_goods_items", &PLVGDailyLoginBonus::getGoodsItemsCount),
                     is("number_of_tools_items", &PLVGDailyLoginBonus::getToolssItemsCount),
                     is("number_of_expansion_items", &PLVGDailyLoginBonus::getExpsItemsCount),
                     is("number_of_gems_items", &PLVGDailyLoginBonus::getGemsItemsCount),
                     is("number_of_coins_items", &PLVGDailyLoginBonus::getCoinsItemsCount),
                     is("prob_goods", &PLVGDailyLoginBonus::getGoodsItemsProb), is("prob_tools", &PLVGDailyLoginBonus::getToolssItemsProb),
                     is("prob_expansions", &PLVGDailyLoginBonus::getExpsItemsProb), is("prob_gems", &PLVGDailyLoginBonus::getGemsItemsProb),
                     is("prob_coins", &PLVGDailyLoginBonus::getCoinsItemsProb),
                     is("coin_base_amount", &PLVGDailyLoginBonus::getCoinsBaseAmount),
                     is("coin_rand_min", &PLVGDailyLoginBonus::getCoinsMinRand), is("coin_rand_max", &PLVGDailyLoginBonus::getCoinsMaxRand),
                     by<PLVGDailyLoginBonus>("gems_amount",
                         [](const auto& p) { return "[" + fields(p.getGemsAmountAtLevel(0), p.getGemsAmountAtLevel(9)) + "]"; }),
                     by<PLVGDailyLoginBonus>("premium_cost_list",
                         [](const auto& p) { return "[" + fields(p.getcostForMove(0), p.getcostForMove(1), p.getcostForMove(7)) + "]"; })}},
    {2, 11,
        OBJECT + Columns{is("description*", &PLVGTicketItem::getDescription), is("probability", &PLVGTicketItem::getProbability),
                     is("gems_cost", &PLVGTicketItem::getGemsCost)}},
    {3, 1, MADE + Columns{lists<PLVGInputInfo>("input", &PLVGBarnProduct::getInput), is("parent_key", &PLVGBarnProduct::getParentKey)}},
    {3, 2, MADE + Columns{is("total_states", &PLVGCropProduct::getTotalStates)}},
    {3, 3, DELIVERED + Columns{by<PLVGOutputProducts>("_id", [](const auto& p) { return text(p.getID()); })}},
    {3, 4, DELIVERED + Columns{by<PLVGOutputProducts>("_id", [](const auto& p) { return text(p.getID()); })}},
    {3, 5, GOOD + Columns{is("type", &PLVGObstacleProduct::getType)}},
};

// Numbers may be written in two ways, the members of JSON objects stand in any order.
bool same(const std::string& column, const std::string& answer) {
    // The column is parsed and written again by the same function that writes the map of the
    // object, so spacing and order of members no longer count. Only objects are treated so: a JSON
    // array, which begins with a square bracket, has to match as plain text.
    if (column.starts_with('{')) return text(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(column))) == answer;
    if (column == answer) return true;
    char* endOfColumn;
    char* endOfAnswer;
    // strtod stops at the first character that is no part of a number, so "1,20" ends at the comma
    // and lists are not compared as numbers. An empty text leaves nothing behind and counts as 0,
    // which lets a null column match a getter that answers 0.
    const double a = std::strtod(column.c_str(), &endOfColumn), b = std::strtod(answer.c_str(), &endOfAnswer);
    // Both texts must have been used up. The tolerance absorbs what is lost when a stored double
    // is kept and printed as a float, and lets "4.50" equal "4.5".
    return !*endOfColumn && !*endOfAnswer && std::abs(a - b) < 1e-4;
}

class ProductTest : public GameWorld {
protected:
    // Gives a handle to the working file of a store, the same path that the edge cases overwrite.
    // It is opened for writing because those cases change rows before they load. The caller owns
    // the handle through the Ref.
    static Ref<WTSqliteDbManager> open(int store) {
        WTSqliteStatus status;
        return Ref<WTSqliteDbManager>::adopt(
            WTSqliteDbManager::getNewInstance(VGLoadUtil::getStorePathForId(store), WTSqliteDbManager::READ_WRITE, status));
    }
};

// Goes from the tables to the objects: for each category the number of rows must agree, each item
// must be found under its key, and each listed column must match its getter.
TEST_F(ProductTest, EveryRowAnswersItsColumnsInBothLanguages) {
    // The third pass returns to English, so French texts left over from the second would show as
    // mismatches.
    for (const int language : {kLanguageEnglish, kLanguageFrench, kLanguageEnglish}) {
        // Has to come before loading. The names of the starred columns are worked out after it, so
        // query and objects speak the same language.
        VGGameLoader::sharedInstance()->changeLanguage(language);
        VGCatalogueReading reading;
        ASSERT_TRUE(loadCatalogue());
        reading.keep(false);
        int rows = 0;
        for (const Category& category : CATEGORIES) {
            WTSqliteStatus status;
            const Ref<WTSqliteDbManager> database = open(category.store);
            // Gives "store1cat2prods" or "store3cat1prods"; in store 2 the tables end in "items"
            // instead.
            const std::string table = "store" + std::to_string(category.store) + "cat" + std::to_string(category.number) +
                                      (category.store == 2 ? "items" : "prods");
            // The cast gives null both when the category is absent and when it is of another
            // class. The loop cannot go on without it, hence the assertion.
            const auto* found = dynamic_cast<const VGCategory*>(
                VGObject::getCategory(static_cast<unsigned>(category.store), static_cast<unsigned>(category.number)));
            ASSERT_TRUE(found) << table;
            // Catches rows that were skipped during loading, which the loop below could not notice
            // because it only visits loaded items. If the query yields no value, the comparison
            // fails as well.
            EXPECT_EQ(std::to_string(found->getItems()->count()), database->getFirstValue("select count(*) from " + table, {}, status))
                << table;
            for (const auto& [id, item] : *found->getItems()) {
                const auto* object = dynamic_cast<const VGObject*>(item.get());
                // Character 5 of the table name is the store digit, so item 7 of "store1cat2prods"
                // has the key "1_2_7". Pointers are compared: the lookup must give the very object
                // held by the category, not an equal one. Taking one character works only while
                // store numbers have one digit.
                EXPECT_EQ(VGObject::getObjectForKey(table.substr(5, 1) + "_" + std::to_string(category.number) + "_" + std::to_string(id)),
                    object);
                for (const Column& column : category.columns) {
                    std::string name = column.name;
                    // Takes off the star and asks for the name of the column in the current
                    // language.
                    if (name.back() == '*') name = VGLoadUtil::getLocalName(name.substr(0, name.size() - 1));
                    // A column name cannot be bound as a parameter, so it is written into the
                    // statement, while the id is bound. A null value becomes the empty text that
                    // the getters' answers use for it.
                    const std::string stored =
                        database->getFirstValue("select " + name + " from " + table + " where _id = ?", {std::to_string(id)}, status)
                            .value_or("");
                    // Without this check a misspelt column name would yield an empty text, and an
                    // empty or zero answer would then seem to match.
                    ASSERT_TRUE(status.isSuccess()) << status.getMessage();
                    // The predicate form prints both texts when they differ, and the loop goes on,
                    // so one run shows each column that disagrees.
                    EXPECT_PRED2(same, stored, column.read(*object)) << table << " " << object->getName() << ": " << name;
                }
                ++rows;
            }
        }
        // Guards against an empty success: with empty tables the counts would agree at 0 and no
        // column would be compared.
        EXPECT_GT(rows, 150);
    }
}

// What columns may hold besides the shipped rows: the change, the object it concerns, what its getter gives, the status.
TEST_F(ProductTest, RowsAtTheEdgeOfWhatIsAllowed) {
    // One change to one row. The table is given without its "store1" prefix, and the change is the
    // part of an SQL update between "set" and "where", so it may touch several columns at once.
    struct Case {
        int store;
        const char* table;
        const char* change;
        const char* key;
        // The struct is used differently here: its name holds the expected answer instead of a
        // column name, and read fetches the actual one.
        Column expected;
        // Only cases where loading has to fail name a status; the others expect success.
        int status = WTSqliteStatus::SUCCESS;
    };
    // A refused value ends the load with this status, but the object stays reachable with what was
    // read before. With slots_info "1,10,5|1,-1,9|1,30,12" the first slot is kept, the second is
    // refused for its -1 and the third is not added, so the count is 1. Columns read later keep
    // their defaults, which is why many of these cases ask whether a later list is still null.
    constexpr int INVALID = WTSqliteStatus::INVALID_DATA;
    // Puts the expected text first in the Column and wraps the function so that its result goes
    // through text, whether it is a flag, a number or a string.
    const auto read = [](auto function, const char* value) {
        return Column{value, [function](const VGObject& object) { return text(function(object)); }};
    };
// Makes a function that sees the object as o, cast to the given class. Commas in the expression
// must stand inside parentheses, as in fields(a, b), or the preprocessor takes them for further
// arguments.
#define OF(type, expression) [](const VGObject& object) { const auto& o = dynamic_cast<const type&>(object); return expression; }
    // Accepted oddities are pinned too. An xp_ of 70000 wraps in 16 bits to 70000 - 65536 = 4464,
    // and a null animal_count reads as 65535. Of two speedup costs the first counts. Outputs of 2
    // and 3 add up to 5, while the output string names the last. A level given twice keeps the
    // later entry, hence capacity 200. Backslashes before quotes in some JSON values are really
    // stored, as SQLite does not interpret them.
    const Case cases[] = {
        {1, "cat1prods", "_min_version = 0.5, _max_version = 0", "1_1_1",
            read(OF(VGProduct, fields(o.getMinVersion(), o.getMaxVersion())), "1,-1")},
        {1, "cat1prods", "_min_version = null, _max_version = null", "1_1_1",
            read(OF(VGProduct, fields(o.getMinVersion(), o.getMaxVersion())), "1,-1")},
        {1, "cat1prods", "_name = null, _resource_info = '1,3,1,1|2,1,0,2'", "1_1_1",
            read(OF(VGProduct,
                     fields(o.getName(), o.getResourceVersion(1), o.isResourceLocal(2), o.getResourceExtension(2), o.getResourceVersion(5),
                         o.getResourceExtension(5), o.getResourceCheckPath(1), o.getResourceCheckPath(2))),
                ",3,0,2,-1,1,1_3.png,/2/")},
        {1, "cat1prods", "_resource_info = null", "1_1_1", read(OF(VGProduct, o.getResourceCheckPath(1)), "1_-1.png")},
        {1, "cat1prods", "_visible_to = '0|1|2'", "1_1_1", read(OF(VGProduct, o.isVisibleTo(1)), "0")},
        {1, "cat1prods", "_visible_to = '2|1|2'", "1_1_1", read(OF(VGProduct, fields(o.isVisibleTo(2), o.isVisibleTo(3))), "1,0")},
        {1, "cat1prods", "_buy_buckets = '2,-5,0,0'", "1_1_1", read(OF(VGProduct, o.getVisibleFromLevel()), "0"), INVALID},
        {1, "cat1prods", "xp_ = 70000, is_movable = 2, is_fence = null", "1_1_1",
            read(OF(PLVGDecorationProduct, fields(o.getXP(), o.getIsMovable(), o.getIsFence())), "4464,1,0")},
        {1, "cat1prods", "price_rate_ = -0.5", "1_1_1", read(OF(VGProduct, o.isActive()), "1"), INVALID},
        {1, "cat2prods", "animal_count = null, feed_info = null, path_points = ''", "1_2_2",
            read(OF(PLVGHabitantProduct, fields(o.getLimitCount(), !o.getFeedInfo(), o.getPathPoints()->count())), "65535,1,0")},
        {1, "cat2prods", "speedup_cost = '1,-5'", "1_2_2", read(OF(PLVGHabitantProduct, !o.getOutput()), "1"), INVALID},
        {1, "cat5prods", "speedup_cost = '1,40000'", "1_5_1", read(OF(PLVGTreeProduct, !o.getOutput()), "1"), INVALID},
        {1, "cat5prods", "speedup_cost = '1,12|2,7', output = '3,2,5,2|3,2,6,3'", "1_5_1",
            read(OF(PLVGTreeProduct, fields(o.getSpeedupCurrencyType(), o.getSpeedupCost(), o.getOutputCount(), o.getOutputString())),
                "1,12,5,3_2_6")},
        {1, "cat6prods", "slots_info = '1,10,5|1,-1,9|1,30,12'", "1_6_1", read(OF(PLVGMakerProduct, o.getSlotsInfo()->count()), "1"),
            INVALID},
        {1, "cat7prods", "storage_upgrade_info = '1,100,3_4_1,1,3_4_2,1,3_4_3,1,0|2,1,a,1,b,1,c,1,0|2,200,a,1,b,1,c,1,2'", "1_7_1",
            read(OF(PLVGStorageProduct,
                     fields(o.getUpgradeInfo()->count(), o.getUpgradeForLevel(2)->getUpgradeCapacity(),
                         o.getUpgradeForLevel(1)->isImageUpdateRequired(), o.getUpgradeForLevel(2)->isImageUpdateRequired())),
                "2,200,0,1")},
        {1, "cat7prods", "storage_upgrade_info = '2,200,a,1,b,1,c,1,0|3,250,3_4_1,2,3_4_2,-1,3_4_3,2,1'", "1_7_1",
            read(OF(PLVGStorageProduct, o.getUpgradeInfo()->count()), "1"), INVALID},
        {1, "cat8prods", "operations = '3,5,1|3,5,2', poly_points = null", "1_8_1",
            read(OF(PLVGObstacleItem, fields(o.getOperations()->getId(), !o.getPolyPoints())), "3_5_1,1")},
        {1, "cat9prods", "free_ad_cost = -1", "1_9_1", read(OF(PLVGRoadsideShopProduct, o.getSaleDeleteCost()), "1"), INVALID},
        {1, "cat12prods", "purchase_ticket_cost = '{\"2_11_1\":-1}'", "1_12_1", read(OF(PLVGPetProduct, !o.getAutonomousStates()), "1"),
            INVALID},
        {2, "cat1items", "display_order = null, price_tier = null, min_version = 0.5, max_version = 0", "2_1_1",
            read(OF(PLVGInAppItem, fields(o.getDisplayOrder(), o.getPriceTier(), o.getMinmumVersion(), o.getMaximumVersion())),
                "999,-1,1,-1")},
        {2, "cat1items", "value = 4.5, available_sale_values = '{\\\"20\\\":3.99}', available_sale_sku = '10,20'", "2_1_1",
            read(OF(PLVGInAppItem, fields(o.getOfferValueForRate(20), o.getOfferValueForRate(50), o.isSaleSKUAddedForSalePercent(20),
                                       o.isSaleSKUAddedForSalePercent(50))),
                "3.99,4.5,1,0")},
        {2, "cat3items", "description = 'Harvest _ crops in - minutes', count = '1,10|2,25', stage_timer = null", "2_3_1",
            read(OF(PLVGQuestItem, o.getDescription(2) + "; " + o.getDescription(3)),
                "Harvest 25 crops in - minutes; Harvest 0 crops in - minutes")},
        {2, "cat3items", "description = '_ in -', count = '1,10', stage_timer = '1,5'", "2_3_1",
            read(OF(PLVGQuestItem, o.getDescription(1)), "10 in 5")},
        {2, "cat5items", "invite_constants = null, npc_constants = '[', mine_constants = '{\\\"a\\\":1}'", "2_5_1",
            read(OF(PLVGGameConstants, fields(o.getInviteConstants()->count(), !o.getNPCConstants(), o.getMoleMineConstants())),
                R"(0,1,{"a":1})")},
        {2, "cat5items", "train_order_constants = '{\"train_shortcut_cost\":-1}'", "2_5_1",
            read(OF(PLVGGameConstants, !o.getPeddlerConstants() && !o.getMoleMineConstants()), "1"), INVALID},
        {2, "cat9items", "start_time = '', probabilities = '[{\"meta_id\":\"0\",\"probability\":1}]'", "2_9_1",
            read(OF(PLVGGiftCatalogItem, fields(o.isTimeBase(), Ref<WTMap>::adopt(o.getGiftItemInfoR())->count())), "0,0")},
        {2, "cat9items", "probabilities = '[{\"meta_id\":\"3_5_1\",\"probability\":0.5,\"type\":1,\"quantity\":2}]'", "2_9_1",
            read(OF(PLVGGiftCatalogItem, text(Ref<WTMap>::adopt(o.getGiftItemInfoR()).get())),
                R"({"meta_id":"3_5_1","quantity":2,"type":1})")},
        {2, "cat9items", R"(probabilities = '[{"meta_id":"3_5_1","probability":0.5},{"meta_id":"3_5_2","probability":2}]')", "2_9_1",
            read(OF(PLVGGiftCatalogItem, weightsOf(o)), R"({"3_5_1":0.500000,"3_5_2":2},2.5)")},
        {2, "cat10items", "gems_amount = '[5,10,15]', premium_cost_list = null", "2_10_1",
            read(OF(PLVGDailyLoginBonus,
                     fields(o.getGemsAmountAtLevel(1), o.getGemsAmountAtLevel(7), o.getGemsAmountAtLevel(-1), o.getcostForMove(0))),
                "10,15,5,0")},
        {2, "cat10items", "premium_cost_list = '[5,-1,8]'", "2_10_1", read(OF(VGObject, o.getID()), "1"), INVALID},
        {2, "cat11items", "gems_cost = -1", "2_11_1", read(OF(VGObject, o.getID()), "1"), INVALID},
        {3, "cat1prods", "input = null, parent_key = null", "3_1_1",
            read(OF(PLVGBarnProduct, fields(!o.getInput(), o.getParentKey())), "1,")},
        {3, "cat2prods", "sell_price_range_ = '5,-1,9'", "3_2_1",
            read(OF(PLVGCropProduct, fields(o.getDescription(), o.getTotalStates())), ",3"), INVALID},
        {3, "cat2prods", "sell_price_range_ = '4'", "3_2_1",
            read(OF(PLVGCropProduct, fields(o.getMinSellPrice(), o.getDefaultSellPrice(), o.getMaxSellPrice())), "4,0,0")},
        {3, "cat2prods", "speedup_cost = '1,-2'", "3_2_1", read(OF(PLVGCropProduct, fields(o.getOutputCount(), o.getTotalStates())), "0,3"),
            INVALID},
        {3, "cat5prods", "type = 2", "3_5_1",
            read(OF(PLVGObstacleProduct, fields(o.getProcessingTime(), o.getTrainOrderGroup(), o.getType())), "0,,2")},
    };
#undef OF
    // Loads the whole catalogue once; each case then reads only its own store again on top of it.
    ASSERT_TRUE(loadCatalogue());
    for (const Case& c : cases) {
        // Starts each case from an unchanged copy, so changes do not add up and the order of the
        // cases does not matter. Without overwrite_existing, copy_file reports an error when the
        // file is already there.
        std::filesystem::copy_file(assets() + std::to_string(c.store) + ".sqlite", VGLoadUtil::getStorePathForId(c.store),
            std::filesystem::copy_options::overwrite_existing);
        WTSqliteStatus status;
        // The id is what follows the last underscore: "1_12_1" gives "1" and "1_2_2" gives "2".
        const std::string id = std::string(c.key).substr(std::string(c.key).rfind('_') + 1);
        // The handle is a temporary, so this reference to it is gone at the end of the statement,
        // before populate reads the changed file.
        open(c.store)->executeUpdateQuery(
            "update store" + std::to_string(c.store) + c.table + " set " + c.change + " where _id = " + id, status);
        // A change with a typing error would leave the row as shipped, and the case would then
        // judge the wrong data.
        ASSERT_TRUE(status.isSuccess()) << status.getMessage() << c.change;
        const VGCatalogueReading reading;
        // Does not stop on a mismatch, because the state of the object after the load is worth
        // seeing as well.
        EXPECT_EQ(PLVGStores::populate(c.store), c.status) << c.change;
        // Must succeed even when the status is INVALID, since a refused column does not remove the
        // object.
        const VGObject* object = VGObject::getObjectForKey(c.key);
        ASSERT_TRUE(object) << c.key;
        EXPECT_EQ(c.expected.read(*object), c.expected.name) << c.change;
    }
}

TEST_F(ProductTest, CategoriesChooseByLevel) {
    ASSERT_TRUE(loadCatalogue());
    // Takes ownership of the map returned and lists its ids, each followed by a space. A null map
    // gives "none", which keeps it apart from an empty one, which gives an empty text.
    const auto keys = [](WTMapI* owned) {
        const auto map = Ref<WTMapI>::adopt(owned);
        std::string all;
        if (!map) return std::string("none");
        for (const auto& [id, item] : *map) all += std::to_string(id) + " ";
        return all;
    };
    const auto* crops = dynamic_cast<const VGCategory*>(VGObject::getCategory(3, 2));
    std::string expected;
    // Works out the answer independently from the items themselves. It is compared as text, so the
    // maps returned have to iterate in the same order as the category.
    for (const auto& [id, item] : *crops->getItems())
        if (static_cast<const VGProduct*>(item.get())->getVisibleFromLevel() <= 4) expected += std::to_string(id) + " ";
    // The limit is inclusive: a crop visible from level 4 belongs to the answer.
    EXPECT_EQ(keys(crops->getProductsTillLevelN(4)), expected);
    // With 0 as the second argument the range has no effective lower end and gives the same crops.
    // This also means that no crop up to level 4 may be inactive in the shipped store.
    EXPECT_EQ(keys(crops->getActiveProductsBetweenLevels(4, 0)), expected);
    // When nothing qualifies, the answer is a null map and not an empty one, so callers have to
    // check for it.
    EXPECT_EQ(keys(crops->getProductsTillLevelN(0)), "none");
    // Equal bounds still give a result, here crop 1 alone.
    EXPECT_EQ(keys(crops->getActiveProductsBetweenLevels(1, 1)), "1 ");
}

// A category that the game does not know
TEST_F(ProductTest, UnknownCategoriesStayEmpty) {
    ASSERT_TRUE(loadCatalogue());
    for (const int store : {1, 2, 3}) {
        WTSqliteStatus status;
        const std::string table = "store" + std::to_string(store) + "cats";
        // Copies the row of category 1 under the number 13, which is above the numbers listed in
        // CATEGORIES. The values go in by position, so they must follow the column order of the
        // table.
        open(store)->executeInsertQuery(
            "insert into " + table + " select 13, _name, _name_fr, _resource_info, 0 from " + table + " where _id = 1", status);
        const VGCatalogueReading reading;
        // A category number without a class of its own is no error; loading goes on and reports
        // success.
        EXPECT_EQ(PLVGStores::populate(store), WTSqliteStatus::SUCCESS);
        // The category itself is created, and its items are an empty map rather than null, so code
        // that walks through them needs no special case.
        EXPECT_EQ(dynamic_cast<const VGCategory*>(VGObject::getCategory(static_cast<unsigned>(store), 13))->getItems()->count(), 0u);
    }
    // A store number beyond the three used above is accepted in the same way and reports success.
    EXPECT_EQ(PLVGStores::populate(4), WTSqliteStatus::SUCCESS);
}

}
