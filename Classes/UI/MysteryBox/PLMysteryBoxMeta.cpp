/*
 * Wraps the parsed rules and answers from them what a reward costs to unlock, how many of it a box
 * holds and how long the wait for the next box is. The constructor accepts gaps and fills in
 * defaults, so isValid has to be asked before the weights are collected. Coin amounts and waiting
 * times are drawn at random, so the same call can give another answer.
 */
#include "PLMysteryBoxMeta.h"

#include "PLUtil.h"
#include "WTMap.h"

#include <algorithm>

namespace {

constexpr const char* COIN_REWARD = COINS_KEY;

}

PLMysteryBoxMeta::PLMysteryBoxMeta(const WTMap* rules)
    : rewards_(mapIn(rules, "probabilities")), ownFarm_(mapIn(rules, "own_farm")), neighbourFarm_(mapIn(rules, "neighbour_farm")),
      restricted_(mapIn(rules, "restricted_points")), unlockLevel_(WTMap::getIntValueForKey(rules, "feature_unlock_level", 1)),
      baseProbability_(static_cast<float>(WTMap::getDoubleValueForKey(rules, "base_probability", 0))) {}

// Needs the weights and the four time ranges. The restricted points are not asked for, so valid
// rules may lack them.
bool PLMysteryBoxMeta::isValid() const {
    if (!rewards_) return false;
    for (const WTMap* farm : {ownFarm_.get(), neighbourFarm_.get()})
        for (const char* range : {"spawn_time_open", "spawn_time_close"})
            if (!mapIn(farm, range)) return false;
    return true;
}

int PLMysteryBoxMeta::getUnlockCostForKey(const std::string& reward) const {
    const WTMap* entry = mapIn(rewards_, reward.c_str());
    return entry ? WTMap::getIntValueForKey(entry, "unlock_cost", 0) : 0;
}

// Coins keep a map under "quantity" and grow with the level, other rewards a plain number. At
// level 10, with base_amount 5 and a drawn factor of 1.5, the result is 75; fractions are cut off.
int PLMysteryBoxMeta::getItemCountForKey(const std::string& reward, int level) const {
    const WTMap* entry = mapIn(rewards_, reward.c_str());
    if (!entry) return 0;
    if (reward != COIN_REWARD) return WTMap::getIntValueForKey(entry, "quantity", 0);
    const WTMap* amount = mapIn(entry, "quantity");
    if (!amount) return 0;
    const auto number = [amount](const char* key) { return static_cast<float>(WTMap::getDoubleValueForKey(amount, key, 0)); };
    const float base = static_cast<float>(level) * static_cast<float>(WTMap::getIntValueForKey(amount, "base_amount", 0));
    const float coins = base * PLUtil::getRandomNumberInRange(number("random_min"), number("random_max"));
    // Clamped while still a float, because casting one that does not fit into an int is undefined.
    return static_cast<int>(std::clamp(coins, 0.0f, 1e9f));
}

const WTMap* PLMysteryBoxMeta::rangeFor(kMysteryBoxInteraction interaction) const {
    switch (interaction) {
        case kMysteryBoxOpenedAtHome: case kMysteryBoxFirst: return mapIn(ownFarm_, "spawn_time_open");
        case kMysteryBoxLostAtHome: return mapIn(ownFarm_, "spawn_time_close");
        case kMysteryBoxOpenedAtNeighbour: return mapIn(neighbourFarm_, "spawn_time_open");
        case kMysteryBoxLostAtNeighbour: return mapIn(neighbourFarm_, "spawn_time_close");
    }
    return nullptr;
}

int PLMysteryBoxMeta::getSpawnDuration(kMysteryBoxInteraction interaction) const {
    const WTMap* range = rangeFor(interaction);
    return range ? PLUtil::getRandomNumberInRange(
                       WTMap::getIntValueForKey(range, "min_value", 0), WTMap::getIntValueForKey(range, "max_value", 0), 123)
                 : 0;
}

int PLMysteryBoxMeta::getLongestSpawnDuration() const {
    int longest = 0;
    // kMysteryBoxOpenedAtHome is left out because rangeFor gives it the same range as
    // kMysteryBoxFirst.
    for (const auto each : {kMysteryBoxFirst, kMysteryBoxLostAtHome, kMysteryBoxOpenedAtNeighbour, kMysteryBoxLostAtNeighbour})
        if (const WTMap* range = rangeFor(each)) longest = std::max(longest, WTMap::getIntValueForKey(range, "max_value", 0));
    return longest;
}

// Dereferences rewards_, so isValid must have held. A reward with unlock_level 5 is left out at
// level 4 and included at level 5. The weights need not add up to 1: weights 2 and 3 come back
// with a sum of 5.
WTMap* PLMysteryBoxMeta::getProbabilityMapWithSumR(int level, double& sum) const {
    Ref<WTMap> weights = makeRef<WTMap>();
    sum = 0;
    for (const auto& [reward, value] : *rewards_) {
        const auto* entry = dynamic_cast<const WTMap*>(value.get());
        if (!entry || WTMap::getIntValueForKey(entry, "unlock_level", 0) > level) continue;
        const double weight = WTMap::getDoubleValueForKey(entry, "probability", 0);
        weights->setDouble(reward, weight);
        sum += weight;
    }
    return weights.detach();
}
