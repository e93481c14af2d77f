// A locked plot on the map. Its picture shows the bushes of a square piece of land; larger plots repeat it.
#pragma once

#include "PLUIObject.h"

class PLUIExpansion : public PLUIObject {
public:
    PLUIExpansion(PLObject* model, Point position, int extraZ);
    bool getIsMovable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    bool handelClickOnObject() override;
    Size getObjContentSize() const override { return area_; }

private:
    void coverPlot();
    Size area_;                                       // what is drawn, as wide as the farther side reaches
};
