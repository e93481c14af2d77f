#include "PLTreeRevivalHandler.h"

#include "PLGameState.h"
#include "PLUser.h"
#include "VGLoadUtil.h"

std::string PLTreeRevivalHandler::ownPath(const char* what) {
    return "user/" + VGLoadUtil::encodeURLComponent(PLGameState::sharedGameState(true)->getUser()->getUserId()) + what;
}
