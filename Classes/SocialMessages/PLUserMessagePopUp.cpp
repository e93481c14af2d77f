#include "PLUserMessagePopUp.h"

#include "PLCustomClassLoader.h"
#include "PLGameLoader.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGConfigObject.h"
#include "VGGameLoader.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLUserMessagePopUp);

PLUserMessagePopUp* PLUserMessagePopUp::create() { return createObject<PLUserMessagePopUp>(); }
PLUserMessagePopUp::PLUserMessagePopUp() = default;
PLUserMessagePopUp::~PLUserMessagePopUp() = default;

PLUserMessagePopUp* PLUserMessagePopUp::getInstance(PLUserMessageMeta* message, bool startUp) {
    auto* popUp = LayoutReader().read<PLUserMessagePopUp>("PLUserMessagePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->message_ = message;
    popUp->startUp_ = startUp;
    popUp->setUp(popUp->background_, {popUp->menu_}, VGGameLoader::sharedInstance()->getGameStatus() ? PRIORITY : PLGameLoader::POPUP_PRIORITY);
    popUp->populateView();
    return popUp;
}

kUserMessageActionEvent PLUserMessagePopUp::goOn() { return VGGameLoader::sharedInstance()->getGameStatus() ? kUserMessageContinue : kUserMessageLoadingReport; }

void PLUserMessagePopUp::tellPlayer(const char* message, kUserMessageActionEvent action, const char* button) {
    PLUserMessagePopUp* popUp = getInstance(makeRef<PLUserMessageMeta>(text("ALERT_TEXT"), text(message), "default", text(button), action, "", false), false);
    if (!popUp) return;
    if (VGGameLoader::sharedInstance()->getGameStatus()) return PLGameState::sharedGameState(true)->getPopUpManager()->addAndShowPopUp(popUp);
    PLGameLoader::sharedPLGameLoader()->removePopUp(false);
    PLGameLoader::sharedPLGameLoader()->addPopUp(popUp, false);
}

bool PLUserMessagePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"buttonMenu_", menu_}, {"titleLable_", title_}, {"smallDescLable_", smallText_},
        {"largeDescLable_", largeText_}, {"confirmButtonLabel_", confirmText_}, {"lblLater", laterText_}, {"imageSprite_", picture_},
        {"backgroundSprite_", background_}, {"crossButton_", cross_}, {"confirmButton_", confirm_}, {"laterBtn", later_}});
}

MenuHandler PLUserMessagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"confirmButtonPressed:", BIND(this, confirmButtonPressed)}});
}

void PLUserMessagePopUp::populateView() {
    const bool hasPicture = !message_->getImagePath().empty(), hasLater = !message_->getCancelText().empty();
    title_->setString(message_->getTitle());
    PLUtil::adjustLabelFontSize(title_, 30, 42);
    picture_->setVisible(hasPicture);
    smallText_->setVisible(hasPicture);
    largeText_->setVisible(!hasPicture);
    (hasPicture ? smallText_ : largeText_)->setString(message_->getMessage());
    confirmText_->setString(message_->getConfirmButtonText());
    cross_->setVisible(message_->isCrossShown());
    later_->setVisible(hasLater);
    laterText_->setVisible(hasLater);
    laterText_->setString(message_->getCancelText());
}

void PLUserMessagePopUp::confirmButtonPressed() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    const Ref<PLUserMessagePopUp> self(this);
    switch (message_->getAction()) {
    case kUserMessageUpdate:
    case kUserMessageStorePage:
        if (const VGConfigObject* config = VGGameLoader::sharedInstance()->getConfigObj()) WTUtil::openURL(config->getGameURL());
        return WTUtil::quitGame();
    case kUserMessageQuit: return WTUtil::quitGame();
    case kUserMessageLoadingReport: return PLGameLoader::sharedPLGameLoader()->showReportErrorPopUp();
    case kUserMessageCloseAll:
        closed_ = true;
        close();
        return PLGameState::sharedGameState(true)->getPopUpManager()->removeCurrentPopUp();
    default:
        closed_ = true;
        close();
    }
}

void PLUserMessagePopUp::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    closed_ = true;
    close();
}

// Before there is a farm the message lies on the loading scene.
void PLUserMessagePopUp::close() {
    if (VGGameLoader::sharedInstance()->getGameStatus()) PLGameState::sharedGameState(true)->getPopUpManager()->closePopUp(this);
    else PLGameLoader::sharedPLGameLoader()->removePopUp(false);
}

bool PLUserMessagePopUp::canBeRemoved() { return !message_ || message_->getAction() != kUserMessageQuit; }

void PLUserMessagePopUp::removePopUp() {
    if (message_->getAction() == kUserMessageUpdate) WTUtil::quitGame();
    if (startUp_ && closed_) PLGameState::sharedGameState(true)->getPopUpManager()->showAdsPopUp();
    removeFromParent();
}
