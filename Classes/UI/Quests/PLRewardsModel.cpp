/*
 * Turns one award from the server's map into fields. Sender names and messages are kept as whole
 * maps, and the text in the player's language is picked at each call.
 */
#include "PLRewardsModel.h"

#include "PLEventTypes.h"
#include "PLRewardItem.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTMap.h"

PLRewardsModel::PLRewardsModel() = default;
PLRewardsModel::~PLRewardsModel() = default;

bool PLRewardsModel::populate(const WTMap* award) {
    if (!award) return false;
    type_ = WTMap::getIntValueForKey(award, "award_type", 0);
    sender_ = WTMap::getStringValueForKey(award, "sender_id", "");
    senderNames_ = award->getValueForKey<WTMap>("sender_name");
    parameters_ = award->getValueForKey<WTMap>("additional_params");
    messages_ = award->getValueForKey<WTMap>("message");
    timeStamp_ = WTMap::getStringValueForKey(award, "timestamp", "");
    const auto* items = award->getValueForKey<WTArray>("award_items");
    if (items) items_ = PLRewardItem::readAll(items);
    // Sender, time stamp and item list are required, the rest may be missing. The fields are
    // filled even when this returns false, so the caller has to drop such a model.
    return !sender_.empty() && !timeStamp_.empty() && items;
}

std::string PLRewardsModel::getRewardsMessage() const {
    const std::string message = PLUtil::getTextInPlayersLanguage(messages_);
    const int rank = parameters_ ? WTMap::getIntValueForKey(parameters_, "user_rank", 0) : 0;
    // A rank above 0 can only come from parameters_, so the map is not null in the second test. A
    // message without a rank, or for a Facebook event, goes out unfilled.
    if (rank <= 0 || WTMap::getIntValueForKey(parameters_, "event_type", kEventNone) == kEventFacebook) return message;
    return WTLocaleManager::fill(message, {rank});
}

std::string PLRewardsModel::getSenderName() const { return PLUtil::getTextInPlayersLanguage(senderNames_); }

bool PLRewardsModel::compare(const WTObject* other, bool, bool descending) const {
    const auto* award = dynamic_cast<const PLRewardsModel*>(other);
    // Equal stamps count as in order both ways; an object of another type never does.
    return award && (descending ? timeStamp_ >= award->timeStamp_ : timeStamp_ <= award->timeStamp_);
}
