/*
 * Reads one reward of the feed into the model, its text picked by the language suffix and its
 * amounts filled through a table that pairs each key with the field it sets.
 */
#include "PLUserRewardModel.h"

#include "PLTypes.h"
#include "WTMap.h"

bool PLUserRewardModel::populate(const WTMap* reward, const std::string& languageSuffix) {
    if (!reward) return false;
    const auto* texts = reward->getValueForKey<WTMap>("des");
    code_ = WTMap::getStringValueForKey(reward, "code", "");
    description_ = texts ? WTMap::getStringValueForKey(texts, "des" + languageSuffix, "") : "";
    const std::pair<const char*, int*> amounts[] = {
        {GEMS_KEY, &gems_}, {COINS_KEY, &coins_}, {"2_11_1", &red_}, {"2_11_3", &blue_}, {"2_11_2", &green_}, {"2_11_4", &yellow_}};
    for (const auto& [key, amount] : amounts) *amount = WTMap::getIntValueForKey(reward, key, 0);
    // The fields are filled even when this is false, so the caller has to heed the result.
    return !code_.empty() && !description_.empty();
}
