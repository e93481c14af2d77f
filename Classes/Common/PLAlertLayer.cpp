/*
 * Builds the alert in a fixed order: open() reads the layout and sets the mode, setLabelTexts()
 * fills the texts and notes what was credited, and checkAndVisibleValidViewFields() shows what
 * fits the mode. showForm() comes after these, because it overrules the visibility they set. Every
 * way out goes through answer(), which lets only the first one reach the delegate, so a button and
 * the closing that follows it count once.
 */
#include "PLAlertLayer.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLPopUpManager.h"
#include "PLSettingLayer.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"

LAYOUT_CLASS(PLAlertLayer);

namespace {

// Over every other popup, as its buttons are over the alert.
constexpr int ALERT_PRIORITY = -150;

}

PLAlertLayer* PLAlertLayer::create() { return createObject<PLAlertLayer>(); }
PLAlertLayer::PLAlertLayer() = default;
PLAlertLayer::~PLAlertLayer() = default;

PLAlertLayer* PLAlertLayer::open(PLAlertLayerDelegate* delegate, bool credit) {
    auto* alert = LayoutReader().read<PLAlertLayer>("PLAlertLayer.ccbi");
    if (!alert) return nullptr;
    alert->delegate_ = delegate;
    alert->credit_ = credit;
    // Reading the layout has filled background_ and menu_ through assignMember(). The menu gets
    // -151 and is asked before the alert itself at -150.
    alert->setUp(alert->background_, {alert->menu_}, ALERT_PRIORITY);
    return alert;
}

PLAlertLayer* PLAlertLayer::getInstance(const std::string& title, const std::string& message, PLAlertLayerDelegate* delegate) {
    PLAlertLayer* alert = open(delegate, false);
    if (!alert) return nullptr;
    alert->setLabelTexts(title, message);
    alert->checkAndVisibleValidViewFields();
    return alert;
}

PLAlertLayer* PLAlertLayer::getInstance(const std::string& title, const std::string& message, const std::string& gems,
                                        const std::string& coins, const std::string& itemKey, PLAlertLayerDelegate* delegate) {
    PLAlertLayer* alert = open(delegate, true);
    if (!alert) return nullptr;
    alert->setLabelTexts(title, message, gems, coins, itemKey);
    alert->checkAndVisibleValidViewFields();
    return alert;
}

void PLAlertLayer::setLabelTexts(const std::string& title, const std::string& message) {
    title_->setString(title);
    message_->setString(message);
    // Both labels get the text, since only later is it decided which one shows: the upper one for
    // a credit or the form, the other for a plain message.
    rewardMessage_->setString(message);
    okLabel_->setString(text("NETWORK_ACTION_OK"));
}

void PLAlertLayer::setLabelTexts(const std::string& title, const std::string& message, const std::string& gems,
                                 const std::string& coins, const std::string& itemKey) {
    setLabelTexts(title, message);
    // Gems, coins, item: the same index picks the label and the picture, and
    // checkAndVisibleValidViewFields() reads these flags afterwards.
    hasItem_ = {!gems.empty(), !coins.empty(), !itemKey.empty()};
    if (hasItem_[0]) itemLabels_[0]->setString(gems);
    if (hasItem_[1]) itemLabels_[1]->setString(coins);
    // An item without a picture path still counts as credited and keeps the image that the layout
    // gave it.
    const std::string picture = hasItem_[2] ? PLUtil::getThumnailImagePath(itemKey) : "";
    if (!picture.empty()) itemImages_[2]->setPicture(picture);
    // A single item stands in the middle.
    if (hasItem_ == std::array{true, false, false}) {
        // The coins' place is the middle one, so coins alone need no case. Gems alone move there
        // entirely, whereas a catalogue item alone takes over only the height and keeps its own x.
        itemLabels_[0]->setPosition(itemLabels_[1]->getPosition());
        itemImages_[0]->setPosition(itemImages_[1]->getPosition());
    } else if (hasItem_ == std::array{false, false, true}) {
        itemLabels_[2]->setPositionY(itemLabels_[1]->getPositionY());
        itemImages_[2]->setPositionY(itemImages_[1]->getPositionY());
    }
}

