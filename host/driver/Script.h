// Plays the game from a text file, a command a line. Time is pinned: a frame is a sixtieth of a second,
// nothing sleeps, and each frame waits until Java has answered, so every run gives the same result.
#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

class Script {
public:
    // Why a line cannot be done.
    struct Failure : std::runtime_error { using std::runtime_error::runtime_error; };

    // settle: called before each frame with the game's clock in milliseconds.
    explicit Script(std::function<void(std::int64_t)> settle) : settle_(std::move(settle)) {}
    // Answers the exit code: 0 when every line was done.
    int run(const std::string& file);

private:
    using Words = std::vector<std::string>;
    void perform(const Words& words);
    void frames(int count);
    void background();
    void foreground();
    void surface(const std::string& size);
    Point aim(const std::string& target);
    void tap(Point place);
    void tapOnMap(const std::string& target, Point place);
    bool drag(const Words& targets);             // whether the finger picked anything up
    void look(const std::string& target);
    void shot(const std::string& file);
    void expect(const std::string& text, bool shown);
    void expectLabel(const std::string& target, const std::string& text, bool same);

    std::function<void(std::int64_t)> settle_;
    std::map<int, Point> fingers_;               // held down, in window points
    bool away_ = false, quit_ = false;
};
