/*
 * Turns taps and changes of the player's balance into readable log lines. Each tap also raises a
 * shared counter, which lets a caller see whether somebody further down has already logged the
 * same tap. Balances are read from the player at the time of the call, so the change must have
 * been made before.
 */
#include "PLPlayerLog.h"

#include "Game.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTLog.h"

#include <cstdint>

void PLPlayerLog::tap(GridPoint cell, const std::string& hit) {
    ++taps_;
    WTLog::log("\n LOG: tap on cell %d,%d: %s", cell.x, cell.y, hit.c_str());
}

void PLPlayerLog::currency(
    int amount, kGArithmaticOperationType operation, kGPremiumItemType type, const std::string& logKey, const std::string& ticketKey) {
    // The amount is widened before the sign is turned, so even the smallest int does not overflow.
    // Subtracting 50 is logged as -50, adding 50 as +50.
    const long long change = operation == kOperationSubtract ? -static_cast<long long>(amount) : amount;
    const auto line = [&](const std::string& currency, std::int64_t total) {
        WTLog::log("\n LOG: %s: %+lld %s, now %lld", logKey.c_str(), change, currency.c_str(), static_cast<long long>(total));
    };
    switch (type) {
    case kPremiumGems: return line("gems", player()->getBucks());
    case kPremiumCoins: return line("coins", player()->getCoins());
    case kPremiumVouchers: return line("gift cards", player()->getVouchers());
    case kPremiumTrainPoints: return line("train points", game()->getUserStats()->getTrainPoints());
    case kPremiumTickets: return line("tickets " + ticketKey, player()->getTicketsCountForMetaId(ticketKey));
    case kPremiumEventPoints:
        // Without a running event manager there is no total to show, and no line is written.
        if (const PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager())
            line("event points", static_cast<std::int64_t>(event->getUserEventPoints()));
        return;
    case kPremiumNone: case kPremiumStarterPack: return;
    }
}
