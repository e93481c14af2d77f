/*
 * Keeps the one peddler: a model with his offer and arrival time, and a view made anew for each
 * visit. generatePeddler creates a record without an offer, while updatePeddlerWithItemId chooses
 * good, price and quantity and may set the next arrival. A regular good is drawn from the train's
 * orders or from the unlocked products, and the level's coin limit then bounds how many he brings.
 * Changed models are handed to PLDeltaManager once their values are set.
 */
#include "PLPeddlerManager.h"

#include "Game.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLPeddlerJsonManager.h"
#include "PLPeddlerModel.h"
#include "PLPeddlerUI.h"
#include "PLTrainOrdersManager.h"
#include "PLUtil.h"
#include "PLVGGameConstants.h"
#include "PLVGStorageOperationProduct.h"
#include "WTArray.h"
#include "WTString.h"

#include <algorithm>

namespace {

constexpr const char* USUAL_GOOD = "3_1_2";           // when there is nothing else to offer
constexpr int SPECIAL_ORDER_DELAY = 10;

int timeUntilNextVisit() {
    return PLUtil::getRandomNumberInRange(
        PLPeddlerManager::getConstant("min_time_interval", -1), PLPeddlerManager::getConstant("max_time_interval", -1), 123);
}

}

PLPeddlerManager::PLPeddlerManager() = default;
PLPeddlerManager::~PLPeddlerManager() { removePeddler(); }

int PLPeddlerManager::getConstant(const char* key, int fallback) {
    const PLVGGameConstants* constants = PLUtil::getGameConstants();
    const WTMap* peddler = constants ? constants->getPeddlerConstants() : nullptr;
    return peddler ? WTMap::getIntValueForKey(peddler, key, fallback) : fallback;
}

std::int64_t PLPeddlerManager::getLongestWait() {
    constexpr int OFF_AND_BACK = 300;                 // more than he walks
    return getConstant("max_time_interval", -1) + OFF_AND_BACK;
}

int PLPeddlerManager::getFreeSpecialOrderAvailable() {
    // Never below zero: with 2 free orders and 3 consumed the answer is 0, as it is without a
    // model.
    return model_ ? std::max(0, getConstant("free_special_order_count", 0) - model_->getSpecialOrderConsumedCount()) : 0;
}

bool PLPeddlerManager::loadPeddlerFromServer(WTMap* peddler) {
    model_ = makeRef<PLPeddlerModel>();
    return model_->populate(peddler);
}

// Coming and going

void PLPeddlerManager::loadPeddler() {
    if (!model_) return schedulePeddler();
    removePeddler();
    // The view must exist before the offer is renewed, because updatePeddlerArrivalTime adds its
    // walking time.
    view_ = makeRef<PLPeddlerUI>(model_);
    const std::int64_t leaves = model_->getArrivalTime() + getConstant("peddler_stay_time", PLPeddlerUI::USUAL_STAY);
    // With an arrival at 1000 and a stay of 600, a regular offer is replaced from 1600 on; at 1599
    // one second is left and it still stands. A special order is kept however late it is.
    if (!model_->getIsSpecialOrder() && leaves - now() < 1) updatePeddlerWithItemId(true, "", false);
    view_->schedulePeddlerArrival();
}

void PLPeddlerManager::renewAfterPause() {
    // Who was leaving when his next visit began would walk off first, and then perhaps come for an offer that is over.
    // One whom the player sees coming may be a few steps late.
    const std::int64_t walk = view_ ? static_cast<std::int64_t>(view_->goingTotalTime()) : 0;
    // A peddler seen on his way gets one walking time of grace beyond his arrival; after that he
    // is loaded afresh.
    const bool isLate = view_ && view_->isOnHisWay() && isPast(model_->getArrivalTime() + walk);
    if (view_ && (isLate || view_->isAway())) loadPeddler();
    else if (view_) view_->renewStay();
}

