// Runs selectors at intervals, one entry for each target and key. It retains the targets: owners call
// unscheduleAll before they let go.
#pragma once

#include "engine/Handler.h"

#include <memory>
#include <string_view>

inline constexpr unsigned FOREVER = ~0u;

class Scheduler {
public:
    Scheduler();
    ~Scheduler();

    // First run after `delay` if above 0, else after `interval`; `repeat` further runs follow. Interval 0
    // means every frame. Scheduled again, the entry takes the new timing; never two entries for one key.
    void schedule(const Selector& selector, float interval, unsigned repeat = FOREVER, float delay = 0, bool paused = false);
    void scheduleOnce(const Selector& selector, float delay) { schedule(selector, 0, 0, delay); }
    void unschedule(const Object* target, std::string_view key);
    void unscheduleAll(const Object* target);
    bool isScheduled(const Object* target, std::string_view key) const;
    void pauseTarget(const Object* target);
    void resumeTarget(const Object* target);
    std::size_t count(const Object* target) const;

    void update(float dt);
    void clear();

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
