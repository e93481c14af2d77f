/*
 * Decides whether the player can pay a price in currency, tickets or goods, and takes the payment.
 * Each kind has a check, which takes nothing but may open a popup about what is missing, and a
 * method that pays. Currency and ticket payments do not refuse, so their check must come first;
 * deductItemsFromInventory counts the goods again itself. Shortages travel to the popups as
 * PLResourceNeededInfo records, together with layer_, on whose behalf the question is asked. Goods
 * are counted and taken through PLCentralStorageWrapper.
 */
#include "PLResourceChecker.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLLayer.h"
#include "PLMainController.h"
#include "PLMakerOperationModel.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLResourceNeededInfo.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUseLastCrop.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGBarnProduct.h"
#include "PLVGInputInfo.h"
#include "PLVGTicketItem.h"
#include "VGBuyBucket.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTLocaleManager.h"
#include "WTMap.h"

#include <algorithm>
#include <cstdint>

namespace {

int saturated(std::int64_t value) { return WTConversion::saturated(value, 0); }

// Tickets and other currencies give 0 here, as tickets are counted by their own key.
int held(int currency) {
    switch (currency) {
    case kPremiumGems: return player()->getBucks();
    case kPremiumCoins: return player()->getCoins();
    case kPremiumVouchers: return player()->getVouchers();
    default: return 0;
    }
}

// An amount of 0 or less neither changes nor logs anything, so callers may pass a computed amount
// without testing it.
void take(int amount, kGPremiumItemType currency, const std::string& event, const std::string& ticketKey = "") {
    if (amount > 0)
        farm()->updateAndLogCurrency(amount, kOperationSubtract, currency, event, ticketKey);
}

void show(PLBasePopUp* popUp, PLPopUpTag tag) { game()->getPopUpManager()->open(popUp, tag); }

// An operation without a product or an input list gives an empty reference, and both callers then
// answer false, as they do for a null map.
Ref<WTMap> inputsOf(const PLMakerOperationModel* operation) {
    const auto* product = operation ? VGObject::get<PLVGBarnProduct>(operation->getMetaId()) : nullptr;
    if (!product || !product->getInput()) return {};
    Ref<WTMap> inputs = makeRef<WTMap>();
    for (const auto& value : *product->getInput())
        if (const auto* input = dynamic_cast<const PLVGInputInfo*>(value.get())) inputs->setInt(input->getId(), input->getQuantity());
    return inputs;
}

}

PLResourceChecker::PLResourceChecker(PLLayer* layer) : layer_(layer) {}
PLResourceChecker::~PLResourceChecker() = default;

// Prices

int PLResourceChecker::getGemsForCoins(int coins) {
    const std::int64_t rate = std::max(1, PLGameConstants::sharedGameConstants(true)->getGemsToCoinsConversion());
    return saturated((std::max(0, coins) + rate - 1) / rate);
}

// Here the rate is gems for one voucher, so it multiplies: 4 vouchers at a rate of 3 cost 12 gems.
// A rate of 0 is allowed.
int PLResourceChecker::getGemsForVouchers(int vouchers) {
    const std::int64_t rate = std::max(0, PLGameConstants::sharedGameConstants(true)->getVoucherToGemsConversion());
    return saturated(std::max(0, vouchers) * rate);
}

bool PLResourceChecker::canPurchaseItemWithPrice(int price, int currency, bool showPopup, bool shortcut) {
    const bool known = currency == kPremiumGems || currency == kPremiumCoins || currency == kPremiumVouchers;
    // Two cases in one return: an unknown currency gives false, a known one with enough of it
    // gives true.
    if (!known || held(currency) >= price) return known;
    // Here gems can pay the rest, and the offer opens whatever showPopup says. The answer is still
    // false, because the player has yet to agree; the payment then follows as a separate call.
    if (currency == kPremiumVouchers || (currency == kPremiumCoins && shortcut)) {
        offerCurrency(currency, price - held(currency));
        return false;
    }
    return refuse(currency, price - held(currency), showPopup);
}

