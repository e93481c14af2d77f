/*
 * Keeps the visitors of the farm, decides who comes when, what he asks for and what a sale brings.
 * loadArrayFromServer fills the list; loadNPCs shows its visitors and tops it up with later
 * arrivals. updateVisitorWithRequestedItem sets band_, wishes_ and lowered_ for the helpers that
 * choose good, price and count, so these rely on being called from it. After a trade,
 * doTradeWithNPCVisitor puts a new visitor in the old one's slot.
 */
#include "PLNpcVisitorManager.h"

#include "Game.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLNpcVisitorUI.h"
#include "PLQuestManager.h"
#include "PLSavePause.h"
#include "PLUtil.h"
#include "PLVGGameConstants.h"
#include "PLVGNpcVisitor.h"
#include "PLVGPathPoints.h"
#include "PLVGStorageOperationProduct.h"
#include "Settings.h"
#include "VGCategory.h"
#include "VGProduct.h"
#include "WTMapI.h"
#include "WTUtil.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

namespace {

constexpr GridPoint PLACES[] = {{18, 16}, {18, 15}, {18, 14}, {17, 16}, {17, 15}, {17, 14}};
constexpr GridPoint NOWHERE{-1, -1};
constexpr const char* USUAL_VISITOR = "2_8_2";

PLCentralStorageWrapper* goods() { return PLCentralStorageWrapper::sharedStorageWrapper(true); }
// A negative count reads as nothing in store.
int held(const std::string& item) { return std::max(0, goods()->getCountForKey(item)); }

const WTMap* constants() {
    const PLVGGameConstants* all = PLUtil::getGameConstants();
    return all ? all->getNPCConstants() : nullptr;
}
// Gives -1 when the constants or the key are missing. For "max_npc" that means no visitor is
// generated, and for "xp_awarded" no experience is given.
int constant(const char* key) { return constants() ? WTMap::getIntValueForKey(constants(), key, -1) : -1; }

template <class Test> void dropIf(WTMap* wishes, Test unwanted) {
    // The keys are collected first, since deleting from the map while iterating over it could
    // invalidate the iteration.
    std::vector<std::string> gone;
    for (const auto& [item, weight] : *wishes) if (unwanted(item)) gone.push_back(item);
    for (const std::string& item : gone) wishes->deleteValueForKey(item);
}

}

PLNpcVisitorManager::PLNpcVisitorManager() : visitors_(makeRef<WTArray>()) { createPaths(); }
PLNpcVisitorManager::~PLNpcVisitorManager() { resetNPCVisitor(); }

void PLNpcVisitorManager::createPaths() {
    comingPath_ = PLWalkCharacterUI::pathOf({{34, PLWalkCharacterUI::ROAD_END}, {34, 16}, {19, 16}});
    goingPath_ = PLWalkCharacterUI::pathOf({{18, 14}, {36, 14}, {36, PLWalkCharacterUI::ROAD_END}});
}

// Each finds a place anew; who finds none keeps the one he had.
bool PLNpcVisitorManager::loadArrayFromServer(WTArray* visitors) {
    // Stops at the first record that cannot be read and keeps those already added. A null array
    // counts as success with nothing to add.
    for (std::size_t i = 0; visitors && i < visitors->count(); ++i) {
        const Ref<PLNpcVisitorModel> visitor = makeRef<PLNpcVisitorModel>();
        if (!visitor->populate(visitors->getValueAtIndex<WTMap>(i))) return false;
        // The search runs before this visitor is added, so it avoids the places of all visitors
        // listed so far, but not the one in his own record.
        if (const GridPoint place = getAvailaleNPCPosition(); place != NOWHERE) visitor->setLocation(place);
        addObject(visitor);
    }
    return true;
}

// The client id is unique in the list: a visitor with a known id takes over that slot, so the
// count stays the same. The successor after a trade depends on this.
void PLNpcVisitorManager::addObject(PLNpcVisitorModel* visitor) {
    for (std::size_t i = 0; i < visitors_->count(); ++i)
        if (visitors_->getValueAtIndex<PLNpcVisitorModel>(i)->getClientId() == visitor->getClientId())
            return visitors_->replaceValueAtIndex(i, visitor);
    visitors_->addValue(visitor);
}

// On the map

