/*
 * Builds the popup for one award, fills it and has the award credited as it goes away. The layout
 * reader binds the nodes through assignMember and the button through resolveMenu, so texts and
 * rewards can be set only after the layout has been read. The award is then held until
 * removePopUp, which credits it before the popup leaves its parent.
 */
#include "PLEventRewardsPopUp.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLRewardsManager.h"
#include "PLRewardsModel.h"
#include "PLText.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <string_view>

LAYOUT_CLASS(PLEventRewardsPopUp);

PLEventRewardsPopUp* PLEventRewardsPopUp::create() { return createObject<PLEventRewardsPopUp>(); }
PLEventRewardsPopUp::PLEventRewardsPopUp() = default;
PLEventRewardsPopUp::~PLEventRewardsPopUp() = default;

PLEventRewardsPopUp* PLEventRewardsPopUp::getInstance(PLRewardsModel* award) {
    auto* popUp = LayoutReader().read<PLEventRewardsPopUp>("PLEventRewardsPopUp.ccbi");
    if (!popUp || !award) return nullptr;
    // The award is stored first because updateLabelTexts reads its type and message from there.
    popUp->award_ = award;
    popUp->rewards_.show(award->getRewardItems(), false);
    popUp->updateLabelTexts();
    popUp->takeAnimationManager();
    return popUp;
}

void PLEventRewardsPopUp::updateLabelTexts() {
    title_->setString(text(award_->getRewardType() == PLRewardsModel::EVENT_AWARD ? "EVENT_REWARDS_TEXT" : "REWARDS_TEXT"));
    message_->setString(award_->getRewardsMessage());
    congratulations_->setString(text("CONGRATULATION_TEXT"));
    acceptText_->setString(text("INVITE_FRIENDS_ACCEPT_BUTTON_TEXT"));
}

// It may have waited in the queue: it opens when it is shown.
void PLEventRewardsPopUp::onEnter() {
    PLBasePopUp::onEnter();
    setUp(background_, {menu_});
    tapSound();
    playAnimation("default");
}

void PLEventRewardsPopUp::completedAnimationSequenceNamed(const char* name) {
    // The tap sounds once as the popup opens and again when the opening animation has run to its
    // end.
    if (std::string_view(name) == "default") tapSound();
}

void PLEventRewardsPopUp::awardRewards() {
    const PLMainController* controller = PLMainController::getMainController();
    if (!controller || !controller->getMainLayer()) return;
    // An icon's position counts from its parent, so it goes through world coordinates into those
    // of the main layer. The rewards manager thus gets the places where the icons stand on screen,
    // even after the map was moved.
    const auto onMap = [controller](const Node* icon) {
        return controller->getMainLayer()->convertToNodeSpace(icon->getParent()->convertToWorldSpace(icon->getPosition()));
    };
    game()->getRewardsManager()->awardRewardsToUserForModel(award_, onMap(rewards_.icon1), onMap(rewards_.currencyIcon));
}

void PLEventRewardsPopUp::removePopUp() {
    // Leaving the parent may drop the last reference; this one keeps the object alive until the
    // method returns.
    const Ref<PLEventRewardsPopUp> alive(this);
    awardRewards();
    removeFromParent();
}

bool PLEventRewardsPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu_", menu_}, {"titleLabel_", title_}, {"itemRewardIcon1_", rewards_.icon1}, {"itemRewardIcon2_", rewards_.icon2},
        {"backgroundSprite_", background_}, {"congratsLabel_", congratulations_}, {"itemRewardCount1_", rewards_.count1},
        {"itemRewardLabel1_", rewards_.name1}, {"itemRewardCount2_", rewards_.count2}, {"itemRewardLabel2_", rewards_.name2},
        {"acceptButtonLabel_", acceptText_}, {"finalRankLabel_", message_}, {"currencyRewardIcon_", rewards_.currencyIcon},
        {"currencyRewardCount_", rewards_.currencyCount}});
}

MenuHandler PLEventRewardsPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"acceptButtonPressed:", BIND(this, closeByButton)}});
}
