// The press on a picture in a popup's list: the first finger shrinks the picture it lands on, until it lifts.
#pragma once

#include "engine/TableView.h"

class PLCustomTableView;

// A row of pictures that can be pressed.
class PLIconCell : public TableViewCell {
public:
    // Chooses the picture at a point of the row; false when there is none.
    virtual bool cellIconTouched(Point point) = 0;
    virtual void cellIconScaleDown(bool pressed) = 0;
};

class PLIconPress {
public:
    // The row whose picture the finger has just pressed, or null.
    PLIconCell* began(const Touch* touch, const PLCustomTableView* table);
    // True when this was the finger that held a picture.
    bool ended(const Touch* touch);

private:
    Ref<PLIconCell> cell_;
    int finger_ = -1;
};
