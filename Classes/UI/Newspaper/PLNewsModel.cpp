/*
 * Holds one advertisement, either built from given values or read from a map of the server.
 * Reading stops at the first required value that is missing and may leave the model half filled,
 * so a refused one should be dropped.
 */
#include "PLNewsModel.h"

#include "VGGameConfig.h"
#include "WTMap.h"

#include <utility>

PLNewsModel::PLNewsModel(std::string metaId, std::string userId, std::string userName, int price, int quantity, std::string facebookId)
    : metaId_(std::move(metaId)), userId_(std::move(userId)), userName_(std::move(userName)), facebookId_(std::move(facebookId)),
      price_(price), quantity_(static_cast<std::uint16_t>(quantity)) {}

bool PLNewsModel::populate(const WTMap* map) {
    price_ = WTMap::getIntValueForKey(map, "price", -1);
    // Here -1 stands for a missing price; a price of 0 is accepted.
    if (price_ == -1) return false;
    quantity_ = static_cast<std::uint16_t>(WTMap::getIntValueForKey(map, "quantity", -1));
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    userId_ = WTMap::getStringValueForKey(map, "user_id", "");
    if (metaId_.empty() || userId_.empty()) return false;
    facebookId_ = WTMap::getStringValueForKey(map, "facebook_id", "");
    userName_ = WTMap::getStringValueForKey(map, "user_name", "");
    // A seller without a name appears under the name of the game.
    if (userName_.empty()) userName_ = VGGameConfig::sharedInstance()->getGameName();
    return true;
}
