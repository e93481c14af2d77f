/*
 * Shows one message, fills its views from the texts and picture at hand, and carries out what its
 * button stands for. It lies either among the farm's popups or, before there is a farm, on the
 * loading scene, and close takes the matching way out. An announcement met at a start is noted as
 * seen when it enters the scene or, if it brings a gift, when the player answers. The marks
 * startUp_, counted_ and closed_ link these steps: whether to count, whether that is done, and
 * whether ads may follow.
 */
#include "PLUserMessagePopUp.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLBezierEffectControlLayer.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameLoader.h"
#include "PLGameState.h"
#include "PLInAppPopUp.h"
#include "PLInventoryManager.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "VGConfigObject.h"
#include "VGGameLoader.h"
#include "VGObject.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

#include <utility>

LAYOUT_CLASS(PLUserMessagePopUp);

namespace {

constexpr int OVER_POPUPS = -145;
constexpr Size PICTURE{164, 200}, THUMBNAIL{124, 124};

bool hasFarm() { return VGGameLoader::sharedInstance()->getGameStatus() != 0; }

}

PLUserMessagePopUp* PLUserMessagePopUp::create() { return createObject<PLUserMessagePopUp>(); }
PLUserMessagePopUp::PLUserMessagePopUp() = default;
PLUserMessagePopUp::~PLUserMessagePopUp() = default;

PLUserMessagePopUp* PLUserMessagePopUp::getInstance(PLUserMessageMeta* message, bool startUp) {
    auto* popUp = LayoutReader().read<PLUserMessagePopUp>("PLUserMessagePopUp.ccbi");
    if (!popUp || !message) return nullptr;
    popUp->message_ = message;
    popUp->startUp_ = startUp;
    popUp->setUp(popUp->background_, {popUp->menu_}, OVER_POPUPS);
    popUp->populateView();
    return popUp;
}

// Without a farm there is nothing to go on with, so the button leads to the error report.
kUserMessageActionEvent PLUserMessagePopUp::goOn() { return hasFarm() ? kUserMessageContinue : kUserMessageLoadingReport; }

void PLUserMessagePopUp::tellPlayer(const char* message, kUserMessageActionEvent action, const char* button) {
    PLUserMessagePopUp* popUp = getInstance(
        makeRef<PLUserMessageMeta>(text("ALERT_TEXT"), text(message), PLUserMessageMeta::USUAL_IMAGE, text(button), action, "", false),
        false);
    if (!popUp) return;
    if (hasFarm()) return popUps()->addAndShowPopUp(popUp);
    // On the loading scene the present popup makes room before the new one is added.
    PLGameLoader::sharedPLGameLoader()->removePopUp(false);
    PLGameLoader::sharedPLGameLoader()->addPopUp(popUp, false);
}

bool PLUserMessagePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"buttonMenu_", menu_}, {"titleLable_", title_}, {"smallDescLable_", smallText_},
        {"largeDescLable_", largeText_}, {"confirmButtonLabel_", confirmText_}, {"lblLater", laterText_}, {"imageSprite_", picture_},
        {"backgroundSprite_", background_}, {"crossButton_", cross_}, {"confirmButton_", confirm_}, {"laterBtn", later_}});
}

MenuHandler PLUserMessagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"confirmButtonPressed:", BIND(this, confirmButtonPressed)}});
}