void PLResourceChecker::performPurchaseActionWithPrice(int price, int currency, const std::string& event, bool shortcut) {
    // Lives until the method returns and so spans both subtractions, the gems for the rest and the
    // currency itself.
    const PLSavePause pause = PLSavePause::begin("a price is being paid");
    // The price means two things. For coins it is the full price, and the shortage is worked out
    // here; for vouchers with the shortcut the caller passes the shortage itself, as
    // payWithGemsForTheRest does.
    const int missing = currency == kPremiumVouchers ? price : price - held(currency);
    if (shortcut && missing > 0 && (currency == kPremiumCoins || currency == kPremiumVouchers)) {
        take(currency == kPremiumCoins ? getGemsForCoins(missing) : getGemsForVouchers(missing), kPremiumGems, event + "SHORTCUT");
        // The gems have covered the shortage, so all that is held goes as well. With a price of
        // 100 coins, 70 held and 10 coins a gem, 3 gems and 70 coins are taken.
        price = held(currency);
    }
    if (currency == kPremiumGems || currency == kPremiumCoins || currency == kPremiumVouchers)
        take(price, static_cast<kGPremiumItemType>(currency), event);
    hud()->updatePlayerHud(0);
}

// Brings vouchers into the form expected above. For a price of 5 with 2 held it passes 3 and the
// shortcut: gems pay for 3, and the 2 held are taken. With 5 or more held it passes 5 without the
// shortcut.
void PLResourceChecker::payWithGemsForTheRest(int price, int currency, const std::string& event) {
    const int missing = price - held(currency);
    if (currency != kPremiumVouchers) performPurchaseActionWithPrice(price, currency, event, true);
    else performPurchaseActionWithPrice(missing > 0 ? missing : price, currency, event, missing > 0);
}

bool PLResourceChecker::canPurchaseItemWithTicketCost(const WTMap* tickets, bool showPopup, bool) {
    // No tickets asked for means false, not "free": a caller must not come here with an empty
    // list.
    if (!tickets || tickets->count() == 0) return false;
    const Ref<WTArray> missing = makeRef<WTArray>();
    for (const auto& [key, unused] : *tickets) {
        // An entry with an empty key is treated as fulfilled; the payment below skips it too.
        const int need = WTMap::getIntValueForKey(tickets, key, 0), has = key.empty() ? need : player()->getTicketsCountForMetaId(key);
        if (has < need) missing->addValue(Ref<PLResourceNeededInfo>::adopt(getResourceNeededInfoForTicketR(key, need - has)));
    }
    // One popup names every kind of ticket that is short. Without showPopup the result is the
    // same, only silent.
    if (missing->count() > 0 && showPopup) offer(missing, text("NOT_ENOUGH_TICKETS"));
    return missing->count() == 0;
}

void PLResourceChecker::performPurchaseActionWithTicketCost(const WTMap* tickets, const std::string& event, bool shortcut) {
    if (!tickets || tickets->count() == 0) return;
    const PLSavePause pause = PLSavePause::begin("tickets are being paid");
    const std::string reason = shortcut ? event + "SHORTCUT" : event;
    // Collects the gem price over all kinds in 64 bits, to be charged in one sum after the loop,
    // and only with the shortcut.
    std::int64_t gems = 0;
    for (const auto& [key, unused] : *tickets) {
        if (key.empty()) continue;
        const int need = WTMap::getIntValueForKey(tickets, key, 0), has = player()->getTicketsCountForMetaId(key);
        if (has < need) gems += Ref<PLResourceNeededInfo>::adopt(getResourceNeededInfoForTicketR(key, need - has))->getPrice();
        // Takes no more than is there: with 5 needed and 3 held, 3 tickets go, and the other 2 are
        // in the gem sum.
        take(std::min(has, need), kPremiumTickets, reason, key);
    }
    if (shortcut) take(saturated(gems), kPremiumGems, reason);
    hud()->updatePlayerHud(0);
}

// False in any case, so canPurchaseItemWithPrice can return it directly. The record comes without
// a count, which is filled in here before the popup gets it.
bool PLResourceChecker::refuse(int currency, int missing, bool showPopup) const {
    if (!showPopup) return false;
    const Ref<PLResourceNeededInfo> info = Ref<PLResourceNeededInfo>::adopt(getResourceNeededInfoR(currency));
    info->setRequiredItemCount(missing);
    show(PLNotEnoughCurrencyPopUp::getInstance(info), kPopUpNotEnoughCurrency);
    return false;
}

