/*
 * Shows the state of the orders on the farm's sign by switching sprites on and off. A refresh
 * hides all papers, then shows one for each order that is no longer waited for, plain or ticked,
 * and sets a timer for the end of the shortest wait. It reads the orders manager and keeps no
 * order data of its own. Changes reach it through scheduleRefresh, which holds one pending refresh
 * at a time.
 */
#include "PLOrdersBoard.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLTutorialManager.h"

#include <algorithm>
#include <cstdint>

LAYOUT_CLASS(PLOrdersBoard);

PLOrdersBoard* PLOrdersBoard::create() { return createObject<PLOrdersBoard>(); }
PLOrdersBoard::PLOrdersBoard() = default;
PLOrdersBoard::~PLOrdersBoard() = default;

PLOrdersBoard* PLOrdersBoard::getInstance(const std::string&, const std::string&) {
    auto* board = LayoutReader().read<PLOrdersBoard>("orders_board.ccbi");
    if (board) board->setAnchorPoint({0, 0.5f});
    return board;
}

Sprite* PLOrdersBoard::getSpriteByTag(int tag) const {
    if (tag < 1 || tag > 2 * PLACES) return nullptr;
    // Tag 3 is pages_[2], and tag 12 is completed_[2], the ticked paper of the same place.
    return tag <= PLACES ? pages_[static_cast<std::size_t>(tag - 1)] : completed_[static_cast<std::size_t>(tag - PLACES - 1)];
}

Point PLOrdersBoard::getOrderBoardPosition() const { return mainNode_->getPosition() + Point{0, board_->getContentSize().height / 4}; }

void PLOrdersBoard::scheduleRefresh(float delay) {
    if (isVisiting() || !game()->getTutorialManager()->isDone(kStepSpeedUpBread)) return;
    // The latest request replaces a pending one, even a long wait; nothing is lost, as each
    // refresh works out the next wait anew.
    unscheduleAllSelectors();
    scheduleOnce(BIND(this, updateOrdersBoard), delay);
}

void PLOrdersBoard::updateOrdersBoard() {
    const PLOrdersManager* manager = game()->getOrdersManager();
    if (!manager) return;
    for (int tag = 1; tag <= 2 * PLACES; ++tag) getSpriteByTag(tag)->setVisible(false);
    std::int64_t next = 0;
    for (const auto& [key, entry] : *manager->getOrdersMap()) {
        const auto* order = static_cast<const PLOrdersModel*>(entry.get());
        const std::int64_t remaining = order->getOrderRemainingTime();
        // Zero stands for no wait found yet. With waits of 60 and 20 seconds next ends as 20, and
        // the sign looks again after 21, when that order is surely due. Due orders must have
        // positions from 1; those beyond the ninth have no paper.
        if (remaining > 0) next = next == 0 ? remaining : std::min(next, remaining);
        else if (order->getPosition() <= PLACES)
            getSpriteByTag(order->getPosition() + (manager->getIsOrderCompleted(order) ? PLACES : 0))->setVisible(true);
    }
    if (next > 0) scheduleRefresh(static_cast<float>(next + 1));
}

bool PLOrdersBoard::assignMember(Object* target, const char* name, Node* node) {
    // Index 0 belongs to the names "orderPage1_" and "orderPageCompleted1_".
    for (std::size_t i = 0; i < PLACES; ++i) {
        const std::string number = std::to_string(i + 1) + "_", page = "orderPage" + number, completed = "orderPageCompleted" + number;
        if (bindMembers(this, target, name, node, {{page.c_str(), pages_[i]}, {completed.c_str(), completed_[i]}})) return true;
    }
    return bindMembers(this, target, name, node, {{"mainNode_", mainNode_}, {"orderBoardSprite_", board_}});
}
