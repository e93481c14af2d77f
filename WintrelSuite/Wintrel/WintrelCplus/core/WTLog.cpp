/*
 * Formats printf-style messages into a string and hands them to the engine's log.
 */
#include "WTLog.h"

#include "engine/Log.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <string>

namespace {

std::string filled(const char* format, va_list arguments) {
    constexpr int LONGEST = 163839;
    va_list again;
    // The measuring pass uses up arguments, so the writing pass needs a copy taken before it.
    va_copy(again, arguments);
    // An error's negative length becomes 0, which gives an empty text.
    const int length = std::clamp(std::vsnprintf(nullptr, 0, format, arguments), 0, LONGEST);
    std::string text(static_cast<std::size_t>(length), '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    // A text of newlines alone gives npos here, and all of it is erased.
    return text.erase(0, text.find_first_not_of('\n'));
}

}

void WTLog::log(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    Log::info(filled(format, arguments));
    va_end(arguments);
}

void WTLog::warn(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    Log::warn(filled(format, arguments));
    va_end(arguments);
}
