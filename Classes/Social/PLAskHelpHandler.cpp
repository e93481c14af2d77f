#include "PLAskHelpHandler.h"

#include "Game.h"
#include "PLAskHelpManager.h"
#include "PLConnectionDialog.h"
#include "PLControlLayer.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLGameTrip.h"
#include "PLHelpRequestQueue.h"
#include "PLOwedHelp.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTLog.h"

#include <utility>

PLAskHelpHandler::PLAskHelpHandler(helpRequestTag kind) : kind_(kind), load_(PLGameState::currentLoad()) {}

// It belongs to no farm on the screen, unless the player is at that friend's.
PLAskHelpHandler::PLAskHelpHandler(const WTMap* owed)
    : kind_(static_cast<helpRequestTag>(WTMap::getIntValueForKey(owed, PLOwedHelp::KIND, kHelpRequestNone))),
      arrived_(WTMap::getBoolValueForKey(owed, PLOwedHelp::SENT, true)),
      owedName_(WTMap::getStringValueForKey(owed, PLOwedHelp::NAME, "")) {
    const WTMap* body = mapIn(owed, PLOwedHelp::BODY);
    prepareDeltaToPostWR(body, WTMap::getBoolValueForKey(owed, PLOwedHelp::WITH_GAME, true));
    const bool there = isVisiting() && farmOwner()->getUserId() == WTMap::getStringValueForKey(body, "helped_uid", "");
    load_ = there ? PLGameState::currentLoad() : 0;
}

PLAskHelpHandler::~PLAskHelpHandler() {
    if (request_) request_->invalidate();
}

void PLAskHelpHandler::setDelegate(PLAskHelpManager* manager) { manager_ = manager; }
bool PLAskHelpHandler::isOfThisFarm() const { return load_ == PLGameState::currentLoad(); }

// What is sent

void PLAskHelpHandler::prepareDeltaToPostWR(const WTMap* data, bool withDelta) {
    data_ = makeRef<WTMap>();
    if (data) for (const auto& [key, value] : *data) data_->set(key, value);
    withGame_ = withDelta;
}

std::string PLAskHelpHandler::getPath() const {
    switch (kind_) {
    case kHelpRequestAsk: return getAskForHelpFunction();
    case kHelpRequestNeighbour: return getDoHelpRequestFunction();
    case kHelpRequestCancel: return getRemoveFromServerFunction();
    case kHelpRequestThank: return getSendGiftRequestFunction();
    case kHelpRequestHelp: return getHelpRequestFunction();
    case kHelpRequestCancelAll: return getCancelAllRequestFunction();
    default: return {};
    }
}

Ref<WTMap> PLAskHelpHandler::makeOwed() const {
    const Ref<WTMap> owed = makeRef<WTMap>();
    owed->setInt(PLOwedHelp::KIND, kind_);
    owed->setBool(PLOwedHelp::WITH_GAME, withGame_);
    owed->setBool(PLOwedHelp::SENT, false);
    owed->set(PLOwedHelp::BODY, data_);
    return owed;
}

void PLAskHelpHandler::noteOwed() {
    if (owedName_.empty()) owedName_ = PLOwedHelp::add(makeOwed());
}

void PLAskHelpHandler::sendRequestToServer() {
    if (isInFlight()) return;
    inFlight_ = true;
    if (request_) request_->invalidate();
    request_ = nullptr;
    trip_ = nullptr;
    if (VGGameLoader::sharedInstance()->isClockMoved()) {
        WTLog::log("\n LOG: no request about help: the device's clock was moved");
        hud()->removeAllPopups();
        return PLConnectionDialog::show(PLConnectionDialog::ClockMoved);
    }
    if (isOwed()) {
        // Killed from here on, the next start must know that the server may have done it.
        PLOwedHelp::setSent(owedName_, true);
        game()->getGameStateHandler()->forcePostGameState(nullptr, false);
    }
    request_ = makeRef<VGRequestHandler>(this, getPath(), kind_, kWTRequestMethodPost);
    trip_ = PLGameTrip::leave(PLOwedHelp::find(owedName_), withGame_);
    const Ref<WTMap> body = trip_->getBody();
    if (withGame_) body->setString("user_id", player()->getUserId());
    if (data_) for (const auto& [key, value] : *data_) body->set(key, value);
    request_->setAnsweredInPause(true);               // what travels holds up the next post
    request_->start(body);
}

// The answer

void PLAskHelpHandler::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLAskHelpHandler> alive(this);
    const VGResponse* reply = request->getResponse();
    // What goes to a friend's address, about a train of his that has left, is no news of the own game there: its trip ends unanswered.
    const bool own = request->getPath().starts_with("user/" + VGLoadUtil::encodeURLComponent(player()->getUserId()) + '/');
    if (const Ref<PLGameTrip> trip = std::exchange(trip_, nullptr); own) trip->taken();
    finish(reply ? reply->getResponseMap() : nullptr, kHelpDone);
}

void PLAskHelpHandler::vgRequestFailed(VGRequestHandler* request, int code) {
    constexpr int REFUSALS = 1000, ANOTHER_LOGIN = 1012;          // below them speaks the network, or a server that rests
    const Ref<PLAskHelpHandler> alive(this);
    std::exchange(trip_, nullptr)->failed(code);
    if (code >= REFUSALS && code != ANOTHER_LOGIN) {
        WTMap* reply = request->getResponse() ? request->getResponse()->getResponseMap() : nullptr;
        // What is taken back is gone either way.
        const bool done = kind_ == kHelpRequestCancel || isOwnDeed(code, reply);
        return finish(done ? nullptr : reply, done ? kHelpDone : code);
    }
    WTLog::log("\n LOG: the request about help %s failed with code %d", request->getPath().c_str(), code);
    inFlight_ = false;
    arrived_ = arrived_ || VGRequestHandler::mayHaveArrived(code);
    if (isOwed()) PLOwedHelp::setSent(owedName_, arrived_);
    if (++failures_ == 1) PLHelpRequestQueue::sharedQueue(true)->sendNext();       // again as soon as no change is half done
    else if (isOwed()) PLHelpRequestQueue::sharedQueue(true)->remove(this);        // the saved game keeps it for the next occasion
    else finish(nullptr, kHelpDone);
}

// What a friend is no longer owed, and what a refusal takes back, are one change of the game.
void PLAskHelpHandler::finish(WTMap* reply, int code) {
    inFlight_ = false;
    const PLSavePause pause = isOwed() ? PLSavePause::begin("the answer to help is being taken") : PLSavePause();
    PLOwedHelp::settle(owedName_, code == kHelpDone);
    if (manager_) manager_->askHelpSuccessCallback(this, reply, static_cast<pl_kHelpRequestErrorCode>(code), kind_);
}

// Somebody else who was faster is named in the refusal.
bool PLAskHelpHandler::isOwnDeed(int code, const WTMap* reply) const {
    if (!arrived_) return false;
    if (kind_ == kHelpRequestThank || kind_ == kHelpRequestCancelAll) return code == kHelpNotFound;
    if (code != kHelpAlreadyGiven && code != kHelpFilledBefore) return false;
    const WTMap* info = mapIn(reply, "helped_info");
    const std::string id = WTMap::getStringValueForKey(info, "helper_id", ""), name = WTMap::getStringValueForKey(info, "helper_name", "");
    return id.empty() ? name.empty() || name == player()->getUserName() : id == player()->getUserId();
}
