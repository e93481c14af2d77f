#include "engine/MessageBox.h"

#include "engine/Director.h"
#include "engine/Log.h"

#include <SDL.h>

#include <mutex>

namespace {

using Box = std::pair<std::string, std::string>;   // message, title

struct State {
    std::mutex mutex;
    std::vector<Box> pending, recorded;
    bool recording = false;
};

State& state() {
    static State instance;
    return instance;
}

bool showOnScreen(const Box& box) {
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, box.second.c_str(), box.first.c_str(), nullptr) == 0;
}

}

void MessageBox::show(std::string message, std::string title) {
    Log::info("message box: " + title + ": " + message);
    const std::lock_guard lock(state().mutex);
    state().pending.emplace_back(std::move(message), std::move(title));
}

void MessageBox::showPending() {
    std::vector<Box> boxes;
    bool recording = false;
    {
        const std::lock_guard lock(state().mutex);
        if (state().pending.empty()) return;
        boxes.swap(state().pending);
        recording = state().recording;
    }
    for (Box& box : boxes) {
        if (!recording && showOnScreen(box)) continue;
        const std::lock_guard lock(state().mutex);
        state().recorded.push_back(std::move(box));
    }
    // The player may have taken his time: the game does not count it.
    Director::shared()->resetClock();
}

void MessageBox::setRecording(bool recording) {
    const std::lock_guard lock(state().mutex);
    state().recording = recording;
}

std::vector<std::pair<std::string, std::string>> MessageBox::takeRecorded() {
    const std::lock_guard lock(state().mutex);
    return std::exchange(state().recorded, {});
}
