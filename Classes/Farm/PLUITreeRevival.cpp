// Withered trees and friends: the owner asks, a neighbour waters, the owner's next tap revives the tree.
#include "PLUITree.h"

#include "Game.h"
#include "MunerisX.h"
#include "PLDeltaManager.h"
#include "PLFacebookManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLHelpModel.h"
#include "PLMainController.h"
#include "PLText.h"
#include "PLTreeRevivalManager.h"
#include "PLTreeRevivalNotifier.h"
#include "PLTreeUI.h"
#include "PLTrees.h"
#include "PLUtil.h"
#include "PLVGTreeProduct.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VXNSocialWrapper.h"

namespace {

constexpr int BUBBLE_Z = 10000;
constexpr const char* TAP = "tap_tree1";              // what a watered tree does

PLTreeRevivalManager* revivals() { return game()->getTreeRevivalManager(); }

void say(const char* key, Point at) { farm()->addUrgentBubbleLabel(text(key), at); }

}

// Null without a manager as well as without a request, so callers need only one check.
PLHelpModel* PLUITree::getHelpRequest() const { return revivals() ? revivals()->getTreeRevivalModelByTreeObject(model_) : nullptr; }

bool PLUITree::doNeedHelpFromNeighbor() const {
    PLHelpModel* request = getHelpRequest();
    // Once help is given this is false, and a visitor's further taps only shake the tree.
    return request && request->getHelpStatus() == kHelpAsked;
}

// A friend's tree is green once it was watered, although only its owner's tap lets it live again.
bool PLUITree::looksWithered() const {
    // At home the request stays null and the model alone decides, so a watered tree still looks
    // withered to its owner.
    const PLHelpModel* request = isVisiting() ? getHelpRequest() : nullptr;
    return tree()->getState() == PLTrees::WITHERED && !(request && request->getHelpStatus() == kHelpGiven);
}

void PLUITree::askForHelp() {
    if (!revivals() || !revivals()->askForHelpForTree(model_)) return;
    // Set before the update below, which reads and clears it.
    messagePending_ = true;
    if (PLHelpModel* request = getHelpRequest()) updateHelpNotificationIConByScheduler(request->getHelpStatus(), false);
}

void PLUITree::waterForNeighbor() {
    // handelClickOnObject comes here only after doNeedHelpFromNeighbor found a request, which
    // proves that there is a manager.
    revivals()->reviveNeighborTree(model_);
    play(TAP);
    if (!helpBubble_) return;
    say("MESSAGE_TREE_WATERED", getPosition());
    removeHelpBubble();
}

// The owner's taps move a request on by one step each: the first turns given into used and revives
// the tree, the next turns used into closed and drops the request. While help is only asked for, a
// tap changes nothing here.
void PLUITree::updateRevivalStatusOnClick() {
    PLHelpModel* request = isVisiting() ? nullptr : getHelpRequest();
    if (!request) return;
    if (request->getHelpStatus() == kHelpGiven) {
        // Held to the end of this branch, so that the request and the tree change together.
        const PLSavePause pause = PLSavePause::begin("a tree comes back to life");
        request->setHelpStatus(kHelpUsed);
        // One that bears again by itself, because its kind now does so more often, keeps the fruit that hangs there.
        if (tree()->getState() == PLTrees::WITHERED) tree()->setHarvestTime(now());
        // Counted even if the tree was no longer withered, since the help is used up either way.
        tree()->setReviveCount(tree()->getReviveCount() + 1);
        PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectTree);
        PLDeltaManager::sharedDeltaManager(true)->addObject(request, kObjectTreeRevival);
        messagePending_ = true;
        updateHelpNotificationIConByScheduler(kHelpUsed, false);
        displayTree(true);
    } else if (request->getHelpStatus() == kHelpUsed) {
        request->setHelpStatus(kHelpClosed);
        messagePending_ = true;
        updateHelpNotificationIConByScheduler(kHelpClosed, false);
        // Must come last: the update before it looks the request up and returns without one, which
        // would leave the bubble standing.
        revivals()->removeHelpRequiredTree(model_, true);
    }
}

