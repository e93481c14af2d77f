// Keeps the HUD's buttons switched off while it lives: all, or all but the shop's. Where several do, the strictest counts. It
// ends exactly once, on every way out, and at the latest with the next farm, so that whoever holds it may be gone by then.
#pragma once

#include <utility>

class PLHudRest {
public:
    PLHudRest() = default;                            // holds nothing
    static PLHudRest begin(int mode);                 // kControlMenuNone or kControlMenuShopOnly
    ~PLHudRest() { end(); }
    PLHudRest(PLHudRest&& other) noexcept : number_(std::exchange(other.number_, 0)) {}
    PLHudRest& operator=(PLHudRest&& other) noexcept {
        if (this == &other) return *this;
        end();
        number_ = std::exchange(other.number_, 0);
        return *this;
    }
    void end();
    bool holds() const;

private:
    unsigned number_ = 0;                             // by which the HUD knows it; 0: none
};