void PLNpcVisitorManager::loadNPCs() {
    // Removes the views of an earlier load, or each visitor would get a second one. Visitors
    // generated by schedualNewNPC show themselves, so it must follow the loop.
    resetNPCVisitor();
    for (std::size_t i = 0; i < visitors_->count(); ++i) displayNPCCharactor(visitors_->getValueAtIndex<PLNpcVisitorModel>(i));
    schedualNewNPC();
}

void PLNpcVisitorManager::displayNPCCharactor(PLNpcVisitorModel* visitor) {
    const auto* kind = VGObject::get<PLVGNpcVisitor>(visitor->getStoreKey());
    const Ref<PLNpcVisitorUI> view = makeRef<PLNpcVisitorUI>(visitor);
    view->setPaths(goingPath_, comingPath_, kind ? kind->getWalkingSpeed() : PLWalkCharacterUI::DEFAULT_SPEED);
    views_.push_back(view);
    view->scheduleNPCArrival();
}

void PLNpcVisitorManager::renewAfterPause() {
    // Iterates over a copy, so that forgetView may shorten views_ during the loop; the copied
    // references also keep each view alive until it has been handled.
    for (const Ref<PLNpcVisitorUI>& view : std::vector(views_)) view->renewAfterPause();
}

void PLNpcVisitorManager::forgetView(PLNpcVisitorUI* view) { std::erase(views_, view); }

void PLNpcVisitorManager::resetNPCVisitor() {
    // Empties views_ before touching any view, so a call to forgetView from within finds nothing
    // left to erase and cannot disturb the loop.
    for (const Ref<PLNpcVisitorUI>& view : std::exchange(views_, {})) {
        view->unScheduleNPCArrival();
        view->removeFromParent();
    }
}

// Who comes when

int PLNpcVisitorManager::getNPCUnlockLevel() { return constant("unlock_level"); }

// Matches the way schedualNewNPC adds up its waits: the last of max_npc visitors comes after at
// most that many of the longest intervals. The multiplication is done in 64 bits to avoid
// overflow.
std::int64_t PLNpcVisitorManager::getLongestWait() const { return std::int64_t{constant("max_npc")} * constant("max_time_interval"); }

int PLNpcVisitorManager::getNPCTimeReducingFactor() {
    PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forVisitors();
    // Never below 1, so the result can be used as a divisor and an event cannot lengthen the wait.
    return event ? std::max(1, event->getNPCTimeReducingFactor()) : 1;
}

int PLNpcVisitorManager::timeUntilNextVisit() {
    // The event shortens only the upper limit: with intervals of 100 to 600 and a factor of 3, the
    // wait lies between 100 and 200.
    return PLUtil::getRandomNumberInRange(constant("min_time_interval"), constant("max_time_interval") / getNPCTimeReducingFactor(), 123);
}

void PLNpcVisitorManager::schedualNewNPC() {
    if (playerLevel() < getNPCUnlockLevel()) return;
    std::int64_t offset = 0;
    // The number missing is taken once, because generateNpc adds to the list. Offsets accumulate
    // so that visitors come one after another: waits of 100, 250 and 80 give arrivals at 100, 350
    // and 430.
    for (int missing = constant("max_npc") - getCurrentNPCCount(); missing > 0; --missing) {
        offset += timeUntilNextVisit();
        generateNpc(getNPCCID(), offset, USUAL_VISITOR);
    }
}

void PLNpcVisitorManager::generateNpc(const std::string& cid, std::int64_t arrivalOffset, const std::string& fallbackKind) {
    if (playerLevel() < getNPCUnlockLevel()) return;
    std::string kind = getVisitorKey();
    // When every kind is already here, the fallback lets one of them appear a second time.
    if (kind.empty()) kind = fallbackKind;
    const GridPoint place = getAvailaleNPCPosition();
    const Ref<WTMap> record = makeRef<WTMap>();
    record->setString("cid", cid);
    record->setString("meta_id", kind);
    // With all places taken he shares the first one, so a record always has a location on the map.
    record->setInt("pos_x", place == NOWHERE ? PLACES[0].x : place.x);
    record->setInt("pos_y", place == NOWHERE ? PLACES[0].y : place.y);
    // Whether his wish can be met is drawn now, but the good is chosen later; lowerOrder may then
    // still change the status.
    record->setInt("status", getOrderResult(kind));
    record->setLong("arrival_time", now() + arrivalOffset);
    const Ref<PLNpcVisitorModel> visitor = makeRef<PLNpcVisitorModel>();
    visitor->populate(record);
    addObject(visitor);
    PLDeltaManager::sharedDeltaManager(true)->addObject(visitor, kObjectNpcVisitor);
    displayNPCCharactor(visitor);
}

