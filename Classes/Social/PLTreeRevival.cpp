/*
 * Builds the request bodies for one tree: asking for help, withdrawing the question and reviving a
 * neighbour's tree. Each method returns a new map that the caller must adopt.
 */
#include "PLTreeRevival.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "WTMap.h"

WTMap* PLTreeRevival::getHelpRequestDataR() {
    auto* map = new WTMap();
    map->setString("cid", getClientID());
    return map;
}

WTMap* PLTreeRevival::getCancelRequestDataR() {
    auto* map = new WTMap();
    // Cancelling names the tree under another key than asking does.
    map->setString("tree_cid", getClientID());
    return map;
}

// The owner is told once for each visit, however many trees live again.
WTMap* PLTreeRevival::getHelpNeighbourDataR() {
    // The helper is written into the model before getMapR turns that model into the nested map.
    setHelperID(game()->getUser()->getUserId());
    setHelperName(game()->getUser()->getUserName());
    setHelperFbId(game()->getUser()->getFacebookId());
    auto* map = new WTMap();
    map->setString("helped_uid", game()->getNeighborUser() ? game()->getNeighborUser()->getUserId() : "");
    map->set("tree_revival", Ref<WTMap>::adopt(getMapR()));
    map->setInt("notify", game()->getTreeHelpNotificationFlag());
    game()->setTreeHelpNotificationFlag(false);
    return map;
}
