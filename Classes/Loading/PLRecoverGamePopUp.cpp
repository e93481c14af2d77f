/*
 * Lets the player type a code of fixed length, downloads the game stored under it and leaves the
 * outcome to PLJsonManager. The button opens only for a complete code, and a tap on it starts a
 * wait that ends when the download answers. Leaving the popup drops an answer still to come. The
 * credits use the same class with another layout and no code field, so the code steps test for
 * that field. fromLoading_ decides whether the game loader or the running game's overlay and popup
 * manager serve the popup.
 */
#include "PLRecoverGamePopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLFormField.h"
#include "PLGameLoader.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLJsonManager.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUser.h"
#include "SoundManager.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/MessageBox.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/Utf8.h"

#include <utility>

static constexpr int CODE_LENGTH = 8;

LAYOUT_CLASS(PLRecoverGamePopUp);

PLRecoverGamePopUp* PLRecoverGamePopUp::create() { return createObject<PLRecoverGamePopUp>(); }
PLRecoverGamePopUp::PLRecoverGamePopUp() = default;

// The download helper and the edit box were both given this object as their delegate, so they are
// told to let go before it is destroyed.
PLRecoverGamePopUp::~PLRecoverGamePopUp() {
    PLDownloadHelper::sharedPLDownloadHelper()->forgetDelegate(this);
    if (codeField_) codeField_->setDelegate(nullptr);
}

PLRecoverGamePopUp* PLRecoverGamePopUp::read(const char* file, bool fromLoading, const char* titleKey) {
    auto* popUp = LayoutReader().read<PLRecoverGamePopUp>(file);
    if (!popUp) return nullptr;
    // Has to be set before setUp, because priority() reads it to choose between the loader's
    // priority and the ordinary one.
    popUp->fromLoading_ = fromLoading;
    popUp->setUp(popUp->background_, {popUp->controlsMenu_}, popUp->priority());
    if (popUp->titleLabel_) popUp->titleLabel_->setString(text(titleKey));
    return popUp;
}

PLRecoverGamePopUp* PLRecoverGamePopUp::getInstance(bool fromLoading) {
    PLRecoverGamePopUp* popUp = read("PLRecoverGamePopUp.ccbi", fromLoading, "TEXT_RECOVER GAME");
    if (!popUp) return nullptr;
    popUp->hintLabel_->setString(text("TEXT_RECOVER_HINT"));
    popUp->createTextField();
    return popUp;
}

PLRecoverGamePopUp* PLRecoverGamePopUp::getCreditsInstance(bool fromLoading) {
    return read("PLCreditsPopUp.ccbi", fromLoading, "TEXT_CREDITS");
}

int PLRecoverGamePopUp::priority() const { return fromLoading_ ? PLGameLoader::POPUP_PRIORITY : PRIORITY; }

bool PLRecoverGamePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"controlsMenu", controlsMenu_}, {"titleLabel", titleLabel_}, {"hintLabel", hintLabel_}, {"yesButton", yesButton_},
            {"bgSprite_", background_}});
}

MenuHandler PLRecoverGamePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonClicked:", BIND(this, closeButtonClicked)}, {"changeButtonClicked:", deliberate(BIND(this, changeButtonClicked))}});
}

void PLRecoverGamePopUp::onEnter() {
    PLBasePopUp::onEnter();
    // The field starts with the farm's name, which may happen to have the length of a code, so the
    // button is shut whatever the field holds.
    if (yesButton_) yesButton_->setEnabled(false);
}

// Whoever closed it does not want the other game any more.
void PLRecoverGamePopUp::onExit() {
    forgetDownload();
    PLBasePopUp::onExit();
}

void PLRecoverGamePopUp::showDialog() {
    setScale(0);
    setVisible(true);
    runAction(Act::scaleTo(0.1f, 1));
}

void PLRecoverGamePopUp::removeDialog() {
    setVisible(false);
    removeFromParent();
}

// The code

void PLRecoverGamePopUp::createTextField() {
    if (codeField_ || !background_) return;
    codeField_ = PLFormField{.place = {120, 165}, .size = {500, 65}, .placeHolder = text("INSERT_CODE"), .maxLength = CODE_LENGTH,
        .inputMode = EditBox::Code}
                     .addTo(background_, this, priority() - 1);
    if (const PLUser* user = game()->getUser()) codeField_->setText(user->getFarmName());
    // Marks the text as preset, so that the first tap into the field clears it.
    holdsFarmName_ = true;
}

