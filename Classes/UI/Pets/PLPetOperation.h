// Feed, or the whistle that sends a pet for something, over the pets of a house.
#pragma once

#include "PLOperation.h"

class PLPetOperation : public PLOperation {
public:
    static PLPetOperation* spriteWithImage(const std::string& file) { return make<PLPetOperation>(file); }

protected:
    void handleMultiCollision(Touch* touch) override;
};
