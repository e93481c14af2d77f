/*
 * Trades and shops through the game's own objects: it presses their buttons, ships, sells, and
 * drags new things onto the farm. What he hands to truck, train and visitors first passes canGive,
 * and coins that come in this way are booked through earn under the name of their source. Two
 * members link the steps: free_ holds what nobody waits for and shrinks as the train or a sale
 * takes it, and noPlace_ holds what found no place, which stops buy from trying again until
 * makeRoom has tried to enlarge something.
 */
#include "Farmer.h"

#include "PLAnimal.h"
#include "PLDailyLoginManager.h"
#include "PLExtendedGridController.h"
#include "PLHabitant.h"
#include "PLItemSaleDelegate.h"
#include "PLItemSaleLayer.h"
#include "PLLevelManager.h"
#include "PLMoleMineManager.h"
#include "PLMysteryBoxManager.h"
#include "PLNpcVisitorUI.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLOrdersPopup.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"
#include "PLPeddlerPopUp.h"
#include "PLPeddlerUI.h"
#include "PLQuestManager.h"
#include "PLRacoon.h"
#include "PLResourceChecker.h"
#include "PLStorageController.h"
#include "PLStoragePopUpInfo.h"
#include "PLStorageUpgradePopUp.h"
#include "PLToolClaim.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLUIDecoration.h"
#include "PLUIExpansion.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIMysteryBox.h"
#include "PLUITree.h"
#include "PLUtil.h"
#include "PLVGExpansionItem.h"
#include "PLVGOperationInformation.h"
#include "PLVGQuestItem.h"
#include "PLVGSlotsInfo.h"
#include "PLVGTreeProduct.h"
#include "VGCategory.h"
#include "WTMapI.h"

#include <algorithm>

namespace {

// PATIENCE is in seconds, how long an order may wait before he refuses it; SAVINGS are gems that
// he keeps back.
constexpr int ORDERS_OF_A_TRAIN = 9, PATIENCE = 36 * 3600, SAVINGS = 15;
constexpr int SPARE = 8, ENOUGH = 10, TREES = 8;      // of a kind: parts for more room; decorations; trees, for dry ones need an axe
constexpr const char *FENCE = "1_1_1", *FIELD = "1_2_1", *MILL = "1_6_2";      // all animals live on the mill
constexpr Point MIDDLE{480, 320};

// The sale layer wants a delegate, but sellSurplus reads the result from the stock, so both calls
// do nothing.
struct Buyer : PLItemSaleDelegate {
    void onHideAlert() override {}
    void onSellButtonPressed() override {}
};

PLControlLayer* screen() { return PLControlLayer::sharedControlLayer(true); }

int countOf(const std::string& key, pl_kObjectType kind) {
    return PLLevelManager::sharedPLLevelManager(true)->getStoreItemUsedCountForItemAndLevel(key, kind);
}
// One more of what the level counts
bool isAllowed(const std::string& key, pl_kObjectType kind) {
    const int level = PLGameState::sharedGameState(true)->getUser()->getLevel();
    return countOf(key, kind) < PLLevelManager::sharedPLLevelManager(true)->getStoreItemCountForItemAndLevel(key, level, "");
}

bool isMill(const PLUIMaker& maker) { return maker.getobjectModel()->getStoreKey() == MILL; }
// Null when no further place can be added, so callers test it or sort such makers out before they
// read a price.
const PLVGSlotsInfo* nextPlace(const PLUIMaker& maker) {
    return maker.canAddSlot() ? maker.getSlotInfoForIndex(maker.getAvailableSlots()) : nullptr;
}

}

// Searches the open screen level by level. The list grows while it is walked, hence the index
// instead of an iterator. It returns with the first match that is shown and enabled, because
// activating it may change the tree. If there is none, nothing happens, and callers rely on that.
void Farmer::press(const char* member) {
    std::vector<Node*> open{screen()};
    for (std::size_t i = 0; i < open.size(); ++i)
        for (const Ref<Node>& child : open[i]->getChildren()) {
            auto* item = dynamic_cast<MenuItem*>(child.get());
            if (item && item->getMemberName() == std::string_view(member) && item->isShown() && item->isEnabled()) return item->activate();
            open.push_back(child);
        }
}

