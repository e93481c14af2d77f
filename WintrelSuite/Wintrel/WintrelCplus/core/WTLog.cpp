#include "WTLog.h"

#include "engine/Log.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <string>

void WTLog::log(const char* format, ...) {
    constexpr int LONGEST = 163839;
    va_list arguments, again;
    va_start(arguments, format);
    va_copy(again, arguments);
    const int length = std::clamp(std::vsnprintf(nullptr, 0, format, arguments), 0, LONGEST);
    va_end(arguments);
    std::string text(static_cast<std::size_t>(length), '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    text.erase(0, text.find_first_not_of('\n'));
    Log::info(text);
}
