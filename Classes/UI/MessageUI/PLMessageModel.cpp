/*
 * Fills a message from a map by key; a missing text becomes empty, and a missing id or time
 * becomes -1.
 */
#include "PLMessageModel.h"

#include "WTMap.h"

void PLMessageModel::populate(const WTMap* message) {
    text_ = WTMap::getStringValueForKey(message, "message_text", "");
    fromName_ = WTMap::getStringValueForKey(message, "from_name", "");
    toName_ = WTMap::getStringValueForKey(message, "to_name", "");
    senderId_ = WTMap::getIntValueForKey(message, "sndr_usr_id", -1);
    receiverId_ = WTMap::getIntValueForKey(message, "rcvr_usr_id", -1);
    time_ = WTMap::getLongLongValueForKey(message, "time", -1);
}
