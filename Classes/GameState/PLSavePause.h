// Keeps the saver from writing a half-done change while it lives. Ends exactly once, on every way out; a
// load of another game voids it.
#pragma once

#include <cstdint>
#include <utility>

class PLSavePause {
public:
    PLSavePause() = default;                          // holds nothing
    static PLSavePause begin();
    ~PLSavePause() { end(); }
    PLSavePause(PLSavePause&& other) noexcept : load_(std::exchange(other.load_, 0)) {}
    PLSavePause& operator=(PLSavePause&& other) noexcept {
        if (this != &other) { end(); load_ = std::exchange(other.load_, 0); }
        return *this;
    }
    void end();

private:
    std::uint64_t load_ = 0;                          // the load it belongs to; 0: none
};
