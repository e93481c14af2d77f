// Feed or the collecting basket over the animals of a habitat: each animal that it touches receives it once.
#pragma once

#include "PLOperation.h"

class PLUIAnimal;

enum pl_kAnimalOperationType : int { kAnimalFeed = 1, kAnimalCollect = 2 };

class PLAnimalOperation : public PLOperation {
public:
    PLAnimalOperation();
    ~PLAnimalOperation() override;
    static PLAnimalOperation* spriteWithImage(const std::string& file) { return make<PLAnimalOperation>(file); }

protected:
    void meetOnCard(Touch*) override {}               // whoever leaves the card still reaches back over it
    void handleMultiCollision(Touch* touch) override;
    void handleTouchEnd(Touch* touch) override;

private:
    Ref<PLUIAnimal> lastHit_;
    pl_kAnimalOperationType type_ = kAnimalFeed;
    bool fed_ = false;
};
