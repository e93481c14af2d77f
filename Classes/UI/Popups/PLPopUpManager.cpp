#include "PLPopUpManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPromptManager.h"
#include "PLTutorialManager.h"
#include "PLUIStar.h"
#include "VGGameConfig.h"
#include "WTLog.h"
#include "engine/Director.h"
#include "engine/Frames.h"
#include "engine/KindOf.h"
#include "engine/TapMemory.h"

#include <utility>

namespace {

constexpr int POPUP_Z = 4;                            // in the HUD, over its buttons

// Messages and rewards on their way lie over every popup. Those that were there before it would cover its words: they go on
// unseen until no popup is open.
void showWhatFloats(bool show) {
    for (const Ref<Node>& child : hud()->getContainerNode()->getChildren()) child->setVisible(show);
}

}

void PLPopUpManager::show(PLBasePopUp* popup) {
    WTLog::log("\n LOG: %s opens", kindOf(*popup).c_str());
    adding_ = true;
    Director::shared()->taps()->opens();
    showWhatFloats(false);
    hud()->addChild(popup, POPUP_Z);
    muteCovered();
    if (PLMainController* controller = PLMainController::getMainController()) controller->hideAttributeWindow();
}

// Buttons are asked before any popup, also those of a popup that lies beneath: only the one on top may have them.
void PLPopUpManager::muteCovered() {
    const std::vector<Ref<Node>> children = hud()->getChildren();
    bool covered = false;
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        auto* popup = dynamic_cast<PLBasePopUp*>(child->get());
        if (!popup || (popup != current_ && !stack_.contains(popup))) continue;
        popup->setTouchMuted(covered);
        covered = true;
    }
    if (!covered) showWhatFloats(true);
}

void PLPopUpManager::coverFarmRewards() {
    if (stack_.getCount() == 0 && !current_) return;
    for (const Ref<Node>& child : hud()->getContainerNode()->getChildren())
        if (const auto* reward = dynamic_cast<const PLUIStar*>(child.get()); reward && reward->isStarting()) child->setVisible(false);
}

// The stack

void PLPopUpManager::addAndShowPopUp(PLBasePopUp* popup) {
    if (!popup) return;
    stack_.push(popup);
    show(popup);
}

bool PLPopUpManager::open(PLBasePopUp* popup, PLPopUpTag tag) {
    if (!popup) {
        if (PLMainController* controller = PLMainController::getMainController()) controller->addComingSoonLabel();
        return false;
    }
    popup->setTag(tag);
    addAndShowPopUp(popup);
    return true;
}

void PLPopUpManager::removeCurrentPopUp() {
    adding_ = false;
    if (const Ref<PLBasePopUp> popup = stack_.pop()) popup->removePopUp();
}

void PLPopUpManager::removeNextPopUp() {
    adding_ = false;
    if (const Ref<PLBasePopUp> popup = stack_.popNextNode()) popup->removePopUp();
}

// Also those that a popup opens on leaving; each of them sets the flag again.
void PLPopUpManager::removeAllPopUps() {
    while (shouldRemovePopUp()) removeCurrentPopUp();
    adding_ = false;
}

bool PLPopUpManager::isAnyOpen() const {
    return stack_.getCount() > 0 || current_ || hud()->getChildByTag(kPopUpAlert) || hud()->getChildByTag(kPopUpBusy);
}

// Some throw away what they are about, and those of the start come without being asked.
bool PLPopUpManager::closeByKey() {
    PLBasePopUp* top = shouldRemovePopUp() ? stack_.getHead() : current_.get();
    const bool mayGo = top == current_ ? canRemoveCurrentStartUpPopUp() : canRemoveCurrentPopUp();
    if (mayGo && top->wasShownIn(Frames::answerable())) closePopUp(top);
    return top;
}

bool PLPopUpManager::canRemoveCurrentPopUp() const { return stack_.getHead() && stack_.getHead()->canBeRemoved(); }

void PLPopUpManager::closePopUp(PLBasePopUp* popup) {
    const Ref<PLBasePopUp> keep(popup);
    if (!popup) return;
    if (popup == current_) return removeStartUpPopUp();
    if (stack_.remove(popup)) adding_ = false;
    else if (!popup->getParent()) return;
    popup->removePopUp();
}

// The start

void PLPopUpManager::addStartUpPopUp(PLBasePopUp* popup, float priority) {
    if (!popup) return;
    ++startUpCount_;
    queue_.enQueueObject(popup, priority);
}

void PLPopUpManager::showStartUpPopUpIfAvailable() {
    const Ref<PLBasePopUp> popup = queue_.pop();
    if (!popup) return;
    showingStartUp_ = true;
    current_ = popup;
    show(popup);
}

// Whoever closed the one before did not ask for it.
void PLPopUpManager::beginStart() {
    const PLBasePopUp* next = queue_.getHead();
    if (current_ || !next) return;
    if (!next->isEarned()) return game()->getPromptManager()->callFor(kPromptStartUp);
    showStartUpPopUpIfAvailable();
    if (current_) Director::shared()->taps()->opensByItself();
}

// The popup still counts while it leaves: showAdsPopUp() asks whether it was the last.
void PLPopUpManager::removeStartUpPopUp() {
    const Ref<PLBasePopUp> popup = current_;
    if (!popup) return;
    current_ = nullptr;
    popup->removePopUp();
    --startUpCount_;
    adding_ = showingStartUp_ = false;
    beginStart();
}

bool PLPopUpManager::canRemoveCurrentStartUpPopUp() const { return current_ && current_->canBeRemoved(); }

void PLPopUpManager::showAdsPopUp() {
    if (startUpCount_ <= 1) game()->getPromptManager()->callFor(kPromptInterstitial);
}

// A pause that an interstitial causes must not restart the game. ChartBoost's kit opens its screen by itself, later or
// never: announced here, the next real pause would be taken for it.
void PLPopUpManager::showInterstitial() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    PLAnalyticsManager* kits = PLAnalyticsManager::sharedPLAnalyticsManager();
    if (config->isNGageIntegrated() && constants->canShowGagePopup()) {
        WTLog::log("\n LOG: PLPopUpManager: showAdsPopUp: nGage");
        PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
        kits->shownGageAnaliticsPopup();
    } else if (config->isChartBoostIntegrated() && constants->canShowChartBoostPopup()) {
        WTLog::log("\n LOG: PLPopUpManager: showAdsPopUp: ChartBoost");
        kits->showChartBoostInterstitial();
    }
}

// Leaving

void PLPopUpManager::abandonPopUps() {
    startUpCount_ = 0;
    showingStartUp_ = false;
    if (const Ref<PLBasePopUp> popup = std::exchange(current_, nullptr)) popup->abandonPopUp();
    for (PLPopUpContainer* container : {&stack_, &queue_})
        while (const Ref<PLBasePopUp> popup = container->pop()) popup->abandonPopUp();
    adding_ = false;
}

void PLPopUpManager::popUpGone(PLBasePopUp* popup) {
    const Ref<PLBasePopUp> keep(popup);
    if (stack_.remove(popup)) {
        adding_ = stack_.getCount() > 0;
        popup->abandonPopUp();
    } else if (popup == current_) {
        current_ = nullptr;
        --startUpCount_;
        adding_ = showingStartUp_ = false;
        popup->abandonPopUp();
        beginStart();
    }
    muteCovered();
    if (PLTutorialManager* lessons = tutorial()) lessons->showNextTarget();
}
