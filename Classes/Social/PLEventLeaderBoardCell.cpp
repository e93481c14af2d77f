/*
 * Builds a leaderboard row from its layout and adds a sign to what PLRanksCell already shows.
 * getInstance reads and sets up the row; each updateCell then picks the sign by the open tab and
 * the kind of event.
 */
#include "PLEventLeaderBoardCell.h"

#include "PLCustomClassLoader.h"
#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventConfigManager.h"
#include "PLEventLeaderBoardPopUp.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLEventLeaderBoardCell);

// No manager, no event or an event of another class all count as kDoubleCoinsNone and so end at
// the train.
static const char* getSignOfEvent() {
    const PLEventConfigManager* configured = PLEventConfigManager::getSharedEventConfigManager(false);
    const auto* event = dynamic_cast<const PLEventConfigDoubleCoinsEvent*>(configured ? configured->getEventConfig() : nullptr);
    switch (event ? event->getDoubleCoinsEventSubtype() : kDoubleCoinsNone) {
        case kDoubleCoinsTruckOrders: return "truck_event.png";
        case kDoubleCoinsCrops: return "crop_event.png";
        case kDoubleCoinsVisitors: return "npc_event.png";
        default: return "train_icon.png";
    }
}

PLEventLeaderBoardCell* PLEventLeaderBoardCell::create() { return createObject<PLEventLeaderBoardCell>(); }
PLEventLeaderBoardCell::PLEventLeaderBoardCell() = default;
PLEventLeaderBoardCell::~PLEventLeaderBoardCell() = default;

PLEventLeaderBoardCell* PLEventLeaderBoardCell::getInstance(PLEventLeaderBoardPopUp* popUp) {
    auto* cell = LayoutReader().read<PLEventLeaderBoardCell>("PLEventLeaderBoardCell.ccbi");
    if (cell) cell->setUpCell(popUp);
    return cell;
}

void PLEventLeaderBoardCell::updateCell(int index, PLPlayerRankModel* row) {
    PLRanksCell::updateCell(index, row);
    // Chosen anew at each update, so a row filled again after a change of tab doesn't keep the
    // former sign.
    sign_->setPicture(PLRanksPopUp::isEventTab() ? getSignOfEvent() : "train_icon.png");
}

bool PLEventLeaderBoardCell::assignMember(Object* target, const char* name, Node* node) {
    return PLRanksCell::assignMember(target, name, node) || bindMembers(this, target, name, node, {{"eventPtsIcon", sign_}});
}
