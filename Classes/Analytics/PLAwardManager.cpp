/*
 * Turns a server's answer into sums of gems and coins to offer the player. takeAnswer drops
 * undated and future awards, clears the old result, loads what is not older than the player's
 * mark, and then adds up the items of awards sent by the game. The steps share one list and two
 * totals, so clearing must come before loading and adding.
 */
#include "PLAwardManager.h"

#include "Game.h"
#include "PLAwardItemModel.h"
#include "PLAwardModel.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTMap.h"

#include <algorithm>
#include <limits>

PLAwardManager::PLAwardManager() : awards_(makeRef<WTArray>()) {}

// Without a time an award could never be told from one that was paid; one from the future waits, for its time becomes the
// player's.
void PLAwardManager::takeAnswer(const WTMap* answer) {
    const WTMap *data = mapIn(answer, "data"), *user = mapIn(data, "user");
    const WTArray* sent = listIn(data, "awards");
    if (!sent || (user && WTMap::getStringValueForKey(user, "cid", "") != player()->getUserId())) return;     // another's game
    const Ref<WTArray> dated = makeRef<WTArray>();
    for (const auto& value : *sent) {
        const auto* award = dynamic_cast<const WTMap*>(value.get());
        // The time is checked here because PLAwardModel turns a missing one into a very large
        // number, which would pass as new.
        const std::int64_t time = award && award->getValueForKey("updated_at") ? WTMap::getLongValueForKey(award, "updated_at", -1) : -1;
        if (time >= 0 && isPast(time)) dated->add(value.get());
    }
    // Cleared only once the answer is accepted, so a rejected one leaves the earlier awards and
    // totals in place.
    awards_->emptyVector();
    offerBucks_ = offerCoins_ = 0;
    offerMessage_.clear();
    loadAwardsFromServerArray(dated, game()->getUserStats()->getAwardMark());
    updateUserDelta();
}

bool PLAwardManager::loadAwardsFromServerArray(const WTArray* awards, std::int64_t since) {
    if (!awards) return false;
    const auto from = static_cast<std::uint32_t>(since);
    lastUpdatedTime_ = from;
    for (std::size_t i = 0; i < awards->count(); ++i) {
        const auto* map = awards->getValueAtIndex<WTMap>(i);
        if (!map) continue;
        const Ref<PLAwardModel> award = makeRef<PLAwardModel>();
        award->populate(map);
        // With a mark of 100, an award of 99 is skipped and one of 100 is kept.
        if (award->getUpdatedAt() < from) continue;
        awards_->add(award);
        lastUpdatedTime_ = std::max(lastUpdatedTime_, award->getUpdatedAt());
    }
    return true;
}

// Adds to the totals without resetting them, so a second call would count the same awards twice.
// The message of the last award from the game wins.
void PLAwardManager::updateUserDelta() {
    for (const auto& value : *awards_) {
        const auto* award = static_cast<const PLAwardModel*>(value.get());
        if (award->getSenderType() != PLAwardModel::FROM_THE_GAME) continue;
        offerMessage_ = award->getMessage();
        recieveRewards(award->getAwardItems());
    }
}

// An item without an amount says -1: it takes nothing away.
void PLAwardManager::recieveRewards(const WTArray* items) {
    for (std::size_t i = 0; items && i < items->count(); ++i) {
        const auto* item = items->getValueAtIndex<PLAwardItemModel>(i);
        int* total = !item                                             ? nullptr
                     : item->getAwardType() == PLAwardItemModel::GEMS  ? &offerBucks_
                     : item->getAwardType() == PLAwardItemModel::COINS ? &offerCoins_
                                                                       : nullptr;
        // The upper bound is the room left, so a total 10 below the maximum takes only 10 of 50.
        if (total) *total += std::clamp(item->getAmount(), 0, std::numeric_limits<int>::max() - *total);
    }
}
