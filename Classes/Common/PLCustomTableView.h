// The game's scrolling lists: a table that can tell which cell a finger is on, and where in it.
#pragma once

#include "engine/TableView.h"

class PLCustomTableView : public TableView {
public:
    static PLCustomTableView* create(TableViewDataSource* source, Size size);
    // A popup's list, from the top of the holder, which it fills. With no more rows than fit it never sees a touch.
    static PLCustomTableView* createInPopUp(TableViewDataSource* source, Node* holder, int rowsThatFit);
    // In the space of the scrolling container; "table space" counts y from the first row of a list that fills from the top.
    Point calculateOffset(const Touch* touch) const { return getContainer()->convertTouchToNodeSpace(touch); }
    Point convertTouchToTableSpace(const Touch* touch) const;
    // Null while the list is hidden or scrolls under the finger.
    TableViewCell* getCellForTouch(const Touch* touch) const;
    Point convertTouchToCellRect(const Touch* touch) const;
    // Lets the row stand first; a list that shows `visibleCount` rows from its start need not move for those.
    void scrollToIndex(int index, int visibleCount);

private:
    TableViewCell* cellUnder(const Touch* touch) const;
};
