#include "engine/MessageBox.h"

#include "engine/Director.h"
#include "engine/Log.h"

#include <SDL.h>

#include <mutex>

namespace {

using Box = std::pair<std::string, std::string>;   // message, title

struct BoxState {
    std::mutex mutex;
    std::vector<Box> pending, recorded;
    bool recording = false;
};

BoxState& boxState() {
    static BoxState instance;
    return instance;
}

bool showOnScreen(const Box& box) {
    return SDL_WasInit(SDL_INIT_VIDEO) &&
           SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, box.second.c_str(), box.first.c_str(), nullptr) == 0;
}

}

void MessageBox::show(std::string message, std::string title) {
    Log::info("message box: " + title + ": " + message);
    const std::lock_guard lock(boxState().mutex);
    boxState().pending.emplace_back(std::move(message), std::move(title));
}

void MessageBox::showPending() {
    std::vector<Box> boxes;
    bool recording = false;
    {
        const std::lock_guard lock(boxState().mutex);
        if (boxState().pending.empty()) return;
        boxes.swap(boxState().pending);
        recording = boxState().recording;
    }
    for (Box& box : boxes) {
        if (!recording && showOnScreen(box)) continue;
        const std::lock_guard lock(boxState().mutex);
        boxState().recorded.push_back(std::move(box));
    }
    // The player may have taken his time: the game does not count it.
    Director::shared()->resetClock();
}

void MessageBox::setRecording(bool recording) {
    const std::lock_guard lock(boxState().mutex);
    boxState().recording = recording;
}

std::vector<std::pair<std::string, std::string>> MessageBox::takeRecorded() {
    const std::lock_guard lock(boxState().mutex);
    return std::exchange(boxState().recorded, {});
}
