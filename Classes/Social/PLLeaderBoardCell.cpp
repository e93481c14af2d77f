/*
 * Builds a leaderboard row from its layout and ties it to its pop-up through setUpCell; a failed
 * read gives null.
 */
#include "PLLeaderBoardCell.h"

#include "PLCustomClassLoader.h"
#include "PLLeaderBoardPopUp.h"

LAYOUT_CLASS(PLLeaderBoardCell);

PLLeaderBoardCell* PLLeaderBoardCell::create() { return createObject<PLLeaderBoardCell>(); }

PLLeaderBoardCell* PLLeaderBoardCell::getInstance(PLLeaderBoardPopUp* popUp) {
    auto* cell = LayoutReader().read<PLLeaderBoardCell>("PLLeaderBoardCell.ccbi");
    if (cell) cell->setUpCell(popUp);
    return cell;
}
