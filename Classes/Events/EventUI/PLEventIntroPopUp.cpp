/*
 * Presents the current event with its name, introduction and rewards, and leads on to its details.
 * getInstance fills the popup before it is set up and animated. The check button opens the event's
 * web page above the greeting or, in the reskin, the event's layer in its place. removePopUp tells
 * the event's manager before the popup leaves its parent, also when the popup is abandoned.
 */
#include "PLEventIntroPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigBase.h"
#include "PLEventDetailPopUp.h"
#include "PLEventIntroModel.h"
#include "PLEventLayer.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <string_view>

LAYOUT_CLASS(PLEventIntroPopUp);

namespace {

constexpr int PRIORITY_OVER_POPUPS = -146;

PLEventManagerBase* event() { return PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager(); }

}

PLEventIntroPopUp* PLEventIntroPopUp::create() { return createObject<PLEventIntroPopUp>(); }
PLEventIntroPopUp::PLEventIntroPopUp() = default;
PLEventIntroPopUp::~PLEventIntroPopUp() = default;

PLEventIntroPopUp* PLEventIntroPopUp::getInstance() {
    // initView reads the configuration without a test of its own, so this one has to come first.
    if (!event() || !event()->getConfigBase()) return nullptr;
    auto* popUp = LayoutReader().read<PLEventIntroPopUp>("PLEventIntroPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->initView();
    popUp->setUp(popUp->background_, {popUp->menu_}, PRIORITY_OVER_POPUPS);
    popUp->takeAnimationManager();
    popUp->playAnimation("default");
    return popUp;
}

void PLEventIntroPopUp::initView() {
    const PLEventConfigBase* config = event()->getConfigBase();
    const PLEventIntroModel* intro = config->getIntroModel();
    updateLabelTexts(config->getEventName(), intro ? intro->getIntroText() : "");
    // A Facebook event gets no trophy, whatever the skin.
    const bool trophy = isReskin() && config->getEventType() != kEventFacebook;
    rewards_.show(intro ? intro->getIntroRewards() : nullptr, trophy);
    // Missing and empty rewards count the same here: the first icon shrinks to 0.6 when there is a
    // trophy without any of them.
    if (trophy && (!intro || !intro->getIntroRewards() || intro->getIntroRewards()->count() == 0)) rewards_.icon1->setScale(0.6f);
}

void PLEventIntroPopUp::updateLabelTexts(const std::string& name, const std::string& introduction) {
    title_->setString(name);
    PLUtil::adjustLabelFontSize(title_, 10, 34);
    introduction_->setString(introduction);
    started_->setString(text("EVENT_STARTED_TEXT"));
    checkText_->setString(text("EVENT_CHECK_DETAILS_TEXT"));
}

void PLEventIntroPopUp::completedAnimationSequenceNamed(const char* name) {
    // "default" is the animation that getInstance starts, so the sound comes when the opening has
    // run.
    if (std::string_view(name) == "default") tapSound();
}

void PLEventIntroPopUp::checkButtonPressed() {
    // closePopUp may drop the last reference to this popup; this one keeps it until the method
    // returns.
    const Ref<PLEventIntroPopUp> alive(this);
    tapSound();
    if (!isReskin()) {
        if (PLEventDetailPopUp* details = PLEventDetailPopUp::getInstance()) popUps()->addAndShowPopUp(details);
        return;
    }
    // The greeting closes first, so that canAdd is asked without it. If something still stands in
    // the way, no layer opens.
    popUps()->closePopUp(this);
    if (!popUps()->canAdd()) return;
    if (PLEventLayer* layer = PLEventLayer::getInstance(event())) {
        layer->startEventTimer();
        popUps()->addAndShowPopUp(layer);
    }
}

void PLEventIntroPopUp::removePopUp() {
    const Ref<PLEventIntroPopUp> alive(this);
    // The event is looked up again, as it can be gone by now.
    if (event()) event()->introEndCallback();
    removeFromParent();
}

// The farm is left below it: the greeting was seen all the same.
void PLEventIntroPopUp::abandonPopUp() { removePopUp(); }

bool PLEventIntroPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu_", menu_}, {"titleLabel_", title_}, {"itmRewardIcon1_", rewards_.icon1}, {"itmRewardIcon2_", rewards_.icon2},
        {"backgroundSprite_", background_}, {"eventStartLabel_", started_}, {"itmRewardCount1_", rewards_.count1},
        {"itmRewardLabel1_", rewards_.name1}, {"itmRewardCount2_", rewards_.count2}, {"itmRewardLabel2_", rewards_.name2},
        {"checkButtonLabel_", checkText_}, {"eventRewardLabel_", introduction_}, {"currencyRewardIcon_", rewards_.currencyIcon},
        {"currencyRewardCount_", rewards_.currencyCount}});
}

MenuHandler PLEventIntroPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"crossButtonPressed:", BIND(this, closeByCross)}, {"checkButtonPressed:", BIND(this, checkButtonPressed)}});
}
