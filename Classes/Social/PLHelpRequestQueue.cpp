#include "PLHelpRequestQueue.h"

#include "PLAskHelpHandler.h"
#include "PLGameState.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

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

// Nobody tells when a post has failed or a change is over, so it looks again.
void PLHelpRequestQueue::sendNext() {
    constexpr float A_MOMENT = 0.2f;
    Scheduler* scheduler = Director::shared()->scheduler();
    if (!requests_.empty() && !requests_.front()->isInFlight() && PLGameState::sharedGameState(true)->getPostDataStatus() != 0)
        return scheduler->schedule(BIND(this, sendNext), A_MOMENT);
    scheduler->unschedule(this, "sendNext");
    if (!requests_.empty()) Ref<PLAskHelpHandler>(requests_.front())->sendRequestToServer();
}
