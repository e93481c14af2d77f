// The game's debug log. The format is always one of our own; texts from outside are arguments only. Keys, tokens,
// addresses and whole documents of players never get here.
#pragma once

class WTLog {
public:
    [[gnu::format(printf, 1, 2)]] static void log(const char* format, ...);
    // What went wrong, for whoever looks only at that.
    [[gnu::format(printf, 1, 2)]] static void warn(const char* format, ...);
};
