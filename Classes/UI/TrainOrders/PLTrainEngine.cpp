/*
 * Runs the train's engine as a chain of animations. Whenever one ends,
 * completedAnimationSequenceNamed asks the orders manager whether the train moves and starts the
 * next. playEngineStopAnim only sets braking_, which is used up at the end of a rolling turn.
 */
#include "PLTrainEngine.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLTrainOrdersManager.h"
#include "PLUtil.h"
#include "Settings.h"

#include <string_view>
#include <utility>

LAYOUT_CLASS(PLTrainEngine);

namespace {

constexpr const char* ROLLING = "Default Timeline";
constexpr float SMOKE = 260;                          // as far as it reaches beyond the engine

}

PLTrainEngine* PLTrainEngine::create() { return createObject<PLTrainEngine>(); }

PLTrainEngine* PLTrainEngine::getInstance() {
    auto* engine = LayoutReader().read<PLTrainEngine>("PLTrainEngine.ccbi");
    if (!engine) return nullptr;
    engine->takeAnimationManager();
    constexpr int GROUPED = 2;
    engine->smoke_->setPositionType(GROUPED);
    engine->playAnimation(ROLLING);
    return engine;
}

void PLTrainEngine::playEngineStopAnim(float) { braking_ = true; }

void PLTrainEngine::blow(Point wind, float size, float speed) {
    smoke_->setGravity(wind);
    smoke_->setEndSize(size);
    smoke_->setSpeed(speed);
}

void PLTrainEngine::applyStopEngineSmokeSettings() { blow({0, 160}, 120, 0); }
void PLTrainEngine::applyMoveEngineSmokeSettings() { blow({-200, 160}, 160, -80); }

void PLTrainEngine::completedAnimationSequenceNamed(const char* name) {
    const PLTrainOrdersManager* orders = game()->getTrainOrdersManager();
    // "Stop" is started again and again while the train stands, and each end of it checks anew
    // whether to roll.
    if (!orders || !orders->isTrainMoving()) return playAnimation("Stop");
    // For other names && skips the exchange, so the flag waits for the end of a rolling turn.
    // Slow_End then plays once, and ROLLING follows it if the train still moves.
    const bool brakes = std::string_view(name) == ROLLING && std::exchange(braking_, false);
    playAnimation(brakes ? "Slow_End" : ROLLING);
}

bool PLTrainEngine::isMyTouch(Point point) const { return Settings::isSpriteTouched(engine_, point, "engine_ref.png"); }

void PLTrainEngine::visit() {
    // Without the margin the smoke would vanish as soon as the engine itself left the screen.
    if (PLUtil::isOnScreen(engine_, SMOKE)) Layer::visit();
}

bool PLTrainEngine::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"engineSp_", engine_}, {"smoke", smoke_}});
}
