// The next train: three cars, each for a good that the player knows, and when it comes.
#include "Game.h"
#include "PLTrainOrdersManager.h"

#include "PLDeltaManager.h"
#include "PLSavePause.h"
#include "PLTrainOrderJsonManager.h"
#include "PLTrainOrderModel.h"
#include "PLUITrain.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "VGObject.h"
#include "WTArray.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace {

// Three cars of three orders make the nine places of the popup, with the ids "0" to "8".
constexpr int CARS = 3, ORDERS_OF_A_CAR = 3;

// Every hour another third of the goods, and not the same for all players.
std::string groupOf(const std::string& userId, std::int64_t sinceStart) {
    constexpr std::int64_t AN_HOUR = 3600;
    // Only the remainder by 3 matters; an id that does not begin with a number counts as 0.
    const auto user = static_cast<std::int64_t>(std::strtoull(userId.c_str(), nullptr, 10) % 3);
    constexpr const char* GROUPS[] = {"C", "A", "B"};
    // User 7 has remainder 1. Two hours after the start the index is (1 + 1 + 2) % 3 = 1, so "A";
    // an hour earlier it was 0, so "C". A clock before the start counts as hour 0, which keeps the
    // index from going negative.
    return GROUPS[(user + 1 + std::max<std::int64_t>(0, sinceStart) / AN_HOUR % 3) % 3];
}

}

// Replaces the train and its orders together. On a visit it does nothing, so a neighbour's train
// is not overwritten. The second flag is not used.
void PLTrainOrdersManager::generateNewTrainOrders(std::int64_t delay, bool, bool useInterval, bool arriveNow) {
    if (isVisiting() || !isTrainOrdersEnabled()) return;
    const PLSavePause pause = PLSavePause::begin("the next train is being loaded");
    const int level = player()->getLevel();
    const Ref<PLTrainOrderJsonManager> coins = makeRef<PLTrainOrderJsonManager>();
    // Goods are chosen one level below the player's, but not below level 1, while the coins are
    // drawn for his real level.
    const Ref<WTMap> goods = Ref<WTMap>::adopt(getCandidatesR(coins, std::max(1, level - 1)));
    orders_ = makeRef<WTMap>();
    if (!train_) train_ = makeRef<PLTrainModel>();
    train_->resetCarsMap();
    // The number must change before the cars are added, as addCar() copies it into each order.
    // Order ids repeat from train to train, and this number tells old answers from new ones.
    train_->updateTrainSessionNum();
    int cars = 0, xps = 0;
    // Fewer suitable goods make a shorter train; with none it has no orders at all.
    for (; cars < CARS && goods->count() > 0; ++cars) {
        // Each good weighs 1, so the count is the total weight and all have the same chance. The
        // drawn one is removed, because the orders are kept by good and a second car with it would
        // replace the first.
        const std::string good = PLUtil::getByProbability(goods, static_cast<double>(goods->count()));
        goods->deleteValueForKey(good);
        xps += addCar(cars, good, coins->drawCoins(level));
    }
    // After three cars "0" to "2" the closing car gets "3".
    train_->updateTrainCar(std::to_string(cars), kTrainCarLast, kTrainColorNone);
    train_->setHelpUsedOrderCount(0);
    train_->setTrainArrivedAt(getNextArrival(delay, useInterval, arriveNow));
    // The points stay at zero until setTrainPointsIfMissing() is called, which the popup does at
    // home.
    train_->setTrainOrderRewardTrainPoints(0);
    train_->setTrainOrderRewardVouchers(constants() ? static_cast<int>(constant("tickets_reward_count", 15)) : 0);
    // Nine orders of 10 give 90; with a drawn factor of 1.5 the train brings 135, fractions cut
    // off.
    train_->setTrainOrderRewardXps(static_cast<int>(
        static_cast<float>(xps) * PLUtil::getRandomNumberInRange(factor("xp_scale_factor_min"), factor("xp_scale_factor_max"))));
    PLDeltaManager::sharedDeltaManager(true)->addObject(train_, kObjectTrain);
}

