/*
 * Makes a new table of weights from a given one and from the picks that the player's record keeps
 * under the feature's name. What was drawn often loses weight in proportion to its share of the
 * picks, and may drop out for a while. The counts come in through updateItemsProbablityUsedCount,
 * so a draw that is not reported there does not change later ones. Null tells the caller to draw
 * from his own table.
 */
#include "PLCustomProbabilyManager.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLUserState.h"
#include "WTMap.h"

#include <algorithm>

namespace {

double usedIn(const WTMap* picks, const std::string& key) {
    return picks->getValueForKey(key) ? static_cast<double>(WTMap::getLongValueForKey(picks, key, 0)) : 0;
}

// A reward that is new in the tables, or weighs more there than it did, lacks picks: nothing else would be drawn until it had
// caught up. In play alone none falls behind by so many.
bool isOfOtherTables(const WTMap* weights, const WTMap* picks, std::int64_t total) {
    constexpr double LACKING = 2;
    double sum = 0;
    for (const auto& [key, value] : *weights) sum += WTMap::getDoubleValueForKey(weights, key, 0);
    return sum > 0 && std::ranges::any_of(*weights, [&](const auto& entry) {
        // The picks a reward should have by its weight. With weights 3 and 1 and 8 picks, 6 and 2
        // are due; if the first got all 8, the second lacks 2 and the counts are taken as
        // outdated. A sum of 0 is ruled out before the division.
        const double due = static_cast<double>(total) * WTMap::getDoubleValueForKey(weights, entry.first, 0) / sum;
        return due - usedIn(picks, entry.first) >= LACKING;
    });
}

}

// These names are the keys in the player's record, so changing one loses the counts kept under it.
// Another feature gives an empty name, for which nothing is counted or adjusted.
std::string PLCustomProbabilyManager::getFeatureString(kProbablityFeature feature) {
    switch (feature) {
    case kProbabilityMysteryBox: return "mystery_box_items_map";
    case kProbabilityMoleMine: return "mole_mine_items_map";
    case kProbabilityTrainTickets: return "train_tickets_map";
    default: return "";
    }
}

void PLCustomProbabilyManager::updateItemsProbablityUsedCount(kProbablityFeature feature, const std::string& item, int count) {
    const std::string name = getFeatureString(feature);
    if (!name.empty()) game()->getUserStats()->updateItemsProbablityUsedCount(name, item, count);
}

WTMap* PLCustomProbabilyManager::getUpdatedProbMapAccordingToUsedCountR(
    const WTMap* weights, kProbablityFeature feature, float factor, bool expand) {
    const std::string name = getFeatureString(feature);
    PLUserState* record = game()->getUserStats();
    const WTMap* counts = record ? record->getItemsProbablityUsedCountMap() : nullptr;
    const auto* picks = counts && !name.empty() ? dynamic_cast<const WTMap*>(counts->getValueForKey(name)) : nullptr;
    const std::int64_t total = picks ? record->getItemsProbablityTotalUsedCount(name) : 0;
    // A total of 0 also has to stop here because the weights below are divided by it.
    if (!weights || !picks || total == 0) return nullptr;
    // Tickets come several at a time, so that they fall behind by themselves.
    if (feature != kProbabilityTrainTickets && isOfOtherTables(weights, picks, total)) {
        record->forgetItemsProbablityUsedCount(name);
        return nullptr;
    }
    Ref<WTMap> adjusted = makeRef<WTMap>();
    for (const auto& [key, value] : *weights) {
        if (key.empty()) continue;
        // The share of the picks, times the factor, is taken off. With weight 0.5, factor 1 and 3
        // of 10 picks, 0.2 remains; with 6 of 10 it would be -0.1, and the item is left out until
        // its share falls.
        const double weight =
            WTMap::getDoubleValueForKey(weights, key, 0) - usedIn(picks, key) * static_cast<double>(factor) / static_cast<double>(total);
        if (weight > 0) adjusted->setDouble(key, weight);
    }
    // An empty table could give no reward, so the caller is sent back to the plain one.
    if (adjusted->count() == 0) return nullptr;
    // detach hands the map to the caller. When expanded, the adjusted map is freed here and the
    // new one is handed over.
    return expand ? getEqualProbMapR(adjusted) : adjusted.detach();
}

// Turns weights into entries of weight 1, more of them for a heavier key, told apart by the
// endings "_0", "_1" and so on. Whoever draws one must cut the ending off to get the item. Null
// weights give an empty map, not null.
WTMap* PLCustomProbabilyManager::getEqualProbMapR(const WTMap* weights) {
    Ref<WTMap> equal = makeRef<WTMap>();
    if (weights)
        for (const auto& [key, value] : *weights)
            for (int i = 0; !key.empty() && i < WTMap::getDoubleValueForKey(weights, key, -0.5) + 0.5; ++i)
                equal->setDouble(key + "_" + std::to_string(i), 1);
    return equal.detach();
}
