// Food for the bowls of a pet house, or the whistle that calls its pets: does its work where the finger lifts.
#pragma once

#include "PLOperation.h"

class PLPetOperation : public PLOperation {
public:
    static constexpr const char* WHISTLE = "pets_fetch_key";
    static PLPetOperation* spriteWithImage(const std::string& file) { return make<PLPetOperation>(file); }

protected:
    void handleCollision(Touch* touch) override;
    void handleMultiCollision(Touch* touch) override { handleCollision(touch); }
    void handleTouchMovedOutsideCollision(Touch*) override { overHouse_ = false; }
    void handleTouchEnd(Touch* touch) override;

private:
    bool overHouse_ = false;                          // the selected one
};