void PLUserMessagePopUp::populateView() {
    const bool hasPicture = !message_->getImagePath().empty(), hasLater = !message_->getCancelText().empty();
    title_->setString(message_->getTitle());
    PLUtil::adjustLabelFontSize(title_, 30, 42);
    picture_->setVisible(hasPicture);
    // The usual image needs no loading: the picture of the layout stays. An empty path hides it
    // and moves the text to the large label.
    if (hasPicture && message_->getImagePath() != PLUserMessageMeta::USUAL_IMAGE) showPicture();
    smallText_->setVisible(hasPicture);
    largeText_->setVisible(!hasPicture);
    (hasPicture ? smallText_ : largeText_)->setString(message_->getMessage());
    confirmText_->setString(message_->getConfirmButtonText());
    PLUtil::adjustLabelFontSize(confirmText_, 16, 26);
    cross_->setVisible(message_->isCrossShown());
    later_->setVisible(hasLater);
    laterText_->setVisible(hasLater);
    laterText_->setString(message_->getCancelText());
    const float middle = background_->getContentSize().width / 2;
    // Alone, the confirm button and its text move to the middle of the background.
    if (!hasLater) for (Node* part : {static_cast<Node*>(confirm_), static_cast<Node*>(confirmText_)}) part->setPositionX(middle);
}

// In place of a picture that was not fetched stands the decoration that the message brings, or else one for all.
void PLUserMessagePopUp::showPicture() {
    const std::string &path = message_->getImagePath(), &decoration = message_->getRewardDecorationId();
    const std::string thumbnail = decoration.empty() ? std::string() : PLUtil::getThumnailImagePath(decoration);
    if (WTFileUtil::doFileExist(path)) PLUtil::setPictureWithin(picture_, path, PICTURE);
    else if (!thumbnail.empty()) PLUtil::setPictureWithin(picture_, thumbnail, THUMBNAIL);
    else PLUtil::setPictureWithin(picture_, "userMessageImageSample.png", PICTURE);
    picture_->setAnchorPoint({0.5f, 0.5f});
    picture_->setPosition({picture_->getPositionX(), smallText_->getPositionY()});
}

void PLUserMessagePopUp::onEnter() {
    PLBasePopUp::onEnter();
    // A gift that holds nothing, such as 0 gems, is counted here like a plain message.
    if (!isGift()) countAppearance();
}

// It counts when the player answers: with the back key, or when the game ends, it would be gone and never his.
bool PLUserMessagePopUp::isGift() const {
    return (message_->getAction() == kUserMessageClaimGems && message_->getAwardedGems() > 0) ||
           (message_->getAction() == kUserMessageClaimDecoration && !message_->getRewardDecorationId().empty());
}

// For every platform of the message, that no other device of the player begins with it anew.
void PLUserMessagePopUp::countAppearance() {
    const WTArray* platforms = message_->getPlatforms();
    // The last condition sets counted_, so just the first call that gets this far counts, though
    // onEnter and the buttons may both come here.
    if (!startUp_ || !platforms || std::exchange(counted_, true)) return;          // without platforms it is the game's own
    const PLSavePause pause = PLSavePause::begin("a message is being counted");
    PLUserState* seen = game()->getUserStats();
    const std::string& id = message_->getMessageId();
    // Read before the loop, which overwrites both values: with this id noted 2 times each platform
    // gets 3, with another id noted each gets 1.
    const int before = seen->getUserMessageId() == id ? seen->getUserMessageCount() : 0;
    for (std::size_t i = 0; i < platforms->count(); ++i) {
        const int platform = platforms->getIntValueAtIndex(i, 0);
        seen->updateUserMessageCount(before + 1, platform);
        seen->updateUserMessageId(id, platform);
    }
}

// Its buttons

void PLUserMessagePopUp::confirmButtonPressed() {
    tapSound();
    // The actions below close the popup, which could free it, and item refers into its message.
    const Ref<PLUserMessagePopUp> self(this);
    const std::string& item = message_->getNewItemId();
    switch (message_->getAction()) {
    case kUserMessageUpdate:
    case kUserMessageStorePage:
        if (const VGConfigObject* config = VGGameLoader::sharedInstance()->getConfigObj()) WTUtil::openURL(config->getGameURL());
        return WTUtil::quitGame();
    case kUserMessageQuit: return WTUtil::quitGame();
    case kUserMessageBuyGems: return openStore(kPremiumGems);
    case kUserMessageBuyCoins: return openStore(kPremiumCoins);
    case kUserMessageBuildShop:
        if (!item.empty()) hud()->openShop(kShopDecorations, item);
        return close();
    case kUserMessageClaimGems: return claimGems();
    case kUserMessageClaimDecoration: return claimDecoration();
    case kUserMessageLink:
        if (item.empty()) return dismiss();
        WTUtil::openURL(item);
        return close();
    case kUserMessageLoadingReport: return PLGameLoader::sharedPLGameLoader()->showReportErrorPopUp();
    case kUserMessageCloseAll:
        // This popup goes first, so that the current one is then the popup beneath.
        dismiss();
        return popUps()->removeCurrentPopUp();
    // Continue ends here, as does a number from the server that has no case above.
    default: return dismiss();
    }
}