// A place is taken as soon as a listed visitor has it as his location, even if he has not arrived
// yet. Gives NOWHERE when all are taken.
GridPoint PLNpcVisitorManager::getAvailaleNPCPosition() {
    std::vector<GridPoint> free;
    for (const GridPoint place : PLACES)
        if (std::ranges::none_of(*visitors_,
                [place](const auto& visitor) { return static_cast<PLNpcVisitorModel*>(visitor.get())->getLocation() == place; }))
            free.push_back(place);
    return free.empty() ? NOWHERE
                        : free[static_cast<std::size_t>(PLUtil::getRandomNumberInRange(0, static_cast<int>(free.size()) - 1, 123))];
}

// One who is not here yet; "" when all are.
std::string PLNpcVisitorManager::getVisitorKey() {
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(2, 8));
    const Ref<WTMap> kinds = makeRef<WTMap>();
    // The weight of 1 for each kind gives them all the same chance.
    if (category && category->getItems())
        for (const auto& [number, kind] : *category->getItems()) kinds->setInt(static_cast<const VGObject*>(kind.get())->getKey(), 1);
    for (const auto& visitor : *visitors_) kinds->deleteValueForKey(static_cast<PLNpcVisitorModel*>(visitor.get())->getStoreKey());
    return PLUtil::getByProbability(kinds);
}

pl_kNPCVisitorsOrderType PLNpcVisitorManager::getOrderResult(const std::string& kind) {
    const auto* visitor = VGObject::get<PLVGNpcVisitor>(kind);
    // An unknown kind gets weights of 0 against 100. A rate of 70 gives 70 to the fillable order
    // and 30 to the one that asks too much.
    const int success = visitor ? visitor->getSuccessRate() : 0;
    const Ref<WTMap> results = makeRef<WTMap>();
    results->setInt("success", success);
    results->setInt("failed", 100 - success);
    return PLUtil::getByProbability(results, 100) == "success" ? kVisitorOrderFillable : kVisitorOrderTooMuch;
}

// What he asks for

void PLNpcVisitorManager::updateVisitorWithRequestedItem(PLNpcVisitorModel* visitor) {
    // Reset for each visitor, since getCountForDemandedItem must only see a lowering that happened
    // in this call.
    lowered_ = false;
    band_ = getCoinsMapForOneNPCForLevel(playerLevel());
    if (!band_) return;
    // Must run before the count is worked out: it can lower the visitor's status, which is passed
    // on below.
    const std::string item = getDemandedItemKey(visitor);
    const double unitPrice = getPricePerItem(visitor->getStoreKey(), item);
    const int count = unitPrice > 0 ? getCountForDemandedItem(item, unitPrice, visitor->getOrderStatus()) : 0;
    // Without a price or a count he keeps his earlier good, reward and quantity, and no change is
    // recorded.
    if (count < 1) return;
    visitor->setItemId(item);
    visitor->setcoinRewarded(PLUtil::getWholeAmount(unitPrice * count));
    visitor->setQuantity(count);
    PLDeltaManager::sharedDeltaManager(true)->addObject(visitor, kObjectNpcVisitor);
}

// The keys hold a range of levels: "5_12" is read as 5 up to the underscore and 12 after it, so
// level 8 matches. When no range fits, the band visited last is returned.
WTMap* PLNpcVisitorManager::getCoinsMapForOneNPCForLevel(int level) {
    const WTMap* bands = constants() ? constants()->getValueForKey<WTMap>("coins_awarded") : nullptr;
    WTMap* band = nullptr;
    if (!bands) return nullptr;
    for (const auto& [key, coins] : *bands) {
        band = dynamic_cast<WTMap*>(coins.get());
        const std::size_t mark = key.rfind('_');
        if (mark != std::string::npos && level >= std::atoi(key.c_str()) && level <= std::atoi(key.c_str() + mark + 1)) break;
    }
    return band;
}

