/*
 * Asks for a yes or no to one gift of the book. Both buttons end in leave, which closes the popup
 * and, for a yes, hands the gift's index back to the book. Nothing is paid here: the book checks
 * the cards, pays and orders the box.
 */
#include "PLGiftConfirmationPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGiftPaperLayer.h"
#include "PLText.h"
#include "PLVGGiftCatalogItem.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <utility>

LAYOUT_CLASS(PLGiftConfirmationPopUp);

PLGiftConfirmationPopUp* PLGiftConfirmationPopUp::create() { return createObject<PLGiftConfirmationPopUp>(); }
PLGiftConfirmationPopUp::PLGiftConfirmationPopUp() = default;
PLGiftConfirmationPopUp::~PLGiftConfirmationPopUp() = default;

PLGiftConfirmationPopUp* PLGiftConfirmationPopUp::getInstance(const PLVGGiftCatalogItem* gift, int index, PLGiftPaperLayer* book) {
    auto* popUp = LayoutReader().read<PLGiftConfirmationPopUp>("PLGiftConfirmationPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->book_ = book;
    // Only the index is kept; the gift itself is read for the labels and not stored.
    popUp->index_ = index;
    popUp->title_->setString(text("GIFT_PURCHASE_CONFIRM_TITLE"));
    popUp->price_->setString(text("GIFT_PURCHASE_TITLE"));
    popUp->count_->setString(std::to_string(gift->getNoOfVoucher()));
    popUp->gift_->setString(gift->getGiftDesc());
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLGiftConfirmationPopUp::leave(bool buy) {
    // The first button decides. A second press, or the other button while the popup is closing,
    // does nothing.
    if (std::exchange(left_, true)) return;
    // Closing can release the popup, and book_ and index_ are still needed after it.
    const Ref<PLGiftConfirmationPopUp> alive(this);
    // Closed before the purchase, because the book may open its thanks or the popup for missing
    // cards in that call.
    buy ? closeByButton() : closeByCross();
    if (buy) book_->handleGiftPurchase(index_);
}

void PLGiftConfirmationPopUp::removePopUp() {
    // The book is told on each way out through here, whether the gift was bought or not.
    book_->setShouldSwallowTouch(false);
    removeFromParent();
}

bool PLGiftConfirmationPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"mainMenu_", menu_}, {"bgSprite_", background_}, {"pageTitleLbl_", title_}, {"purchaseTitleLbl_", price_},
            {"giftCardCountLbl_", count_}, {"giftDescriptionLbl_", gift_}});
}

MenuHandler PLGiftConfirmationPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"crossPressed", BIND(this, crossPressed)}, {"purchasePressed", deliberate(BIND(this, purchasePressed))}});
}
