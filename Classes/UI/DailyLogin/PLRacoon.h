// The raccoon who stands on the farm while a spin of his wheel is due. A tap opens the wheel; when it closes, he leaves.
#pragma once

#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

class PLRacoon : public Layer, public MemberAssigner {
public:
    static PLRacoon* create();
    static PLRacoon* getInstance();
    void setPositionByGridPoint(GridPoint cell);
    void setPositionByCCPoint(Point point) { setPosition(point); }
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void menuPressed();
    void closeDailyLoginCB();

    void visit() override;                            // hides himself off screen
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Node> content_;
};
