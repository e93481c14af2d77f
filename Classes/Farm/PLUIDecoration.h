// A decoration or a piece of fence on the map. Pieces of the same fence join up with their neighbours.
#pragma once

#include "PLAnimationLayer.h"
#include "PLUIObject.h"

class PLDecoration;
class PLDecorationUI;

class PLUIDecoration : public PLUIObject, public PLAnimationLayerDelegate {
public:
    PLUIDecoration(PLObject* model, Point position);
    ~PLUIDecoration() override;

    // Chooses the pictures of the pieces around a cell, and of this one.
    void adjustFence(GridPoint cell, bool adjustNeighbours, bool updateSelf, bool recordNeighbours);
    void updateFenceTexture(pl_kFenceTexture type);
    static std::string getAnimationName() { return "decoration1.ccbi"; }

    bool handelClickOnObject() override;
    void applyBubbleEffect() override;
    void removeSelfFromGrid(pl_kRemoveOperationType type) override;
    std::string populateLogInfoAngReturnBuyingEventKey(WTMap* info) override;
    void completedAnimation(const std::string& name) override;

private:
    PLDecoration* decoration() const;
    void displayDecoration();
    Ref<PLDecorationUI> animation_;
    std::string folder_;
};