void PLResourceChecker::offerCurrency(int currency, int missing) const {
    const bool coins = currency == kPremiumCoins;
    const Ref<PLResourceNeededInfo> info = makeRef<PLResourceNeededInfo>();
    info->setTitleText(text(coins ? "COINS_TEXT" : "VOUCHER_TEXT"));
    info->setRequiredItemCount(missing);
    // Gems for the whole shortage. The records for goods and tickets further down carry the
    // catalogue's price instead, not multiplied by the count.
    info->setCurrency(coins ? getGemsForCoins(missing) : getGemsForVouchers(missing));
    info->setRequireItemKey(coins ? COINS_KEY : PLResourceNeededInfo::VOUCHERS);
    info->setBuyType(coins ? kPremiumNone : kPremiumVouchers);
    const Ref<WTArray> infos = makeRef<WTArray>();
    infos->addValue(info);
    offer(infos, text(coins ? "RESOURCE_NEEDED_COIN_SHORT_MESSAGE_1" : "RESOURCE_NEEDED_VOUCHERS_SHORT_MESSAGE_1") + "\n" +
                     text("RESOURCE_NEEDED_COIN_SHORT_MESSAGE_2"));
}

void PLResourceChecker::offer(const WTArray* infos, const std::string& message) const {
    PLResourceNeedPopUpLayer* popUp = PLResourceNeedPopUpLayer::getInstance(infos, layer_);
    // With DEFAULT_MESSAGE the popup keeps the text it already has.
    if (popUp && message != DEFAULT_MESSAGE) popUp->setMessage(message);
    show(popUp, kPopUpResourceNeeded);
}

// Goods

bool PLResourceChecker::isCropKey(const std::string& key) { return key.starts_with("3_2_"); }

// True when the taking would leave none and no patch has the crop in it: with 5 held, taking 5 is
// warned about and taking 4 is not. A count of 0 or UNKNOWN gives false, for then there is no last
// one to lose.
bool PLResourceChecker::wouldTakeLastSeeds(const std::string& key, int count) {
    const int has = PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key);
    return isCropKey(key) && has > 0 && count >= has && !game()->getFarmManager()->isCropSeededOnPatch(key);
}

// Sorts the shortfalls into two lists and shows at most one popup. The result does not depend on
// whether a popup was allowed: last seeds block as much as missing goods do, until a caller passes
// ignoreLastCrop.
bool PLResourceChecker::checkResourcesAvailablity(const WTMap* requirements, const std::string& message, bool ignoreLastCrop) {
    if (!requirements || requirements->count() == 0) return false;
    const PLMainController* controller = PLMainController::getMainController();
    const Ref<WTArray> lastCrops = makeRef<WTArray>(), missing = makeRef<WTArray>();
    for (const auto& [key, unused] : *requirements) {
        const int need = WTMap::getIntValueForKey(requirements, key, -1);
        if (key.empty() || need < 1) continue;
        // Raises UNKNOWN to 0. With -99 left in, a need of 3 would be reported as 102 missing.
        const int has = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key));
        // Last seeds go to their own list even when there are enough of them, so the count in
        // their record may be 0: 5 needed and 5 held.
        const bool last = !ignoreLastCrop && wouldTakeLastSeeds(key, need);
        if (last || has < need)
            (last ? lastCrops : missing)->addValue(Ref<PLResourceNeededInfo>::adopt(getResourceNeededInfoR(key, need - has)));
    }
    // While seeds or feed are dragged that the player had at first, running out is no reason for a popup.
    const bool quiet = message.empty() || (controller && !controller->isWindowShown());
    // The question about last seeds goes first and hides the missing goods for now; it gets the
    // whole requirements and the message along.
    if (!quiet && lastCrops->count() > 0) show(PLUseLastCrop::getInstance(lastCrops, layer_, requirements, message), kPopUpUseLastCrop);
    else if (!quiet && missing->count() > 0) offer(missing, message);
    return lastCrops->count() == 0 && missing->count() == 0;
}

bool PLResourceChecker::checkResourcesAvailablity(const PLMakerOperationModel* operation, const std::string& message) {
    return checkResourcesAvailablity(inputsOf(operation), message, false);
}

