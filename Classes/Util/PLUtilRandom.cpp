/*
 * Draws numbers from ranges, shuffles arrays and picks map keys by weight, with Random as the
 * source throughout. The weighted pick shuffles the keys, then subtracts weights from a roll until
 * it falls below zero. The form without a total adds up the weights and passes the sum on.
 */
#include "PLUtil.h"

#include "WTArray.h"
#include "WTMap.h"
#include "engine/Random.h"

#include <vector>

// Even over the whole range. The modulus is kept for the callers; an even draw needs none.
int PLUtil::getRandomNumberInRange(int lo, int hi, int) {
    if (lo >= hi) return lo;
    // Unsigned arithmetic wraps without overflow trouble: -2 to 3 gives a span of 6, and the full
    // int range wraps to 0, which stands for any 32-bit value.
    const std::uint32_t span = static_cast<std::uint32_t>(hi) - static_cast<std::uint32_t>(lo) + 1;
    const std::uint32_t drawn = span == 0 ? Random::next32() : Random::below(span);
    return static_cast<int>(static_cast<std::uint32_t>(lo) + drawn);
}

float PLUtil::getRandomNumberInRange(float a, float b) {
    return a < b ? a + (b - a) * static_cast<float>(Random::nextReal()) : a;
}

// Swaps the last open slot with one drawn from all open slots, itself included, which makes every
// order equally likely.
void PLUtil::shuffleArray(WTArray* array) {
    for (std::size_t left = array ? array->count() : 0; left > 1; --left)
        array->swapValues(left - 1, Random::below(static_cast<std::uint32_t>(left)));
}

// A total above the sum of the weights leaves room for a plain even pick: weights 30 and 20 with a
// total of 100 leave half the rolls to the front key of the shuffled list.
std::string PLUtil::getByProbability(const WTMap* map, double total, bool uniform) {
    if (!map || map->count() == 0 || total <= 0) return "0";
    std::vector<const std::string*> keys;
    for (const auto& [key, weight] : *map) keys.push_back(&key);
    for (std::size_t left = keys.size(); left > 1; --left) std::swap(keys[left - 1], keys[Random::below(static_cast<std::uint32_t>(left))]);
    if (!uniform) {
        double roll = Random::nextReal() * total;
        for (const std::string* key : keys) {
            const double weight = WTMap::getDoubleValueForKey(map, *key, 0);
            if (weight <= 0) continue;                 // what weighs nothing is never drawn
            // With weights 3 and 1 in that order, a roll of 2.5 drops to -0.5 and takes the first
            // key; 3.2 drops to 0.2, then to -0.8, and takes the second.
            roll -= weight;
            if (roll < 0) return *key;
        }
    }
    return *keys.front();
}

std::string PLUtil::getByProbability(const WTMap* map) {
    if (!map || map->count() == 0) return "";
    double total = 0;
    for (const auto& [key, weight] : *map)
        if (!key.empty()) total += WTMap::getDoubleValueForKey(map, key, 0);
    return getByProbability(map, total, false);
}
