// The community's list on the settings page: today the way to the game's page.
#pragma once

#include "PLSettingTable.h"

class PLCommnunityView : public PLSettingTable {
public:
    static PLCommnunityView* getCommnuityData(Node* container);
    explicit PLCommnunityView(Node* container) : PLSettingTable(container) {}
    TableViewCell* tableCellAtIndex(TableView* table, int index) override;
    Size cellSizeForTable(TableView*) override { return {760, 150}; }

protected:
    WTArray* rows() const override;
    bool isButton(TableViewCell* cell, Point point) const override;
    void pressed(TableViewCell* cell, Touch* touch) override;
};
