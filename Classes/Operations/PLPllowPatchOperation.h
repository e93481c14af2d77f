// A seed or the sickle over the fields: every field on the finger's way is sown, or cut when it is ripe.
#pragma once

#include "PLOperation.h"

enum pl_kPllowOperationType : int { kPllowPlant = 1, kPllowHarvest = 2 };

class PLPllowPatchOperation : public PLOperation {
public:
    static PLPllowPatchOperation* spriteWithImage(const std::string& file) { return make<PLPllowPatchOperation>(file); }
    void setOperationType(pl_kPllowOperationType type) { type_ = type; }

protected:
    void handleCollision(Touch* touch) override;
    void handleTouchEnd(Touch* touch) override;

private:
    pl_kPllowOperationType type_ = kPllowPlant;
};