void PLPeddlerManager::schedulePeddler() {
    if (playerLevel() >= getPeddlerUnlockLevel()) generatePeddler(timeUntilNextVisit(), false);
}

void PLPeddlerManager::generatePeddler(std::int64_t delay, bool addWalkTime) {
    // An item of "0" counts as no offer, just like an empty one. Only a view together with a real
    // offer blocks a new peddler.
    const bool offers = model_ && !model_->getItemId().empty() && model_->getItemId() != "0";
    if ((view_ && offers) || playerLevel() < getPeddlerUnlockLevel()) return;
    const Ref<WTMap> record = makeRef<WTMap>();
    record->setString("cid", "1");
    record->setLong("arrival_time", now() + delay);
    loadPeddlerFromServer(record);
    // Comes before the hand-over below, since it may still move the arrival time by the length of
    // the walk.
    displayPeddler(addWalkTime);
    PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectPeddler);
}

void PLPeddlerManager::displayPeddler(bool addWalkTime) {
    removePeddler();
    view_ = makeRef<PLPeddlerUI>(model_);
    // The walking time is known only from the view, so the view is made first and its arrival
    // scheduled last.
    if (addWalkTime) model_->setArrivalTime(model_->getArrivalTime() + static_cast<std::int64_t>(view_->goingTotalTime()));
    view_->schedulePeddlerArrival();
}

void PLPeddlerManager::removePeddler() {
    if (!view_) return;
    // The timers are cancelled before the view is let go, so that none fires for a peddler who is
    // gone.
    view_->unschedualAllSelectors();
    view_->removeFromParent();
    view_ = nullptr;
}

// The offer

void PLPeddlerManager::updatePeddlerWithItemId(bool updateArrival, const std::string& item, bool special) {
    if (!model_) return;
    const int level = playerLevel();
    // Constructing it reads the level table again, so each new offer works with freshly loaded
    // limits.
    const Ref<PLPeddlerJsonManager> levels = makeRef<PLPeddlerJsonManager>();
    std::string good = special ? item : getRegularItemKey(level, levels);
    // Catches an empty draw as well as a special order without a good, so the offer has a key in
    // any case.
    if (good.empty() || good == "0") good = USUAL_GOOD;
    const int unitPrice = getUnitPriceForItem(good, special), quantity = getQuantityForItem(levels, unitPrice, level);
    model_->setItemId(good);
    model_->setPrice(getPriceForItem(unitPrice, quantity));
    model_->setQuantity(quantity);
    // The older entry is shifted first. After A and then B, a new C leaves B as second last and C
    // as last; the other way round, C would stand in both.
    model_->setSecondLastItem(model_->getLastItem());
    model_->setLastItem(good);
    model_->setIsSpecialOrder(special);
    if (updateArrival) updatePeddlerArrivalTime(special);
    PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectPeddler);
}

// Whoever is about to leave must walk off first and then back.
void PLPeddlerManager::updatePeddlerArrivalTime(bool special) {
    const int delay = special ? SPECIAL_ORDER_DELAY : timeUntilNextVisit();
    const float walk = view_ ? view_->goingTotalTime() * (view_->getIsPeddlerGoing() ? 2.0f : 1.0f) : 0.0f;
    // A leaving peddler who walks 12.5 seconds and gets a special order is due in 10 + 25 = 35
    // seconds. Without a view no walk is added.
    model_->setArrivalTime(now() + delay + static_cast<std::int64_t>(walk));
}

std::string PLPeddlerManager::getRegularItemKey(int level, PLPeddlerJsonManager* levels) {
    // Without generated train orders, a draw in their favour falls back to the unlocked products.
    const bool fromTrain = canSelectTrainOrderItem() && game()->getTrainOrdersManager()->isOrdersGenerated();
    const Ref<WTMap> candidates =
        Ref<WTMap>::adopt(fromTrain ? getTrainOrderItemsProbabilityMapR() : getUnlockedItemsProbabilityMapR(level, levels));
    // Each candidate weighs 1, so the count is the total weight and all goods are equally likely.
    return PLUtil::getByProbability(candidates, static_cast<double>(candidates->count()));
}

