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
    // which it does while the game is paused too. False when `seconds` went by first: the task then never runs.
    static bool postAndWait(std::function<void()> task, double seconds);
    static bool isCurrent();

    // For the director: the calling thread becomes the main thread; serve what was posted, or what a pause does not hold up.
    static void adopt();
    static void runPosted();
    static void runWaiting();
};
