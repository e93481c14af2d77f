// The news on the settings page. A tap shows the whole text of one.
#pragma once

#include "PLSettingTable.h"

class PLNewsView : public PLSettingTable {
public:
    static PLNewsView* getNewViewData(Node* container);
    explicit PLNewsView(Node* container) : PLSettingTable(container) {}
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {766, 150}; }

protected:
    WTArray* rows() const override;
    bool isButton(TableViewCell* cell, Point point) const override;
    void pressed(TableViewCell* cell, Touch* touch) override;
};
