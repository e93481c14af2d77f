// A gift box on the map. One tap opens it.
#pragma once

#include "PLUIObject.h"

class PLGiftModel;

class PLUIGiftBox : public PLUIObject {
public:
    using PLUIObject::PLUIObject;
    static void addGiftBoxToGrid(PLGiftModel* box);
    void handleTouch();
    void removeGiftBoxFromGrid();                     // the next box may come in its place

    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return true; }
    bool getIsRotatable() const override { return false; }
    void replaceImagewithCCbi(bool) override {}

private:
    bool opened_ = false;
};
