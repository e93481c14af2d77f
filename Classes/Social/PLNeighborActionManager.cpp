/*
 * Adds up help per neighbour and kind in nested maps made on first use, so 2 and then 3 trees give
 * 5. applyHelpActions passes the sums to PLSocialManagerTwo, after its flushNeedyArray.
 */
#include "PLNeighborActionManager.h"

#include "PLSocialManagerTwo.h"

#include <algorithm>
#include <utility>

void PLNeighborActionManager::updateHelpActionMap(const std::string& neighbourId, int count, const std::string& kind) {
    if (count <= 0 || neighbourId.empty() || kind.empty()) return;
    if (!helped_) helped_ = makeRef<WTMap>();
    if (!helped_->getValueForKey<WTMap>(neighbourId)) helped_->set(neighbourId, makeRef<WTMap>());
    auto* counts = helped_->getValueForKey<WTMap>(neighbourId);
    counts->setInt(kind, WTMap::getIntValueForKey(counts, kind, 0) + count);
}

void PLNeighborActionManager::applyHelpActions() {
    // Taking the map out first means that no help is subtracted twice: a second call finds null
    // and does nothing.
    const Ref<WTMap> helped = std::exchange(helped_, nullptr);
    if (!helped) return;
    PLSocialManagerTwo* social = PLSocialManagerTwo::getSharedInstance(true);
    social->flushNeedyArray();
    for (const auto& [userId, entry] : *helped) {
        const auto* counts = dynamic_cast<const WTMap*>(entry.get());
        const int train = std::max(0, WTMap::getIntValueForKey(counts, TRAIN, 0)),
                  trees = std::max(0, WTMap::getIntValueForKey(counts, TREES, 0));
        if (train > 0 || trees > 0) social->decrementNeedyCount(userId, train, trees);
    }
}
