// What train and double-coins events share: the map moves to where the event takes place, then the greeting opens.
#pragma once

#include "PLEventManagerBase.h"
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
    bool greeting_ = false;                           // the map moves there, or the greeting is open
};
