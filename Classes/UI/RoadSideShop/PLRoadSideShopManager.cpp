/*
 * Keeps the places of the shop on the farm that is shown and fills them with sales. loadSavedSales
 * first builds empty places from the building's number, then fillSlots puts each record into the
 * place its position names; a record for a place not yet built is dropped, so this order matters.
 * On a neighbour's farm without records the server is asked, and its answer goes through the same
 * fillSlots. At home updateFromServer marks what others have bought. The rest takes or gives
 * currency and reads its prices from the product behind the building.
 */
#include "PLRoadSideShopManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLInAppPopUp.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadsideShop.h"
#include "PLSavePause.h"
#include "PLShopGameStateManager.h"
#include "PLSocialManagerTwo.h"
#include "PLUIRoadsideShop.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGRoadsideShopProduct.h"
#include "SoundManager.h"
#include "VGLoadUtil.h"
#include "VGProduct.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUtil.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {

// Tried on a sale of its own first, so that a record which breaks off leaves the place as it was.
bool take(PLShopSlotModel* slot, const WTMap* sale) { return makeRef<PLShopSlotModel>()->populate(sale) && slot->populate(sale); }

// Null without a shop or when its object is of another type, so each price below has a value to
// fall back on.
const PLVGRoadsideShopProduct* product() {
    const PLRoadsideShop* shop = PLRoadSideShopManager::getRoadSideShopModel();
    return shop ? dynamic_cast<const PLVGRoadsideShopProduct*>(shop->getVGObject()) : nullptr;
}

// A neighbour with a newer game may sell what this one does not know yet.
bool isOfThisVersion(const WTMap* sale) {
    const auto* good = VGObject::get<VGProduct>(WTMap::getStringValueForKey(sale, "meta_id", ""));
    return good && PLUtil::doVersionExistsBetween(WTUtil::getBundledVersion(), good->getMinVersion(), good->getMaxVersion());
}

}

PLRoadSideShopManager::PLRoadSideShopManager() = default;
// A running request has this object as its delegate and must not report to it any more.
PLRoadSideShopManager::~PLRoadSideShopManager() { endRequest(); }

// Looked up anew at each call, because the current farm changes with a visit. The first shop in
// the farm's list is the one used.
PLRoadsideShop* PLRoadSideShopManager::getRoadSideShopModel() {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const WTArray* shops = farm ? farm->getroadsideShops() : nullptr;
    return shops ? shops->getValueAtIndex<PLRoadsideShop>(0) : nullptr;
}

PLShopSlotModel* PLRoadSideShopManager::getSlotAtIndex(int index) const {
    const bool exists = index >= 0 && index < getAvaliableSlotsCount();           // the board asks for its cards without a place too
    return exists ? slots_->getValueAtIndex<PLShopSlotModel>(static_cast<std::size_t>(index)) : nullptr;
}

void PLRoadSideShopManager::loadAvaliableSoltsFromModel() {
    const PLRoadsideShop* shop = getRoadSideShopModel();
    const std::string& seller = game()->getUser()->getFacebookId();
    const int count =
        shop ? std::min<int>(shop->getAvaliableSlotsCount(), std::numeric_limits<std::uint16_t>::max()) : 0; // also a neighbour's number
    // Adds to what is there, so the list has to be emptied before. Zero or a negative number adds
    // nothing, and at most 65535 places are made.
    for (int n = 0; n < count; ++n) addEmptySlot(seller);
}

void PLRoadSideShopManager::addEmptySlot(const std::string& seller) {
    // The position is the index the place is about to get, which getSlotAtIndex relies on, while
    // its id counts from one. With three places there, the new one gets position 3 and the id "4".
    const int position = getAvaliableSlotsCount();
    slots_->addValue(makeRef<PLShopSlotModel>(std::to_string(position + 1), "", position, 0, 0, kShopSlotEmpty, 0, seller));
}

void PLRoadSideShopManager::loadSavedSales(const WTArray* sales) {
    slots_->emptyVector();
    loadAvaliableSoltsFromModel();
    // An empty list is an answer too: it leaves all places empty and asks nobody. Only a missing
    // list sends a visit to the server; at home the places then just stay empty.
    if (sales) fillSlots(sales);
    else if (isVisiting()) getShopSlotItemsFromServer();
}

