// The postman: walks onto the farm with a gift box, puts it down beside its cell, and leaves. PLGiftManager sends him and
// hears of both.
#pragma once

#include "PLWalkCharacterUI.h"

class PLPostMan;

class PLPostManUI : public PLWalkCharacterUI {
public:
    explicit PLPostManUI(GridPoint box);              // where the box will stand
    ~PLPostManUI() override;
    pl_kObjectType getObjectType() const override { return kObjectGiftBox; }
    void startComingAnimation();
    void packageIsDown();

    void comingPathCallback() override;               // both turn at the corner
    void goingPathCallback() override;
    void reachedAtdestination() override;
    void leavingFarmCallback() override;

private:
    Ref<PLPostMan> figure_;
};