// The farm's name, cut to a code's length, looks like one, but nobody means it.
void PLRecoverGamePopUp::editBoxEditingDidBegin(EditBox* box) {
    // While the popup may not be removed the keyboard is closed again and the text stays.
    // Otherwise the exchange clears the farm's name once, and later taps keep what the player has
    // typed.
    if (!canBeRemoved()) box->closeKeyboard();
    else if (std::exchange(holdsFarmName_, false)) box->setText("");
    // Stays shut until checkAndEnableBtn counts the characters again, as it does with the next
    // change of the text.
    if (yesButton_) yesButton_->setEnabled(false);
}

void PLRecoverGamePopUp::editBoxTextChanged(EditBox* box, const std::string&) {
    if (!canBeRemoved()) box->closeKeyboard();
    checkAndEnableBtn();
}

void PLRecoverGamePopUp::checkAndEnableBtn() {
    // Characters are counted, not bytes: a text of eight characters in which one takes two bytes
    // is nine bytes long and still passes.
    if (yesButton_ && codeField_) yesButton_->setEnabled(canBeRemoved() && Utf8::countCharacters(codeField_->getText()) == CODE_LENGTH);
}

// The download

void PLRecoverGamePopUp::changeButtonClicked() {
    tapSound();
    if (!canBeRemoved() || !codeField_) return;
    if (!PLDownloadHelper::sharedPLDownloadHelper()->getIsInternetAvailable())
        return MessageBox::show(text("KG_L_FAILED_CONTENTS"), text("NETWORK_CONNECTION_LOST"));
    forgetDownload();                                 // an earlier code that was never answered
    // The wait begins before the download is asked for, so that even an answer from within that
    // call would find a wait to end.
    waitForOutside(true);
    PLJsonManager::sharedPLJsonManager()->downloadJsonFile(this, codeField_->getText());
}

void PLRecoverGamePopUp::forgetDownload() {
    PLDownloadHelper::sharedPLDownloadHelper()->forgetDelegate(this);
    // The name is that of the handler which fileDownloadSuccess schedules. Without this line the
    // success step could still run up to three seconds after the popup was closed, and put the
    // downloaded game in place of the saved one.
    Director::shared()->scheduler()->unschedule(this, "showFileSuccessPopUp");
}

void PLRecoverGamePopUp::showWaiting(bool waits) {
    checkAndEnableBtn();
    if (fromLoading_) return PLGameLoader::sharedPLGameLoader()->showWaitAlert(waits);
    PLInAppOverlay* overlay = PLInAppOverlay::sharedInstance(true);
    waits ? overlay->showIndicatorDialog() : overlay->hideIndicatorDialog();
}

void PLRecoverGamePopUp::fileDownloadSuccess() {
    // With a game status other than zero the success step comes three seconds later, and the wait
    // goes on until then; otherwise it follows at once.
    if (VGGameLoader::sharedInstance()->getGameStatus()) Director::shared()->scheduler()->scheduleOnce(BIND(this, showFileSuccessPopUp), 3);
    else showFileSuccessPopUp();
}

void PLRecoverGamePopUp::showFileSuccessPopUp() {
    const Ref<PLRecoverGamePopUp> self(this);         // the message takes this popup's place
    // Ended before the outcome is handed on, so that the waiting display is not left standing with
    // the message.
    waitForOutside(false);
    PLJsonManager::sharedPLJsonManager()->gameStateJsonDownloadSuccess();
}

void PLRecoverGamePopUp::fileDownloadFail() {
    const Ref<PLRecoverGamePopUp> self(this);
    waitForOutside(false);
    PLJsonManager::sharedPLJsonManager()->gameStateJsonDownloadFail();
}

void PLRecoverGamePopUp::closeButtonClicked() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    if (!canBeRemoved()) return;
    // During loading the loader is asked for its error popup instead, as the popup manager is
    // reached through the game and serves only popups opened there.
    if (fromLoading_) PLGameLoader::sharedPLGameLoader()->showReportErrorPopUp();
    else game()->getPopUpManager()->closePopUp(this);
}
