#include "PLSavePause.h"

#include "PLGameState.h"

PLSavePause PLSavePause::begin() {
    PLGameState* state = PLGameState::sharedGameState(true);
    state->stopPosting();
    PLSavePause pause;
    pause.load_ = PLGameState::currentLoad();
    return pause;
}

void PLSavePause::end() {
    const std::uint64_t load = std::exchange(load_, 0);
    if (PLGameState* state = PLGameState::sharedGameState(false); state && load != 0 && load == PLGameState::currentLoad()) state->resumePosting();
}
