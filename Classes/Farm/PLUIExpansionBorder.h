// A stone at the edge of a locked plot.
#pragma once

#include "PLUIObject.h"

class PLUIExpansionBorder : public PLUIObject {
public:
    PLUIExpansionBorder(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {}
};
