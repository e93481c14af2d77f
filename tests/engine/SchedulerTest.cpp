/*
 * Pins down when timers fire, how a new request for the same target and method meets the one
 * already there, and how long a target is kept alive. Worker counts its runs and adds up the time
 * it is told, and its hook can schedule or unschedule from within the call. The tests move the
 * shared Director's scheduler on with frames() and seconds().
 */
#include "TestWorld.h"

#include "engine/Scheduler.h"

#include <vector>

namespace {

class Worker : public Object {
public:
    explicit Worker(std::vector<std::string>* log = nullptr, std::string name = "") : log_(log), name_(std::move(name)) {}
    ~Worker() override { if (gone) *gone = true; }
    void work(float passed) {
        ++runs;
        total += passed;
        if (log_) log_->push_back(name_);
        if (onWork) onWork();
    }
    int runs = 0;
    float total = 0;
    bool* gone = nullptr;
    std::function<void()> onWork;

private:
    std::vector<std::string>* log_;
    std::string name_;
};

class SchedulerTest : public TestWorld {
protected:
    Scheduler* scheduler = Director::shared()->scheduler();
    Ref<Worker> worker = makeRef<Worker>();
    // The method's name serves as the key as well: isScheduled() finds this timer under "work".
    Selector work() { return BIND(worker.get(), work); }
};

}

TEST_F(SchedulerTest, RunsOnceMoreThanItRepeats) {
    // The first run comes after the delay alone and 12 repeats follow at 0.35 s each, which makes
    // 13.
    scheduler->schedule(work(), 0.35f, 12, 0.15f);
    frames(8);
    EXPECT_EQ(worker->runs, 0);
    frames(1);
    EXPECT_EQ(worker->runs, 1) << "first at 0.15 s";
    seconds(0.35f * 12);
    EXPECT_EQ(worker->runs, 13);
    seconds(2);
    EXPECT_EQ(worker->runs, 13);
    EXPECT_FALSE(scheduler->isScheduled(worker, "work"));
}

TEST_F(SchedulerTest, WithoutDelayTheFirstRunComesAfterTheInterval) {
    // Zero repeats still mean one run; the ten further frames show that no second one follows.
    scheduler->schedule(work(), 0.1f, 0);
    frames(5);
    EXPECT_EQ(worker->runs, 0);
    frames(10);
    EXPECT_EQ(worker->runs, 1);
    scheduler->schedule(work(), 0, 1, 0.1f);   // after the delay and a frame later
    frames(6);
    EXPECT_EQ(worker->runs, 2);
    frames(5);
    EXPECT_EQ(worker->runs, 3);
}

TEST_F(SchedulerTest, ShortIntervalsKeepTheirRate) {
    // 2 / 0.02 = 100 runs: time left over after a run has to count towards the next, or the rate
    // would sink.
    scheduler->schedule(work(), 0.02f);
    seconds(2);
    EXPECT_NEAR(worker->runs, 100, 1);
    EXPECT_NEAR(worker->total, 2, 0.03);
}

TEST_F(SchedulerTest, SchedulesItselfAnewInsideItsCall) {
    worker->onWork = [&] { if (worker->runs < 3) scheduler->scheduleOnce(work(), 0); };
    scheduler->scheduleOnce(work(), 0);
    scheduler->scheduleOnce(work(), 0);
    frames(1);
    EXPECT_EQ(worker->runs, 1) << "twice asked for, one run; what it asks for itself waits a frame";
    frames(5);
    EXPECT_EQ(worker->runs, 3);
}

TEST_F(SchedulerTest, NewTimingReplacesTheOldOne) {
    scheduler->schedule(work(), 1);
    seconds(0.5f);
    // 0.5 + 0.2 = 0.7 s is past the new interval of 0.6; a fresh start would stand at 0.2 and not
    // have run.
    scheduler->schedule(work(), 0.6f);   // both for ever: the half second counts
    seconds(0.2f);
    EXPECT_EQ(worker->runs, 1);
    // A timer that ends replaces the endless one and starts from nothing, so its delay of 1 s
    // falls between 0.9 and 1.1.
    scheduler->schedule(work(), 0, 0, 1);
    EXPECT_EQ(scheduler->count(worker), 1u);
    seconds(0.9f);
    EXPECT_EQ(worker->runs, 1);
    seconds(0.2f);
    EXPECT_EQ(worker->runs, 2);
}

TEST_F(SchedulerTest, WhoIsPutOffToTheNextTickEachTickStillRuns) {
    const auto other = makeRef<Worker>();
    other->onWork = [&] { scheduler->scheduleOnce(work(), 0); };
    scheduler->schedule(BIND(other.get(), work), 0);
    frames(10);
    EXPECT_EQ(worker->runs, 5) << "every second frame the new wish meets the run that is due";
}

TEST_F(SchedulerTest, EntriesMayGoWhileOthersRun) {
    std::vector<std::string> log;
    const auto first = makeRef<Worker>(&log, "first"), second = makeRef<Worker>(&log, "second"), third = makeRef<Worker>(&log, "third");
    for (Worker* each : {first.get(), second.get(), third.get()}) scheduler->schedule(BIND(each, work), 0);
    // The first entry removes its neighbour and itself while the list is being run; the third must
    // be neither skipped nor run twice in that frame.
    first->onWork = [&] {
        scheduler->unscheduleAll(second);
        scheduler->unscheduleAll(first);
    };
    frames(2);
    EXPECT_EQ(log, (std::vector<std::string>{"first", "third", "third"}));
}

TEST_F(SchedulerTest, HoldsItsTargetUntilTheLastRun) {
    bool gone = false;
    worker->gone = &gone;
    scheduler->scheduleOnce(work(), 0.5f);
    // From here on only the scheduler holds the worker, and it lets go after the single run at 0.5
    // s.
    worker = nullptr;
    seconds(0.4f);
    EXPECT_FALSE(gone);
    seconds(0.2f);
    EXPECT_TRUE(gone);
}
