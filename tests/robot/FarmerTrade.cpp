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
#include "PLStorageUpgradePopUp.h"
#include "PLToolClaim.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrees.h"
#include "PLUIExpansion.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIMysteryBox.h"
#include "PLUITree.h"
#include "PLVGQuestItem.h"
#include "PLVGSlotsInfo.h"
#include "VGProduct.h"

#include <algorithm>

namespace {

constexpr int ORDERS_OF_A_TRAIN = 9, PATIENCE = 43200, SAVINGS = 15;
constexpr const char* MILL = "1_6_2";                  // all animals live on its one queue
constexpr Point MIDDLE{480, 320};

struct Buyer : PLItemSaleDelegate {
    void onHideAlert() override {}
    void onSellButtonPressed() override {}
};

PLControlLayer* screen() { return PLControlLayer::sharedControlLayer(true); }

}

void Farmer::press(const char* member) {
    std::vector<Node*> open{screen()};
    for (std::size_t i = 0; i < open.size(); ++i)
        for (const Ref<Node>& child : open[i]->getChildren()) {
            auto* item = dynamic_cast<MenuItem*>(child.get());
            if (item && item->getMemberName() == std::string_view(member) && item->isShown() && item->isEnabled()) return item->activate();
            open.push_back(child);
        }
}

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
    truck->truckPressed();
    const Ref<PLOrdersPopup> board = screen()->getChildByTag<PLOrdersPopup>(kPopUpOrders);
    if (!board) return;
    const PLOrdersModel* ready = nullptr;
    const PLOrdersModel* hopeless = nullptr;
    std::int64_t oldest = Clock::now() - PATIENCE;
    std::map<std::string, std::int64_t> waiting;
    for (const PLOrdersModel* order : orders()) {
        const std::string name = order->getClientId() + order->getClientMetaId() + std::to_string(order->getCoins());
        waiting[name] = waiting_.contains(name) ? waiting_[name] : Clock::now();
        if (std::ranges::all_of(itemsOf(order), [this](const auto& item) { return canGive(item.first, item.second); })) {
            if (!ready || order->getXPs() > ready->getXPs()) ready = order;
        } else if (waiting[name] < oldest) {
            hopeless = order;
            oldest = waiting[name];
        }
    }
    waiting_ = waiting;
    if (ready) {
        board->refreshViews(ready->getPosition());
        board->shipButtonPressed();
        chapter().sent += !truck->getIsTruckAvailable();
    } else if (hopeless) {
        board->refreshViews(hopeless->getPosition());
        board->deleteButtonPressed();
        ++chapter().refused;
    }
    clearPopUps();
}

void Farmer::loadTrain() {
    PLTrainOrdersManager* train = state()->getTrainOrdersManager();
    train_.clear();
    if (!train->getTrainObject() || train->getTrainArrivalTime() >= 0 || train->isTrainMoving()) return;
    const int number = train->getTrainObject()->getTrainSessionNum();
    chapter().trains += std::exchange(trainNumber_, number) != number;
    for (int i = 0; i < ORDERS_OF_A_TRAIN; ++i) {
        const std::string id = std::to_string(i);
        const PLTrainOrderModel* order = train->getTrainOrderForId(id);
        if (!order || order->isFilled()) continue;
        if (canGive(order->getMetaId(), order->getItemCount()))
            earn("train", [&] { train->checkAndFillOrderForOrderId(id, nullptr); });
        if (!order->isFilled()) train_[order->getMetaId()] += order->getItemCount();
    }
    chapter().fullTrains += train->shipTrainOrders(false);
}

