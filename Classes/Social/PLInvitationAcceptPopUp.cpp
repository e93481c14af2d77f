/*
 * Offers the invite code field during the tutorial, with a call-out that has to be touched away
 * first. The base class checks the code with the server and shows the result; this class notes the
 * success in codeAccepted and closes the popup after the player has confirmed the alert. Whenever
 * it is removed, by a button or after a code, the daily login lesson follows if it is still to be
 * done.
 */
#include "PLInvitationAcceptPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

LAYOUT_CLASS(PLInvitationAcceptPopUp);

static constexpr Size CODE_FIELD{330, 65};
static PLTutorialManager* lessons() { return game()->getTutorialManager(); }

PLInvitationAcceptPopUp* PLInvitationAcceptPopUp::create() { return createObject<PLInvitationAcceptPopUp>(); }
PLInvitationAcceptPopUp::PLInvitationAcceptPopUp() : PLInviteCodePopUp(8) {}
PLInvitationAcceptPopUp::~PLInvitationAcceptPopUp() = default;

PLInvitationAcceptPopUp* PLInvitationAcceptPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLInvitationAcceptPopUp>("PLInvitationAcceptPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("INVITE_CODE_TITLE_TEXT"));
    popUp->enter_->setString(text("INVITE_FRIENDS_ACCEPT_INVITE_TEXT"));
    popUp->skipText_->setString(text("INVITE_FRIENDS_SKIP_BUTTON_TEXT"));
    popUp->acceptText_->setString(text("INVITE_FRIENDS_ACCEPT_BUTTON_TEXT"));
    popUp->description_->setString(text("INVITE_FRIENDS_INFO_LABEL_TEXT"));
    // The layout's placeholder marks the middle of the field, but addCodeField wants its left end,
    // so half the width is taken off: a placeholder at x 400 gives 400 - 165 = 235. The
    // placeholder is then hidden.
    popUp->addCodeField(popUp->form_, popUp->fieldPlace_->getPosition() - Point{CODE_FIELD.width / 2, 0}, CODE_FIELD);
    popUp->fieldPlace_->setVisible(false);
    // A player who has done this step gets the field at once; for others it stays locked under the
    // call-out until the first touch.
    const bool told = lessons()->isDone(kStepInvitation);
    popUp->field_->setTouchEnabled(told);
    popUp->callOut_->setVisible(!told);
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// Any touch that arrives here counts as having read the call-out: the step is marked done and the
// field unlocked. Later touches repeat the last two settings without effect.
bool PLInvitationAcceptPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!lessons()->isDone(kStepInvitation)) lessons()->setDone(kStepInvitation);
    callOut_->setVisible(false);
    field_->setTouchEnabled(true);
    return PLInviteCodePopUp::ccTouchBegan(touch, event);
}

// Adds nothing to the message; it only leaves the mark that onAlertOkButtonPressed looks for.
// After a refused code the mark is unset and the popup stays open for another try.
std::string PLInvitationAcceptPopUp::codeAccepted(const WTMap*) {
    accepted_ = true;
    return {};
}

// In the next frame, for the alert also answers when the farm goes away, and then nothing may follow.
void PLInvitationAcceptPopUp::onAlertOkButtonPressed() {
    PLInviteCodePopUp::onAlertOkButtonPressed();
    if (accepted_) scheduleOnce(BIND(this, closeByButton), 0);
}

void PLInvitationAcceptPopUp::removePopUp() {
    // Keeps the popup alive after it has left its parent, until the lesson has been started.
    const Ref<PLInvitationAcceptPopUp> alive(this);
    removeFromParent();
    if (!lessons()->isDone(kStepDailyLogin)) lessons()->playTutorial(kStepDailyLogin);
}

bool PLInvitationAcceptPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"buttonsMenu_", menu_}, {"backgroundSprite_", background_}, {"calOutSp_", callOut_}, {"acceptInviteBg_", form_},
        {"inputFieldIcon_", fieldPlace_}, {"skipButton_", skip_}, {"acceptButton_", accept_}, {"titleLabel_", title_},
        {"descLabel_", description_}, {"inviteLabel_", enter_}, {"skipButtonLabel_", skipText_}, {"acceptButtonLabel_", acceptText_}});
}

MenuHandler PLInvitationAcceptPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"acceptButtonPressed:", BIND(this, acceptButtonPressed)}, {"skipButtonPressed:", BIND(this, closeByButton)},
        {"closeButtonPressed:", BIND(this, closeByButton)}});
}
