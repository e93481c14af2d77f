// A list on one of the settings' tabs. Takes touches only while its tab is open, and only where a row has something to
// press.
#pragma once

#include "engine/Layer.h"
#include "engine/TableView.h"

class PLCustomTableView;
class WTArray;

class PLSettingTable : public Layer, public TableViewDataSource {
public:
    ~PLSettingTable() override;
    // Fills the container anew; a list without rows shows nothing.
    void initView();
    bool isNewsDataLoaded() const;
    void setTouchRegistration(bool on) { setTouchEnabled(on); }

    int numberOfCellsInTableView(TableView* table) override;
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch*, Event*) override { touched_ = nullptr; }

protected:
    explicit PLSettingTable(Node* container);
    virtual WTArray* rows() const = 0;
    // Whether the row has something to press at this point of it.
    virtual bool isButton(TableViewCell* cell, Point point) const = 0;
    virtual void pressed(TableViewCell* cell, Touch* touch) = 0;

private:
    Ref<Node> container_;
    Ref<PLCustomTableView> table_;
    Ref<TableViewCell> touched_;
};
