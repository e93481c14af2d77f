// How an event greets the players who join it: a text, and what it gives.
#pragma once

#include "WTObject.h"

#include <string>

class WTArray;
class WTMap;

class PLEventIntroModel : public WTObject {
public:
    PLEventIntroModel();
    ~PLEventIntroModel() override;
    bool populate(const WTMap* intro);
    std::string getIntroText() const;                 // in the player's language
    const WTArray* getIntroRewards() const { return rewards_; }         // PLRewardItems

private:
    Ref<WTMap> text_;
    Ref<WTArray> rewards_;
};
