// The basket over ripe trees of one kind, or the axe on the withered tree that was tapped.
#pragma once

#include "PLOperation.h"

class PLTreeOperation : public PLOperation {
public:
    static PLTreeOperation* spriteWithImage(const std::string& file) { return make<PLTreeOperation>(file); }

protected:
    void meetObjects(Touch* touch) override { meetOutlines(touch, kObjectTree, getKey() != NO_ITEM); }
    void meetOnCard(Touch*) override {}               // whoever leaves the card still reaches back over it
    void handleCollision(Touch* touch) override;
    void handleTouchEnd(Touch* touch) override;
};
