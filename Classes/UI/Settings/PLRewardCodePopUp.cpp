/*
 * Takes a reward code and has the news panel manager check it. The enter button stays off until
 * validateInput has seen a full code. enterButtonPressed then shows the busy mark and hands this
 * popup to the manager; onOperationSuccessfull and onOperationFailed take the mark away and show
 * the message. Neither of them closes the popup.
 */
#include "PLRewardCodePopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLFormField.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLNewsPanelManager.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MessageBox.h"

LAYOUT_CLASS(PLRewardCodePopUp);

namespace {

constexpr int CODE_LENGTH = 6;
constexpr Size CODE_FIELD{330, 65};

PLInAppOverlay* busyMark() { return PLInAppOverlay::sharedInstance(true); }

}

PLRewardCodePopUp* PLRewardCodePopUp::create() { return createObject<PLRewardCodePopUp>(); }
PLRewardCodePopUp::PLRewardCodePopUp() = default;
// The box may outlive the popup through another reference, so its pointer back is cleared.
PLRewardCodePopUp::~PLRewardCodePopUp() { if (field_) field_->setDelegate(nullptr); }

PLRewardCodePopUp* PLRewardCodePopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLRewardCodePopUp>("PLRewardCodePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->createTextField();
    popUp->setLabelFonts();
    popUp->enter_->setEnabled(false);
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLRewardCodePopUp::createTextField() {
    // The layout's icon marks the middle of the field, so half the width of 330 is taken off: an
    // icon at x 400 puts the field at 235.
    field_ = PLFormField{place_->getPosition() - Point{CODE_FIELD.width / 2, 0}, CODE_FIELD, text("TEXT_REWARD_POPUP_PLACE_HOLDER"),
        CODE_LENGTH, EditBox::AllCapitals, EditBox::Code}
                 .addTo(form_, this, PRIORITY - 1);
    place_->setVisible(false);
}

void PLRewardCodePopUp::setLabelFonts() {
    hint_->setString(text("TEXT_REWARD_POPUP_ENTER_CODE_BELOW"));
    title_->setString(text("TEXT_REDEEM_CODE"));
    enterText_->setString(text("INVITE_FRIENDS_ENTER_BUTTON_TEXT"));
}

// Five characters keep the button off and six turn it on; the field is given the same limit.
void PLRewardCodePopUp::validateInput(const std::string& code) { enter_->setEnabled(code.size() >= CODE_LENGTH); }

void PLRewardCodePopUp::enterButtonPressed() {
    // Keeps the popup alive to the end of this method, even if an answer during the call leads to
    // its removal.
    const Ref<PLRewardCodePopUp> alive(this);
    tapSound();
    // Shown before the check starts, so that an immediate answer hides it after and not before.
    busyMark()->showIndicatorDialog();
    game()->getNewsPanelmanager()->checkAndRewardUserWithCode(this, field_->getText());
}

void PLRewardCodePopUp::onOperationSuccessfull(const std::string& message) {
    busyMark()->hideIndicatorDialog();
    MessageBox::show(message, text("CONGRATULATION_TEXT"));
}

void PLRewardCodePopUp::onOperationFailed(const std::string& message) {
    busyMark()->hideIndicatorDialog();
    MessageBox::show(message, text("ERROR_TEXT"));
}

void PLRewardCodePopUp::removePopUp() {
    // This may release the popup, so the lines below use none of its members. The daily login
    // step, if not yet done, starts only once the popup is off the screen.
    removeFromParent();
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (tutorial && !tutorial->isDone(kStepDailyLogin)) tutorial->playTutorial(kStepDailyLogin);
}

bool PLRewardCodePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"spFarmer", farmer_}, {"bgSprite", background_}, {"lblCode", hint_}, {"lblTitle", title_}, {"lblEnter", enterText_},
            {"btnEnter", enter_}, {"buttonsMenu", menu_}, {"inputFieldIcon_", place_}, {"acceptInviteBg_", form_}});
}

MenuHandler PLRewardCodePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"enterButtonPressed:", BIND(this, enterButtonPressed)}, {"closeButtonPressed:", BIND(this, closeByButton)}});
}
