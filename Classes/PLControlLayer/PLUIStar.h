// The flying picture of a reward.
#pragma once

#include "engine/Sprite.h"

#include <string>

class PLBezierEffectControlLayer;

class PLUIStar : public Sprite {
public:
    // A missing picture still flies and lands, unseen: the counter waits for it.
    PLUIStar(const std::string& picture, PLBezierEffectControlLayer* controller);
    ~PLUIStar() override;
    void applyBezierEffect(Point start, Point end, float duration, float delay);
    void bezierEffectCallback();

private:
    Ref<PLBezierEffectControlLayer> controller_;
};
