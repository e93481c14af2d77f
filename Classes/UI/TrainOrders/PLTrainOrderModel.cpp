/*
 * Copies an order between its fields and a keyed map, and makes a shorter map for the log. Reading
 * and writing use the same keys, so a new field has to be added to both. Reading stops at the
 * first required entry that is missing.
 */
#include "PLTrainOrderModel.h"

#include "WTMap.h"

#include <algorithm>
#include <utility>

bool PLTrainOrderModel::populateModel(const WTMap* map) {
    const int state = WTMap::getIntValueForKey(map, "state", -1);
    if (state == -1) return false;
    state_ = static_cast<pl_kTrainOrderState>(state);
    // An empty text counts as missing. With a good "meta_id" but no "cid" the result is false,
    // though the state and the good have already been replaced.
    for (const auto& [key, value] : {std::pair{"meta_id", &metaId_}, {"cid", &orderId_}}) {
        const std::string read = WTMap::getStringValueForKey(map, key, "");
        if (read.empty()) return false;
        *value = read;
    }
    userId_ = WTMap::getStringValueForKey(map, "user_id", "");
    // A missing or negative session becomes 0 and doesn't fail the read.
    session_ = std::max(0, WTMap::getIntValueForKey(map, "session_num", 0));
    helperId_ = WTMap::getStringValueForKey(map, "helper_id", "");
    helperFacebookId_ = WTMap::getStringValueForKey(map, "helper_facebook_id", "");
    helperName_ = WTMap::getStringValueForKey(map, "helper_name", "");
    for (const auto& [key, value] : {std::pair{"count", &count_}, {"reward_xps", &rewardXps_}, {"reward_coins", &rewardCoins_},
             {"reward_train_points", &rewardPoints_}}) {
        // Here -1 means missing, so a reward of 0 is valid.
        const int read = WTMap::getIntValueForKey(map, key, -1);
        if (read == -1) return false;
        *value = read;
    }
    return true;
}

// The caller owns the new map and has to adopt or release it.
WTMap* PLTrainOrderModel::getMapR() const {
    auto* map = new WTMap();
    for (const auto& [key, value] : {std::pair{"cid", &orderId_}, {"meta_id", &metaId_}, {"user_id", &userId_}, {"helper_id", &helperId_},
             {"helper_name", &helperName_}, {"helper_facebook_id", &helperFacebookId_}})
        map->setString(key, *value);
    for (const auto& [key, value] : {std::pair{"count", count_}, {"session_num", session_}, {"reward_coins", rewardCoins_},
             {"reward_xps", rewardXps_}, {"reward_train_points", rewardPoints_}})
        map->setInt(key, value);
    map->setInt("state", state_);
    return map;
}

WTMap* PLTrainOrderModel::getLogMapR() const {
    auto* map = new WTMap();
    map->setInt("product_num", count_);
    map->setString("product_id", metaId_);
    map->setInt("xp_reward", rewardXps_);
    map->setInt("coins_reward", rewardCoins_);
    return map;
}
