// Takes the orders of a train that the server sent.
#pragma once

class WTArray;

class PLTrainOrdersHandlerDelegate {
public:
    virtual ~PLTrainOrdersHandlerDelegate() = default;
    virtual bool loadArrayFromServerThroughVgRequest(WTArray* orders) = 0;     // false: there is none
    virtual void releaseTrainHandler() = 0;
};