// The bound of 12 keeps a pop-up that will not close from holding the robot for ever.
void Farmer::clearPopUps() {
    for (int i = 0; i < 12 && popUps()->isAnyOpen(); ++i) {
        if (popUps()->shouldRemovePopUp()) popUps()->removeCurrentPopUp();
        else popUps()->removeStartUpPopUp();
        pass(0.3f);
    }
}

// Trade

void Farmer::sendTruck() {
    PLOrderTruck* truck = PLOrderTruck::sharedInstance();
    if (!truck->getIsTruckAvailable()) return;
    earn("truck", [truck] { truck->truckPressed(); });            // takes what it brought, or opens the orders
    clearPopUps();
    pass(1.1f);                                       // after a reward it opens nothing for a second
    // The first press may have been spent on the reward, so a second one opens the orders. Without
    // a board he leaves, and the waiting times stay as they were.
    truck->truckPressed();
    const Ref<PLOrdersPopup> board = screen()->getChildByTag<PLOrdersPopup>(kPopUpOrders);
    if (!board) return;
    const PLOrdersModel* ready = nullptr;
    const PLOrdersModel* hopeless = nullptr;
    // Starts at the limit and then moves back with each older order. Of orders that wait 30, 40
    // and 50 hours, the first is too young, the second is taken, and the third replaces it.
    std::int64_t oldest = Clock::now() - PATIENCE;
    std::map<std::string, std::int64_t> waiting;
    for (const PLOrdersModel* order : orders()) {
        // Client and coins together recognise an order again at the next visit; if they are new,
        // its waiting time starts now.
        const std::string name = order->getClientId() + order->getClientMetaId() + std::to_string(order->getCoins());
        waiting[name] = waiting_.contains(name) ? waiting_[name] : Clock::now();
        if (std::ranges::all_of(itemsOf(order), [this](const auto& item) { return canGive(item.first, item.second); })) {
            // Of the orders he can fill, the one with the most experience goes; among equals the
            // earlier one stays.
            if (!ready || order->getXPs() > ready->getXPs()) ready = order;
        } else if (waiting[name] < oldest) {
            hopeless = order;
            oldest = waiting[name];
        }
    }
    // Built anew from the board, so orders that have gone are forgotten.
    waiting_ = waiting;
    if (ready) {
        board->refreshViews(ready->getPosition());
        board->shipButtonPressed();
        // Counts only if the truck has really left.
        chapter().sent += !truck->getIsTruckAvailable();
    } else if (hopeless) {
        board->refreshViews(hopeless->getPosition());
        board->deleteButtonPressed();
        ++chapter().refused;
    }
    clearPopUps();
}

// Of the train at the station, by good
std::map<std::string, int> Farmer::waitsFor() {
    const PLTrainOrdersManager* train = state()->getTrainOrdersManager();
    std::map<std::string, int> goods;
    // Empty unless a train stands at the station; loadTrain and others can then treat no train and
    // no open orders alike.
    if (!train->getTrainObject() || train->getTrainArrivalTime() >= 0 || train->isTrainMoving()) return goods;
    for (int i = 0; i < ORDERS_OF_A_TRAIN; ++i)
        if (const PLTrainOrderModel* order = train->getTrainOrderForId(std::to_string(i)); order && !order->isFilled())
            goods[order->getMetaId()] += order->getItemCount();
    return goods;
}

// One that he cannot fill gets what nobody else waits for.
void Farmer::loadTrain() {
    if (waitsFor().empty()) return;
    PLTrainOrdersManager* train = state()->getTrainOrdersManager();
    const int number = train->getTrainObject()->getTrainSessionNum();
    // A new session number counts the train once, in the level where he first sees it. That level
    // is remembered, so a train seen in level 7 and filled in level 8 is still entered as full in
    // level 7.
    if (std::exchange(trainNumber_, number) != number) ++book_[trainLevel_ = player()->getLevel()].trains;
    // Takes over the old plan and empties it; the loop puts back what is still open, so filled
    // orders drop out by themselves.
    const std::map<std::string, int> kept = std::exchange(train_, {});
    for (int i = 0; i < ORDERS_OF_A_TRAIN; ++i) {
        const std::string id = std::to_string(i);
        const PLTrainOrderModel* order = train->getTrainOrderForId(id);
        if (!order || order->isFilled()) continue;
        const std::string key = order->getMetaId();
        const int count = order->getItemCount();
        // A good outside the plan must be free for the whole order. With 5 free and two orders of
        // 3, the first can be filled and leaves 2, and the second is passed over.
        if (!kept.contains(key) && free_[key] < count) continue;
        if (canGive(key, count)) earn("train", [&] { train->checkAndFillOrderForOrderId(id, nullptr); });
        // Planned goods that were not loaded stay reserved; others come off the free ones only
        // once they are loaded.
        if (kept.contains(key)) train_[key] += order->isFilled() ? 0 : count;
        else free_[key] -= order->isFilled() ? count : 0;
    }
    book_[trainLevel_].fullTrains += train->shipTrainOrders(false);
}