void PLNpcVisitorManager::readWishesForLevel(int level) {
    const Ref<WTMap> levels = PLUtil::readDataFile("2_4_8", "NPC" + PLUtil::getNPCJsonSuffixByLevel(level));
    if (WTMap* wishes = levels->getValueForKey<WTMap>(std::to_string(level))) wishes_ = wishes;        // else those before
    if (!wishes_) wishes_ = makeRef<WTMap>();
    const float version = WTUtil::getBundledVersion();
    // Removes unknown goods and those not meant for this version from wishes_ itself. Later
    // filters are specific to a visitor and therefore work on clones.
    dropIf(wishes_, [version](const std::string& item) {
        const auto* product = VGObject::get<VGProduct>(item);
        return !product || !PLUtil::doVersionExistsBetween(version, product->getMinVersion(), product->getMaxVersion());
    });
}

// The goods in store that make a fair wish: worth enough to be sold, or little enough to ask for more.
Ref<WTMap> PLNpcVisitorManager::filterProbabilityMap(const PLNpcVisitorModel* visitor) const {
    Ref<WTMap> wishes = Ref<WTMap>::adopt(PLUtil::cloneMap(wishes_));
    const auto* kind = VGObject::get<PLVGNpcVisitor>(visitor->getStoreKey());
    const auto factor = static_cast<float>(kind ? kind->getCoinMultiplier() : 1);
    const auto least = static_cast<float>(WTMap::getIntValueForKey(band_, "min_coins", -1)),
               most = static_cast<float>(WTMap::getIntValueForKey(band_, "max_coins", -1));
    const bool fillable = visitor->getOrderStatus() == kVisitorOrderFillable;
    // With a sell price of 10, a multiplier of 2 and 5 in stock, the worth is 100. A fillable
    // order keeps the good if min_coins is at most 100; the other kind keeps it if max_coins is at
    // least 100. Goods not in stock are dropped for both.
    dropIf(wishes, [=](const std::string& item) {
        const auto* good = VGObject::get<PLVGStorageOperationProduct>(item);
        const int stock = held(item);
        const float worth = good ? static_cast<float>(good->getMaxSellPrice()) * factor * static_cast<float>(stock) : 0;
        return stock == 0 || (fillable ? least > worth : most < worth);
    });
    return wishes;
}

void PLNpcVisitorManager::removeAlreadyDemandedItem(WTMap* wishes, bool storedOnly) const {
    // Goes through the whole list, so a good that this visitor asked for earlier is excluded too.
    for (const auto& visitor : *visitors_) wishes->deleteValueForKey(static_cast<PLNpcVisitorModel*>(visitor.get())->getItemId());
    if (storedOnly) dropIf(wishes, [](const std::string& item) { return held(item) == 0; });
}

// Works in one direction only. lowered_ records that the status was changed here and not drawn
// that way, which makes getCountForDemandedItem ask for less.
void PLNpcVisitorManager::lowerOrder(PLNpcVisitorModel* visitor) {
    if (visitor->getOrderStatus() != kVisitorOrderFillable) return;
    visitor->setOrderStatus(kVisitorOrderTooMuch);
    lowered_ = true;
}

// Narrows the wishes and gives way in two stages. If no good suits the order's worth, he may ask
// for anything in stock that nobody else wants. If that leaves nothing as well, the whole table
// counts, including goods not in stock or already asked for. Either stage turns a fillable order
// into one that asks too much.
std::string PLNpcVisitorManager::getDemandedItemKey(PLNpcVisitorModel* visitor) {
    readWishesForLevel(PLLevelManager::sharedPLLevelManager(true)->getTableLevel(playerLevel()));
    Ref<WTMap> wishes = filterProbabilityMap(visitor);
    const bool nothingFits = wishes->count() == 0;
    if (nothingFits) {
        lowerOrder(visitor);
        wishes = Ref<WTMap>::adopt(PLUtil::cloneMap(wishes_));
    }
    removeAlreadyDemandedItem(wishes, nothingFits);
    if (wishes->count() == 0) {
        lowerOrder(visitor);
        wishes = wishes_;
    }
    return PLUtil::getByProbability(wishes);
}

// Gives -1 for a good that cannot be sold from store, which the caller takes as no order. An
// unknown kind of visitor pays the plain price.
double PLNpcVisitorManager::getPricePerItem(const std::string& kind, const std::string& item) {
    const auto* good = VGObject::get<PLVGStorageOperationProduct>(item);
    const auto* visitor = VGObject::get<PLVGNpcVisitor>(kind);
    return good ? good->getMaxSellPrice() * (visitor ? visitor->getCoinMultiplier() : 1) : -1;
}

