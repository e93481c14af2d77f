#include "engine/Log.h"

#include <cstdio>
#include <string>

namespace {

// One write for the whole line, so that threads do not cut into each other's.
void line(std::string_view level, std::string_view text) {
    std::string whole;
    whole.reserve(level.size() + text.size() + 1);
    whole.append(level).append(text).append("\n");
    std::fwrite(whole.data(), 1, whole.size(), stderr);
}

}

void Log::warn(std::string_view text) { line("warning: ", text); }

void Log::info(std::string_view text) { line("", text); }

bool Log::check(bool condition, std::string_view text) {
    if (!condition) line("assertion: ", text);
    return condition;
}

void Log::notBuiltYet(std::string_view function) { line("not built yet: ", function); }
