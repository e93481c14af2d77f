// Messages to the player, and the question whether to leave the game: boxes over everything, one after the other. A phone
// shows its own dialogs instead.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace MessageBox {
// Opens at the end of a frame; from any thread.
void show(std::string message, std::string title);
// At once, before any message; who goes on leaves the game.
void askToLeave();
// By the director, at the end of each frame.
void update();
// Without a screen messages are only recorded, and nobody is asked.
void setRecording(bool recording);
std::vector<std::pair<std::string, std::string>> takeRecorded();
}