void PLAlertLayer::checkAndVisibleValidViewFields() {
    message_->setVisible(!credit_);
    rewardMessage_->setVisible(credit_);
    reward_->setVisible(credit_);
    for (std::size_t i = 0; i < hasItem_.size(); ++i) {
        itemImages_[i]->setVisible(credit_ && hasItem_[i]);
        itemLabels_[i]->setVisible(credit_ && hasItem_[i]);
    }
}

void PLAlertLayer::showForm(const std::string& userName, const std::string& email) {
    email_->setString(email);
    userName_->setString(userName);
    emailCaption_->setString(text("EMAIL_ID"));
    userNameCaption_->setString(text("USER_NAME"));
    // The visible tick button is also the mark of the form: removePopUp() and abandonPopUp() go by
    // it to choose the answer.
    tickButton_->setVisible(true);
    formNode_->setVisible(true);
    closeButton_->setVisible(false);
    okLabel_->setVisible(false);
    message_->setVisible(false);                      // the higher one leaves room for the form
    rewardMessage_->setVisible(true);
}

// The delegate may open another popup, which then lies on top: the alert closes itself, not whatever is uppermost.
void PLAlertLayer::answer(bool tick) {
    // The answer is used up even when there is no delegate, so one that is set afterwards hears
    // nothing.
    if (!takeAnswer() || !delegate_) return;
    if (tick) delegate_->onAlertTickButtonPressed();
    else delegate_->onAlertOkButtonPressed();
}

void PLAlertLayer::tickButtonPressed() {
    // The delegate hears before the alert closes. When the manager then calls removePopUp(), its
    // answer() finds the answer taken and does nothing.
    answer(true);
    closeByButton();
}

void PLAlertLayer::closeButtonPressed() {
    answer(false);
    closeByCross();
}

void PLAlertLayer::removePopUp() {
    // Kept in a local, because the alert may be gone once it has left its parent. A closing
    // without a button counts as the tick if the form is shown, otherwise as OK.
    const bool form = tickButton_->isVisible();
    answer(form);
    removeFromParent();
    // Only the form leads on to the settings, and only here: abandonPopUp() gives the same answer
    // but opens nothing.
    if (form) popUps()->open(PLSettingLayer::getInstance(), kPopUpSettings);
}

void PLAlertLayer::abandonPopUp() {
    answer(tickButton_->isVisible());
    removeFromParent();
}

void PLAlertLayer::show() {
    Director::shared()->taps()->opens();
    hud()->addChild(this, 99999, kPopUpAlert);
}

bool PLAlertLayer::assignMember(Object* target, const char* name, Node* node) {
    // The names must match the layout file letter for letter, including the underscore that some
    // end in and others lack. The texts and buttons are used without a null check, so a name has
    // to change on both sides at once.
    return bindMembers(this, target, name, node, {
        {"formNode", formNode_}, {"emailLabel", emailCaption_}, {"titleLabel", title_}, {"buttonsMenu_", menu_},
        {"tickButton", tickButton_}, {"closeButton_", closeButton_}, {"BackgroundSp_", background_},
        {"userNameLabel", userNameCaption_}, {"messageLabel_", message_}, {"emailTextLabel", email_},
        {"okButtonLabel", okLabel_}, {"userNameTextLabel", userName_}, {"gemRewardMsg_", rewardMessage_},
        {"gemRewardRacon_", reward_},
        {"creditItemImg1_", itemImages_[0]}, {"creditItemImg2_", itemImages_[1]}, {"creditItemImg3_", itemImages_[2]},
        {"creditItemLabel1_", itemLabels_[0]}, {"creditItemLabel2_", itemLabels_[1]}, {"creditItemLabel3_", itemLabels_[2]}});
}

MenuHandler PLAlertLayer::resolveMenu(Object* target, const char* name) {
    // The colon belongs to the handler's name in the layout.
    return bindHandlers(this, target, name,
        {{"tickButtonPressed:", BIND(this, tickButtonPressed)}, {"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
