#include "engine/Scheduler.h"

#include "engine/Hold.h"
#include "engine/Object.h"
#include "engine/PassList.h"

#include <cmath>
#include <unordered_map>

namespace {

// Frames are sums of rounded fractions: what is due within this time is due now.
constexpr double TIMER_ROUNDING = 1e-5;

struct Timer : PassEntry {
    Ref<Object> target;
    std::string key;
    std::function<void(float)> call;
    double interval = 0;
    double wait = 0;         // from the last run, or from the start, to the next run
    double elapsed = 0;      // of that wait; begins with what the last run came late
    double sinceRun = 0;
    unsigned repeat = 0;     // runs after the next one
    unsigned bornIn = 0;     // the tick that must not run it
    bool delayed = false, paused = false, calling = false;

    void setTiming(float every, unsigned times, float delay) {
        interval = every > 0 ? every : 0;
        delayed = delay > 0;
        wait = delayed ? delay : interval;
        repeat = times;
        elapsed = sinceRun = 0;
    }
};

}

struct Scheduler::Impl {
    PassList<Timer> entries;
    std::unordered_map<const Object*, std::vector<Timer*>> byTarget;
    unsigned tick = 0;

    Timer* find(const Object* target, std::string_view key) const {
        const auto found = byTarget.find(target);
        if (found == byTarget.end()) return nullptr;
        for (Timer* entry : found->second) if (entry->key == key) return entry;
        return nullptr;
    }

    void remove(Timer* entry) {
        const auto found = byTarget.find(entry->target.get());
        std::erase(found->second, entry);
        if (found->second.empty()) byTarget.erase(found);
        entries.remove(entry);
    }

    void run(Timer& entry, float dt) {
        if (entry.paused || entry.bornIn == tick) return;
        entry.elapsed += dt;
        entry.sinceRun += dt;
        if (entry.elapsed + TIMER_ROUNDING < entry.wait) return;
        const auto passed = static_cast<float>(entry.sinceRun);
        entry.sinceRun = 0;
        entry.elapsed = entry.interval > 0 ? std::fmod(entry.elapsed - entry.wait, entry.interval) : 0;
        entry.wait = entry.interval;
        entry.delayed = false;
        // Off the list before its last run, so that the selector can schedule itself anew.
        if (entry.repeat == 0) remove(&entry);
        else if (entry.repeat != FOREVER) --entry.repeat;
        const Hold hold(entry.target);
        entry.calling = true;
        entry.call(passed);
        entry.calling = false;
    }
};

Scheduler::Scheduler() : impl_(std::make_unique<Impl>()) {}

Scheduler::~Scheduler() = default;

void Scheduler::schedule(const Selector& selector, float interval, unsigned repeat, float delay, bool paused) {
    const unsigned running = impl_->entries.isPassing() ? impl_->tick : 0;
    Timer* entry = impl_->find(selector.target, selector.key);
    if (entry && entry->repeat == FOREVER && repeat == FOREVER && !entry->delayed && delay <= 0) {
        if (interval <= 0 && entry->interval > 0) entry->bornIn = running;
        entry->wait = entry->interval = interval > 0 ? interval : 0;
        entry->paused = paused;
        return;
    }
    if (entry && entry->calling) {
        impl_->remove(entry);
        entry = nullptr;
    }
    // Who is due in this very tick stays due, however often he is put off to "the next tick".
    const bool stillDue = entry && entry->wait <= 0 && delay <= 0 && interval <= 0;
    if (!entry) {
        auto made = std::make_unique<Timer>();
        made->target = selector.target;
        made->key = selector.key;
        entry = impl_->entries.add(std::move(made));
        impl_->byTarget[selector.target].push_back(entry);
    }
    entry->call = selector.call;
    entry->setTiming(interval, repeat, delay);
    entry->paused = paused;
    if (!stillDue) entry->bornIn = running;
}

void Scheduler::unschedule(const Object* target, std::string_view key) {
    if (Timer* entry = impl_->find(target, key)) impl_->remove(entry);
}

void Scheduler::unscheduleAll(const Object* target) {
    // Off the table first: letting go of the target may run its destructor, which may come here again.
    const auto entries = impl_->byTarget.extract(target);
    if (entries) for (Timer* entry : entries.mapped()) impl_->entries.remove(entry);
}

bool Scheduler::isScheduled(const Object* target, std::string_view key) const { return impl_->find(target, key); }

void Scheduler::pauseTarget(const Object* target) {
    const auto found = impl_->byTarget.find(target);
    if (found != impl_->byTarget.end()) for (Timer* entry : found->second) entry->paused = true;
}

void Scheduler::resumeTarget(const Object* target) {
    const auto found = impl_->byTarget.find(target);
    if (found != impl_->byTarget.end()) for (Timer* entry : found->second) entry->paused = false;
}

std::size_t Scheduler::count(const Object* target) const {
    const auto found = impl_->byTarget.find(target);
    return found == impl_->byTarget.end() ? 0 : found->second.size();
}

void Scheduler::update(float dt) {
    if (++impl_->tick == 0) ++impl_->tick;   // 0 stands for "born outside a tick"
    impl_->entries.pass([&](Timer& entry) { impl_->run(entry, dt); });
}

void Scheduler::clear() {
    while (!impl_->byTarget.empty()) unscheduleAll(impl_->byTarget.begin()->first);
}