void Farmer::serveVisitors() {
    for (const Ref<PLNpcVisitorUI>& visitor : views<PLNpcVisitorUI>()) {
        const PLNpcVisitorModel* wish = visitor->getVisitor();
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
    if (!wanted(item) || offer->getPrice() > player()->getCoins() / 3 || room(inSilo(goods_[item])) < offer->getQuantity()) return;
    popUps()->open(PLPeddlerPopUp::getInstance(), kPopUpNoTag);
    earn("peddler", [] { press("buyButton_"); });
    clearPopUps();
}

// Before a storage is full: what nobody waits for, and parts for more room than there will ever be.
void Farmer::sellSurplus() {
    for (const bool silo : {true, false})
        for (int i = 0; i < 5 && room(silo) < 8; ++i) {
            std::pair<int, std::string> most;
            for (const auto& [key, good] : goods_)
                if (inSilo(good) == silo && canGive(key, 3)) most = std::max(most, {free_[key] > 2 ? 100 + free_[key] : stock(key), key});
            for (int tool = 3; !silo && tool <= 11; ++tool)
                most = std::max(most, {stock("3_5_" + std::to_string(tool)) > 8 ? 50 : 0, "3_5_" + std::to_string(tool)});
            if (most.first == 0) break;
            Buyer buyer;
            const Ref<PLItemSaleLayer> sale = PLItemSaleLayer::getInstance(&buyer, most.second);
            screen()->addChild(sale);
            const int before = stock(most.second);
            earn("sales", [&] { sale->confirmSalePressed({}); });
            free_[most.second] -= before - stock(most.second);
            sale->removeFromParent();
        }
}

// The wheel, goals, what the moles found, and the mystery box.
void Farmer::takeGifts() {
    if (auto* raccoon = controller()->getMainLayer()->getChildByTag<PLRacoon>(kTagMapDailyBonus)) {
        raccoon->menuPressed();
        for (int i = 0; i < 4 && !state()->getDailyLoginManager()->GetIsFreeBonusAvailed(); ++i) {
            press("startBtn_");
            pass(5, 0.25f);
        }
        clearPopUps();
    }
    PLQuestManager* goals = state()->getQuestManager();
    for (int i = goals->getFirstClaimableQuestIndex(); i >= 0; i = goals->getFirstClaimableQuestIndex())
        goals->claimRewardsOfQuest(
            goals->getModelForKey(goals->getOrderedVGItems()->getValueAtIndex<PLVGQuestItem>(static_cast<std::size_t>(i))->getKey()), {});
    PLMoleMineManager* mine = state()->getMoleMineManager();
    while (mine->getMineModelObject()->getState() == kMineRewardsReady && room(false) > 3) mine->awardUserWithMineOutputProduct();
    if (PLToolClaim::getFree("3_5_1") > 1) mine->startProcessing("3_5_1", 1);
    PLUIMysteryBox* box = PLMysteryBoxManager::getViewOnMap();
    if (!box || static_cast<PLMysteryBoxModel*>(box->getobjectModel())->getBoxType() != kMysteryBoxUnlocked) return;
    box->handleTouch();
    pass(1);
    for (const auto phase : {TouchPhase::Began, TouchPhase::Ended}) finger(phase, MIDDLE);
    pass(2);
}

// Buying

// At the first place where it may stand.
bool Farmer::buy(const std::string& key, int kindNumber) {
    const auto kind = static_cast<pl_kObjectType>(kindNumber);
    auto* product = VGObject::get<VGProduct>(key);
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    const auto owned = [=] { return levels->getStoreItemUsedCountForItemAndLevel(key, kind); };
    const int before = owned(), coins = player()->getCoins();
    const bool limited = kind != kObjectTree && kind != kObjectDecoration;
    if (product->getVisibleFromLevel() > player()->getLevel() || noPlace_.contains(key) ||
        (limited && before >= levels->getStoreItemCountForItemAndLevel(key, player()->getLevel(), "")) ||
        controller()->getPriceOfProduct(product, before + 1).amount > coins)
        return false;
    controller()->createAndProposeUIObject(product, kind, makeRef<Touch>(0, MIDDLE));
    const Ref<PLUIObject> thing = controller()->getMovingObject();
    GridPoint place{-1, -1};
    if (const auto* animal = dynamic_cast<PLAnimal*>(thing->getobjectModel()))
        for (const Ref<PLUIHabitant>& pen : views<PLUIHabitant>())
            if (static_cast<PLHabitant*>(pen->getobjectModel())->getHabitatType() == animal->getAnimalType() &&
                pen->getAnimalCount() < pen->getAnimalLimitCount())
                place = pen->getObjectLocation();
    for (int cell = 0; kind != kObjectAnimal && cell < kFarmWidth * kFarmHeight && place.x < 0; ++cell)
        if (const GridPoint at{cell % kFarmWidth, cell / kFarmWidth};
            controller()->getExtendedGridController()->isValidLocationToMove(at, thing, controller()->getBackgroundTMXLayer()))
            place = at;
    if (place.x >= 0) {
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(place);
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(place, false);
    } else {
        noPlace_.insert(key);
    }
    controller()->putDownMovingObject();
    screen()->closeShopIfOpen(true);
    return limited ? owned() > before : player()->getCoins() < coins;
}

void Farmer::goShopping() {
    const auto buyAll = [this](const char* category, int first, int last, int kind) {
        for (int number = last; number >= first; --number) while (buy(category + std::to_string(number), kind)) {}
    };
    buyAll("1_6_", 1, 5, kObjectMaker);
    buyAll("1_2_", 2, 5, kObjectHabitat);
    buyAll("1_4_", 1, 4, kObjectAnimal);
    buyAll("1_2_", 1, 1, kObjectCrop);
    buyAll("1_11_", 1, 3, kObjectPetHouse);
    for (int number = 1; number <= 4; ++number) {
        const std::string key = "1_5_" + std::to_string(number);
        auto living = std::ranges::count_if(views<PLUITree>(), [&key](const Ref<PLUITree>& tree) {
            const auto* model = static_cast<PLTrees*>(tree->getobjectModel());
            return model->getStoreKey() == key && model->getState() != PLTrees::WITHERED;
        });
        while (living < (wanted("3_3_" + std::to_string(number)) ? 6 : 3) && buy(key, kObjectTree)) ++living;
    }
    for (const char* key : {"1_1_7", "1_1_4", "1_1_6", "1_1_3", "1_1_2"}) while (habits_.spends && buy(key, kObjectDecoration)) {}
    for (const Ref<PLUIMaker>& maker : views<PLUIMaker>()) {
        const PLVGSlotsInfo* place = maker->canAddSlot() ? maker->getSlotInfoForIndex(maker->getAvailableSlots()) : nullptr;
        const int kept = habits_.spends || maker->getobjectModel()->getStoreKey() == MILL ? 0 : SAVINGS;
        if (!place || place->getPrice() > player()->getBucks() - kept || !maker->addSlot()) continue;
        PLResourceChecker(maker).performPurchaseActionWithPrice(place->getPrice(), place->getPriceType(), "MAKERSLOTBUY", false);
    }
}

// Larger storages, and land where it is needed: with the parts that are there, and gems for the last ones.
void Farmer::makeRoom() {
    std::vector<Ref<PLUIObject>> small;
    for (const auto& [storage, silo] : {std::pair{kStorageSilo, true}, {kStorageBarn, false}})
        if (room(silo) < 25) small.push_back(PLStorageController::sharedPLStorageController(true)->getStorageUIObject(storage));
    for (const Ref<PLUIExpansion>& plot : views<PLUIExpansion>())
        if (!noPlace_.empty() && plot->getIsDeletable() && plot->isConnectedWithFarm()) small.emplace_back(plot.get());
    for (const Ref<PLUIObject>& view : small) {
        if (view->getObjectType() == kObjectExpansion) view->handelClickOnObject();
        else PLStorageUpgradePopUp::openForStorage(view);
        for (const char* missing : {"button1", "button2", "button3"}) if (player()->getBucks() > SAVINGS) press(missing);
        press("confirmButton");
        clearPopUps();
    }
    if (!small.empty()) noPlace_.clear();
}
