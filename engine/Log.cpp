#include "engine/Log.h"

#include "engine/Clock.h"

#include <algorithm>
#include <climits>
#include <cstdio>
#include <fcntl.h>
#include <fstream>
#include <iostream>
#include <mutex>
#include <poll.h>
#include <unistd.h>

#ifdef __ANDROID__
#include <android/log.h>
#endif

namespace {

// Any thread may log, also while statics are torn down: a phone stops a program that locks a mutex that is gone.
std::mutex& logLock() {
    static std::mutex& instance = *new std::mutex;
    return instance;
}

// The last line; it outlives the statics too.
std::string& before() {
    static std::string& instance = *new std::string;
    return instance;
}

std::FILE* kept = nullptr;
std::string keptName;
bool quiet = false;

#ifdef __ANDROID__
// A phone throws away what goes to the terminal. Its own log cuts an entry off after some 4000 letters.
void show(std::string_view whole) {
    constexpr std::size_t ROOM = 4000;
    for (; !whole.empty(); whole.remove_prefix(std::min(ROOM, whole.size())))
        __android_log_write(ANDROID_LOG_DEBUG, "farm", std::string(whole.substr(0, ROOM)).c_str());
}
#else
// One write for the whole line, so that other writers do not cut into it. A terminal that was stopped, or a program that no
// longer reads, takes nothing: after a moment the game goes on without telling it, until it listens again.
void show(std::string_view whole) {
    constexpr int PATIENCE = 200;                           // milliseconds
    static bool listens = true;
    // A terminal with room for a letter would hold us until it takes the whole line, unless it is opened so that it must not.
    // The shell shares the end that we were given, which therefore stays as it is.
    const int own = isatty(STDERR_FILENO) ? open("/proc/self/fd/2", O_WRONLY | O_NONBLOCK | O_NOCTTY | O_CLOEXEC) : -1;
    const int terminal = own >= 0 ? own : STDERR_FILENO;
    while (!whole.empty()) {
        pollfd room{terminal, POLLOUT, 0};
        listens = poll(&room, 1, listens ? PATIENCE : 0) > 0;
        const ssize_t taken = listens ? write(terminal, whole.data(), std::min<std::size_t>(whole.size(), PIPE_BUF)) : -1;
        if (taken < 0) break;
        whole.remove_prefix(static_cast<std::size_t>(taken));
    }
    if (own >= 0) close(own);
}
#endif

void line(std::string_view level, std::string_view text, bool failed) {
    std::string whole = std::to_string(Clock::now());       // as saved games hold it
    whole.reserve(whole.size() + level.size() + text.size() + 2);
    whole.append(" ").append(level).append(text).append("\n");
    const std::scoped_lock lock(logLock());
    if (!failed && whole == before()) return;               // says nothing new
    before() = whole;
    if (kept) {
        std::fwrite(whole.data(), 1, whole.size(), kept);
        std::fflush(kept);         // a crash must not take it along
    }
    if (failed || !quiet) show(whole);
}

}

void Log::warn(std::string_view text) { line("warning: ", text, true); }

void Log::info(std::string_view text) { line("", text, false); }

bool Log::check(bool condition, std::string_view text) {
    if (!condition) line("assertion: ", text, true);
    return condition;
}

void Log::keepIn(const std::string& file, bool showAll) {
    const std::scoped_lock lock(logLock());
    if (kept) std::fclose(kept);
    before().clear();
    kept = file.empty() ? nullptr : std::fopen(file.c_str(), "a");
    keptName = file;
    quiet = kept && !showAll;
}

void Log::showKept() {
    const std::scoped_lock lock(logLock());
    std::ifstream lines(keptName, std::ios::binary);
    if (quiet && lines && lines.peek() != EOF) std::cerr << lines.rdbuf() << std::flush;
}
