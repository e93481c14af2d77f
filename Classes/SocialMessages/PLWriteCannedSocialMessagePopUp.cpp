/*
 * Lets the player pick a good from the barn or the silo and sends a friend a ready-made request
 * for it. Opening a tab loads its goods and clears the choice; setMessageStringLabel turns a
 * chosen key into the text, the picture and key_, which stays empty while nothing valid is chosen.
 * Sending hands the finished text and the key to the message manager with this popup as delegate,
 * and the success or failure callback then closes the popup or frees it for another try.
 */
#include "PLWriteCannedSocialMessagePopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCannedSocialMessageCell.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLWriteCustomMessagePopUp.h"
#include "VGObject.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLWriteCannedSocialMessagePopUp);

namespace {

constexpr Size PORTRAIT{84, 84}, GOOD{96, 84};

}

PLWriteCannedSocialMessagePopUp* PLWriteCannedSocialMessagePopUp::create() { return createObject<PLWriteCannedSocialMessagePopUp>(); }
PLWriteCannedSocialMessagePopUp::PLWriteCannedSocialMessagePopUp() = default;

PLWriteCannedSocialMessagePopUp::~PLWriteCannedSocialMessagePopUp() {
    // The manager was given a bare this when sending began, so an answer that came later would
    // reach a destroyed popup.
    messages()->forgetDelegate(this);
}