// A count below 1 or an empty key is passed over by the check, and the answer is then true.
bool PLResourceChecker::checkResourcesAvailablity(const std::string& key, int count, const std::string& message) {
    const Ref<WTMap> requirement = makeRef<WTMap>();
    requirement->setInt(key, count);
    return checkResourcesAvailablity(requirement, message, false);
}

bool PLResourceChecker::deductItemsFromInventory(const WTMap* requirements, Point point) {
    if (!requirements) return false;
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    // Every good is counted before the first is taken, so one shortage leaves all of them
    // untouched. An unknown key counts -99 and fails even against the default of -1.
    for (const auto& [key, unused] : *requirements)
        if (!key.empty() && storage->getCountForKey(key) < WTMap::getIntValueForKey(requirements, key, -1)) return false;
    const PLSavePause pause = PLSavePause::begin("goods are being used");
    // For (0, 0) the step must be 0, or the point would move away from the value that
    // consumeItemForKey reads as "no drop".
    const float step = point == Point{0, 0} ? 0 : 50;             // (0, 0): without a drop
    for (const auto& [key, unused] : *requirements) {
        if (key.empty()) continue;
        // Spreads the drops, the first one included: from a y of 200 they start at 250, 300 and so
        // on.
        point.y += step;
        storage->consumeItemForKey(key, WTMap::getIntValueForKey(requirements, key, -1), point);
    }
    return true;
}

bool PLResourceChecker::deductItemsFromInventory(const PLMakerOperationModel* operation, Point point) {
    return deductItemsFromInventory(inputsOf(operation), point);
}

// What is missing

PLResourceNeededInfo* PLResourceChecker::getResourceNeededInfoR(int currency) const {
    const char* title = currency == kPremiumCoins      ? "NOT_ENOUGH_COINS"
                        : currency == kPremiumVouchers ? "NOT_ENOUGH_VOUCHERS"
                                                       : "NOT_ENOUGH_GEMS";
    const std::string name = text(currency == kPremiumCoins ? "COINS_TEXT" : currency == kPremiumVouchers ? "VOUCHER_TEXT" : "GEMS");
    Ref<PLResourceNeededInfo> info = makeRef<PLResourceNeededInfo>();
    info->setTitleText(text(title));
    info->setMessageText(WTLocaleManager::sharedInstance()->getValueForKey("NOT_ENOUGH_CURRENCY", {name}));
    info->setButtonText(WTLocaleManager::sharedInstance()->getValueForKey("BUY_MORE_CURRENCY", {name}));
    info->setBuyType(static_cast<kGPremiumItemType>(currency));
    return info.detach();
}

// A key without a product still gives a record, with an empty title and a price of 0, so the popup
// lists can be filled without a test. The caller owns it.
PLResourceNeededInfo* PLResourceChecker::getResourceNeededInfoR(const std::string& key, int count) const {
    auto* product = VGObject::get<VGProduct>(key);
    const int currency = PLUtil::getBuyCurrencyType(product);
    const VGBuyBucket* price = product ? product->getBuyBucketForCurrency(currency) : nullptr;
    Ref<PLResourceNeededInfo> info = makeRef<PLResourceNeededInfo>();
    info->setTitleText(product ? product->getName() : "");
    info->setRequiredItemCount(count);
    info->setRequireItemKey(key);
    info->setBuyType(static_cast<kGPremiumItemType>(currency));
    info->setCurrency(price ? price->getAmount() : 0);
    return info.detach();
}

// The price is in gems although the buy type says tickets. An unknown ticket costs 0 here, and so
// adds no price of its own to the record.
PLResourceNeededInfo* PLResourceChecker::getResourceNeededInfoForTicketR(const std::string& key, int count) const {
    const auto* ticket = VGObject::get<PLVGTicketItem>(key);
    Ref<PLResourceNeededInfo> info = makeRef<PLResourceNeededInfo>();
    info->setTitleText(ticket ? ticket->getName() : "");
    info->setRequiredItemCount(count);
    info->setRequireItemKey(key);
    info->setBuyType(kPremiumTickets);
    info->setCurrency(ticket ? ticket->getGemsCost() : 0);
    return info.detach();
}
