/*
 * Turns a help record into a map and back, and builds the map for the gift card that thanks the
 * helper. populate reads the same keys that getMapR writes, so a key must change in both.
 */
#include "PLHelpModel.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "WTMap.h"

WTMap* PLHelpModel::getMapR() const {
    auto* map = new WTMap();
    map->setInt("session_num", session_);
    map->setString("cid", clientId_);
    map->setString("helper_id", helperId_);
    map->setInt("help_status", status_);
    map->setString("helper_facebook_id", helperFacebookId_);
    map->setString("helper_name", helperName_);
    return map;
}

// On false the record may already be partly overwritten: without a status, the id and the helper's
// details are new while status_ is -1 and session_ keeps its old value.
bool PLHelpModel::populate(const WTMap* map) {
    clientId_ = WTMap::getStringValueForKey(map, "cid", "");
    if (clientId_.empty()) return false;
    helperName_ = WTMap::getStringValueForKey(map, "helper_name", "");
    helperId_ = WTMap::getStringValueForKey(map, "helper_id", "");
    helperFacebookId_ = WTMap::getStringValueForKey(map, "helper_facebook_id", "");
    status_ = WTMap::getIntValueForKey(map, "help_status", -1);
    if (status_ == -1) return false;
    session_ = WTMap::getIntValueForKey(map, "session_num", 0);
    return true;
}

WTMap* PLHelpModel::getVoucherForHelperR() const {
    const PLUser* player = game()->getUser();
    // The Ref drops its own hold on the inner map on return; the outer one is a bare pointer that
    // the caller must release.
    const Ref<WTMap> voucher = makeRef<WTMap>();
    voucher->setInt("amount", 1);
    voucher->setString("receiver_id", helperId_);
    voucher->setString("sender_id", player->getUserId());
    voucher->setString("sender_name", player->getUserName());
    auto* map = new WTMap();
    map->set("voucher", voucher);
    return map;
}
