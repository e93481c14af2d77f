// Hears what the engagement kit grants.
#pragma once

class nGageXDelegate {
public:
    virtual ~nGageXDelegate() = default;
    virtual void onReceivenGageReward(int gems) = 0;
};
