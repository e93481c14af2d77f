// Waits for an answer from outside the game: the store, a film, mail, a login, a recovery. Whoever is asked there may
// never answer, so the player gets his game back soon after he is back in it, or after a while if he never left.
#pragma once

#include "engine/Object.h"

#include <functional>

class PLOutsideWait {
public:
    PLOutsideWait() = default;
    ~PLOutsideWait() { end(); }
    PLOutsideWait(const PLOutsideWait&) = delete;
    PLOutsideWait& operator=(const PLOutsideWait&) = delete;

    // `giveUp` is called once, unless end() comes first. An answer may still arrive after it.
    void begin(std::function<void()> giveUp);
    void end();

    // From the application: the game is on the screen again.
    static void playerIsBack();

private:
    Ref<Object> timer_;
};
