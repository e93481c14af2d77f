/*
 * Runs one of two stored callbacks, depending on the player's answer.
 */
#include "PLPurchaseOnAgreement.h"

#include <utility>

PLPurchaseOnAgreement::PLPurchaseOnAgreement(PLLayer* buyer, std::function<void()> goOn, std::function<void()> refused)
    : buyer_(buyer), goOn_(std::move(goOn)), refused_(std::move(refused)) {}
PLPurchaseOnAgreement::~PLPurchaseOnAgreement() = default;

void PLPurchaseOnAgreement::resourceNeededCallback(bool agreed, int) {
    // Both members are emptied before a callback runs, so a second answer does nothing, and the
    // callback may release this object.
    const auto goOn = std::exchange(goOn_, nullptr), refused = std::exchange(refused_, nullptr);
    if (const auto& next = agreed ? goOn : refused) next();
}
