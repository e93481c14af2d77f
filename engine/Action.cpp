#include "engine/Action.h"

#include <algorithm>

namespace {

// Frames are sums of rounded fractions: an action that lacks less than this is done.
constexpr double ROUNDING = 1e-5;

}

float Action::step(float dt) {
    elapsed_ += dt;
    const double left = elapsed_ - duration_;
    const bool done = left >= -ROUNDING;
    update(done ? 1 : static_cast<float>(elapsed_ / duration_));
    return done ? static_cast<float>(std::max(left, 0.0)) : -1;
}
