// The engine's own log: a line to the platform's log, never a reason to stop.
#pragma once

#include <string>
#include <string_view>

namespace Log {
// A line about something that failed: say what was being done and with what.
void warn(std::string_view text);
void info(std::string_view text);
// Writes the text when the condition does not hold and goes on; answers the condition.
bool check(bool condition, std::string_view text);

// Adds the whole log to a file from here on, and shows only what failed; with an empty name all is shown again.
void keepIn(const std::string& file, bool showAll = false);
// Shows what the file holds, for a run that failed.
void showKept();
}
