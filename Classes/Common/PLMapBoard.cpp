/*
 * Starts the glow and delays the opening by a swell of 0.18 seconds.
 */
#include "PLMapBoard.h"

#include "engine/Action.h"
#include "engine/TapMemory.h"

void PLMapBoard::beginToGlow() {
    takeAnimationManager();
    playAnimation("glow_anim");
}

void PLMapBoard::press(const Callback& opened) {
    // Ignores a second tap during the swell, so the callback is not queued twice.
    if (numberOfRunningActions() != 0) return;
    const Callback answer{opened.target, opened.key, [opened] {
        const LateAnswer toTheTap;
        opened.call();
    }};
    runAction(Act::sequence({Act::scaleTo(0.09f, 1.1f), Act::scaleTo(0.09f, 1), Act::call(answer)}));
}
