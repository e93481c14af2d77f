// The board on the farm that pays two gems for a video. Taps on the map come through the main controller.
#pragma once

#include "AnimationNode.h"
#include "PLTypes.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Sprite;

class PLEarnCurrencyBoard : public Layer, public AnimationNode, public MemberAssigner {
public:
    static PLEarnCurrencyBoard* create();
    static PLEarnCurrencyBoard* getInstance();
    PLEarnCurrencyBoard();
    ~PLEarnCurrencyBoard() override;
    void setPositionByGridPoint(GridPoint cell);
    void setPositionByCCPoint(Point point) { setPosition(point); }
    void updateLabelText();
    bool handleSingleTouchEvent(GridPoint cell, Point touch);
    void showRewardedVideo();
    void playAnimation(const std::string& name);

    void completedAnimationSequenceNamed(const char*) override {}
    void onExit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> board_;
    Ref<Label> text_;
};