// The bubble

void PLUITree::updateHelpNotificationIConByScheduler(int helpType, bool deferred) {
    // Kept in a field because the deferred call carries no argument. If the type changes before
    // that call runs, the later one is shown.
    helpType_ = helpType;
    if (deferred) scheduleOnce(BIND(this, updateHelpNotificationICon), 0);
    else updateHelpNotificationICon();
}

void PLUITree::updateHelpNotificationICon() {
    PLHelpModel* request = getHelpRequest();
    if (!request) return;
    // Read and cleared in one step, so an update that no tap caused stays silent.
    const bool byPlayer = std::exchange(messagePending_, false);
    const bool visiting = isVisiting();
    if (helpType_ == kHelpClosed) {
        if (!helpBubble_) return;
        say("MESSAGE_SEND_GIFT_CARD", getPosition());
        return removeHelpBubble();
    }
    if (helpType_ == kHelpUsed && byPlayer) say("MESSAGE_TREE_REVIVED", getPosition());
    // A visitor gets a bubble only while help is asked for; in the other states that reach this
    // line the tree just moves.
    if (visiting && helpType_ != kHelpAsked) {
        play(TAP);
        return;
    }
    const std::string& cid = model_->getClientId();
    // Built and shifted once, then only updated. Shifting on each update would move the bubble 50
    // higher every time.
    if (!helpBubble_) {
        helpBubble_ = PLTreeRevivalNotifier::getInstance(request->getHelperName(), request->getHelperFbId(), cid, helpType_);
        if (!helpBubble_) return;
        addChild(helpBubble_, BUBBLE_Z);
        helpBubble_->setPosition(helpBubble_->getPosition() + Point{5, 50});
    }
    helpBubble_->updateHelpNotifiaction(request->getHelperName(), request->getHelperFbId(), cid, helpType_, kModeOwnFarm);
}

bool PLUITree::hasBubbleAt(Point point) const { return helpBubble_ && helpBubble_->isDrawnAt(point); }

void PLUITree::removeHelpBubble() {
    // The field is emptied before the node leaves, so hasBubbleAt no longer finds it, while the
    // exchanged reference keeps the node alive until the call returns.
    if (helpBubble_) std::exchange(helpBubble_, nullptr)->removeFromParent();
}

// The announcement

void PLUITree::onFacebookConnectSuccess() {
    // Put off until this callback is over, by which time the manager has let go of its delegate.
    scheduleOnce(BIND(this, postMessageOnFacebookWall), 0);
    PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate();
}

void PLUITree::onFacebookConnectFailed() { PLFacebookManager::getSharedInstance(true)->nullifySocialManagerDelegate(); }
void PLUITree::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false); }

void PLUITree::postMessageOnFacebookWall() {
    const PLVGTreeProduct* product = tree()->getMetaModel();
    if (!product) return;
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    const std::string picture =
        PLGameConstants::sharedGameConstants(true)->getFacebookIconsUrl() + std::to_string(product->getTreeType()) + ".png";
    const auto filled = [](const char* key, const std::string& name) { return WTLocaleManager::fill(text(key), {name}); };
    const std::string footer =
        filled("TREE_REVIVE_FACEBOOK_POST_FOOTER", config->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode()));
    const std::string title = filled("TREE_REVIVE_FACEBOOK_POST_TITLE", product->getName()),
                      message = filled("TREE_REVIVE_FACEBOOK_POST_MESSAGE", product->getName());
    if (config->isMunerisIntegrated())
        return MunerisX::sharedInstance()->postMsgOnFacebookWallWithDelegate(this, footer, message, title, picture);
    // Called by hand, because this route reports to another delegate, whose start method is empty
    // in this class.
    munerisProcessStarted();
    VXNSocialWrapper::sharedInstance()->postMessageOnWall(this, footer, title, message, picture);
}
