// The racoon who stands on the farm, beside what a lesson is about, and says what to do.
#pragma once

#include "PLTypes.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class PLTutorialRacoon : public Layer, public MemberAssigner {
public:
    static PLTutorialRacoon* create();
    static PLTutorialRacoon* getInstance(const std::string& message);

    void updateRacoonMessage(const std::string& message);
    Rect getSpeechOnScreen() const;
    void setPositionByGridPoint(GridPoint cell);
    void setPositionByCCPoint(Point point) { setPosition(point); }
    // With 180 he looks the other way; what he says stays readable.
    void setRotationY(float angle);

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Label> desclbl_;
};
