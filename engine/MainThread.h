// The one hop from Java's threads to the game: tasks run on the main thread, in the order they were posted.
#pragma once

#include <functional>

class MainThread {
public:
    // Runs at the start of the next frame that is not paused.
    static void post(std::function<void()> task);
    // The same, but does not wait for the end of a pause: for what the player must have before he is back.
    static void postThroughPause(std::function<void()> task);
    // Runs at once on the main thread itself; from another thread waits until the main thread served it,
    // which it does while the game is paused too. False when `seconds` went by first, and at once when no game is there to
    // serve it: the task then never runs.
    static bool postAndWait(std::function<void()> task, double seconds);
    static bool isCurrent();

    // For the native start: the calling thread becomes the main thread; it serves nobody any more, and who waits hears so.
    static void adopt();
    static void close();
    // For the director: serve what was posted, or what a pause does not hold up.
    static void runPosted();
    static void runWaiting();
};
