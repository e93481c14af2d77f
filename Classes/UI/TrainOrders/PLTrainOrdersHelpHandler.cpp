#include "PLTrainOrdersHelpHandler.h"

#include "Game.h"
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

PLTrainOrdersHelpHandler::~PLTrainOrdersHelpHandler() = default;

std::string PLTrainOrdersHelpHandler::ownPath(const char* what) { return path(player()->getUserId(), what); }
std::string PLTrainOrdersHelpHandler::getCancelAllRequestFunction() const { return path(farmId_, "cancel"); }
