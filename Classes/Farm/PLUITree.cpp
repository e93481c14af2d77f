/*
 * Puts a tree's model on the map as a picture that can be tapped, harvested, sped up and felled.
 * What shows is worked out from the model by getAnimationState and looksWithered; displayTree
 * brings the picture in line and, when asked, sets a timer for the next stage. Felling has two
 * halves: removeWitheredTree claims the tool and starts the sequence, and chopped, at its end,
 * uses the claim and takes the tree off grid and farm. In between, currentState_ is BEING_CHOPPED,
 * which keeps taps, redraws and a second felling from doing anything.
 */
#include "PLUITree.h"

#include "Game.h"
#include "ObstacleOperation.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLDeltaManager.h"
#include "PLFacebookManager.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLNotificationManager.h"
#include "PLOperation.h"
#include "PLPoint.h"
#include "PLPolygon.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLText.h"
#include "PLTreeRevivalManager.h"
#include "PLTreeRevivalNotifier.h"
#include "PLTreeUI.h"
#include "PLTrees.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "PLVGTreeProduct.h"
#include "Settings.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "engine/Action.h"
#include "engine/Sprite.h"

#include <algorithm>

LAYOUT_CLASS(PLTreeUI);

static constexpr const char* CHOP = "remove";

PLUITree::PLUITree(PLObject* model, Point position)
    : PLUIObject(model, position, kFarmZBase), folder_(PLUtil::getResourceFolderPath(model->getVGObject(), 2)) {
    imageIsLayout_ = true;
    genratePolygon();
}

PLUITree::~PLUITree() {
    if (treeNode_) treeNode_->setDelegate(nullptr);
}

PLTrees* PLUITree::tree() const { return static_cast<PLTrees*>(model_.get()); }

std::string PLUITree::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, tree()->getMetaModel(), "tree_id");
    return "SHOPTREE";
}

// What a tool or the basket hits: the crown over the trunk, both in the middle of the tree.
void PLUITree::genratePolygon() {
    const WTArray* sizes = tree()->getMetaModel() ? tree()->getMetaModel()->getPolyPoints() : nullptr;
    if (!sizes || sizes->count() < 2) return;
    // Both points are sizes: x is a width, y a height. A trunk of 20 by 30 under a crown of 100 by
    // 80 reaches 10 to either side up to 30, then 50 to either side up to 110. The foot is added
    // to each corner, so the outline must be built again when the tree moves.
    const Point crown = sizes->getValueAtIndex<PLPoint>(0)->getPoint(), trunk = sizes->getValueAtIndex<PLPoint>(1)->getPoint(),
                foot = getPosition();
    const Ref<WTArray> corners = makeRef<WTArray>();
    const auto add = [&](float x, float y) { corners->addValue(makeRef<PLPoint>(foot.x + x, foot.y + y)); };
    add(-trunk.x / 2, 0);
    add(-trunk.x / 2, trunk.y);
    add(-crown.x / 2, trunk.y);
    add(-crown.x / 2, trunk.y + crown.y);
    add(crown.x / 2, trunk.y + crown.y);
    add(crown.x / 2, trunk.y);
    add(trunk.x / 2, trunk.y);
    add(trunk.x / 2, 0);
    outline_ = makeRef<PLPolygon>(corners);
}

// Look

std::string PLUITree::getAnimationState() const {
    if (tree()->getState() == PLTrees::READY) return "grown";
    if (tree()->getState() == PLTrees::WITHERED) return "tree1";      // as it begins anew
    const int stages = tree()->getMetaModel() ? tree()->getMetaModel()->getTotalStates() : 1;
    return "tree" + std::to_string(Settings::getImageNumberForPercentAndTotalCount(stages, tree()->getPercentComplete()));
}

// As delegate this object hears in completedAnimation that a sequence has ended, on which the
// felling waits.
void PLUITree::createTreeAnimation() {
    treeNode_ = PLTreeUI::getInstance(folder_ + "tree.ccbi", folder_);
    if (!treeNode_) return;
    showLayout(treeNode_);
    treeNode_->setDelegate(this);
}

