/*
 * Shows a number of gift cards and, once the popup is removed, marks them as seen and leads the
 * player on to the catalogue. getInstance only fills in the texts; the real work is in
 * removePopUp, which clears the count both in the gift manager and in the stored defaults before
 * it opens the next layer.
 */
#include "PLGiftReceivedPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLGiftPaperLayer.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLVoucherManager.h"
#include "WTUserDefaults.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLGiftReceivedPopUp);

PLGiftReceivedPopUp* PLGiftReceivedPopUp::create() { return createObject<PLGiftReceivedPopUp>(); }
PLGiftReceivedPopUp::PLGiftReceivedPopUp() = default;
PLGiftReceivedPopUp::~PLGiftReceivedPopUp() = default;

PLGiftReceivedPopUp* PLGiftReceivedPopUp::getInstance(int count) {
    auto* popUp = LayoutReader().read<PLGiftReceivedPopUp>("PLGiftReceivedPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("GIFT_RECEIVED_TITLE"));
    popUp->ok_->setString(text("NETWORK_ACTION_OK"));
    popUp->count_->setString(std::to_string(count));
    popUp->message_->setString(text("GIFT_RECEIVED_TEXT"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLGiftReceivedPopUp::okPressed() { game()->getPopUpManager()->closePopUp(this); }

void PLGiftReceivedPopUp::removePopUp() {
    // removeFromParent may drop the last other reference, so this one keeps the object alive until
    // the method ends.
    const Ref<PLGiftReceivedPopUp> alive(this);
    removeFromParent();
    game()->getGiftManager()->removeBlinkingSprite();
    game()->getGiftManager()->setNewGiftCardCount(0);
    // The stored count goes to zero as well and is persisted at once. abandonPopUp skips all this,
    // so an abandoned popup leaves the count as it was.
    WTUserDefaults::sharedInstance()->setKeyValue(PLVoucherManager::NEW_CARDS, 0);
    WTUserDefaults::sharedInstance()->persist();
    // When the popup manager can't take another popup, the catalogue stays closed, but the cards
    // already count as seen.
    if (game()->getPopUpManager()->canAdd()) PLGiftPaperLayer::openFromFarm();
}

bool PLGiftReceivedPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"mainMenu_", menu_}, {"bgSprite_", background_}, {"okTitleLbl_", ok_}, {"pageTitleLbl_", title_}, {"receivedTextLbl_", message_},
            {"giftCardCountLbl_", count_}});
}

MenuHandler PLGiftReceivedPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"okPressed", BIND(this, okPressed)}, {"crossPressed", BIND(this, okPressed)}});
}
