/*
 * Keeps requests for help in the order they came and sends the front one when none is in flight. A
 * request stays in the list while it waits for its answer; remove takes it out and starts the
 * next. Owed help that is not yet in the list is handed to the manager it belongs to, trees or
 * train orders.
 */
#include "PLHelpRequestQueue.h"

#include "Game.h"
#include "PLAskHelpHandler.h"
#include "PLAskHelpManager.h"
#include "PLGameState.h"
#include "PLGameTrip.h"
#include "PLOwedHelp.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <algorithm>
#include <utility>

static Ref<PLHelpRequestQueue> theHelpRequestQueue;

PLHelpRequestQueue* PLHelpRequestQueue::sharedQueue(bool create) {
    if (!theHelpRequestQueue && create) theHelpRequestQueue = makeRef<PLHelpRequestQueue>();
    return theHelpRequestQueue;
}

void PLHelpRequestQueue::releaseShared() {
    // The global is emptied first, so sharedQueue(false) gives null during the clean-up, while the
    // local Ref keeps the queue alive until its timers and requests are gone.
    const Ref<PLHelpRequestQueue> queue = std::exchange(theHelpRequestQueue, nullptr);
    if (!queue) return;
    Director::shared()->scheduler()->unscheduleAll(queue);
    queue->requests_.clear();
}

PLHelpRequestQueue::~PLHelpRequestQueue() = default;

void PLHelpRequestQueue::add(PLAskHelpHandler* request) {
    if (request->isOwed()) request->noteOwed();
    requests_.emplace_back(request);
    sendNext();
}

void PLHelpRequestQueue::remove(PLAskHelpHandler* answered) {
    std::erase(requests_, answered);
    sendNext();
}

bool PLHelpRequestQueue::isInFlight() const { return std::ranges::any_of(requests_, &PLAskHelpHandler::isInFlight); }

void PLHelpRequestQueue::sendOwed() {
    for (const Ref<WTMap>& help : PLOwedHelp::getAll()) {
        const std::string name = WTMap::getStringValueForKey(help, PLOwedHelp::NAME, "");
        // Help already in the queue is skipped by its owed name; otherwise each accepted post
        // would queue it again.
        if (std::ranges::find(requests_, name, &PLAskHelpHandler::getOwedName) != requests_.end()) continue;
        PLAskHelpManager* manager = game()->getTreeRevivalManager();
        if (mapIn(help, PLOwedHelp::ORDER)) manager = trainOrders()->getHelpManager();
        manager->sendOwed(help);
    }
    sendNext();
}

// Nobody tells when a change is over, so it looks again.
void PLHelpRequestQueue::sendNext() {
    constexpr float A_MOMENT = 0.2f;
    const bool waits = !requests_.empty() && !isInFlight();
    if (waits && !PLGameTrip::mayLeave(PLGameTrip::Help)) return timers()->schedule(BIND(this, sendNext), A_MOMENT);
    timers()->unschedule(this, "sendNext");
    // The temporary Ref keeps the request alive during the call, even if the call leads to remove
    // and the list lets go of it.
    if (waits) Ref<PLAskHelpHandler>(requests_.front())->sendRequestToServer();
}
