/*
 * Judges one finger: what its owner can have seen as it came down, and whether its way so far
 * still makes a tap. Frames are noted once, at the contact.
 */
#include "engine/Touch.h"

#include "engine/Director.h"
#include "engine/Frames.h"
#include "engine/Node.h"
#include "engine/TapMemory.h"

#include <algorithm>
#include <cmath>

Touch::Touch(int id, Point location, bool hasty, unsigned known)
    : id_(id), answers_(Frames::answerable()), came_(Frames::next() - 1), known_(known), hasty_(hasty), start_(location),
      previous_(location), location_(location) {}

bool Touch::hasSeen(const Node* node) const {
    // Unless the finger taps on, known_ is the largest number there is and answers_ decides.
    return Director::shared()->taps()->mayPress(this, node) && node->wasShownIn(std::min(answers_, known_));
}

unsigned Touch::getTapFrame() const {
    constexpr double LONGEST = 0.15;
    return std::max(came_, Frames::before(LONGEST));
}

Point Touch::getWay() const { return getWay(start_, location_); }

Point Touch::getWay(Point from, Point to) {
    constexpr float HIGH = 640;
    const float height = Director::shared()->getWindowSize().height;
    // In a window 1280 high, 40 points count as 20. Without a height the way stays unscaled.
    return (to - from) * (height > 0 ? HIGH / height : 1);
}

bool Touch::isTooFast(Point speed) {
    // In the 0.12 s of a tap the smallest buttons move on by half of their 45 points.
    constexpr float AIMED_AT = 180;
    return getWay({}, speed).length() > AIMED_AT;
}

bool Touch::isTap() const {
    constexpr float NEAR = 31;   // whole points count
    const Point way = getWay();
    return !hasty_ && std::abs(way.x) < NEAR && std::abs(way.y) < NEAR;
}
