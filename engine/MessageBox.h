// A plain message of the platform: queued to the end of the frame, from any thread. Logged and kept for
// tests when nobody can see it.
#pragma once

#include <string>
#include <utility>
#include <vector>

namespace MessageBox {
void show(std::string message, std::string title);
void showPending();                                      // by the director
// Without a screen boxes are only recorded.
void setRecording(bool recording);
std::vector<std::pair<std::string, std::string>> takeRecorded();
}
