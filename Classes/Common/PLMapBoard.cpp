#include "PLMapBoard.h"

#include "engine/Action.h"

void PLMapBoard::beginToGlow() {
    takeAnimationManager();
    playAnimation("glow_anim");
}

void PLMapBoard::press(const Callback& opened) {
    if (numberOfRunningActions() == 0) runAction(Act::sequence({Act::scaleTo(0.09f, 1.1f), Act::scaleTo(0.09f, 1), Act::call(opened)}));
}
