/*
 * Gives up on an outside answer after a time. begin() starts a timer and lists it, playerIsBack()
 * sets a new time for each one listed, and end() takes it off the list and the scheduler.
 */
#include "PLOutsideWait.h"

#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <utility>
#include <vector>

namespace {

constexpr float AFTER_RETURN = 10, WITHOUT_LEAVING = 60;      // seconds; they stand still while the game is away

struct OutsideTimer : Object {
    explicit OutsideTimer(std::function<void()> ringing) : call(std::move(ringing)) {}
    void ring() { call(); }
    void set(float seconds) { Director::shared()->scheduler()->scheduleOnce(BIND(this, ring), seconds); }
    std::function<void()> call;
};

std::vector<OutsideTimer*>& outsideTimers() {
    // Never deleted, so an end() from a destructor at program exit still finds the list.
    static auto* const running = new std::vector<OutsideTimer*>;
    return *running;
}

}

void PLOutsideWait::begin(std::function<void()> giveUp) {
    end();
    const Ref<OutsideTimer> timer = makeRef<OutsideTimer>([this, give = std::move(giveUp)] {
        // Ends this wait first, so that giveUp may begin a new one without losing it.
        end();
        give();
    });
    timer_ = timer;
    outsideTimers().push_back(timer);
    timer->set(WITHOUT_LEAVING);
}

void PLOutsideWait::end() {
    const Ref<Object> timer = std::exchange(timer_, nullptr);
    if (!timer) return;
    std::erase(outsideTimers(), timer.get());
    // Waits may be destroyed after the director is gone.
    if (Director::exists()) Director::shared()->scheduler()->unscheduleAll(timer);
}

void PLOutsideWait::playerIsBack() {
    for (OutsideTimer* timer : outsideTimers()) timer->set(AFTER_RETURN);
}