void Farmer::serveVisitors() {
    for (const Ref<PLNpcVisitorUI>& visitor : views<PLNpcVisitorUI>()) {
        const PLNpcVisitorModel* wish = visitor->getVisitor();
        // One who is still walking, or has no wish, is left alone and not declined.
        if (visitor->getNpcVisitorState() == kVisitorWalking || wish->getItemId().empty()) continue;
        if (canGive(wish->getItemId(), wish->getQuantity())) earn("visitors", [&] { visitor->tradeAccept(); });
        else visitor->tradeDecline();
    }
}

void Farmer::askPeddler() {
    const PLPeddlerUI* peddler = state()->getPeddlerManager()->getPeddler();
    const PLPeddlerModel* offer = state()->getPeddlerManager()->getPeddlerModel();
    if (!peddler || peddler->isAway() || peddler->getIsPeddlerGoing() || !offer->isOfferValid()) return;
    const std::string& item = offer->getItemId();
    // He buys only what still has to be made, for at most a third of his coins, and only if all of
    // it fits. With 100 coins a price of 33 passes and 34 does not. The wish is tested first, so
    // goods_ is not asked for a good that he does not want.
    if (!wanted(item) || offer->getPrice() > player()->getCoins() / 3 || room(inSilo(goods_[item])) < offer->getQuantity()) return;
    popUps()->open(PLPeddlerPopUp::getInstance(), kPopUpNoTag);
    // Coins go out here, so the peddler appears in the book with a negative sum, which also lowers
    // what the level earned.
    earn("peddler", [] { press("buyButton_"); });
    clearPopUps();
}

// What the next upgrades of barn and silo cost.
std::map<std::string, int> Farmer::partsForUpgrades() {
    std::map<std::string, int> parts;
    for (const auto storage : {kStorageBarn, kStorageSilo}) {
        const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
        PLStorageController* storages = PLStorageController::sharedPLStorageController(true);
        storages->populateStorageInfo(info, storages->getStorageUIObject(storage));
        // A storage without a list of upgrade items adds nothing.
        if (!info->getUpgradeItemsMap()) continue;
        for (const auto& [part, unused] : *info->getUpgradeItemsMap())
            parts[part] = WTMap::getIntValueForKey(info->getUpgradeItemsMap(), part, 0);
    }
    return parts;
}

// Before a storage is full: what nobody waits for, and more parts than the next room costs.
void Farmer::sellSurplus() {
    std::map<std::string, int> needed = partsForUpgrades();
    // At most five sales for each storage, and none once 8 places are free.
    for (const bool silo : {true, false})
        for (int i = 0; i < 5 && room(silo) < 8; ++i) {
            std::pair<int, std::string> most;
            for (const auto& [key, good] : goods_)
                if (inSilo(good) == silo && canGive(key, 3) && !wanted(key))
                    most = std::max(most, {free_[key] > 2 ? 100 + free_[key] : stock(key), key});
            // Parts lie in the barn, so they are left out for the silo. Tools 1 and 2 are not
            // sold. With 6 needed the reserve is still 8, and the ninth piece makes the part
            // surplus; with 12 needed it is the thirteenth.
            for (int tool = 3; !silo && tool <= 11; ++tool) {
                const std::string part = "3_5_" + std::to_string(tool);
                most = std::max(most, {stock(part) > std::max(SPARE, needed[part]) ? 50 : 0, part});
            }
            if (most.first == 0) break;
            Buyer buyer;
            const Ref<PLItemSaleLayer> sale = PLItemSaleLayer::getInstance(&buyer, most.second);
            screen()->addChild(sale);
            // How many pieces a sale takes is the layer's affair, so free_ is lowered by what
            // really left the stock.
            const int before = stock(most.second);
            earn("sales", [&] { sale->confirmSalePressed({}); });
            free_[most.second] -= before - stock(most.second);
            // The delegate lives only for this turn of the loop, so the layer leaves the screen
            // before it ends.
            sale->removeFromParent();
        }
}