void PLRoadSideShopManager::fillSlots(const WTArray* sales) {
    const bool visiting = isVisiting();
    for (std::size_t i = 0; i < sales->count(); ++i) {
        const auto* sale = sales->getValueAtIndex<WTMap>(i);
        // Left out without a warning, as such a sale is no broken record.
        if (sale && visiting && !isOfThisVersion(sale)) continue;
        // A record without a position gives -1, for which there is no place, and so ends in the
        // warning below. Of two records for one position the later one stays.
        PLShopSlotModel* slot = sale ? getSlotAtIndex(WTMap::getIntValueForKey(sale, "position", -1)) : nullptr;
        // A neighbour's list may still hold what the player has bought there, so such a place is
        // emptied again after reading.
        if (!slot || !take(slot, sale)) WTLog::warn("sale %zu of the roadside shop could not be read", i + 1);
        else if (visiting && game()->getShopStateManager()->isBought(farmOwner()->getUserId(), slot)) slot->setStatus(kShopSlotEmpty);
    }
}

void PLRoadSideShopManager::endRequest() {
    // request_ is null before the request is invalidated, so a new one can be started straight
    // away.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLRoadSideShopManager::getShopSlotItemsFromServer() {
    // One request at a time: the answer to the running one serves this call as well.
    if (request_) return;
    request_ = makeRef<VGRequestHandler>(
        this, "user/" + VGLoadUtil::encodeURLComponent(farmOwner()->getUserId()) + "/shop/items", 1, kWTRequestMethodGet);
    request_->start(nullptr);
}

void PLRoadSideShopManager::vgRequestSucess(VGRequestHandler* request) {
    // Keeps the manager alive until the end, whatever ending the request lets go of.
    const Ref<PLRoadSideShopManager> alive(this);
    // Taken out before endRequest, since the answer may go together with the request.
    const Ref<WTArray> sales(request->getResponse() ? request->getResponse()->getResponseArray() : nullptr);
    failures_ = 0;
    endRequest();
    // An answer without a list counts as success and is not asked for again; the places stay as
    // they were.
    if (!sales) return WTLog::log("\n LOG: ********** Shop items Parsing Fail");
    fillSlots(sales);
    PLRoadSideShopLayer::reloadOpenBoard();           // what cannot be seen must not be bought
    showBlinkNotificationOnshop();
}

void PLRoadSideShopManager::vgRequestFailed(VGRequestHandler*, int code) {
    const Ref<PLRoadSideShopManager> alive(this);
    endRequest();
    // The first failure counts 1 and asks again, the second counts 2 and gives up. The old request
    // must have ended by then, or the new call would return at once.
    if (++failures_ < 2) return getShopSlotItemsFromServer();
    failures_ = 0;
    WTLog::warn("the sales at the roadside shop could not be fetched, code %d", code);
}

void PLRoadSideShopManager::updateFromServer(const WTArray* sold) {
    // More records than there are places cannot belong to this shop, so none of them is taken.
    if (!sold || sold->count() > slots_->count()) return;
    for (std::size_t i = 0; i < sold->count(); ++i) {
        const auto* sale = sold->getValueAtIndex<WTMap>(i);
        const int position = sale ? WTMap::getIntValueForKey(sale, "position", -1) : -1;
        // A record without a position stops the run, but those before it stay applied. One that
        // merely does not match its place is passed over.
        if (position == -1) return;
        PLShopSlotModel* slot = getSlotAtIndex(position);
        // The player may have put up something else since, or have its coins already: an emptied place still knows its last sale.
        if (!slot || !slot->isOnSale() || slot->getcreatedAtTime() != WTMap::getLongLongValueForKey(sale, "created_at", -1)) continue;
        if (!take(slot, sale)) return;
        // Recorded after the place has taken the sale over, so the buyer is in it.
        if (slot->getStatus() == kShopSlotSold) PLDeltaManager::sharedDeltaManager(true)->addObject(slot, kObjectShopSlot);
    }
}

void PLRoadSideShopManager::showBlinkNotificationOnshop() {
    PLMainController* controller = PLMainController::getMainController();
    PLUIRoadsideShop* building = controller ? controller->getRoadSideShopUIInstance() : nullptr;
    if (!building) return;
    bool on = false;
    for (int i = 0; i < getAvaliableSlotsCount(); ++i)
        on = on || (isVisiting() ? getSlotAtIndex(i)->isOnSale() : getSlotAtIndex(i)->getStatus() == kShopSlotSold);
    // At home the sign stands for coins to collect, on a visit for something to buy. It stays off
    // while the board is open, so opened_ has to be set before this is called.
    building->updateBlinksoldNotificationIcon(on && !opened_);
}

