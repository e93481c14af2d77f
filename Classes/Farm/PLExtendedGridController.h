// A second grid that holds only the locked plots. A question about a cell goes on to the main grid when no plot
// covers it, so taps and free-cell searches see both.
#pragma once

#include "PLGridController.h"

class PLExtendedGridController : public PLGridController {
public:
    static PLExtendedGridController* sharedPLExtendedGridController();
    static void releaseShared();

    PLUIObject* getUIObjectAtModelPoint(GridPoint cell) const override;
    bool isValidLocationToMove(GridPoint anchor, PLUIObject* view, TileLayer* layer) const override;
    bool isExpansionAreaOnGridPoint(GridPoint cell) const;
    // Whether a plot touches open land.
    bool isConnectedWithUnlockLand(PLUIObject* expansion) const;
    // "x_y" of every cell of locked land; the caller owns the map.
    WTMap* getExpansionAreaGridPointsMapR() const;

private:
    PLUIObject* plotAt(GridPoint cell) const { return PLGridController::getUIObjectAtModelPoint(cell); }
};
