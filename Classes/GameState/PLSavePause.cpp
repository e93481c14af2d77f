/*
 * Pairs a stop of posting with at most one resume, within the same load.
 */
#include "PLSavePause.h"

#include "Game.h"
#include "PLGameState.h"

PLSavePause PLSavePause::begin(const char* reason) {
    game()->stopPosting(reason);
    PLSavePause pause;
    pause.load_ = PLGameState::currentLoad();
    pause.reason_ = reason;
    return pause;
}

void PLSavePause::end() {
    // Zeroed first, so that a second call resumes nothing.
    const std::uint64_t load = std::exchange(load_, 0);
    if (PLGameState* state = PLGameState::sharedGameState(false); state && load != 0 && load == PLGameState::currentLoad())
        state->resumePosting(reason_);
}
