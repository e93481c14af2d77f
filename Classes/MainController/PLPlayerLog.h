// What a player who writes in asks about: what he tapped, and where his coins and gems came from and went. One line of the
// log for each.
#pragma once

#include "PLTypes.h"

#include <string>

class PLPlayerLog {
public:
    // Things outside the grid know alone that they were hit, and say so before they answer the tap.
    static void tap(GridPoint cell, const std::string& hit);
    static unsigned getTapCount() { return taps_; }

    // After the change. PLMainController::updateAndLogCurrency calls it; who changes the player directly calls it himself.
    static void currency(int amount, kGArithmaticOperationType operation, kGPremiumItemType type, const std::string& logKey,
                         const std::string& ticketKey = "");

private:
    static inline unsigned taps_ = 0;
};
