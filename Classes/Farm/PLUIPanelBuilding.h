// A building on the map that opens a panel. A tap bounces it first.
#pragma once

#include "PLUIObject.h"

class PLUIPanelBuilding : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    bool handelClickOnObject() override;
    void applyBubbleEffect() override;

protected:
    virtual void openPanel() = 0;

private:
    void bubbleEffectCallback();
};
