// Beside the game, for the test of windows: a file "message" in the game's folder is shown as a message, once.
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/MainThread.h"
#include "engine/MessageBox.h"
#include "engine/Scheduler.h"

#include <filesystem>

namespace {

void look(float) {
    const std::string file = Files::writablePath() + "message";
    const std::string text = Files::read(file).value_or("");
    if (text.empty()) return;                             // or it is just being written
    std::filesystem::remove(file);                        // first: with the message's line in the log the next one may come
    MessageBox::show(text, "Note");
}

[[maybe_unused]] const bool begun = [] {
    MainThread::post([] { Director::shared()->scheduler()->schedule({makeRef<Object>(), "look", look}, 0.1f); });
    return true;
}();

}
