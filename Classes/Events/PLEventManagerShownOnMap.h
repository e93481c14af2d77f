// What train and double-coins events share: the map moves to where the event takes place, then the greeting opens.
#pragma once

#include "PLEventManagerBase.h"
#include "PLHudRest.h"
#include "PLMainController.h"

class PLEventManagerShownOnMap : public PLEventManagerBase, public PLMainLayerMoveDelegate {
public:
    void introEndCallback() override;
    void moveLayerCallback() override { moveCameraDone(); }
    void moveCameraDone();

protected:
    // On the own farm, for who joins now.
    void greetAt(GridPoint cell);

private:
    void greet();
    bool there_ = false;                              // the map has moved, and only a finger keeps the greeting back
    PLHudRest rest_;                                  // while the map moves there, and the greeting is open
};
