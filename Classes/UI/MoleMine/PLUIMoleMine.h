// The mole mine on the map: its animated picture and, above it, what the moles have found.
#pragma once

#include "PLMoleMineModel.h"
#include "PLUIObject.h"

class PLMoleMine;

class PLUIMoleMine : public PLUIObject {
public:
    PLUIMoleMine(PLMoleMineModel* mine, Point position);
    ~PLUIMoleMine() override;

    void replaceImagewithCCbi(bool animate) override;
    void playAnimation();
    void scheduleMoleMine(float seconds);
    void unscheduleMoleMine();
    bool confirmToucheOnMine(GridPoint cell, Point touch);
    void speedUpCurrentProcess() override;

    void renderOutputs();
    void removeOutPutIconAndPlayConfettiEffect(bool last);

    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    void visit() override { PLLayer::visit(); }       // the picture itself knows whether it is on the screen

private:
    Ref<PLMoleMineModel> mine_;
    Ref<PLMoleMine> picture_;
    Ref<Node> outputs_;
    int collected_ = 0;                               // icons that left since they were drawn
};