// Stands, and throws its shadow, where the living tree did.
void PLUITree::displayWeitheredImage() {
    // An empty treeNode_ makes displayTree read no shown state, and makes play build a new layout
    // once the tree lives again.
    treeNode_ = nullptr;
    Sprite* picture = Sprite::create(folder_ + "weithered_state.png");
    if (!picture) return;
    picture->setAnchorPoint({0.5f, 0});
    picture->setPosition({0, 5});
    if (Sprite* shadow = Sprite::create("object_shadow.png")) {
        shadow->setPosition({picture->getContentSize().width / 2 + 8, 5});
        picture->addChild(shadow, -1);
    }
    setImageNode(picture, false);
}

void PLUITree::play(const std::string& sequence) {
    if (!treeNode_) createTreeAnimation();
    if (treeNode_) treeNode_->changeState(sequence);
}

void PLUITree::replaceImagewithCCbi(bool newlyPlaced) {
    // Comes before looksWithered, because the model's state follows from this time.
    if (newlyPlaced) tree()->setHarvestTime(now());
    if (looksWithered()) return displayWeitheredImage();
    createTreeAnimation();
    displayTree(true);
    updateOrientationOnLoad(model_->getOrientation());
}

void PLUITree::displayTree(bool schedule) {
    // A redraw now would replace the felling sequence, whose end calls chopped.
    if (currentState_ == BEING_CHOPPED) return;
    const std::string look = getAnimationState(), shown = treeNode_ ? treeNode_->getState() : "";
    // The tap's motion may run out: its end calls displayTree(false), for which this is false, and
    // the resting look returns.
    const bool shaken = schedule && shown == "tap_" + look;       // by a tap, whose end asks again
    if (looksWithered()) displayWeitheredImage();
    else if (shown != look && !shaken) play(look);
    if (!schedule) return;                            // one that waits for the next stage goes on waiting
    // Cleared before the state is checked, so a ripe or withered tree keeps no old timer.
    unscheduleSelectors();
    if (tree()->getState() != PLTrees::GROWING) return;
    const std::int64_t stages = std::max(1, tree()->getMetaModel()->getTotalStates() - 1),
                       remaining = std::max<std::int64_t>(1, tree()->getRemainingTime());
    // With 5 states and a growing time of 400 there are 4 stages of 100. If 250 remain, the wait
    // is 50; if 200 remain, the remainder is 0 and a whole stage of 100 is waited. As remaining
    // and stage are at least 1, the wait is never 0.
    const std::int64_t stage = std::max<std::int64_t>(1, tree()->getMetaModel()->getGrowingTime() / stages), delay = remaining % stage;
    scheduleOnce(BIND(this, cropTimer), static_cast<float>(delay == 0 ? std::min(stage, remaining) : delay));
}

// The string names the method that displayTree schedules; the two must change together.
void PLUITree::unscheduleSelectors() { unschedule("cropTimer"); }

// To fixed sizes: taps in quick succession must not leave the tree larger than it was.
void PLUITree::applyBubbleEffect() { runAction(Act::sequence({Act::scaleTo(0.09f, 1.13f), Act::scaleTo(0.09f, 1)})); }

bool PLUITree::handelClickOnObject() {
    if (currentState_ == BEING_CHOPPED) return true;
    if (isVisiting() && doNeedHelpFromNeighbor()) {
        waterForNeighbor();
        return true;
    }
    // Comes before the look is asked for, since this tap may revive the tree, which then answers
    // like a living one.
    updateRevivalStatusOnClick();
    if (!looksWithered()) return play("tap_" + getAnimationState()), true;
    applyBubbleEffect();
    if (!tutorial()->isDone(kStepDeadTree)) tutorial()->playTutorial(kStepDeadTree);
    return true;
}

