#include "PLAskHelpHandler.h"

#include "Game.h"
#include "PLAskHelpManager.h"
#include "PLControlLayer.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameTrip.h"
#include "PLHelpRequestQueue.h"
#include "PLMainController.h"
#include "PLText.h"
#include "PLUser.h"
#include "VGGameLoader.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTDialogView.h"
#include "WTLog.h"
#include "engine/Scene.h"

#include <utility>

PLAskHelpHandler::PLAskHelpHandler(helpRequestTag kind) : kind_(kind), load_(PLGameState::currentLoad()) {}

PLAskHelpHandler::~PLAskHelpHandler() {
    if (request_) request_->invalidate();
    if (dialog_) dialog_->setDelegate(nullptr);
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

void PLAskHelpHandler::sendRequestToServer() {
    if (isInFlight()) return;
    state_ = State::InFlight;
    if (request_) request_->invalidate();
    request_ = nullptr;
    trip_ = nullptr;
    if (VGGameLoader::sharedInstance()->isClockMoved()) return showErrorDialog();
    request_ = makeRef<VGRequestHandler>(this, getPath(), kind_, kWTRequestMethodPost);
    trip_ = PLGameTrip::leave(nullptr, withGame_);
    const Ref<WTMap> body = trip_->getBody();
    if (withGame_) body->setString("user_id", player()->getUserId());
    if (data_) for (const auto& [key, value] : *data_) body->set(key, value);
    request_->setAnsweredInPause(true);               // what travels holds up the next post
    request_->start(body);
}

// The answer

void PLAskHelpHandler::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLAskHelpHandler> alive(this);
    failures_ = 0;
    state_ = State::Answered;
    const VGResponse* reply = request->getResponse();
    if (reply) VGGameLoader::sharedInstance()->setCurrentServerTime(static_cast<std::int64_t>(reply->getTime()));
    std::exchange(trip_, nullptr)->taken();
    if (manager_) manager_->askHelpSuccessCallback(this, reply ? reply->getResponseMap() : nullptr, kHelpDone, request->getTag());
}

void PLAskHelpHandler::vgRequestFailed(VGRequestHandler* request, int code) {
    const Ref<PLAskHelpHandler> alive(this);
    state_ = State::Answered;
    std::exchange(trip_, nullptr)->failed(code);
    if (code >= kHelpAlreadyGiven && code <= kHelpRefused) {
        failures_ = 0;
        WTMap* reply = request->getResponse() ? request->getResponse()->getResponseMap() : nullptr;
        // What is taken back is gone either way.
        const bool done = kind_ == kHelpRequestCancel || isOwnDeed(code, reply);
        if (manager_)
            manager_->askHelpSuccessCallback(
                this, done ? nullptr : reply, done ? kHelpDone : static_cast<pl_kHelpRequestErrorCode>(code), request->getTag());
        return;
    }
    WTLog::log("\n LOG: the request about help %s failed with code %d", request->getPath().c_str(), code);
    arrived_ = arrived_ || VGRequestHandler::mayHaveArrived(code);
    if (++failures_ == 1) {                           // again as soon as no change is half done
        state_ = State::New;
        return PLHelpRequestQueue::sharedQueue(true)->sendNext();
    }
    failures_ = 0;
    if (kind_ != kHelpRequestNeighbour && kind_ != kHelpRequestHelp && kind_ != kHelpRequestThank) {
        if (manager_) manager_->askHelpSuccessCallback(this, nullptr, kHelpDone, request->getTag());
        return;
    }
    state_ = State::Resting;
    PLHelpRequestQueue::sharedQueue(true)->sendNext();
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

// A device whose clock was moved

void PLAskHelpHandler::showErrorDialog() {
    constexpr int OVER_ALL = 10000;
    WTLog::log("\n LOG: no request about help: the device's clock was moved");
    PLControlLayer::sharedControlLayer(true)->removeAllPopups();
    Scene* scene = PLMainController::sharedMainController(true)->getMainScene();
    if (!dialog_) dialog_ = WTDialogView::getInstance(false);
    if (!scene || !dialog_) return;
    dialog_->setDelegate(this);
    if (!dialog_->getParent()) scene->addChild(dialog_, OVER_ALL);
    dialog_->setTitle(text("NETWORK_GAMESTATE_MISMATCH"), text("DEVICE_TIME_CHANGE_DETECTED"), text("NETWORK_ACTION_OK"), "");
    dialog_->showDialog();
}

void PLAskHelpHandler::clickButtonAtIndex(int, WTDialogView* dialog) {
    const Ref<WTDialogView> answered = std::exchange(dialog_, nullptr);
    dialog->removeFromParent();
    PLGameRestartManager::getSharedInstance(true)->restartGame(0);
}