// The wheel, goals, what the moles found, and the mystery box.
void Farmer::takeGifts() {
    if (auto* raccoon = controller()->getMainLayer()->getChildByTag<PLRacoon>(kTagMapDailyBonus)) {
        raccoon->menuPressed();
        // Four tries at most, in case the button is not there or the bonus does not arrive.
        for (int i = 0; i < 4 && !state()->getDailyLoginManager()->GetIsFreeBonusAvailed(); ++i) {
            press("startBtn_");
            pass(5, 0.25f);
        }
        clearPopUps();
    }
    PLQuestManager* goals = state()->getQuestManager();
    // The index is asked for again after each claim, since a claim changes which goals are open; a
    // negative one ends the loop.
    for (int i = goals->getFirstClaimableQuestIndex(); i >= 0; i = goals->getFirstClaimableQuestIndex())
        goals->claimRewardsOfQuest(
            goals->getModelForKey(goals->getOrderedVGItems()->getValueAtIndex<PLVGQuestItem>(static_cast<std::size_t>(i))->getKey()), {});
    // Rewards are fetched before the mine is started again, and only while more than 3 places are
    // free in the barn.
    PLMoleMineManager* mine = state()->getMoleMineManager();
    while (mine->getMineModelObject()->getState() == kMineRewardsReady && room(false) > 3) mine->awardUserWithMineOutputProduct();
    // One piece always stays with him: he starts the mine only if at least 2 are free.
    if (PLToolClaim::getFree("3_5_1") > 1) mine->startProcessing("3_5_1", 1);
    PLUIMysteryBox* box = PLMysteryBoxManager::getViewOnMap();
    // This leaves the method when no unlocked box is there, so other gifts belong above it.
    if (!box || static_cast<PLMysteryBoxModel*>(box->getobjectModel())->getBoxType() != kMysteryBoxUnlocked) return;
    box->handleTouch();
    pass(1);
    for (const auto phase : {TouchPhase::Began, TouchPhase::Ended}) finger(phase, MIDDLE);
    pass(2);
}

// Buying

// Whoever decorates every corner makes place for what is dearer: the cheapest pieces go.
bool Farmer::putAway(int price) {
    const auto priceOf = [](const PLUIDecoration& piece) {
        return PLUtil::getBuyPrice(dynamic_cast<VGProduct*>(piece.getobjectModel()->getVGObject()));
    };
    const auto pieces = views<PLUIDecoration>();
    // Lowers the limit to just above the cheapest piece. With a price of 100 and pieces at 20, 20
    // and 50 it becomes 21, and both at 20 go. With a price of 15 it stays, nothing goes, and the
    // answer is false.
    for (const Ref<PLUIDecoration>& piece : pieces) price = std::min(price, priceOf(*piece) + 1);
    for (const Ref<PLUIDecoration>& piece : pieces)
        if (priceOf(*piece) < price) piece->removeSelfFromGrid(kRemoveToInventory);
    return views<PLUIDecoration>().size() < pieces.size();
}

