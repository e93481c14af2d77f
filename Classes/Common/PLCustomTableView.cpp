/*
 * Builds tables and translates a finger's place into a cell, a point in that cell or a point in
 * the table. The lookups start from the touch in the container's space; those that return a cell
 * for pressing or pulling first check whether the list may react at all.
 */
#include "PLCustomTableView.h"

#include "WTLog.h"

PLCustomTableView* PLCustomTableView::create(TableViewDataSource* source, Size size) {
    auto* table = new PLCustomTableView;   // without init(), which would take the window's size
    table->autorelease();
    table->setDataSource(source);
    table->setViewSize(size);
    return table;
}

PLCustomTableView* PLCustomTableView::createInPopUp(TableViewDataSource* source, Node* holder) {
    constexpr int BEFORE_POPUP = -135;
    PLCustomTableView* table = create(source, holder->getContentSize());
    table->setTopDown(true);
    table->setTouchPriority(BEFORE_POPUP);
    holder->addChild(table);
    return table;
}

Point PLCustomTableView::convertTouchToTableSpace(const Touch* touch) const {
    Point point = calculateOffset(touch);
    // The container counts y upwards. In one 600 high, a touch at 550 is 50 below the top.
    if (isTopDown()) point.y = getContainerSize().height - point.y;
    return point;
}

TableViewCell* PLCustomTableView::cellUnder(const Touch* touch) const {
    const int index = indexFromOffset(calculateOffset(touch));
    return index < 0 ? nullptr : cellAtIndex(index);
}

// A touch that stops the moving list presses nothing, though getCellToPull() accepts it.
TableViewCell* PLCustomTableView::getCellForTouch(const Touch* touch) const { return touch->stops() ? nullptr : getCellToPull(touch); }

TableViewCell* PLCustomTableView::getCellToPull(const Touch* touch) const {
    // The check for haste applies just to touches that did not stop the list.
    return isTouchable(touch->getLocation()) && !clipsAt(touch->getLocation()) && !isDragging() && (touch->stops() || !touch->isHasty())
        ? cellUnder(touch)
        : nullptr;
}

Point PLCustomTableView::convertTouchToCellRect(const Touch* touch) const {
    if (getDirection() == ScrollDirection::Both) {
        WTLog::log("\n LOG: support for both scrolling is to be added");
        return convertTouchToTableSpace(touch);
    }
    // Without a cell under the finger the result is in table space, so a caller that needs a
    // cell's point must check for the cell first.
    const TableViewCell* cell = cellUnder(touch);
    return cell ? cell->convertTouchToNodeSpace(touch) : convertTouchToTableSpace(touch);
}

void PLCustomTableView::scrollToIndex(int index, int visibleCount) {
    TableViewDataSource* source = getDataSource();
    if (index < 0 || !source || getDirection() == ScrollDirection::Both) return;
    const Size cell = source->cellSizeForIndex(this, index);
    if (getDirection() == ScrollDirection::Horizontal) return setContentOffset({-cell.width * static_cast<float>(index), 0}, true);
    if (index < visibleCount) return;
    // The vertical offset counts the rows below the wanted one: with 10 rows of 100 points, index
    // 7 leaves two below and gives -200. The row height is taken from the wanted row, so this
    // relies on rows of equal height.
    const int below = source->numberOfCellsInTableView(this) - 1 - index;
    setContentOffset({0, -cell.height * static_cast<float>(below)}, true);
}
