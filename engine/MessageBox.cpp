/*
 * Brings messages from any thread to the player one at a time. show() only puts them into posted
 * under the mutex; update() moves them to waiting on the main thread and opens the first. The box
 * stays until it has an answer, and a later update() goes on from there. The question whether to
 * leave shares the same single box, and asking tells the two apart.
 */
#include "engine/MessageBox.h"

#include "engine/Application.h"
#include "engine/Box.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Window.h"

#include <SDL.h>

#include <deque>
#include <mutex>
#include <string_view>

namespace {

using Message = std::pair<std::string, std::string>;   // text, title

// The mutex guards posted, recorded and recording; waiting and asking are used without it and must
// stay on the main thread.
struct BoxState {
    std::mutex mutex;
    std::vector<Message> posted, recorded;
    bool recording = false;
    // The main thread's own: the first one is open, or lies behind the question.
    std::deque<Message> waiting;
    bool asking = false;
};

// Lives to the end of the process, for Java's threads may still have something to say.
BoxState& boxState() {
    static BoxState& instance = *new BoxState;
    return instance;
}

bool isRecording() {
    const std::lock_guard lock(boxState().mutex);
    return boxState().recording;
}

// The phone's dialog belongs to the app's own process, which waits for it.
bool showPlatformsOwn(const Message& message) {
    static const bool phone = std::string_view(SDL_GetPlatform()) == "Android";
    // If SDL fails to show the dialog, this is false and update() tries the game's own box.
    return phone && SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, message.second.c_str(), message.first.c_str(), nullptr) == 0;
}

bool open(const Message& message) {
    if (!Application::shared()) return false;
    const Ref<Box> box = Application::shared()->createMessage(message.first, message.second);
    if (box) Director::shared()->setBox(box);
    return box != nullptr;
}

// True when there were any.
bool takePosted() {
    // Reads recording directly, for isRecording() would lock the same mutex a second time and
    // hang.
    BoxState& state = boxState();
    const std::lock_guard lock(state.mutex);
    if (state.posted.empty()) return false;
    for (Message& message : state.posted) {
        if (state.recording) state.recorded.push_back(std::move(message));
        else state.waiting.push_back(std::move(message));
    }
    state.posted.clear();
    return true;
}

void record(Message message) {
    const std::lock_guard lock(boxState().mutex);
    boxState().recorded.push_back(std::move(message));
}

}

void MessageBox::show(std::string message, std::string title) {
    Log::info("message box: " + title + ": " + message);
    const std::lock_guard lock(boxState().mutex);
    boxState().posted.emplace_back(std::move(message), std::move(title));
}

void MessageBox::askToLeave() {
    if (boxState().asking) return;
    Log::info("asking whether to leave the game");
    if (isRecording() || !Application::shared()) return;
    const Ref<Box> box = Application::shared()->createLeaveQuestion();
    if (!box) return;
    // Set only once there is a box, so a question that could not be made leaves messages running
    // as before.
    boxState().asking = true;
    Director::shared()->setBox(box);                     // a message that was open comes back afterwards
}

void MessageBox::update() {
    if (takePosted()) Director::shared()->resetClock();
    BoxState& state = boxState();
    const Box* box = Director::shared()->getBox();
    if (box) {
        if (box->getAnswer() == Box::Answer::None) return;
        if (state.asking && box->getAnswer() == Box::Answer::GoOn) return Window::requestClose(false);
        // An answered message leaves the queue, but an answered question removes none. With A open
        // and B waiting, a player who is asked and stays sees A again, and B after A's answer.
        if (!state.asking) state.waiting.pop_front();
    }
    state.asking = false;
    // True when an old box must be cleared or a phone dialog was shown; otherwise setBox() is not
    // called in a frame without messages.
    bool held = box;
    while (!state.waiting.empty()) {
        const Message& next = state.waiting.front();
        // A message in a box of the game stays at the front until it is answered. One shown by the
        // phone is done when the call returns, and one that cannot be shown is recorded, so the
        // loop goes on to the next.
        if (showPlatformsOwn(next)) held = true;
        else if (open(next)) return;
        else record(next);
        state.waiting.pop_front();
    }
    if (held) Director::shared()->setBox(nullptr);
}

void MessageBox::setRecording(bool recording) {
    const std::lock_guard lock(boxState().mutex);
    boxState().recording = recording;
}

std::vector<std::pair<std::string, std::string>> MessageBox::takeRecorded() {
    const std::lock_guard lock(boxState().mutex);
    // Empties the list under the lock, so each recorded message is handed out once.
    return std::exchange(boxState().recorded, {});
}
