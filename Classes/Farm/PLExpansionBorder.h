// A stone at the edge of a locked plot. Never saved.
#pragma once

#include "PLObject.h"

class PLExpansionBorder : public PLObject {
public:
    PLExpansionBorder() : PLObject(kObjectExpansionBorder) {}
    // Client id and meta id stay empty, as a stone is found through the plot it belongs to.
    explicit PLExpansionBorder(GridPoint cell) : PLObject("", cell, "", kObjectExpansionBorder) {}
    pl_kObjectType getObjectType() const override { return kObjectExpansionBorder; }
    GridSize getSize() const override { return size_; }
    void setSize(GridSize size) { size_ = size; }
    std::string getImagesPath(pl_kObjectOrientation) const override { return "stone_0.png"; }

private:
    // One cell, unless setSize() gives another size.
    GridSize size_{1, 1};
};
