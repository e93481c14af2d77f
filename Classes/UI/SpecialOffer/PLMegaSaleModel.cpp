/*
 * Ties the terms of a mega sale to the moment it began, and reads and writes both as one map.
 */
#include "PLMegaSaleModel.h"

#include "PLWaitLimits.h"
#include "WTMap.h"

#include <utility>

bool PLMegaSaleModel::populate(const WTMap* saved) {
    // Nothing saved is no failure: the fields stay as they are, with start_ at -1 in a new model.
    if (!saved || saved->count() == 0) return true;
    terms_->populate(saved, PLMegaSaleMeta::WINTER_SALE);
    start_ = WTMap::getLongValueForKey(saved, "offer_starts", -1);
    return terms_->getPackagePrice() != -1 && terms_->getOfferType() != -1 && !terms_->getPackageBundleId().empty() && start_ != -1 &&
           terms_->getPackageExpireAfter() != -1;
}

WTMap* PLMegaSaleModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setLong("offer_starts", start_);
    terms_->write(map);
    return map.detach();
}

bool PLMegaSaleModel::limitStart() {
    // exchange() yields the old start, so 500 corrected to 400 gives true.
    const std::int64_t right = PLWaitLimits::getRightStart(start_);
    return std::exchange(start_, right) != right;
}
