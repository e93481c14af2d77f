// The barn or the silo on the map. A tap bounces it and then opens it.
#pragma once

#include "PLUIObject.h"

class PLUIStorage : public PLUIObject {
public:
    PLUIStorage(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {}
    bool handelClickOnObject() override;
    void applyBubbleEffect() override;
    void resourceNeededCallback(bool, int) override {}

private:
    void bubbleEffectCallback();
};
