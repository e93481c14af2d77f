#include "PLUIStar.h"

#include "PLBezierEffectControlLayer.h"
#include "PLUtil.h"
#include "engine/Action.h"

#include <utility>

PLUIStar::PLUIStar(const std::string& picture, PLBezierEffectControlLayer* controller) : controller_(controller) {
    setAnchorPoint({0.5f, 0.5f});
    setCascadeOpacity(true);
    setPicture(picture);
}

PLUIStar::~PLUIStar() = default;

void PLUIStar::applyBezierEffect(Point start, Point end, float duration, float delay) {
    const float fit = PLUtil::getScaleFactor();
    setScale(0.75f * fit);
    const Point low{(start.x + end.x) / 2, (start.y + end.y) / 2 - 150}, high{end.x, start.y + 10};
    runAction(Act::sequence({Act::delay(delay), Act::scaleTo(0.5f, 1.1f * fit), Act::call(BIND(this, leave)),
                              Act::bezierTo(duration, low, high, end), Act::call(BIND(this, bezierEffectCallback))}));
}

void PLUIStar::bezierEffectCallback() {
    const Ref<PLUIStar> self(this);
    if (const Ref<PLBezierEffectControlLayer> controller = std::exchange(controller_, nullptr)) controller->bezierEffectCallback();
    removeFromParent();
}
