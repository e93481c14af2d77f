/*
 * Gives help requests about a train their server paths, and turns them into a map and back so that
 * they can be sent later. A new request notes the farm shown at that moment; a restored one takes
 * farm, order and action data from its stored entry.
 */
#include "PLTrainOrdersHelpHandler.h"

#include "Game.h"
#include "PLOwedHelp.h"
#include "PLTrainOrderModel.h"
#include "PLUser.h"
#include "VGLoadUtil.h"

static std::string path(const std::string& userId, const char* what) {
    return "user/" + VGLoadUtil::encodeURLComponent(userId) + "/train/" + what;
}

// The player may have left that farm when its turn comes.
PLTrainOrdersHelpHandler::PLTrainOrdersHelpHandler(helpRequestTag kind, PLTrainOrderModel* order) : PLAskHelpHandler(kind), order_(order) {
    farmId_ = farmOwner()->getUserId();
}

PLTrainOrdersHelpHandler::PLTrainOrdersHelpHandler(const WTMap* owed)
    : PLAskHelpHandler(owed), order_(makeRef<PLTrainOrderModel>()), bought_(WTMap::getIntValueForKey(owed, PLOwedHelp::BOUGHT, 0)) {
    const WTMap* body = mapIn(owed, PLOwedHelp::BODY);
    order_->populateModel(mapIn(owed, PLOwedHelp::ORDER));
    action_ = mapIn(body, "action_data");
    // Without "helped_uid" the train is taken to be the player's own.
    farmId_ = WTMap::getStringValueForKey(body, "helped_uid", player()->getUserId());
}

Ref<WTMap> PLTrainOrdersHelpHandler::makeOwed() const {
    const Ref<WTMap> owed = PLAskHelpHandler::makeOwed();
    // getMapR returns a map that its caller owns, hence the adopting.
    owed->set(PLOwedHelp::ORDER, Ref<WTMap>::adopt(order_->getMapR()));
    owed->setInt(PLOwedHelp::BOUGHT, bought_);
    return owed;
}

PLTrainOrdersHelpHandler::~PLTrainOrdersHelpHandler() = default;

std::string PLTrainOrdersHelpHandler::ownPath(const char* what) { return path(player()->getUserId(), what); }
// Uses the farm noted at the start, unlike the other paths, which are built from the player's own
// id.
std::string PLTrainOrdersHelpHandler::getCancelAllRequestFunction() const { return path(farmId_, "cancel"); }
