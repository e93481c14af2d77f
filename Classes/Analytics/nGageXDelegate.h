// Hears what the engagement kit grants. One that goes away is forgotten by the bridge by itself.
#pragma once

class nGageXDelegate {
public:
    virtual ~nGageXDelegate();
    virtual void onReceivenGageReward(int gems) = 0;
};
