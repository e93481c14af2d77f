/*
 * Turns the saved record of the mole mine into a live object and back again. populateMineModel
 * checks a record before taking it over, and getMapR writes the same keys, so a key changed in one
 * must change in the other. In between, addReward and removeReward alter the finds.
 */
#include "PLMoleMineModel.h"

#include "PLCentralStorageWrapper.h"
#include "PLRewardEntry.h"
#include "PLUtil.h"
#include "WTMap.h"

// What lost its row in the tables finds no room anywhere, and would lie before all others for ever.
static bool canBeGiven(const std::string& identifier) {
    // Gems and coins are let through by name, the rest must have a place in the storage.
    const std::string key = PLRewardEntry::parse(identifier, "-").key;
    return key == GEMS_KEY || key == COINS_KEY || PLCentralStorageWrapper::getStorageType(key) != kStorageNone;
}

PLMoleMineModel::PLMoleMineModel(kMoleMineState state)
    : PLObject("1", {}, "", kObjectMoleMine), state_(state), rewards_(makeRef<WTMap>()) {}

GridPoint PLMoleMineModel::getLocation() const { return PLUtil::convertLayerPointToGridPoint(PLACE); }

bool PLMoleMineModel::populateMineModel(const WTMap* mine) {
    const std::string cid = WTMap::getStringValueForKey(mine, "cid", "1");
    const int state = WTMap::getIntValueForKey(mine, "mine_state", kMineLocked),
              dynamites = WTMap::getIntValueForKey(mine, "mine_dynamite_count", -1);
    const auto* found = dynamic_cast<const WTMap*>(mine->getValueForKey("reward_meta_id"));
    // All checks come before the first field is written, so a refused record leaves the model as
    // it was. A locked mine is refused too.
    if (cid.empty() || dynamites <= 0 || state < kMineReady || state > kMineRewardsReady || !found) return false;
    cid_ = cid;
    dynamites_ = dynamites;
    startTime_ = WTMap::getLongValueForKey(mine, "mine_start_time", -1);
    // Adds to what rewards_ already holds, so this is meant for a fresh model.
    for (const auto& [identifier, count] : *found)
        if (const int n = WTMap::getIntValueForKey(found, identifier, 0); n > 0 && canBeGiven(identifier)) rewards_->setInt(identifier, n);
    // With nothing left to hand out, a digging or finished mine becomes ready again.
    state_ = rewards_->count() == 0 ? kMineReady : static_cast<kMoleMineState>(state);
    return true;
}

WTMap* PLMoleMineModel::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", cid_);
    map->setInt("mine_state", state_);
    map->setLong("mine_start_time", startTime_);
    map->setInt("mine_dynamite_count", dynamites_);
    const Ref<WTMap> found = makeRef<WTMap>();
    for (const auto& [identifier, count] : *rewards_) found->setInt(identifier, WTMap::getIntValueForKey(rewards_, identifier, 0));
    map->set("reward_meta_id", found);
    return map.detach();
}

// Takes the lowest free number: if "egg-1" is there, the next egg becomes "egg-2".
void PLMoleMineModel::addReward(const std::string& key, int count) {
    for (int n = 1;; ++n) {
        const std::string identifier = key + "-" + std::to_string(n);
        if (rewards_->getValueForKey(identifier)) continue;
        return rewards_->setInt(identifier, count);
    }
}

void PLMoleMineModel::removeReward(const std::string& identifier) { rewards_->deleteValueForKey(identifier); }
