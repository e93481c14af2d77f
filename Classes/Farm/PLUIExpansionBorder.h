// A stone at the edge of a locked plot. When the plot opens it goes up in dust, unless another locked plot begins
// behind it: then it goes unseen.
#pragma once

#include "PLUIObject.h"

// The side of the plot that the stone stands on.
enum pl_kExpansionBorder : int { kBorderFarY = 1, kBorderNearX = 2, kBorderNearY = 3, kBorderFarX = 4 };

class PLUIExpansionBorder : public PLUIObject {
public:
    PLUIExpansionBorder(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {}
    void setRandomBorderImage(pl_kExpansionBorder type);
    pl_kExpansionBorder getExpansionBorderType() const { return type_; }
    bool isBesideLockedLand() const;                  // another plot begins behind it
    void setInner(bool inner);
    // Cell and size of the plot; without them it goes at once.
    void addExplodAnimation(bool withDust, GridPoint plot, GridSize size);
    Size getObjContentSize() const override;

private:
    void addDustParticlesOnGridPoint(Point origin);
    void dustSettled(Node* dust);
    void playUnlockSound();
    void vanish();
    pl_kExpansionBorder type_ = kBorderNearY;
    int dust_ = 0;
};
