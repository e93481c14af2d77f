/*
 * Builds the multiplier popup from its layout, fills in the price and factor of the record, and
 * passes a purchase on to the pack manager. getInstance() is the way in and keeps the order: read
 * the layout, set the texts, then set up the panel. The labels must be bound by assignMember()
 * before setUIText() writes to them.
 */
#include "PLMutliplierOfferPopUp.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMultiplierPkgManager.h"
#include "PLMultiplierModel.h"
#include "PLText.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLMutliplierOfferPopUp);

static PLMultiplierPkgManager* packs() { return game()->getMuliplicationOfferManager(); }

PLMutliplierOfferPopUp* PLMutliplierOfferPopUp::create() { return createObject<PLMutliplierOfferPopUp>(); }
PLMutliplierOfferPopUp::PLMutliplierOfferPopUp() = default;
PLMutliplierOfferPopUp::~PLMutliplierOfferPopUp() = default;

PLMutliplierOfferPopUp* PLMutliplierOfferPopUp::getInstance() {
    // setUIText() uses the record without a test, so no popup is made without one. The null result
    // is ignored by PLPackManager::open().
    auto* popUp = packs()->getMultiplierPackModel() ? LayoutReader().read<PLMutliplierOfferPopUp>("PLItemMultiplier.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->setUIText();
    popUp->panelBuys_ = true;
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLMutliplierOfferPopUp::setUIText() {
    title_->setString(text("MULTIPLIER_TITLE"));
    body_->setString(text("MULTIPLIER_MSG_BODY"));
    buy_->setString(text("MULTIPLIER_BUY_NOW"));
    // This works on the label that was just written, so it has to follow the general text, which
    // would replace it otherwise.
    showStorePrice(buy_, packs()->getMultiplierPackModel()->getPackagePrice());
    // A factor of 2 reads "x2". It is the offered factor; the gift is larger when the configured
    // one is.
    factor_->setString("x" + std::to_string(packs()->getMultiplierPackModel()->getMulitpierFactor()));
}

void PLMutliplierOfferPopUp::buy() { packs()->purchaseMutlitplierPack(); }
void PLMutliplierOfferPopUp::showBanner() { hud()->checkAndShowMultiplierOffer(false); }

bool PLMutliplierOfferPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The names are the ones the layout uses, so a rename has to be made in both places.
    return bindMembers(this, target, name, node, {
        {"backgroundImage", background_}, {"crossButton", close_}, {"multiOfferMenu", menu_}, {"titleLabel", title_}, {"lblBody", body_},
        {"lblBuyNow", buy_},
        {"factorLabel", factor_}});
}
