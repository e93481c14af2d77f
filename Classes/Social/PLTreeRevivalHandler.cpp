/*
 * Prefixes a request's path with the player's own user id, encoded for a URL.
 */
#include "PLTreeRevivalHandler.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "VGLoadUtil.h"

std::string PLTreeRevivalHandler::ownPath(const char* what) {
    return "user/" + VGLoadUtil::encodeURLComponent(game()->getUser()->getUserId()) + what;
}
