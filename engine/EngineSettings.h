// The engine's own stored flags, in one small file. The game keeps its settings elsewhere.
#pragma once

#include <string_view>

namespace EngineSettings {
bool getBool(std::string_view key, bool fallback = false);
void setBool(std::string_view key, bool value);
}
