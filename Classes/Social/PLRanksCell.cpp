/*
 * Fills one row of a leaderboard and hands a press on its visit button to the popup. setUpCell
 * needs the layout's members to be bound and comes before use; updateCell then runs for each
 * player the row takes over. A press does nothing until both the popup and a player are set.
 */
#include "PLRanksCell.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLRanksPopUp.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

PLRanksCell::PLRanksCell() = default;
PLRanksCell::~PLRanksCell() = default;

void PLRanksCell::setUpCell(PLRanksPopUp* popUp) {
    popUp_ = popUp;
    menu_->setTouchPriority(PLBasePopUp::PRIORITY - 1);
    setFarmVisit(false);
}

void PLRanksCell::setFarmVisit(bool visible) { visit_->setVisible(visible); }

void PLRanksCell::updateCell(int index, PLPlayerRankModel* row) {
    constexpr Color3 OWN{4, 252, 255};
    constexpr int SMALLEST = 10, USUAL = 22;
    row_ = row;
    rank_->setString(std::to_string(index + 1));
    name_->setString(row->getPlayerFarmName());
    // The fitting depends on the text, so it follows setString; the size stays between 10 and 22.
    PLUtil::adjustLabelFontSize(name_, SMALLEST, USUAL);
    // Both colours are set explicitly, since a reused row may still have the one of the player
    // before.
    name_->setColor(row->getPlayerId() == game()->getUser()->getUserId() ? OWN : WHITE);
    level_->setString(std::to_string(row->getPlayerLevel()));
    points_->setString(PLUtil::getAmountText(row->getPlayerTrainPoints()));
}

void PLRanksCell::visitFarmPressed() {
    if (!row_ || !popUp_) return;
    // visitFarm closes the popup, and this row goes with it. The reference keeps the row, and
    // through row_ the player whose id is being passed, until the call returns.
    const Ref<PLRanksCell> alive(this);
    const bool isFriend = game()->getPlayerRankManager()->getSelectedTab() == kLeaderBoardFriends;
    popUp_->visitFarm(row_->getPlayerId(), isFriend ? "VISITFRIENDFARM" : "VISITFOLLOWERFARM", isFriend ? 2 : 5);
}

bool PLRanksCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"mainMenu", menu_}, {"visitFarmMenuItem", visit_}, {"bgSlotImage", card_}, {"rankLabel", rank_}, {"xpLevelLabel", level_},
            {"userNameLabel", name_}, {"trainPointsLabel", points_}});
}

MenuHandler PLRanksCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"visitFarmPressed", deliberate(BIND(this, visitFarmPressed))}});
}
