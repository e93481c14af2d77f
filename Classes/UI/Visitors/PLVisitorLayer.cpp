/*
 * Shows a visitor's wish beside what he pays and how many of the goods the player holds, and
 * passes the answer on. getInstance stores the visitor's view first, because renderUI reads
 * everything from its model. renderUI can run again while the popup is open, which
 * yesButtonPressed uses when the sum has changed. Yes and no reach the visitor before the popup
 * closes; waiting just closes it.
 */
#include "PLVisitorLayer.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLNpcVisitorUI.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "PLVGNpcVisitor.h"
#include "PLWalkAnimationUI.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <algorithm>

LAYOUT_CLASS(PLVisitorLayer);

static constexpr Size WISH_PICTURE{130, 110}, SMALL_WISH_PICTURE{36, 36};
static constexpr float WISHER_SCALE = 3;

PLVisitorLayer* PLVisitorLayer::create() { return createObject<PLVisitorLayer>(); }
PLVisitorLayer::PLVisitorLayer() = default;
PLVisitorLayer::~PLVisitorLayer() = default;

PLVisitorLayer* PLVisitorLayer::getInstance(PLNpcVisitorUI* visitor, const std::string& folder, const std::string& animationFile) {
    auto* popUp = LayoutReader().read<PLVisitorLayer>("PLVisitorLayer.ccbi");
    // Without a visitor there is nothing to draw: renderUI and the buttons use view_ unchecked.
    if (!popUp || !visitor) return nullptr;
    popUp->view_ = visitor;
    popUp->renderUI();
    PLWalkAnimationUI::portray(popUp->visitor_, WISHER_SCALE, animationFile, folder, "Idle");
    popUp->noText_->setString(text("VISITOR_NO_BUTTON_TEXT"));
    popUp->yesText_->setString(text("VISITOR_YES_BUTTON_TEXT"));
    popUp->waitText_->setString(text("VISITOR_WAIT_BUTTON_TEXT"));
    popUp->setUp(popUp->panel_, {popUp->menu_});
    return popUp;
}

void PLVisitorLayer::renderUI() {
    const PLNpcVisitorModel* visitor = view_->getVisitor();
    const std::string &item = visitor->getItemId(), thumbnail = PLUtil::getThumnailImagePath(item);
    // If the catalogue has no entry for the visitor, the label keeps the words it has.
    if (const auto* kind = VGObject::get<PLVGNpcVisitor>(visitor->getStoreKey())) words_->setString(kind->getDialogText());
    quantity_->setString("x" + std::to_string(visitor->getQuantity()));
    price_->setString(PLUtil::getAmountText(visitor->getcoinRewarded()));
    // Must follow the setting of the price, since the line is made as long as the text.
    PLUtil::strikeOut(price_);
    // An event's price stands beside the usual one, which is struck out.
    reward_.show(PLNpcVisitorManager::getShownCoins(visitor), eventPrice_);
    // With a usual price of 100 and 150 from an event, both the second price and the line show;
    // with 100 and 100 both are hidden. Setting it both ways matters, as an event may end between
    // two runs.
    for (Node* part : {static_cast<Node*>(eventPrice_), strike_.get()}) part->setVisible(reward_.get() != visitor->getcoinRewarded());
    // A count below zero is shown as 0.
    const int held = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(item));
    status_->setString(WTLocaleManager::sharedInstance()->getValueForKey("VISITOR_STATUS_LABEL", {held}));
    PLUtil::setPictureWithin(picture_, thumbnail, WISH_PICTURE);
    PLUtil::setPictureWithin(smallPicture_, thumbnail, SMALL_WISH_PICTURE);
}

void PLVisitorLayer::noButtonPressed() {
    tapSound();
    view_->tradeDecline();
    callSetDone();
}

// Goods that are missing are offered in a popup that lies over this one by then.
void PLVisitorLayer::yesButtonPressed() {
    tapSound();
    // The player must not agree to a sum he has not seen. If 150 is shown and the visitor now pays
    // 100, this press merely redraws the popup; reward_ then holds 100, and the next press is
    // accepted.
    if (reward_.get() != PLNpcVisitorManager::getShownCoins(view_->getVisitor())) return menu_->letGo(), renderUI();      // by an event
    view_->tradeAccept();
    callSetDone();
}

// The visitor is told nothing, so his offer stays as it was.
void PLVisitorLayer::waitButtonPressed() {
    tapSound();
    callSetDone();
}

// Names this popup, because tradeAccept may have put another one over it that has to stay.
void PLVisitorLayer::callSetDone() { game()->getPopUpManager()->closePopUp(this); }

bool PLVisitorLayer::assignMember(Object* target, const char* name, Node* node) {
    // The first name in each pair is the one in the layout file and must match it. "racoon_" there
    // is the panel that getInstance hands to setUp.
    return bindMembers(this, target, name, node, {
        {"racoon_", panel_}, {"buttonMenu", menu_}, {"pricelbl_", price_}, {"visitorNode_", visitor_}, {"productSP1_", picture_},
        {"productSP2_", smallPicture_}, {"statuslbl_", status_}, {"dialoglbl_", words_}, {"quantitylbl_", quantity_},
        {"noButtonlbl_", noText_}, {"yesButtonlbl_", yesText_}, {"waitButtonlbl_", waitText_}, {"discountedPricelbl_", eventPrice_},
        {"strikeThroughSprite_", strike_}});
}

MenuHandler PLVisitorLayer::resolveMenu(Object* target, const char* name) {
    // The two answers that reach the visitor are wrapped in deliberate; waiting, which decides
    // nothing, is not.
    return bindHandlers(this, target, name,
        {{"noButtonPressed:", deliberate(BIND(this, noButtonPressed))}, {"yesButtonPressed:", deliberate(BIND(this, yesButtonPressed))},
            {"waitButtonPressed:", BIND(this, waitButtonPressed)}});
}
