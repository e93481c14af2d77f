// The phone around the game: an activity that the player leaves and returns to, its surface, a finger and a keyboard. SDL hears
// of them from it as from its own SDLActivity.java, in the same calls and the same order, and finds its answers for Java's.
#pragma once

#include <array>
#include <atomic>
#include <optional>
#include <thread>
#include <vector>

class Activity {
public:
    Activity();
    // Closes the game, which writes what was played.
    ~Activity();

    // What Android tells the activity, on the thread that calls.
    void start();
    void stop();
    void focus(bool has);
    // A new surface, or another size of the one that is there. The game goes on with it, on a thread of its own.
    void showSurface(int width, int height);
    void loseSurface();
    void quit();
    void runShortOfMemory();
    // A place in parts of the surface. The app tells of a touch that the system takes back by a pressure below 0.
    void press(float x, float y);
    void lift(float x, float y, float pressure = 1);
    // The keyboard has the key before anybody else.
    void back();

    static bool isKeyboardOpen();
    bool hasEnded() const { return ended_; }

    // What the screen shows, in a few large squares.
    struct Picture {
        static constexpr int COLUMNS = 16, ROWS = 9;
        int width = 0, height = 0;
        std::array<int, COLUMNS * ROWS * 3> colors{};
        // Of 255, on an average.
        int differenceTo(const Picture& other) const;
    };
    // The next one that reaches the surface; none when the game draws nothing for so long, or elsewhere.
    static std::optional<Picture> look(int seconds);
    // The same from here on, for a look that comes later.
    static void watch();

private:
    void pause();
    void resume();

    bool started_ = false, focused_ = false, ready_ = false, playing_ = false, begun_ = false;
    std::atomic<int> newest_ = 0;
    std::atomic<bool> ended_ = false;
    std::vector<std::thread> threads_;
};
