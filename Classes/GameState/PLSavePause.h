// Keeps the game from being written or posted with a half-done change while it lives. Ends exactly once, on every
// way out; a load of another game voids it. The reason is a literal that completes the log's "not saved: ...".
#pragma once

#include <cstdint>
#include <utility>

class PLSavePause {
public:
    PLSavePause() = default;                          // holds nothing
    static PLSavePause begin(const char* reason);
    ~PLSavePause() { end(); }
    PLSavePause(PLSavePause&& other) noexcept : load_(std::exchange(other.load_, 0)), reason_(other.reason_) {}
    PLSavePause& operator=(PLSavePause&& other) noexcept {
        if (this == &other) return *this;
        end();
        load_ = std::exchange(other.load_, 0);
        reason_ = other.reason_;
        return *this;
    }
    void end();

private:
    std::uint64_t load_ = 0;                          // the load it belongs to; 0: none
    const char* reason_ = "";
};