// At the first place where it may stand.
bool Farmer::buy(const std::string& key, int kindNumber) {
    const auto kind = static_cast<pl_kObjectType>(kindNumber);
    auto* product = VGObject::get<VGProduct>(key);
    const int before = countOf(key, kind), coins = player()->getCoins();
    // Trees and decorations have no limit by level here, so for them a purchase is recognised by
    // the coins that went, for the rest by the count that rose.
    const bool limited = kind != kObjectTree && kind != kObjectDecoration;
    if (noPlace_.contains(key) || (limited && !isAllowed(key, kind)) ||
        controller()->getPriceOfProduct(product, before + 1).amount > coins)
        return false;
    // From here on it goes as when a finger drags the piece out of the shop: it becomes the moving
    // object, is moved to a cell and is let go there.
    controller()->createAndProposeUIObject(product, kind, makeRef<Touch>(0, MIDDLE));
    const Ref<PLUIObject> thing = controller()->getMovingObject();
    GridPoint place{-1, -1};
    // An animal needs a pen of its own kind with room left; if several fit, the last one is taken.
    if (const auto* animal = dynamic_cast<PLAnimal*>(thing->getobjectModel()))
        for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
            if (static_cast<PLHabitant*>(pen->getobjectModel())->getHabitatType() == animal->getAnimalType() &&
                pen->getAnimalCount() < pen->getAnimalLimitCount())
                place = pen->getObjectLocation();
    // Walks the farm row by row and stops at the first cell the grid accepts.
    for (int cell = 0; kind != kObjectAnimal && cell < kFarmWidth * kFarmHeight && place.x < 0; ++cell)
        if (const GridPoint at{cell % kFarmWidth, cell / kFarmWidth};
            controller()->getExtendedGridController()->isValidLocationToMove(at, thing, controller()->getBackgroundTMXLayer()))
            place = at;
    if (place.x >= 0) {
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(place);
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(place, false);
    } else {
        // Also noted for an animal whose pens are full. An entry here makes makeRoom try for land
        // even without all parts.
        noPlace_.insert(key);
    }
    // Needed in both cases, so that no moving object is left over for the next purchase.
    controller()->putDownMovingObject();
    screen()->closeShopIfOpen(true);
    // For a decoration only cheaper ones make way, so two pieces cannot push each other out in
    // turn; for a building the limit is all his coins. The repeated call comes to an end, because
    // each one needs a farm with fewer decorations than before.
    if (place.x < 0 && kind != kObjectAnimal && habits_.spends && putAway(limited ? coins : PLUtil::getBuyPrice(product))) {
        noPlace_.erase(key);
        return buy(key, kind);
    }
    return limited ? countOf(key, kind) > before : player()->getCoins() < coins;
}

// What the shop sells him for coins, the dearest first.
std::vector<std::string> Farmer::forSale(unsigned category) {
    std::vector<std::pair<int, std::string>> priced;
    for (const auto& [number, item] : *dynamic_cast<VGCategory*>(VGObject::getCategory(1, category))->getItems()) {
        auto* product = static_cast<VGProduct*>(item.get());
        // The price of the first piece serves for the order and the currency; buy checks what the
        // next one costs.
        const PLMainController::Price price = PLMainController::getPriceOfProduct(product, 1);
        if (product->isActive() && product->getVisibleFromLevel() <= player()->getLevel() && price.currency == kPremiumCoins &&
            price.amount > 0)
            priced.emplace_back(price.amount, product->getKey());
    }
    std::ranges::sort(priced, std::greater<>());
    std::vector<std::string> keys;
    for (auto& [price, key] : priced) keys.push_back(std::move(key));
    return keys;
}

// The cheapest first. For mills he spends all, for others he keeps some gems.
void Farmer::buyPlaces(bool ofMills) {
    auto makers = views<PLUIMaker>();
    // Makers without a further place must go before sorting, which reads the price of the next
    // place unchecked.
    std::erase_if(makers, [&](const Ref<PLUIMaker>& maker) { return isMill(*maker) != ofMills || !nextPlace(*maker); });
    std::ranges::stable_sort(makers, {}, [](const Ref<PLUIMaker>& maker) { return nextPlace(*maker)->getPrice(); });
    for (const Ref<PLUIMaker>& maker : makers) {
        const int price = nextPlace(*maker)->getPrice(), currency = nextPlace(*maker)->getPriceType();
        // With 20 gems he spends at most 5 on other makers, but all 20 on a mill or if he is one
        // who spends. Each maker gets one place per call at most.
        const int gems = player()->getBucks() - (habits_.spends || ofMills ? 0 : SAVINGS);
        if (price <= (currency == kPremiumGems ? gems : player()->getCoins()) && maker->addSlot())
            PLResourceChecker(maker).performPurchaseActionWithPrice(price, currency, "MAKERSLOTBUY", false);
    }
}

