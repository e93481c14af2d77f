/*
 * Builds the help record of one train order and the maps that go to the server for it. Methods
 * ending in R return a map the caller owns and has to adopt or release.
 */
#include "PLTrainOrdersHelpModel.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLTrainOrderModel.h"
#include "PLUser.h"
#include "WTMap.h"

PLTrainOrdersHelpModel::PLTrainOrdersHelpModel(const PLTrainOrderModel* order, pl_kHelpType status) {
    setClientID(order->getOrderId());
    setHelperID(order->getHelpingUserId());
    setHelperName(order->getHelpingUserName());
    setHelperFbId(order->gethelperFbUid());
    setSessionNum(order->getTrainSessionNum());
    setHelpStatus(status);
}

WTMap* PLTrainOrdersHelpModel::getHelpRequestDataR() {
    auto* map = new WTMap();
    map->setString("cid", getClientID());
    return map;
}

WTMap* PLTrainOrdersHelpModel::getCancelRequestDataR() {
    WTMap* map = getMapR();
    map->setString("train_order_cid", getClientID());
    return map;
}

WTMap* PLTrainOrdersHelpModel::getHelpNeighbourDataR() {
    // Building this map also changes the model: from here on the player is its helper.
    setHelperID(game()->getUser()->getUserId());
    setHelperName(game()->getUser()->getUserName());
    auto* map = new WTMap();
    // Outside a neighbour's farm the id goes out as an empty text.
    map->setString("helped_uid", game()->getNeighborUser() ? game()->getNeighborUser()->getUserId() : "");
    map->set("train_orders", Ref<WTMap>::adopt(getMapR()));
    return map;
}