void PLUserMessagePopUp::openStore(kGPremiumItemType currency) {
    farm()->removeAttributeWindow(true);
    close();
    popUps()->open(PLInAppPopUp::getInstance(currency), kPopUpStore);
}

// The button's anchor point in the coordinates of the map's layer, where the stars set off.
Point PLUserMessagePopUp::confirmOnMap() const {
    return farm()->getMainLayer()->convertToNodeSpace(confirm_->convertToWorldSpaceAR({}));
}

void PLUserMessagePopUp::claimGems() {
    const PLSavePause pause = PLSavePause::begin("a message's gems are being credited");
    // Counted before the gems are added and under the same pause, so that the gift is noted as
    // taken when it is credited. With 0 gems the popup just closes.
    countAppearance();
    if (const int gems = message_->getAwardedGems(); gems > 0) {
        farm()->updateAndLogCurrency(gems, kOperationAdd, kPremiumGems, "USERMESSAGECLAIM");
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(confirmOnMap(), gems, kBezierGems, "gem_icon.png", 0.7f);
        hud()->updatePlayerHud(0);
    }
    close();
}

void PLUserMessagePopUp::claimDecoration() {
    const std::string& decoration = message_->getRewardDecorationId();
    if (decoration.empty()) return;
    const PLSavePause pause = PLSavePause::begin("a message's decoration is being credited");
    countAppearance();
    // Taken while the button is still in the scene; after close its place could no longer be
    // relied on.
    const Point from = confirmOnMap();
    // The count above stands even for an unknown decoration, so the message uses up an appearance
    // though nothing is given.
    if (!VGObject::getObjectForKey(decoration)) {
        WTLog::warn("the message %s gives %s, which does not exist", message_->getMessageId().c_str(), decoration.c_str());
        return close();
    }
    game()->getInventoryManager()->addItemForKey(decoration, 1, from, true);
    close();
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(from, 1, kBezierShop, PLUtil::getThumnailImagePath(decoration), 2);
}

void PLUserMessagePopUp::closeButtonPressed() {
    tapSound();
    // An update cannot be declined: the cross quits as well, without opening the store page.
    if (message_->getAction() == kUserMessageUpdate) return WTUtil::quitGame();
    // For a gift this is the count that onEnter left out, so closing it uses up an appearance.
    // Others have been counted already and are not counted again.
    countAppearance();
    dismiss();
}

// Leaving

void PLUserMessagePopUp::dismiss() {
    // Set before close, as removePopUp reads it: at a start, ads follow a message that was
    // dismissed, not one that led to the shop, a link or a gift.
    closed_ = true;
    close();
}

// Before there is a farm the message lies on the loading scene.
void PLUserMessagePopUp::close() {
    if (hasFarm()) popUps()->closePopUp(this);
    else PLGameLoader::sharedPLGameLoader()->removePopUp(false);
}

// A message that quits the game refuses removal; a popup that has no message yet may go.
bool PLUserMessagePopUp::canBeRemoved() { return !message_ || message_->getAction() != kUserMessageQuit; }

void PLUserMessagePopUp::removePopUp() {
    // However an update message is removed, the game quits, so that nobody plays on past it.
    if (message_->getAction() == kUserMessageUpdate) WTUtil::quitGame();
    if (startUp_ && closed_) popUps()->showAdsPopUp();
    removeFromParent();
}
