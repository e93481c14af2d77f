// The barn or the silo on the map. A tap bounces it and then opens it.
#pragma once

#include "PLUIPanelBuilding.h"

class PLUIStorage : public PLUIPanelBuilding {
public:
    PLUIStorage(PLObject* model, Point position) : PLUIPanelBuilding(model, position, kFarmZBase) {}
    void resourceNeededCallback(bool, int) override {}

private:
    void openPanel() override;
};
