#include "PLPurchaseOnAgreement.h"

#include <utility>

PLPurchaseOnAgreement::PLPurchaseOnAgreement(PLLayer* buyer, std::function<void()> goOn) : buyer_(buyer), goOn_(std::move(goOn)) {}
PLPurchaseOnAgreement::~PLPurchaseOnAgreement() = default;

void PLPurchaseOnAgreement::resourceNeededCallback(bool agreed, int) {
    if (const auto goOn = std::exchange(goOn_, nullptr); agreed && goOn) goOn();
}
