/*
 * Grows a picture where it was earned, sends it along a curve to its goal, then tells the
 * controller and leaves its parent. One sequence of actions drives this, and the state changes as
 * it goes.
 */
#include "PLUIStar.h"

#include "PLBezierEffectControlLayer.h"
#include "PLUtil.h"
#include "engine/Action.h"

#include <algorithm>
#include <utility>

static constexpr float RESTING_SCALE = 1.1f;          // to which it grows before it flies

PLUIStar::PLUIStar(const std::string& picture, PLBezierEffectControlLayer* controller) : controller_(controller) {
    setAnchorPoint({0.5f, 0.5f});
    setCascadeOpacity(true);
    setPicture(picture);
}

PLUIStar::~PLUIStar() = default;

void PLUIStar::applyBezierEffect(Point start, Point end, float duration, float delay) {
    const float fit = PLUtil::getScaleFactor();
    state_ = State::Resting;
    setScale(0.75f * fit);
    // From (100, 400) to (300, 600) the curve is pulled towards (200, 350) and then (300, 410), so
    // it dips before it climbs.
    const Point low{(start.x + end.x) / 2, (start.y + end.y) / 2 - 150}, high{end.x, start.y + 10};
    runAction(Act::sequence({Act::delay(delay), Act::scaleTo(0.5f, RESTING_SCALE * fit), Act::call(BIND(this, leave)),
                              Act::bezierTo(duration, low, high, end), Act::call(BIND(this, bezierEffectCallback))}));
}

Rect PLUIStar::getRestingArea() const {
    Point low, high{getContentSize().width, getContentSize().height};
    for (const Ref<Node>& child : getChildren()) {
        const Rect number = child->getBoundingBox();
        low = {std::min(low.x, number.minX()), std::min(low.y, number.minY())};
        high = {std::max(high.x, number.maxX()), std::max(high.y, number.maxY())};
    }
    // Uses the final resting scale, so the area is already right while the picture is still
    // growing.
    const float scale = RESTING_SCALE * PLUtil::getScaleFactor();
    const Point corner = getPosition() + (low - getAnchorPointInPoints()) * scale;
    return {corner, {(high.x - low.x) * scale, (high.y - low.y) * scale}};
}

void PLUIStar::bezierEffectCallback() {
    // Leaving the parent may drop the last other reference, so this one keeps the object alive to
    // the end.
    const Ref<PLUIStar> self(this);
    if (const Ref<PLBezierEffectControlLayer> controller = std::exchange(controller_, nullptr)) controller->bezierEffectCallback();
    removeFromParent();
}
