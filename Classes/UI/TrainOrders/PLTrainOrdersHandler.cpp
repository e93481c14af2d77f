/*
 * Sends one request at a time and tells orders from points by its tag. A set request_ marks the
 * handler as busy, and the public sending methods then send nothing, so finish has to run before a
 * retry. The delegate serves for one outcome: it is taken out once the request has succeeded or
 * been given up, and must be set again for the next.
 */
#include "PLTrainOrdersHandler.h"

#include "Game.h"
#include "PLEventConfigBase.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLTrainOrdersHandlerDelegate.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "WTArray.h"
#include "WTLog.h"

#include <cstdint>
#include <utility>

static constexpr int ORDERS = 0, POINTS = 3;          // tags of the requests

PLTrainOrdersHandler::PLTrainOrdersHandler() = default;
PLTrainOrdersHandler::~PLTrainOrdersHandler() { finish(); }

void PLTrainOrdersHandler::finish() {
    // The member is emptied before the request is invalidated, so the handler already counts as
    // idle, while the local reference keeps the request alive for the call.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLTrainOrdersHandler::send(const std::string& path, int tag, WTMap* body) {
    WTLog::log("\n LOG: Function :%s", path.c_str());
    request_ = makeRef<VGRequestHandler>(this, path, tag, body ? kWTRequestMethodPost : kWTRequestMethodGet);
    request_->start(body);
}

void PLTrainOrdersHandler::sendRequestToServer() {
    if (!request_) send("user/" + VGLoadUtil::encodeURLComponent(farmOwner()->getUserId()) + "/train/orders", ORDERS, nullptr);
}

bool PLTrainOrdersHandler::postTrainPointsToServer(bool withPastEvent) {
    // Nothing new is sent while a request runs; the result is the one kept from the last post.
    if (request_) return withPastEvent_;
    const Ref<WTMap> body = makeRef<WTMap>();
    body->setLong("train_points", game()->getUserStats()->getTrainPoints());
    const PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    const PLEventConfigBase* config = event ? event->getConfigBase() : nullptr;
    // Points of 0 are left out, and so is an event past its running state unless the caller asks
    // for it. Train points are posted either way.
    withPastEvent_ = config && (withPastEvent || config->getEventStatus() <= kEventRunning) && event->getUserEventPoints() != 0;
    if (withPastEvent_) {
        const Ref<WTMap> points = makeRef<WTMap>();
        points->setLong(config->getEventId(), static_cast<std::int64_t>(event->getUserEventPoints()));
        body->set("event_points", points);
    }
    send(VGLoadUtil::encodeURLComponent(game()->getUser()->getUserId()) + "/post/score_points", POINTS, body);
    return withPastEvent_;
}

void PLTrainOrdersHandler::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLTrainOrdersHandler> alive(this);
    const Ref<WTArray> orders(request->getResponse() ? request->getResponse()->getResponseArray() : nullptr);
    failures_ = 0;
    finish();
    // Taken out before the call, so that the delegate can set itself again and start another
    // request from inside it.
    PLTrainOrdersHandlerDelegate* delegate = std::exchange(delegate_, nullptr);
    if (request->getTag() == POINTS) {
        if (delegate) delegate->trainPointsAnswered();
    } else if (delegate && !delegate->loadArrayFromServerThroughVgRequest(orders)) {
        WTLog::log("\n LOG: ********** Train Orders Parsing Fail");
    }
}

void PLTrainOrdersHandler::vgRequestFailed(VGRequestHandler* request, int code) {
    const Ref<PLTrainOrdersHandler> alive(this);
    constexpr int REFUSED_FIRST = 1013, REFUSED_LAST = 1016, TRIES = 3;
    const int tag = request->getTag();
    finish();
    const bool refused = code >= REFUSED_FIRST && code <= REFUSED_LAST;
    // Codes 1013 to 1016 end the request at once. With any other code the first and second failure
    // send it again, and the third, which brings the count to 3, gives up.
    if (!refused && ++failures_ < TRIES) {
        // Passing the earlier decision back keeps the event's points in the retry even if the
        // event has ended meanwhile.
        if (tag == POINTS) postTrainPointsToServer(withPastEvent_);
        else sendRequestToServer();
        return;
    }
    WTLog::log("\n LOG: the train's request failed with code %d", code);
    failures_ = 0;
    PLTrainOrdersHandlerDelegate* delegate = std::exchange(delegate_, nullptr);
    // A refusal of points counts as an answer. After three other failures the delegate is dropped
    // without a call.
    if (refused && tag == POINTS && delegate) delegate->trainPointsAnswered();
}