// Selling

void PLRoadSideShopManager::updateSlotAtIndex(int index, const PLShopSlotModel* sale) {
    if (PLShopSlotModel* slot = getSlotAtIndex(index)) slot->populate(sale);
}

void PLRoadSideShopManager::CollectSoldItemReward(const PLShopSlotModel* slot) {
    // Pays and records but leaves the place as it is. The caller has to empty it, or the same
    // coins could be collected again.
    const int price = static_cast<int>(slot->getPrice());
    farm()->updateAndLogCurrency(price, kOperationAdd, kPremiumCoins, "ROADSIDESOLDITEMREWARD");
    PLAnalyticsManager::sharedPLAnalyticsManager()->logRoadSideAddOrCollect(
        "ROADSIDECOLLECTCOINS", slot->getMetaId(), slot->getQuantity(), price);
    game()->getQuestManager()->performQuestAction(kQuestShopCoinsCollected, kQuestAnyItem, price);
    hud()->updatePlayerHud(0);
}

bool PLRoadSideShopManager::addNewSlot(int currency, int cost) {
    if (currency == kPremiumNone) {
        // Here cost is a number of friends and nothing is paid: with a cost of 5, four friends are
        // refused and five get the place.
        if (PLSocialManagerTwo::getSharedInstance(true)->getFBAndInviteFriendsCount() < cost) return false;
        addEmptySlot("");
        return true;
    }
    if (currency == kPremiumGems) {
        if (!PLResourceChecker(nullptr).canPurchaseItemWithPrice(cost, kPremiumGems, true, false)) {
            tapSound();
            return false;
        }
    } else if (currency != kPremiumCoins) {
        return false;
    } else if (game()->getUser()->getCoins() < cost) {
        // Too few coins open the coin store and add nothing. The player has to ask for the place
        // again after buying there.
        game()->getPopUpManager()->open(PLInAppPopUp::getInstance(kPremiumCoins), kPopUpStoreForShopSlot);
        return false;
    }
    // Gems and coins meet here once the price is known to be covered, so no place is added that
    // cannot be paid for.
    addEmptySlot("");
    farm()->updateAndLogCurrency(cost, kOperationSubtract, static_cast<kGPremiumItemType>(currency), "ROADSIDEPURCHASESLOT");
    hud()->updatePlayerHud(0);
    return true;
}

// Advertisements

std::int64_t PLRoadSideShopManager::getFreeAdAvaliableDiff() {
    const PLVGRoadsideShopProduct* shop = product();
    const std::int64_t last = game()->getUserStats()->getLastFreeAdUseTime();
    // Last use at 1000, an interval of 3600 and now 2800 leave 1800 seconds; at 5000 the sum is
    // -400 and becomes 0. A last use ahead of the clock counts as free, so that a clock set back
    // causes no endless wait.
    return shop && isPast(last) ? std::max<std::int64_t>(0, last + shop->getFreeAdTimeInterval() - now()) : 0;
}

int PLRoadSideShopManager::getBuyAdCost() { return product() ? product()->getFreeAdCost() : 1; }

int PLRoadSideShopManager::getAdCostNow() {
    // The full price goes in together with the seconds left and the whole interval, so it has to
    // be asked again as time runs.
    return product() ? PLUtil::getSpeedUpCost(getBuyAdCost(), getFreeAdAvaliableDiff(), product()->getFreeAdTimeInterval())
                     : getBuyAdCost();
}

bool PLRoadSideShopManager::buyAdvertisement(int cost, const char* event) {
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    if (cost < 1) return true;                        // free by now
    if (!PLResourceChecker(nullptr).canPurchaseItemWithPrice(cost, kPremiumGems, true, false)) return false;
    {
        const PLSavePause pause = PLSavePause::begin("an advertisement is being bought");
        farm()->updateAndLogCurrency(cost, kOperationSubtract, kPremiumGems, event);
        // A last use at 0 lies so far back that getFreeAdAvaliableDiff gives 0. This only ends the
        // waiting; putting a sale on the advertisement is a step of its own.
        game()->getUserStats()->setLastFreeAdUseTime(0);
    }
    hud()->updatePlayerHud(0);
    return true;
}

// Without a product deleting costs nothing, and the delete pop-up then skips its check for gems.
int PLRoadSideShopManager::getSaleDeleteCost() { return product() ? product()->getSaleDeleteCost() : 0; }
