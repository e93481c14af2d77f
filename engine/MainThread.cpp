/*
 * Hands work from any thread to the one that runs the loop. Tasks queue in one list under one
 * mutex; runPosted() takes them all, runWaiting() only those that go through a pause, and both run
 * them outside the lock in the order of posting. postAndWait() sleeps until its task is done or
 * given up. From another thread it works only between adopt() and close().
 */
#include "engine/MainThread.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace {

// Goes from Waiting to Running to Done, or from Waiting to GivenUp, and changes only under the
// mutex, so a task cannot both start and be given up.
enum class Progress { Waiting, Running, Done, GivenUp };

struct Task {
    std::function<void()> run;
    bool awaited = false, throughPause = false;
    Progress progress = Progress::Waiting;
};

struct LoopState {
    std::mutex mutex;
    std::condition_variable changed;
    std::vector<std::shared_ptr<Task>> tasks;
    bool served = false;                 // between adopt() and close()
    // Atomic because isCurrent() reads it without the mutex.
    std::atomic<std::thread::id> thread = std::this_thread::get_id();
};

// Lives to the end of the process, for Java's threads may post while statics are torn down.
LoopState& loopState() {
    static LoopState& instance = *new LoopState;
    return instance;
}

// Whoever loads the library is the main thread until another adopts the role.
[[maybe_unused]] const LoopState& atLoad = loopState();

void serve(const std::shared_ptr<Task>& task) {
    LoopState& s = loopState();
    std::function<void()> run;
    {
        const std::lock_guard lock(s.mutex);
        if (task->progress == Progress::GivenUp) return;
        task->progress = Progress::Running;
        // Moved out so that the task runs without the lock and may itself post.
        run = std::move(task->run);
    }
    run();
    run = nullptr;   // what it captured is let go of here, before the waiting thread goes on
    const std::lock_guard lock(s.mutex);
    task->progress = Progress::Done;
    if (task->awaited) s.changed.notify_all();
}

}

static void addTask(std::function<void()> task, bool throughPause) {
    auto entry = std::make_shared<Task>();
    entry->run = std::move(task);
    entry->throughPause = throughPause;
    const std::lock_guard lock(loopState().mutex);
    loopState().tasks.push_back(std::move(entry));
}

void MainThread::post(std::function<void()> task) { addTask(std::move(task), false); }
void MainThread::postThroughPause(std::function<void()> task) { addTask(std::move(task), true); }

// True once the task has run. The limit counts only until it starts: with 2 seconds, a task that
// begins after 1.9 and takes 5 still answers true, after 6.9.
bool MainThread::postAndWait(std::function<void()> task, double seconds) {
    // The main thread would otherwise wait for itself.
    if (isCurrent()) {
        task();
        return true;
    }
    LoopState& s = loopState();
    const auto entry = std::make_shared<Task>();
    entry->run = std::move(task);
    entry->awaited = entry->throughPause = true;
    std::unique_lock lock(s.mutex);
    // Asked under the same lock as the push, so that close() cannot come between and leave an
    // entry that nobody answers.
    if (!s.served) return false;
    s.tasks.push_back(entry);
    const auto answered = [&] { return entry->progress == Progress::Done || entry->progress == Progress::GivenUp; };
    const auto limit = std::chrono::steady_clock::now() +
                       std::chrono::duration_cast<std::chrono::steady_clock::duration>(std::chrono::duration<double>(seconds));
    s.changed.wait_until(lock, limit, answered);
    if (entry->progress == Progress::Waiting || entry->progress == Progress::GivenUp) {
        // The entry may still be queued; this mark makes serve() pass over it.
        entry->progress = Progress::GivenUp;
        const std::function<void()> unused = std::move(entry->run);
        lock.unlock();   // captured objects may post in their destructors
        return false;
    }
    // A task that has begun may use what lies on this thread's stack: it is waited for, however long it takes.
    s.changed.wait(lock, [&] { return entry->progress == Progress::Done; });
    return true;
}

bool MainThread::isCurrent() { return loopState().thread == std::this_thread::get_id(); }

void MainThread::adopt() {
    const std::lock_guard lock(loopState().mutex);
    loopState().served = true;
    loopState().thread = std::this_thread::get_id();
}

// Drops only awaited tasks; the others stay for a later runPosted(). Awaited ones already taken
// into a batch are still served.
void MainThread::close() {
    LoopState& s = loopState();
    const std::lock_guard lock(s.mutex);
    s.served = false;
    for (const auto& task : s.tasks) if (task->awaited) task->progress = Progress::GivenUp;
    std::erase_if(s.tasks, [](const auto& task) { return task->awaited; });
    s.changed.notify_all();
}

void MainThread::runPosted() {
    // What is posted while the batch runs waits for the next call, so a task that posts itself
    // again cannot hold the loop here.
    std::vector<std::shared_ptr<Task>> batch;
    {
        const std::lock_guard lock(loopState().mutex);
        batch.swap(loopState().tasks);
    }
    for (const auto& task : batch) serve(task);
}

void MainThread::runWaiting() {
    std::vector<std::shared_ptr<Task>> batch;
    {
        const std::lock_guard lock(loopState().mutex);
        auto& tasks = loopState().tasks;
        // Both passes use the same test under one lock, so no task is lost or run twice. The rest
        // keep their order for runPosted().
        for (const auto& task : tasks) if (task->throughPause) batch.push_back(task);
        std::erase_if(tasks, [](const auto& task) { return task->throughPause; });
    }
    for (const auto& task : batch) serve(task);
}
