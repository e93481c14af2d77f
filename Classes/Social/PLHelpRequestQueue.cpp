#include "PLHelpRequestQueue.h"

#include "PLAskHelpHandler.h"
#include "PLGameTrip.h"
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
    const Ref<PLHelpRequestQueue> queue = std::exchange(theHelpRequestQueue, nullptr);
    if (!queue) return;
    Director::shared()->scheduler()->unscheduleAll(queue);
    queue->requests_.clear();
}

PLHelpRequestQueue::~PLHelpRequestQueue() = default;

void PLHelpRequestQueue::add(PLAskHelpHandler* request) {
    requests_.emplace_back(request);
    sendNext();
}

void PLHelpRequestQueue::remove(PLAskHelpHandler* answered) {
    std::erase(requests_, answered);
    sendNext();
}

bool PLHelpRequestQueue::isInFlight() const { return std::ranges::any_of(requests_, &PLAskHelpHandler::isInFlight); }

void PLHelpRequestQueue::wakeAll() {
    for (const Ref<PLAskHelpHandler>& request : requests_) request->wake();
    sendNext();
}

// Nobody tells when a post has failed or a change is over, so it looks again.
void PLHelpRequestQueue::sendNext() {
    constexpr float A_MOMENT = 0.2f;
    Scheduler* scheduler = Director::shared()->scheduler();
    const auto next = isInFlight() ? requests_.end() : std::ranges::find_if_not(requests_, &PLAskHelpHandler::isResting);
    if (next != requests_.end() && !PLGameTrip::mayLeave(PLGameTrip::Help))
        return scheduler->schedule(BIND(this, sendNext), A_MOMENT);
    scheduler->unschedule(this, "sendNext");
    if (next != requests_.end()) Ref<PLAskHelpHandler>(*next)->sendRequestToServer();
}
