// The board on the farm that pays two gems for a video. Taps on the map come through the main controller.
#pragma once

#include "PLMapBoard.h"
#include "PLTypes.h"

class Label;
class Sprite;

class PLEarnCurrencyBoard : public PLMapBoard {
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

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Sprite> board_;
    Ref<Label> text_;
};