PLWriteCannedSocialMessagePopUp* PLWriteCannedSocialMessagePopUp::getInstance(PLSocialModelTwo* friendModel, bool reopenPanel) {
    // Asked before the layout is read, so a refusal costs nothing. A null friend gives null as
    // well.
    if (!friendModel || !messages()->canSendMsgToUser(friendModel->getUserId(), friendModel->getUserName())) return nullptr;
    auto* popUp = LayoutReader().read<PLWriteCannedSocialMessagePopUp>("PLWriteCannedSocialMessagePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->friend_ = friendModel;
    popUp->reopenPanel_ = reopenPanel;
    popUp->title_->setString(text("SOCIAL_MSG_TITLE_TEXT"));
    PLUtil::adjustLabelFontSize(popUp->title_, 24, 34);
    popUp->customText_->setString(text("SOCIAL_MSG_CANNED_BUTTON_TEXT"));
    popUp->name_->setString(friendModel->getUserName());
    popUp->showPortrait(popUp->portrait_, PORTRAIT, friendModel);
    popUp->custom_->setVisible(PLSocialManagerTwo::isCloseFriend(friendModel));
    popUp->status_->setVisible(false);
    // Needs friend_ and the bound members, and makes the first table, so it comes after them.
    popUp->openTab(true);
    popUp->setUp(popUp->background_, {popUp->sendMenu_, popUp->closeMenu_, popUp->siloMenu_, popUp->barnMenu_});
    return popUp;
}

// The goods

void PLWriteCannedSocialMessagePopUp::openTab(bool barn) {
    // The button of the open tab is disabled, so only the other one can be pressed.
    barnTab_->setEnabled(!barn);
    siloTab_->setEnabled(barn);
    // The R getter hands over a reference that adopt takes without adding another. The list has to
    // be in place before the table is made or reloaded, because rows are counted and filled from
    // goods_.
    goods_ = Ref<WTArray>::adopt(PLCentralStorageWrapper::sharedStorageWrapper(true)->getUnlockedStorageItemModelsTillLevelR(
        game()->getUser()->getLevel(), barn ? PLCentralStorageWrapper::BARN_ID : PLCentralStorageWrapper::SILO_ID, true));
    if (table_) table_->reloadFromStart();
    else table_ = PLCustomTableView::createInPopUp(this, tableNode_);
    setMessageStringLabel("");
}

void PLWriteCannedSocialMessagePopUp::barnTabPressed() {
    tapSound();
    openTab(true);
}

void PLWriteCannedSocialMessagePopUp::siloTabPressed() {
    tapSound();
    openTab(false);
}

int PLWriteCannedSocialMessagePopUp::numberOfCellsInTableView(TableView*) { return PLGoodsPairCell::countRows(goods_); }

TableViewCell* PLWriteCannedSocialMessagePopUp::tableCellAtIndex(TableView* table, int row) {
    return PLGoodsPairCell::getRow<PLCannedSocialMessageCell>(table, goods_, row, this);
}

// A key that VGObject does not know counts as none: key_ is emptied, the send button is disabled
// and the default text returns. The rest of the class can therefore take a filled key_ as a known
// good.
void PLWriteCannedSocialMessagePopUp::setMessageStringLabel(const std::string& itemKey) {
    const VGObject* good = itemKey.empty() ? nullptr : VGObject::getObjectForKey(itemKey);
    key_ = good ? itemKey : "";
    send_->setEnabled(good);
    good_->setVisible(good);
    message_->setString(
        good ? WTLocaleManager::sharedInstance()->getValueForKey("SOCIAL_MSG_CANNED_MSG_TEXT", {friend_->getUserName(), good->getName()})
             : text("SOCIAL_MSG_CANNED_DEFAULT_TEXT"));
    if (good) PLUtil::setPictureWithin(good_, PLUtil::getThumnailImagePath(itemKey), GOOD);
}

// Sending

void PLWriteCannedSocialMessagePopUp::sendMessagePressed() {
    tapSound();
    // Asked again although getInstance did so, because the answer may have changed while the popup
    // stood open.
    if (key_.empty() || !messages()->canSendMsgToUser(friend_->getUserId(), friend_->getUserName())) return;
    // Stays false until one of the two callbacks sets it back.
    canBeRemoved_ = false;
    send_->setEnabled(false);
    status_->setString(text("SOCIAL_MSG_SENDING"));
    status_->setVisible(true);
    const Ref<WTMap> info = makeRef<WTMap>();
    info->setString("item_key", key_);
    messages()->handleSocialMessageSending(friend_->getUserId(), message_->getString(), this, kMessageItemRequest, info);
}

void PLWriteCannedSocialMessagePopUp::plMessageSendingSucess() {
    // Closing can drop the last reference to this popup, and friend_ and key_ are still read after
    // it.
    const Ref<PLWriteCannedSocialMessagePopUp> alive(this);
    canBeRemoved_ = true;
    farm()->addMessageLabel(text("SOCIAL_MSG_SUCCESS"));
    game()->getPopUpManager()->closePopUp(this);
    // The tabs are not disabled during sending, and opening one empties key_, so there may be no
    // good left to log.
    if (!key_.empty()) PLAnalyticsManager::sharedPLAnalyticsManager()->logMessagesEvent("SENDMESSAGEA", false, friend_->getUserId(), key_);
}

// The choice and its text stay as they were, so pressing send again repeats the same request.
void PLWriteCannedSocialMessagePopUp::plMessageSendingFailed() {
    canBeRemoved_ = true;
    send_->setEnabled(true);
    status_->setString(text("SOCIAL_MSG_FAILED"));
}

void PLWriteCannedSocialMessagePopUp::customMsgButtonPressed() {
    tapSound();
    // The new popup receives this one as the popup below it and closes both once its message has
    // been sent.
    game()->getPopUpManager()->addAndShowPopUp(PLWriteCustomMessagePopUp::getInstance(friend_, this));
}

void PLWriteCannedSocialMessagePopUp::removePopUp() {
    // Keeps the object alive past removeFromParent, since reopenPanel_ is read afterwards.
    const Ref<PLWriteCannedSocialMessagePopUp> alive(this);
    removeFromParent();
    if (reopenPanel_) hud()->socialClicked();
}

bool PLWriteCannedSocialMessagePopUp::assignMember(Object* target, const char* name, Node* node) {
    // The quoted names must match the layout letter for letter, even where they differ from the
    // member, as banMenuItem_ does for barnTab_.
    return bindMembers(this, target, name, node, {
        {"bgSprite_", background_}, {"tableNode_", tableNode_}, {"sendMenu_", sendMenu_}, {"closeMenu_", closeMenu_},
        {"siloTabMenu_", siloMenu_}, {"barnTabMenu_", barnMenu_}, {"banMenuItem_", barnTab_}, {"siloMenuItem_", siloTab_},
        {"sendMenuItem_", send_}, {"customMsgMenuItem", custom_}, {"profilePicSp_", portrait_}, {"selectedITemSp_", good_},
        {"popUpTitleLbl_", title_}, {"msgStatusLabel", status_}, {"profileNameLbl_", name_}, {"messageStringLbl_", message_},
        {"customMsgButtonLabel", customText_}});
}

MenuHandler PLWriteCannedSocialMessagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"closePressed", BIND(this, closeByCross)}, {"barnTabPressed", BIND(this, barnTabPressed)},
        {"siloTabPressed", BIND(this, siloTabPressed)}, {"sendMessagePressed", BIND(this, sendMessagePressed)},
        {"customMsgButtonPressed", BIND(this, customMsgButtonPressed)}});
}
