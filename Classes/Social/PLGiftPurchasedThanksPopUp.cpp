/*
 * Builds a one-button popup from its layout file and fills it with translated text about one
 * chosen gift. Reading the layout binds the labels and the menu through assignMember and the
 * button through resolveMenu, so getInstance can use the members as soon as the read has
 * succeeded. setUp comes last, with the background and the menu.
 */
#include "PLGiftPurchasedThanksPopUp.h"

#include "PLCustomClassLoader.h"
#include "PLText.h"
#include "PLVGGiftCatalogItem.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLGiftPurchasedThanksPopUp);

PLGiftPurchasedThanksPopUp* PLGiftPurchasedThanksPopUp::create() { return createObject<PLGiftPurchasedThanksPopUp>(); }
PLGiftPurchasedThanksPopUp::PLGiftPurchasedThanksPopUp() = default;
PLGiftPurchasedThanksPopUp::~PLGiftPurchasedThanksPopUp() = default;

PLGiftPurchasedThanksPopUp* PLGiftPurchasedThanksPopUp::getInstance(const PLVGGiftCatalogItem* gift) {
    auto* popUp = LayoutReader().read<PLGiftPurchasedThanksPopUp>("PLGiftPurchasedThanksPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("THANK_YOU_TITLE"));
    popUp->ok_->setString(text("NETWORK_ACTION_OK"));
    // The gift's description is put into the sentence here and the popup keeps no pointer to the
    // gift. The gift is read without a check, so it must not be null.
    popUp->message_->setString(WTLocaleManager::sharedInstance()->getValueForKey("GIFT_DELIVER_TEXT", {gift->getGiftDesc()}));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

bool PLGiftPurchasedThanksPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"mainMenu_", menu_}, {"bgSprite_", background_}, {"pageTitleLbl_", title_}, {"purchaseTitleLbl_", ok_},
            {"giftDescriptionLbl_", message_}});
}

MenuHandler PLGiftPurchasedThanksPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"purchasePressed", BIND(this, closeByButton)}});
}
