/*
 * Draws the mine in each of its states and chains its animations. playAnimation with a state shows
 * the parts for it and starts a first animation; completedAnimationSequenceNamed picks what
 * follows. A timer on this picture tells the mole mine manager when the digging should be over,
 * and the manager decides from the clock. Drawing is skipped while the mine is off the screen.
 */
#include "PLMoleMine.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMoleMineManager.h"
#include "PLUIMoleMine.h"
#include "PLUtil.h"
#include "Settings.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"

#include <string_view>

LAYOUT_CLASS(PLMoleMine);

namespace {

constexpr int EDGE_Z = 100, OVER_EDGE_Z = 101;

}

PLMoleMine* PLMoleMine::create() { return createObject<PLMoleMine>(); }
PLMoleMine::PLMoleMine() = default;
PLMoleMine::~PLMoleMine() = default;

PLMoleMine* PLMoleMine::getInstance() {
    auto* picture = LayoutReader().read<PLMoleMine>("PLMoleMine.ccbi");
    if (!picture) return nullptr;
    picture->takeAnimationManager();
    return picture;
}

void PLMoleMine::playAnimation(kMoleMineState state) {
    // Everything is hidden first, so each case below only shows what it needs, whatever state came
    // before.
    for (Node* part : std::initializer_list<Node*>{back_, front_, planks_, working_}) part->setVisible(false);
    // Ends the endless pulse that digging gave the icon.
    working_->stopAllActions();
    shadow_->setVisible(state != kMineLocked);
    switch (state) {
        case kMineLocked: planks_->setVisible(true); break;
        case kMineReady:
            front_->setVisible(true);
            playAnimation("idle_02");
            break;
        case kMineDigging:
            back_->setVisible(true);
            // The edge goes to 100 and the title, icon and planks to 101, so those three are drawn
            // over the edge.
            reorderChild(edge_, EDGE_Z);
            for (Node* part : std::initializer_list<Node*>{title_, working_, planks_}) reorderChild(part, OVER_EDGE_Z);
            playAnimation("back_walk");
            break;
        case kMineRewardsReady:
            front_->setVisible(true);
            playAnimation("front_walk");
            break;
    }
}

void PLMoleMine::completedAnimationSequenceNamed(const char* name) {
    const std::string_view ended(name);
    if (ended == "back_walk") {
        // The icon appears only now that the moles have walked in. It swells to full size and
        // shrinks to 0.7, half a second each way, and no further animation is started.
        working_->setVisible(true);
        working_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.5f, 1), Act::scaleTo(0.5f, 0.7f)})));
        return;
    }
    if (ended == "front_walk") {
        playAnimation("idle_02");
        // The finds are drawn once the moles have come out, not while they walk.
        if (view_) view_->renderOutputs();
        return;
    }
    // After an idle animation the next is drawn by weight. The weights add up to 100, of which
    // idle_03 holds 80.
    const Ref<WTMap> weights = makeRef<WTMap>();
    weights->setInt("idle_03", 80);
    weights->setInt("idle_04", 10);
    weights->setInt("idle_02", 10);
    const std::string next = PLUtil::getByProbability(weights);
    // If the draw gives no idle name, the animation that just ended plays again.
    playAnimation(next.starts_with("idle") ? next : std::string(ended));
}

// The timer

void PLMoleMine::scheduleMoleMine(float seconds) {
    // Drops a pending timer first, so that only one runs.
    unscheduleMoleMine();
    Director::shared()->scheduler()->scheduleOnce(BIND(this, digged), seconds);
}

void PLMoleMine::unscheduleMoleMine() { Director::shared()->scheduler()->unschedule(this, "digged"); }
// Does not end the digging itself: the manager compares the start time with the clock and, if time
// is left, sets the timer again.
void PLMoleMine::digged() { game()->getMoleMineManager()->checkRemainingProcessTime(); }

// Touch

bool PLMoleMine::handleSingleTouchEvent(GridPoint, Point touch) {
    const Size size = image_->getBoundingBox().size;
    // The box is centred on this node's origin and rises from it: an image 200 wide covers x from
    // -100 to 100. The test for transparent pixels runs only for touches inside the box.
    return Rect{{-size.width / 2, 0}, size}.contains(convertToNodeSpace(touch)) && isMyTouch(touch);
}

bool PLMoleMine::isMyTouch(Point touch) { return !Settings::isTransparentWithSprite(image_, touch); }

// Drawing

bool PLMoleMine::isOnScreen() const {
    const PLMainController* controller = PLMainController::getMainController();
    const Node* map = view_ ? view_->getParent() : nullptr;
    if (!controller || !map) return true;
    const Point at = convertToWorldSpace({0, 0});
    const Size size = image_->getBoundingBox().size, window = Director::shared()->getWindowSize();
    const float sx = map->getScaleX(), sy = map->getScaleY();
    // The margins allow for the picture's size and the map's zoom. With a width of 200 and a
    // window of 1000, x may run from -100 to 1200 at scale 1, and from -150 to 1245 at scale 1.5.
    return at.x + 0.5f * size.width * sx >= 0 && at.x <= 1.2f * window.width + 0.45f * size.width * (sx - 1) &&
           at.y + sy * size.height >= 0 && at.y <= 1.03f * window.height;
}

void PLMoleMine::visit() {
    // Decided anew on every visit, so a visibility set on this node from elsewhere does not last.
    setVisible(isOnScreen());
    if (isVisible()) PLLayer::visit();
}

bool PLMoleMine::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"shadow_", shadow_}, {"backNode_", back_}, {"frontNode_", front_}, {"mineImage_", image_}, {"mineTitle", title_},
            {"lockPlanks_", planks_}, {"leftCoveringEdge", edge_}, {"workInProgressIcon_", working_}});
}
