#include "PLUITree.h"

#include "PLCustomClassLoader.h"
#include "PLDeltaManager.h"
#include "PLMainController.h"
#include "PLOperation.h"
#include "PLTreeUI.h"
#include "PLTrees.h"
#include "PLUtil.h"
#include "PLVGTreeProduct.h"
#include "Settings.h"
#include "VGGameLoader.h"
#include "engine/Action.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"

#include <algorithm>

LAYOUT_CLASS(PLTreeUI);

PLUITree::PLUITree(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase), folder_(PLUtil::getResourceFolderPath(model->getVGObject(), 2)) {}

PLUITree::~PLUITree() {
    if (treeNode_) treeNode_->setDelegate(nullptr);
}

PLTrees* PLUITree::tree() const { return static_cast<PLTrees*>(model_.get()); }

bool PLUITree::doNeedHelpFromNeighbor() const {
    NOT_BUILT_YET();
    return false;
}

// Asked for when a tool comes near.
const PLPolygon* PLUITree::getPolygonShap() const {
    NOT_BUILT_YET();
    PLMainController::sharedMainController(true)->addComingSoonLabel();
    return nullptr;
}

int PLUITree::handleCollisionOnObject(const std::string&) { NOT_BUILT_YET(); return kResultNothing; }

std::string PLUITree::getAnimationState() const {
    if (tree()->getState() == PLTrees::READY) return "grown";
    const int stages = tree()->getMetaModel() ? tree()->getMetaModel()->getTotalStates() : 1;
    return "tree" + std::to_string(Settings::getImageNumberForPercentAndTotalCount(stages, tree()->getPercentComplete()));
}

void PLUITree::createTreeAnimation() {
    treeNode_ = PLTreeUI::getInstance(folder_ + "tree.ccbi", folder_);
    if (!treeNode_) return;
    setImageNode(Sprite::create(), true);
    getImageNode()->addChild(treeNode_);
    treeNode_->setDelegate(this);
}

void PLUITree::displayWeitheredImage() {
    treeNode_ = nullptr;
    if (Sprite* picture = Sprite::create(folder_ + "weithered_state.png")) {
        picture->setAnchorPoint({0.5f, 0});
        setImageNode(picture, false);
    }
}

void PLUITree::replaceImagewithCCbi(bool newlyPlaced) {
    if (newlyPlaced) tree()->setHarvestTime(VGGameLoader::sharedInstance()->getServerTime());
    if (tree()->getState() == PLTrees::WITHERED) return displayWeitheredImage();
    createTreeAnimation();
    displayTree(true);
    updateOrientationOnLoad(model_->getOrientation());
}

void PLUITree::displayTree(bool schedule) {
    if (tree()->getState() == PLTrees::WITHERED) return displayWeitheredImage();
    if (treeNode_) treeNode_->changeState(getAnimationState());
    unscheduleSelectors();
    if (!schedule || tree()->getState() != PLTrees::GROWING) return;
    const std::int64_t stages = std::max(1, tree()->getMetaModel()->getTotalStates() - 1), remaining = std::max<std::int64_t>(1, tree()->getRemainingTime());
    const std::int64_t stage = std::max<std::int64_t>(1, tree()->getMetaModel()->getGrowingTime() / stages), delay = remaining % stage;
    scheduleOnce(BIND(this, cropTimer), static_cast<float>(delay == 0 ? std::min(stage, remaining) : delay));
}

void PLUITree::unscheduleSelectors() { unschedule("cropTimer"); }

bool PLUITree::handelClickOnObject() {
    if (treeNode_) treeNode_->changeState("tap_" + getAnimationState());
    else applyBubbleEffect();
    return true;
}

void PLUITree::completedAnimation(const std::string& name) {
    if (name.starts_with("tap_")) displayTree(false);
}

void PLUITree::applyBubbleEffect() {
    Action* grow = Act::scaleBy(0.09f, 1.13f);
    runAction(Act::sequence({grow, grow->reverse()}));
}

void PLUITree::speedUpCurrentProcess() {
    tree()->setHarvestTime(tree()->getHarvestTime() - std::max<std::int64_t>(0, tree()->getRemainingTime()));
    PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectTree);
    displayTree(true);
}
