// Takes the orders of a train that the server sent, and hears of the player's points.
#pragma once

class WTArray;

class PLTrainOrdersHandlerDelegate {
public:
    virtual ~PLTrainOrdersHandlerDelegate() = default;
    virtual bool loadArrayFromServerThroughVgRequest(WTArray* orders) = 0;     // false: there is none
    virtual void releaseTrainHandler() = 0;
    virtual void trainPointsAnswered() = 0;           // the server took them, or refused them for good
};
