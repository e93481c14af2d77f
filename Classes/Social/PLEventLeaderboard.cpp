/*
 * Builds the board from its layout and keeps its fire in step with the configured event.
 * getInstance checks once and then has the scheduler repeat checkAndDisplayFireAnim every second,
 * which shows or hides the fire node.
 */
#include "PLEventLeaderboard.h"

#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLEventConfigManager.h"

LAYOUT_CLASS(PLEventLeaderboard);

PLEventLeaderboard* PLEventLeaderboard::create() { return createObject<PLEventLeaderboard>(); }
PLEventLeaderboard::PLEventLeaderboard() = default;
PLEventLeaderboard::~PLEventLeaderboard() = default;

PLEventLeaderboard* PLEventLeaderboard::getInstance() {
    auto* board = LayoutReader().read<PLEventLeaderboard>("EventLeaderBoard.ccbi");
    if (!board) return nullptr;
    board->beginToGlow();
    // Needed besides the schedule, whose first call comes a second later; until then the fire
    // would stay as the layout left it.
    board->checkAndDisplayFireAnim();
    board->schedule(BIND(board, checkAndDisplayFireAnim), 1);     // an event may begin or end while the game is away
    return board;
}

void PLEventLeaderboard::checkAndDisplayFireAnim() {
    const PLEventConfigManager* configured = PLEventConfigManager::getSharedEventConfigManager(false);
    const PLEventConfigBase* event = configured ? configured->getEventConfig() : nullptr;
    // An event that is still configured but has no time left puts the fire out, as does having no
    // event.
    const bool burns = event && !event->isAnnouncementAboutToCome() && event->getRemainingTime() > 0;
    burns ? showFireAnim(0) : removeFireAnim(0);
}

void PLEventLeaderboard::showFireAnim(float) { fire_->setVisible(true); }
void PLEventLeaderboard::removeFireAnim(float) { fire_->setVisible(false); }

bool PLEventLeaderboard::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"boardSp_", board_}, {"fireAnim_", fire_}});
}
