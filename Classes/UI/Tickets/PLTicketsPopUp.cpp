/*
 * Sells tickets for gems in four fixed places. getInstance reads the layout, gives the places
 * their keys and prices from the catalogue, and then fills in how many of each ticket the user
 * holds. The counts are looked up by key, so adjustLabels has to run before
 * updateAvailableTicketsCount. A buy button leads to buyTicket with the index of its place; that
 * works on the key and price stored there and refreshes the counts afterwards.
 */
#include "PLTicketsPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLPlayerLog.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGTicketItem.h"
#include "SoundManager.h"
#include "VGCategory.h"
#include "WTMapI.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLTicketsPopUp);

static constexpr int STORE = 2, TICKETS = 11;         // of the catalogue

PLTicketsPopUp* PLTicketsPopUp::create() { return createObject<PLTicketsPopUp>(); }
PLTicketsPopUp::PLTicketsPopUp() = default;
PLTicketsPopUp::~PLTicketsPopUp() = default;

PLTicketsPopUp* PLTicketsPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLTicketsPopUp>("PLTicketsPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->adjustLabels();
    popUp->updateAvailableTicketsCount();
    popUp->setUp(popUp->background_, {popUp->menu_});
    tapSound();
    return popUp;
}

void PLTicketsPopUp::adjustLabels() {
    title_->setString(text("TICKETS_TITLE"));
    description_->setString(text("COLLECT_TICKETS_MESSAGE"));
    const auto* category = dynamic_cast<const VGCategory*>(VGObject::getCategory(STORE, TICKETS));
    if (!category || !category->getItems()) return;
    // Places are filled in the order in which the catalogue yields its items. Items past the
    // fourth are passed over; with only three, the last place keeps its empty key and price 0, and
    // buyTicket refuses it.
    auto slot = slots_.begin();
    for (const auto& [id, ticket] : *category->getItems())
        if (slot != slots_.end()) assignPrice(static_cast<const PLVGTicketItem*>(ticket.get()), *slot++);
}

void PLTicketsPopUp::assignPrice(const PLVGTicketItem* ticket, Slot& slot) {
    slot.key = ticket->getKey();
    // This is both the price on the label and the one that buyTicket charges, so the two can't
    // drift apart while the popup is open.
    slot.price = ticket->getGemsCost();
    slot.picture->setPicture(PLUtil::getThumnailImagePath(slot.key));
    slot.priceLabel->setString(std::to_string(slot.price));
}

void PLTicketsPopUp::updateAvailableTicketsCount() {
    for (const Slot& slot : slots_)
        slot.count->setString(std::to_string(game()->getUser()->getTicketsCountForMetaId(slot.key)));
}

void PLTicketsPopUp::buyTicket(std::size_t place) {
    const Slot& slot = slots_[place];
    PLResourceChecker checker(nullptr);
    if (slot.key.empty() || !checker.canPurchaseItemWithPrice(slot.price, kPremiumGems, true, false)) return;
    // The pause object lives until the function returns, so it spans both the added ticket and the
    // gems paid for it. It has to begin before the first of the two.
    const PLSavePause pause = PLSavePause::begin("a ticket is being bought");
    game()->getUser()->updateTicketsByMetaId(slot.key, kOperationAdd, 1);
    PLPlayerLog::currency(1, kOperationAdd, kPremiumTickets, "TICKETPURCHASED", slot.key);
    checker.performPurchaseActionWithPrice(slot.price, kPremiumGems, "TICKETPURCHASED", false);
    updateAvailableTicketsCount();
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
}

bool PLTicketsPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The number of names must equal the size of slots_, or this won't compile. They are
    // references, so the binding fills the slots themselves.
    auto& [red, green, blue, yellow] = slots_;
    return bindMembers(this, target, name, node, {
        {"titleLabel_", title_}, {"descrptionLbl_", description_}, {"buttonsMenu_", menu_}, {"backgroundSprite_", background_},
        {"ticket1Sp_", red.picture}, {"ticket1Price_", red.priceLabel}, {"ticket1Count_", red.count},
        {"ticket2Sp_", green.picture}, {"ticket2Price_", green.priceLabel}, {"ticket2Count_", green.count},
        {"ticket3Sp_", blue.picture}, {"ticket3Price_", blue.priceLabel}, {"ticket3Count_", blue.count},
        {"ticket4Sp_", yellow.picture}, {"ticket4Price_", yellow.priceLabel}, {"ticket4Count_", yellow.count}});
}

MenuHandler PLTicketsPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeByCross)}, {"buyTicket1Pressed:", deliberate(BIND(this, buyTicket1Pressed))},
            {"buyTicket2Pressed:", deliberate(BIND(this, buyTicket2Pressed))},
            {"buyTicket3Pressed:", deliberate(BIND(this, buyTicket3Pressed))},
            {"buyTicket4Pressed:", deliberate(BIND(this, buyTicket4Pressed))}});
}
