// A mystery box on the map: one tap opens it, or offers to unlock it. Holds its own copy of the record, for the next draw
// overwrites the player's while this one still disappears.
#pragma once

#include "PLMysteryBoxModel.h"
#include "PLUIObject.h"

class PLMysteryBox;

class PLUIMysteryBox : public PLUIObject {
public:
    PLUIMysteryBox(PLMysteryBoxModel* box, Point position, int extraZ);
    ~PLUIMysteryBox() override;
    static void addMysteryBoxToGrid(PLMysteryBoxModel* copy);
    void hide();                                      // while it stands open over the farm
    void removeMysteryBoxFromGrid(kMysteryBoxActionPerformed action);

    void handleTouch();
    void activateTouch() { armed_ = true; }           // another tap is heard

    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return true; }
    bool getIsRotatable() const override { return false; }

private:
    Ref<PLMysteryBoxModel> box_;
    Ref<PLMysteryBox> picture_;
    bool armed_ = true;
};