// The caller owns the map and has to adopt it. It may be empty.
WTMap* PLTrainOrdersManager::getCandidatesR(PLTrainOrderJsonManager* coins, int level) const {
    constexpr std::int64_t TRAINS_BEGAN = 1388534400;
    const std::string group = groupOf(player()->getUserId(), now() - constant("train_order_start_time", TRAINS_BEGAN));
    const Ref<WTArray> known = Ref<WTArray>::adopt(PLUtil::getUnlockedGoodsTillLevelR(level, "12346"));
    auto* goods = new WTMap();
    for (std::size_t i = 0; i < known->count(); ++i) {
        const auto* good = known->getValueAtIndex<PLVGStorageOperationProduct>(i);
        // The coins of an order are counted in those that one piece brings.
        if (good && good->getTrainOrderGroup() == group && good->getOrderRewardCoins() > 0) goods->setDouble(good->getKey(), 1);
    }
    const WTArray* excluded = coins->getExcludedItemsForLevel(level);
    for (std::size_t i = 0; excluded && i < excluded->count(); ++i) goods->deleteValueForKey(excluded->getStringValueAtIndex(i, ""));
    return goods;
}

// The key must come from getCandidatesR(): the good is used without a check, and its coins per
// piece serve as divisor.
int PLTrainOrdersManager::addCar(int car, const std::string& key, int coins) {
    const auto* good = dynamic_cast<const PLVGStorageOperationProduct*>(VGObject::getObjectForKey(key));
    train_->updateTrainCar(std::to_string(car), static_cast<pl_kTrainCarsType>(good->getTrainOrderCarType()),
                           static_cast<pl_kTrainCarsColorType>(PLUtil::getRandomNumberInRange(kTrainColorRed, kTrainColorGreen, 123)));
    // For 100 drawn coins and 7 a piece the order wants 14 pieces and pays 98. With 3 coins it
    // still wants 1, and with 200 the limit of 15 cuts the 28.
    const int count = std::min(std::max(1, coins / good->getOrderRewardCoins()), getMaxItemCount()),
              xps = count * good->getOrderRewardXps();
    const Ref<WTArray> orders = makeRef<WTArray>();
    for (int i = 0; i < ORDERS_OF_A_CAR; ++i) {
        const Ref<PLTrainOrderModel> order = makeRef<PLTrainOrderModel>();
        // Car 2, order 1 gives id 7; the popup uses this number as the place of the cell.
        order->setOrderId(std::to_string(car * ORDERS_OF_A_CAR + i));
        order->setMetaId(key);
        order->setItemCount(count);
        order->setUserId(player()->getUserId());
        order->setTrainSessionNum(train_->getTrainSessionNum());
        order->setRewardCoins(count * good->getOrderRewardCoins());
        order->setRewardXps(xps);
        order->setRewardTrainPoints(getPointsForHelp(xps));
        PLDeltaManager::sharedDeltaManager(true)->addObject(order, kObjectTrainOrder);
        orders->addValue(order);
    }
    orders_->set(key, orders);
    // The sum for the whole car, from which the reward of the train is made.
    return ORDERS_OF_A_CAR * xps;
}

int PLTrainOrdersManager::getMaxItemCount() {
    // Zero or less in the settings means no limit.
    const auto most = static_cast<int>(constant("item_max_quantity", 15));
    return most > 0 ? most : std::numeric_limits<int>::max();
}

// A neighbour's game may be older, and its train ask for more than a new one here.
int PLTrainOrdersManager::getMaxHelpItemCount() {
    return std::max(getMaxItemCount(), static_cast<int>(constant("item_max_quantity_for_help", 0)));
}

int PLTrainOrdersManager::getPointsForHelp(int xps) {
    // Help is worth at least one point: with a factor of 0.5, 5 give 2 and 1 gives 1 rather than
    // 0.
    return std::max(1, static_cast<int>(static_cast<float>(xps) * factor("train_points_factor_for_help")));
}

// It is seen from afar as long as it takes to come in.
std::int64_t PLTrainOrdersManager::getNextArrival(std::int64_t delay, bool useInterval, bool arriveNow) {
    // The flags go in this order: arriveNow wins over the interval, and the delay counts only when
    // neither is set.
    if (arriveNow) return now() + 1;
    if (useInterval) return now() + getTrainArrivalInterval();
    const PLUITrain* train = makeView(false, false);
    return now() + std::max(delay, train ? static_cast<std::int64_t>(train->getTrainTowardsStationMoveTime()) : 0);
}
