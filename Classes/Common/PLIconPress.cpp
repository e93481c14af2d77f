/*
 * Holds one pressed picture at a time, from began() to the ended() of the same finger. Other
 * fingers are ignored in between.
 */
#include "PLIconPress.h"

#include "PLCustomTableView.h"

#include <utility>

PLIconCell* PLIconPress::began(const Touch* touch, const PLCustomTableView* table) {
    if (cell_ || !table) return nullptr;
    auto* cell = dynamic_cast<PLIconCell*>(table->getCellForTouch(touch));
    if (!cell || !cell->cellIconTouched(table->convertTouchToCellRect(touch))) return nullptr;
    cell->cellIconScaleDown(true);
    finger_ = touch->getID();
    cell_ = cell;
    return cell;
}

bool PLIconPress::ended(const Touch* touch) {
    if (!cell_ || touch->getID() != finger_) return false;
    // The member is emptied before the call, while the returned reference keeps the row alive
    // through it.
    std::exchange(cell_, nullptr)->cellIconScaleDown(false);
    return true;
}
