/*
 * Builds the offer pack's popup from its layout and shows the price, currencies and goods of the
 * current record. getInstance() reads the layout, sets the texts and then sets up the panel;
 * buying goes back to the pack manager, which also holds the record. The labels and pictures must
 * be bound by assignMember() before setUIText() uses them.
 */
#include "PLOfferPopUp.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLOfferPackManager.h"
#include "PLOfferPackModel.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLOfferPopUp);

static PLOfferPackManager* offerPacks() { return game()->getOfferPackManager(); }

PLOfferPopUp* PLOfferPopUp::create() { return createObject<PLOfferPopUp>(); }
PLOfferPopUp::PLOfferPopUp() = default;
PLOfferPopUp::~PLOfferPopUp() = default;

PLOfferPopUp* PLOfferPopUp::getInstance() {
    // The record is tested here because setUIText() relies on it; without one the caller gets null
    // and open() shows nothing.
    auto* popUp = offerPacks()->getOfferPackModel() ? LayoutReader().read<PLOfferPopUp>("PLOfferPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->setUIText();
    // Set before setUp(), so that the panel is set up with it.
    popUp->panelBuys_ = true;
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLOfferPopUp::setUIText() {
    const PLOfferPackModel* pack = offerPacks()->getOfferPackModel();
    title_->setString(text("OFFER_PACK_TITLE"));
    buy_->setString(text("SPECIAL_OFFER_PURCHASE_BUTTON_TEXT"));
    // Comes after the general text on the same label, which would otherwise overwrite the price.
    showStorePrice(buy_, pack->getPackagePrice());
    gems_->setString(PLUtil::getAmountText(pack->getGems()));
    coins_->setString(PLUtil::getAmountText(pack->getCoins()));
    const auto keys = pack->getItemKeys();
    // Both arrays have five places, so each key has its picture; a change to one size needs the
    // other.
    for (std::size_t i = 0; i < keys.size(); ++i) goods_[i]->setPicture(PLUtil::getThumnailImagePath(keys[i]));
}

void PLOfferPopUp::buy() { offerPacks()->purchaseOfferPack(); }
void PLOfferPopUp::showBanner() { hud()->checkAndShowPackOffer(false); }

bool PLOfferPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The names have to match the layout, and item1 to item5 have to keep the order of the pack's
    // keys.
    return bindMembers(this, target, name, node, {
        {"backgroundImage", background_}, {"crossButton_", close_}, {"specialOfferMenu", menu_}, {"titleLabel", title_}, {"buyLabel", buy_},
        {"gemsLabel", gems_}, {"coinsLabel", coins_},
        {"item1", goods_[0]}, {"item2", goods_[1]}, {"item3", goods_[2]}, {"item4", goods_[3]}, {"item5", goods_[4]}});
}