bool PLPeddlerManager::canSelectTrainOrderItem() {
    // The weights add up to 100, so the train's orders are preferred in about 15 of 100 draws.
    const Ref<WTMap> sources = makeRef<WTMap>();
    sources->setInt("trainOrderItems", 15);
    sources->setInt("unlockedItems", 85);
    return PLUtil::getByProbability(sources) == "trainOrderItems";
}

WTMap* PLPeddlerManager::getTrainOrderItemsProbabilityMapR() {
    Ref<WTMap> candidates = makeRef<WTMap>();
    // Only the keys matter here, as the goods ordered; without orders the map stays empty. The
    // caller takes over the returned reference.
    if (const WTMap* orders = game()->getTrainOrdersManager()->getOrdersMap())
        for (const auto& [good, order] : *orders) candidates->setInt(good, 1);
    return candidates.detach();
}

WTMap* PLPeddlerManager::getUnlockedItemsProbabilityMapR(int level, PLPeddlerJsonManager* levels) {
    const Ref<WTArray> products = Ref<WTArray>::adopt(PLUtil::getUnlockedGoodsTillLevelR(level, "12346"));
    const Ref<WTMap> excluded = Ref<WTMap>::adopt(getExcludedItemsMapR(levels, level));
    Ref<WTMap> candidates = makeRef<WTMap>();
    for (std::size_t i = 0; i < products->count(); ++i)
        if (const auto* product = products->getValueAtIndex<VGProduct>(i); !excluded->getValueForKey(product->getKey()))
            candidates->setInt(product->getKey(), 1);
    return candidates.detach();
}

// Where a level's table excludes goods, the last two offers do not come again either.
WTMap* PLPeddlerManager::getExcludedItemsMapR(PLPeddlerJsonManager* levels, int level) {
    Ref<WTMap> excluded = makeRef<WTMap>();
    const WTArray* listed = levels->getExcludedItemsForLevel(level);
    // Returns before the last offers are looked at. In the built-in table, levels 1 to 9 list no
    // exclusions, so there the same good may come twice in a row.
    if (!listed) return excluded.detach();
    for (const auto& value : *listed)
        if (const auto* good = dynamic_cast<const WTString*>(value.get())) excluded->setInt(good->getValue(), 1);
    if (model_ && !model_->getLastItem().empty()) {
        excluded->setInt(model_->getLastItem(), 1);
        if (!model_->getSecondLastItem().empty()) excluded->setInt(model_->getSecondLastItem(), 1);
    }
    return excluded.detach();
}

int PLPeddlerManager::getUnitPriceForItem(const std::string& item, bool special) {
    const auto* good = VGObject::get<PLVGStorageOperationProduct>(item);
    if (!good) return 1;
    // The factor raises only the lower end: with a default price of 20, a most of 60 and a factor
    // of 2, a special order costs 40 to 60. An unknown good costs 1.
    const int factor = special ? getConstant("special_order_min_price_factor", 1) : 1;
    return std::max(1, PLUtil::getRandomNumberInRange(good->getDefaultSellPrice() * factor, good->getMaxSellPrice(), 123));
}

int PLPeddlerManager::getQuantityForItem(PLPeddlerJsonManager* levels, int unitPrice, int level) {
    // With a limit of 200 coins and a unit price of 60 he brings 3. At a unit price of 400 the
    // division gives 0 and min_quantity applies, so the least quantity outranks the coin limit.
    // The inner maximum keeps a price of 0 from dividing by zero.
    return std::max(std::min(levels->getMaxCoinsForLevel(level) / std::max(1, unitPrice), getConstant("max_quantity", 10)),
        getConstant("min_quantity", 1));
}