// Needs a positive unitPrice and band_ already set. With coins from 100 to 300 and a price of 20,
// least is 5 and most is 15. A stock of 8 then gives 5 to 8 for a fillable order and 9 to 15 for
// the other.
int PLNpcVisitorManager::getCountForDemandedItem(const std::string& item, double unitPrice, pl_kNPCVisitorsOrderType order) {
    if (order != kVisitorOrderFillable && order != kVisitorOrderTooMuch) return 0;
    const int stock = held(item);
    const int least = static_cast<int>(std::ceil(WTMap::getIntValueForKey(band_, "min_coins", -1) / unitPrice));
    // One piece can cost more than max_coins: at a price of 400 and a limit of 300 the quotient
    // rounds down to 0, but he still asks for one.
    const int most = std::max(1, static_cast<int>(std::floor(WTMap::getIntValueForKey(band_, "max_coins", -1) / unitPrice)));
    const bool fillable = order == kVisitorOrderFillable;
    if (least <= stock && stock < most)
        return fillable ? PLUtil::getRandomNumberInRange(least, stock, 123) : PLUtil::getRandomNumberInRange(stock + 1, most, 123);
    // Here the stock is below least or not below most. In the example a fillable order with 20 in
    // stock draws from 5 to 15, all of which can be met; with 2 in stock it asks for 5. A lowered
    // order also takes the smallest count.
    if (fillable ? stock < most : lowered_) return least;
    return PLUtil::getRandomNumberInRange(least, most, 123);
}

// Trade

int PLNpcVisitorManager::getCoinsMultiplierAndUpdateEventPointsForEvent(Point from) {
    PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forVisitors();
    if (!event) return 1;
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(
        from, event->payAction("NPCVISITOR_EVENT_POINTS"), kBezierEventPoints, "npc_event.png", 0.7f);
    return event->getIncrementFactor();
}

int PLNpcVisitorManager::getShownCoins(const PLNpcVisitorModel* visitor) {
    return PLEventManagerDoubleCoinsEvent::getShownCoins(visitor->getcoinRewarded(), PLEventManagerDoubleCoinsEvent::forVisitors());
}

bool PLNpcVisitorManager::sell(const PLNpcVisitorModel* visitor) {
    const Point place = Settings::getPositionAt(visitor->getLocation());
    // The goods are taken first, so a failure here leaves quests, coins and experience untouched.
    if (!goods()->consumeItemForKey(visitor->getItemId(), visitor->getQuantity(), place + Point{50, 50})) return false;
    game()->getQuestManager()->performQuestAction(kQuestVisitorServed, kQuestAnyItem, 1);
    // A factor of 2 on a reward of 150 pays 300 coins; without an event the factor is 1.
    const int coins = getCoinsMultiplierAndUpdateEventPointsForEvent(place) * visitor->getcoinRewarded();
    farm()->updateAndLogCurrency(coins, kOperationAdd, kPremiumCoins, "NPCVISITOR");
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(place, coins, kBezierCoins, "coin_icon.png", 1.5f);
    if (const int xp = constant("xp_awarded"); xp > 0) PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(xp, place);
    return true;
}

// Any trade other than kVisitorSold skips the sale but still replaces the visitor. A failed sale
// returns early and leaves him in place.
bool PLNpcVisitorManager::doTradeWithNPCVisitor(PLNpcVisitorModel* visitor, pl_kNPCVisitorsOrderTradeType trade, float walkAwayTime) {
    // Lives until the function returns and so spans the sale, the visitor's record and the
    // creation of his successor.
    const PLSavePause pause = PLSavePause::begin("a visitor is being served");
    if (trade == kVisitorSold && !sell(visitor)) return false;
    PLDeltaManager::sharedDeltaManager(true)->addObject(visitor, kObjectNpcVisitor);
    // The same client id makes addObject replace him. The walking time is added so that the new
    // wait begins after he has left. He is still listed while the kind is drawn, so his own kind
    // returns only as the fallback, when all the others are here.
    generateNpc(visitor->getClientId(), timeUntilNextVisit() + static_cast<std::int64_t>(walkAwayTime), visitor->getStoreKey());
    return true;
}
