/*
 * Fetches the player's awards with one request at a time and hands the list to the delegate. The
 * request carries the time stamp of the last award credited. A first failure sends it again, and a
 * second in a row hands over null instead of a list.
 */
#include "PLRewardsHandler.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLRewardsManager.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"

PLRewardsHandler::PLRewardsHandler() = default;
PLRewardsHandler::~PLRewardsHandler() { dropRequest(); }

void PLRewardsHandler::dropRequest() {
    // The member is emptied before the request is invalidated, and the local reference keeps the
    // request until that is done.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLRewardsHandler::sendRequestToServer() {
    const std::string& user = game()->getUser()->getUserId();
    if (request_ || user.empty()) return;
    const std::string path = "user/" + VGLoadUtil::encodeURLComponent(user) +
                             "/rewards?timestamp=" + VGLoadUtil::encodeURLComponent(game()->getUserStats()->getLastRewardsTimeStamp());
    WTLog::log("\n LOG: Function :%s", path.c_str());
    request_ = makeRef<VGRequestHandler>(this, path, 1);
    request_->start(nullptr);
}

void PLRewardsHandler::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLRewardsHandler> alive(this);
    failures_ = 0;
    const WTMap* answer = request->getResponseMap();
    // Holds the list by its own reference, because the request that brought it is dropped before
    // the delegate reads it.
    const Ref<WTArray> awards(answer ? answer->getValueForKey<WTArray>("awards") : nullptr);
    dropRequest();
    if (delegate_ && awards) delegate_->populate(awards);
}

void PLRewardsHandler::vgRequestFailed(VGRequestHandler*, int code) {
    const Ref<PLRewardsHandler> alive(this);
    // Has to come before the new try, since sendRequestToServer does nothing while request_ is
    // set.
    dropRequest();
    // The first failure makes the count 1 and asks again; the second makes it 2 and gives up. The
    // count then returns to 0, so a later call has two tries again.
    if (++failures_ < 2) return sendRequestToServer();
    WTLog::log("\n LOG: the awards could not be fetched (%d)", code);
    failures_ = 0;
    if (delegate_) delegate_->populate(nullptr);
}