void PLUITree::completedAnimation(const std::string& name) {
    if (name == CHOP) chopped();
    else if (name.starts_with("tap_")) displayTree(false);
}

void PLUITree::speedUpCurrentProcess() {
    // Growth ends by moving its start back: a time of 1000 with 300 left becomes 700. Nothing
    // left, or less, moves nothing.
    tree()->setHarvestTime(tree()->getHarvestTime() - std::max<std::int64_t>(0, tree()->getRemainingTime()));
    PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectTree);
    displayTree(true);
    PLNotificationManager::sharedNotificationManager(true)->deleteNotificationWithOperationId(model_->getClientId(), 0);
}

// The basket and the tool

int PLUITree::handleCollisionOnObject(const std::string& key) {
    // A tree being felled counts as growing, so basket, tool and requests all get kResultNothing.
    const int state = currentState_ == BEING_CHOPPED ? PLTrees::GROWING : tree()->getState();
    if (key == PLOperation::NO_ITEM) return state != PLTrees::READY ? kResultNothing : collectFruits() ? kResultDone : kResultRefused;
    if (state != PLTrees::WITHERED) return kResultNothing;
    if (key == "revival_request") {
        askForHelp();
        return kResultAsked;
    }
    if (key == "revival_announcement") {
        PLFacebookManager::getSharedInstance(true)->facebookConnectWithDelegate(this);
        return kResultAsked;
    }
    return removeWitheredTree() ? kResultDone : kResultShort;
}

bool PLUITree::collectFruits() {
    const PLSavePause pause = PLSavePause::begin("fruit is being collected");
    const bool collected = tree()->collectFruits(getPosition());
    if (collected) displayTree(true);
    return collected;
}

bool PLUITree::removeWitheredTree() {
    const ObstacleOperation* operation = tree()->getMetaModel() ? tree()->getMetaModel()->getWitheredOperation() : nullptr;
    if (!operation || currentState_ == BEING_CHOPPED) return false;
    const std::string tool = operation->getKey();
    if (PLToolClaim::getFree(tool) < 1) {
        // Asks for one more than is already claimed: with 2 claimed for other work, 3 are needed.
        // resourceNeededCallback then starts the felling anew.
        PLResourceChecker(this).checkResourcesAvailablity(tool, PLToolClaim::getClaimed(tool) + 1, text("MESSAGE_NOT_ENOUGH_TOOL_AXE"));
        return false;
    }
    tool_ = PLToolClaim(tool);
    // Set before play, because chopped returns at once in any other state, also when it is called
    // directly below for want of a layout.
    currentState_ = BEING_CHOPPED;
    SoundManager::sharedSoundManager()->playChopTreeEffect();
    play(CHOP);
    if (!treeNode_) chopped();
    return true;
}

void PLUITree::resourceNeededCallback(bool done, int) {
    // The tree is asked again, as its state may have changed while the player was getting the
    // tool.
    if (done && tree()->getState() == PLTrees::WITHERED) removeWitheredTree();
}

void PLUITree::chopped() {
    if (currentState_ != BEING_CHOPPED) return;
    // Removing the tree may drop the last other reference, while model_ is still needed on the
    // last line.
    const Ref<PLUITree> alive(this);
    const PLSavePause pause = PLSavePause::begin("a tree is being cut down");
    tool_.use();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logTreeDieAndChop("TREECHOP", model_->getStoreKey());
    tree()->removeWitheredTree(getPosition());
    popUps()->coverFarmRewards();
    if (getHelpRequest()) {
        removeHelpBubble();
        game()->getTreeRevivalManager()->removeHelpRequiredTree(model_, false);
    }
    farm()->getGridController()->removeObject(model_);
    game()->getFarmManager()->removeObject(model_, kObjectTree);
}

// Taken away in the middle: the tool is not lost.
void PLUITree::cleanup() {
    tool_ = {};
    // A call of chopped that comes after this finds nothing to do.
    currentState_ = STANDING;
    PLUIObject::cleanup();
}
