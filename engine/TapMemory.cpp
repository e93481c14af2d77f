#include "engine/TapMemory.h"

#include "engine/Director.h"
#include "engine/Frames.h"
#include "engine/Node.h"
#include "engine/Touch.h"

#include <algorithm>

TapMemory::TapMemory() { Frames::forgetTimes(); }

bool TapMemory::mayPress(const Touch* touch, const Node* button) const {
    return !touch->isHasty() || (!touch->stops() && wasPressedLast(button));
}

void TapMemory::pressed(Touch* touch, const Node* button, bool paid) {
    touch->settle();
    remember(touch, button);
    if (paid) endRow();
}

void TapMemory::resumeRow(bool anotherCame) {
    press_.latest = Frames::next();
    press_.repeats = !anotherCame;
}

void TapMemory::forgetButtonsOf(const Node* menu) { if (press_.menu == menu) press_.button = nullptr; }

void TapMemory::opens() {
    if (answering_ > 0) return;
    constexpr double STILL_KNOWN = 1;                 // a building bounces at the end of a journey too
    if (lateAnswers_ > 0 && press_.answer > Frames::before(STILL_KNOWN)) press_.answer = Frames::next();
    else opensByItself();
}

void TapMemory::opensByItself() {
    press_.button = nullptr;                          // nor does the button count that he was tapping
    unasked_ = Frames::next();
}

Ref<Touch> TapMemory::comesDown(int id, Point location) {
    const bool hasty = isHasty(location);
    return makeRef<Touch>(id, location, hasty, getKnown(location));
}

void TapMemory::tapped(unsigned owner, const Touch* touch) {
    swallowed_ = {owner, Frames::next(), touch->getLocation(), touch->getTapFrame(), getFirst(touch)};
}

// What closes under a tap leaves something else there, as what opens does: who taps on did not ask for it, though he may have paid.
// Some take a moment to go: the place is new after it.
void TapMemory::left(unsigned owner) {
    constexpr double SLOWEST = 0.7;
    if (owner == swallowed_.owner && swallowed_.answer > Frames::before(SLOWEST))
        press_ = {.location = swallowed_.location, .answer = Frames::next(), .latest = swallowed_.came, .first = swallowed_.first};
}

void TapMemory::changedScreen(const Touch* tap) { if (!tap->isSettled()) remember(tap, nullptr); }

void TapMemory::remember(const Touch* touch, const Node* button) {
    const unsigned came = touch->getTapFrame();
    const bool repeats = button && button == press_.button && !touch->isHasty() && press_.mayRepeat;
    const unsigned first = repeats ? press_.first : getFirst(touch);
    press_ = {button, button ? button->getParent() : nullptr, touch->getLocation(), Frames::next(), came, first, repeats};
}

unsigned TapMemory::getFirst(const Touch* touch) const {
    return goesOn(touch->getStartLocation(), QUICK) ? press_.first : touch->getTapFrame();
}

bool TapMemory::isAtPress(Point location) const {
    constexpr float NEAR = 30;
    return Touch::getWay(press_.location, location).length() <= NEAR;
}

bool TapMemory::goesOn(Point location, const Pace& pace) const {
    return press_.latest > Frames::before(pace.gap) && isAtPress(location);
}

// The wait begins anew where the finger comes down, so that only more than three taps a second keep waiting.
bool TapMemory::isHasty(Point location) {
    const unsigned seen = Frames::answerable();
    if (unasked_ > seen) return true;
    if (press_.answer <= seen || !isAtPress(location)) return false;
    press_.answer = Frames::next() - 1;
    return true;
}

// The last frame that the finger's owner has looked at; all of them, if he does not tap on.
unsigned TapMemory::getKnown(Point location) {
    const Pace& pace = press_.repeats ? REPEATING : QUICK;
    press_.mayRepeat = goesOn(location, REPEATING);
    if (!goesOn(location, pace)) return Touch::ALL;
    press_.latest = Frames::next() - 1;
    return std::max(press_.first, Frames::before(pace.notices));      // no button stays dead
}

LateAnswer::LateAnswer() { ++Director::shared()->taps()->lateAnswers_; }
LateAnswer::~LateAnswer() { --Director::shared()->taps()->lateAnswers_; }
