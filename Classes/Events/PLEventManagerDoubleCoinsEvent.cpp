/*
 * Decides whether an action in the game earns more under the running event, and pays event points
 * for it. A feature asks forCrop(), forTruckOrders() or forVisitors(), which all go through
 * payingFor(), and gets null if the event does not concern it. With the manager in hand it reads
 * the factors and reports the action to payAction(), which counts it in the player's record and
 * then works out the points.
 */
#include "PLEventManagerDoubleCoinsEvent.h"

#include "Game.h"
#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventManagerContainer.h"
#include "PLEventModel.h"
#include "PLText.h"
#include "PLUtil.h"
#include "PLVGOperationProduct.h"
#include "WTConversion.h"
#include "WTLog.h"
#include "WTMap.h"

#include <cstdint>

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::payingFor(kPLDoubleCoinsEventSubtype part) {
    auto* event =
        dynamic_cast<PLEventManagerDoubleCoinsEvent*>(PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager());
    return event && event->isEventOnForSubType(part) && event->isCurrentEventActiveForUser() ? event : nullptr;
}

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forTruckOrders() { return payingFor(kDoubleCoinsTruckOrders); }
PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forVisitors() { return payingFor(kDoubleCoinsVisitors); }

PLEventManagerDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::forCrop(const std::string& cropKey) {
    PLEventManagerDoubleCoinsEvent* event = payingFor(kDoubleCoinsCrops);
    return event && event->isCropEventActiveWithMetaId(cropKey) ? event : nullptr;
}

// With a factor of 2, 30 coins are shown as 60 in the newer edition and as 30 elsewhere. A null
// event leaves the coins as they are.
int PLEventManagerDoubleCoinsEvent::getShownCoins(int coins, const PLEventManagerDoubleCoinsEvent* event) {
    return event && isReskin() ? coins * event->getIncrementFactor() : coins;
}

const PLEventConfigDoubleCoinsEvent* PLEventManagerDoubleCoinsEvent::rules() const {
    return dynamic_cast<const PLEventConfigDoubleCoinsEvent*>(getConfigBase());
}

void PLEventManagerDoubleCoinsEvent::playIntro() {
    if (getCurrentEventType() == kEventDoubleCoins) greetAt({38, 16});
}

// Without rules the factor is 1, so callers can multiply or divide by it unchecked.
int PLEventManagerDoubleCoinsEvent::getIncrementFactor() const { return rules() ? rules()->getCoinsIncrementFactor() : 1; }
int PLEventManagerDoubleCoinsEvent::getNPCTimeReducingFactor() const { return rules() ? rules()->getNPCReduceTimeFactor() : 1; }

bool PLEventManagerDoubleCoinsEvent::isCropEventActiveWithMetaId(const std::string& key) const {
    const WTMap* crops = rules() ? rules()->getCropMetaIds() : nullptr;
    // A nonzero "all" entry covers every crop; otherwise the crop's own key must be there with a
    // nonzero value.
    return crops && (WTMap::getIntValueForKey(crops, "all", 0) != 0 || WTMap::getIntValueForKey(crops, key, 0) != 0);
}

// Every few actions bring a point more, so this one counts before the points are asked for.
int PLEventManagerDoubleCoinsEvent::payAction(const std::string& reason) {
    syncEventModel();                                 // it may have begun before an open board, and nobody joined yet
    incrementEventActionCount();
    // With a base of 5 and a count factor of 3, the third action makes the count 3 and brings 5 +
    // 3 / 3 = 6 points, where the second brought 5.
    const int points = getEventPointsPerAction();
    farm()->updateAndLogCurrency(points, kOperationAdd, kPremiumEventPoints, reason);
    return points;
}

void PLEventManagerDoubleCoinsEvent::incrementEventActionCount() {
    if (!getEventModel()) return WTLog::log("\n LOG: an action counts for an event of which the player has no record");
    getEventModel()->incrementEventActionCount();
    recordModel();
}

int PLEventManagerDoubleCoinsEvent::getEventPointsPerAction() const {
    if (!rules()) return 0;
    const int base = rules()->getBaseEventsPoints(), factor = rules()->getCountFactor();
    // A factor of 0 means the same points for each action, and must be caught before the division
    // below.
    if (factor == 0) return base;
    if (!getEventModel()) {
        WTLog::log("\n LOG: RETURNING 0 EVENT POINTS.. EVENT MODEL IS NULL!");
        return 0;
    }
    // The sum is made in 64 bits, so a large base and count cannot overflow before the result is
    // narrowed to int.
    return WTConversion::saturated(std::int64_t{base} + getEventModel()->getEventActionsCount() / factor);
}

std::string PLEventManagerDoubleCoinsEvent::getEventCropDescription(const std::string& key) const {
    const auto* crop = VGObject::get<PLVGOperationProduct>(key);
    if (!crop) return {};
    // The time shown is the shortened one, cut to a whole number: 300 with a factor of 2 is told
    // as 150.
    const float time = static_cast<float>(crop->getProcessingTime()) / static_cast<float>(rules() ? rules()->getCropReducingFactor() : 1);
    return WTLocaleManager::sharedInstance()->getValueForKey(
        "EVENT_CROP_DESCRIPTION", {PLUtil::getTimeInSentence(static_cast<std::int64_t>(time))});
}
