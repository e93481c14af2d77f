// The game's scrolling lists: a table that can tell which cell a finger is on, and where in it.
#pragma once

#include "engine/TableView.h"

class PLCustomTableView : public TableView {
public:
    static PLCustomTableView* create(TableViewDataSource* source, Size size);
    // A popup's list, from the top of the holder, which it fills. It hears fingers before the popup and the buttons in its rows.
    static PLCustomTableView* createInPopUp(TableViewDataSource* source, Node* holder);
    // In the space of the scrolling container; "table space" counts y from the first row of a list that fills from the top.
    Point calculateOffset(const Touch* touch) const { return getContainer()->convertTouchToNodeSpace(touch); }
    Point convertTouchToTableSpace(const Touch* touch) const;
    // Null beside what is seen of the list, while it scrolls, and for a second tap (Touch::isHasty).
    TableViewCell* getCellForTouch(const Touch* touch) const;
    // The one that a finger may pull out of the list: it has seen what it holds, also when it stopped the list first.
    TableViewCell* getCellToPull(const Touch* touch) const;
    Point convertTouchToCellRect(const Touch* touch) const;
    // Lets the row stand first; a list that shows `visibleCount` rows from its start need not move for those.
    void scrollToIndex(int index, int visibleCount);

private:
    TableViewCell* cellUnder(const Touch* touch) const;
};
