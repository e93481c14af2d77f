/*
 * Keeps a table in step with the rows that a subclass supplies and passes on touches that hit
 * something to press. initView reloads the table, makes it or takes it away, depending on whether
 * there are rows. A touch is claimed only on a button, held in touched_, and reported through
 * pressed if it also ends on one.
 */
#include "PLSettingTable.h"

#include "PLBasePopUp.h"
#include "PLCustomTableView.h"
#include "WTArray.h"
#include "engine/Director.h"
#include "engine/TouchDispatcher.h"

#include <utility>

PLSettingTable::PLSettingTable(Node* container) : container_(container) {}
PLSettingTable::~PLSettingTable() = default;
bool PLSettingTable::isNewsDataLoaded() const { return rows() && rows()->count() > 0; }
int PLSettingTable::numberOfCellsInTableView(TableView*) { return rows() ? static_cast<int>(rows()->count()) : 0; }

void PLSettingTable::initView() {
    if (isNewsDataLoaded()) {
        if (table_) table_->reloadData();
        else table_ = PLCustomTableView::createInPopUp(this, container_);
    } else if (const Ref<PLCustomTableView> old = std::exchange(table_, nullptr)) {
        // Detached first, so that a table still held elsewhere no longer asks this object for
        // rows.
        old->setDataSource(nullptr);
        old->removeFromParent();
    }
}

void PLSettingTable::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PLBasePopUp::PRIORITY - 1, true); }

bool PLSettingTable::ccTouchBegan(Touch* touch, Event*) {
    if (touched_ || !table_) return false;
    TableViewCell* cell = table_->getCellForTouch(touch);
    if (!cell || !isButton(cell, table_->convertTouchToCellRect(touch))) return false;
    touched_ = cell;
    return true;
}

void PLSettingTable::ccTouchEnded(Touch* touch, Event*) {
    const Ref<TableViewCell> cell = std::exchange(touched_, nullptr);
    if (cell && isButton(cell, cell->convertTouchToNodeSpace(touch))) pressed(cell, touch);
}