void Farmer::goShopping() {
    buyPlaces(true);
    const auto buyAll = [this](unsigned category, pl_kObjectType kind) {
        // Takes the dearest first and repeats it until buy fails. The field is left out because it
        // is bought as a crop below.
        for (const std::string& key : forSale(category)) while (key != FIELD && buy(key, kind)) {}
    };
    buyAll(6, kObjectMaker);
    // Pens come before animals, which could not be placed without them.
    buyAll(2, kObjectHabitat);
    buyAll(4, kObjectAnimal);
    while (buy(FIELD, kObjectCrop)) {}
    buyAll(11, kObjectPetHouse);
    for (const std::string& key : forSale(5)) {
        int living = 0, dry = 0;
        for (const Ref<PLUITree>& tree : views<PLUITree>())
            if (const auto* model = static_cast<PLTrees*>(tree->getobjectModel()); model->getStoreKey() == key)
                ++(model->getState() == PLTrees::WITHERED ? dry : living);
        // Six living trees if their fruit is still to be made, otherwise three, and never above 8
        // with the dry ones. With 2 living and 5 dry he buys one.
        const int enough = wanted(VGObject::get<PLVGTreeProduct>(key)->getOutputString()) ? 6 : 3;
        while (living < enough && living + dry < TREES && buy(key, kObjectTree)) ++living;
    }
    buyPlaces(false);
    // Whoever still lacks a maker, or a place in the mill, saves for it, and decorates later.
    const auto lacksPlace = [](const Ref<PLUIMaker>& maker) {
        return isMill(*maker) && nextPlace(*maker) && nextPlace(*maker)->getPriceType() == kPremiumCoins;
    };
    // A maker that found no place does not count as lacking, or it would hold up the decorations.
    const auto canBuild = [this](const std::string& key) { return !noPlace_.contains(key) && isAllowed(key, kObjectMaker); };
    const bool decorates =
        habits_.spends && std::ranges::none_of(forSale(6), canBuild) && std::ranges::none_of(views<PLUIMaker>(), lacksPlace);
    std::map<std::string, int> decorations;
    // Counts what already stands on the farm, so the limit of 10 of a kind holds across visits.
    if (decorates) for (const Ref<PLUIObject>& view : views<PLUIObject>()) ++decorations[view->getobjectModel()->getStoreKey()];
    for (const std::string& key : forSale(1))
        while (decorates && key != FENCE && decorations[key] < ENOUGH && buy(key, kObjectDecoration)) ++decorations[key];
}

// Larger storages and more land, with the parts that are there; what he needs also with gems for the last ones.
void Farmer::makeRoom() {
    const auto hasParts = [](const PLUIExpansion& plot) {
        for (const auto& entry : *VGObject::get<PLVGExpansionItem>(plot.getobjectModel()->getStoreKey())->getUnlockInformation())
            if (const auto* part = static_cast<PLVGOperationInformation*>(entry.get()); stock(part->getKey()) < part->getQuantity())
                return false;
        return true;
    };
    std::vector<Ref<PLUIObject>> small;
    // Below 25 free places a storage is due, well before sellSurplus starts to sell at fewer than
    // 8.
    for (const auto& [storage, silo] : {std::pair{kStorageSilo, true}, {kStorageBarn, false}})
        if (room(silo) < 25) small.push_back(PLStorageController::sharedPLStorageController(true)->getStorageUIObject(storage));
    // Land is tried when something found no place or all its parts are there, and only where it
    // can be cleared and touches the farm.
    for (const Ref<PLUIExpansion>& plot : views<PLUIExpansion>())
        if ((!noPlace_.empty() || hasParts(*plot)) && plot->getIsDeletable() && plot->isConnectedWithFarm()) small.emplace_back(plot.get());
    for (const Ref<PLUIObject>& view : small) {
        if (view->getObjectType() == kObjectExpansion) view->handelClickOnObject();
        else PLStorageUpgradePopUp::openForStorage(view);
        // The gems are checked before each press, so he stops buying missing parts once he is down
        // to his savings.
        for (const char* missing : {"button1", "button2", "button3"}) if (player()->getBucks() > SAVINGS) press(missing);
        press("confirmButton");
        clearPopUps();
    }
    // After any attempt buy may look for places again, even if the attempt failed; what still does
    // not fit is simply noted anew.
    if (!small.empty()) noPlace_.clear();
}
