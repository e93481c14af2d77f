/*
 * Lists the manager's news in a table, where a tap on a cell's button toggles that cell. Cells are
 * reused where possible and filled anew for their row.
 */
#include "PLNewsView.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLNewsPanelCell.h"
#include "PLNewsPanelManager.h"
#include "WTArray.h"

PLNewsView* PLNewsView::getNewViewData(Node* container) {
    auto* view = createObject<PLNewsView>(container);
    view->initView();
    return view;
}

WTArray* PLNewsView::rows() const { return game()->getNewsPanelmanager()->getNewsData(); }

TableViewCell* PLNewsView::tableCellAtIndex(TableView* table, int index) {
    auto* cell = dynamic_cast<PLNewsPanelCell*>(table->dequeueCell());
    if (!cell) cell = PLNewsPanelCell::getInstance();
    // The cell is null if its layout can't be read, and then null goes to the table.
    if (cell) cell->updateCell(rows()->getValueAtIndex<PLNewsPanelModel>(static_cast<std::size_t>(index)));
    return cell;
}

bool PLNewsView::isButton(TableViewCell* cell, Point point) const { return static_cast<PLNewsPanelCell*>(cell)->isCellTapped(point); }

void PLNewsView::pressed(TableViewCell* cell, Touch*) {
    tapSound();
    static_cast<PLNewsPanelCell*>(cell)->toggle();
}
