#include "PLOfferPopUp.h"

#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLOfferPackManager.h"
#include "PLOfferPackModel.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLOfferPopUp);

static PLOfferPackManager* packs() { return PLGameState::sharedGameState(true)->getOfferPackManager(); }

PLOfferPopUp* PLOfferPopUp::create() { return createObject<PLOfferPopUp>(); }
PLOfferPopUp::PLOfferPopUp() = default;
PLOfferPopUp::~PLOfferPopUp() = default;

PLOfferPopUp* PLOfferPopUp::getInstance() {
    auto* popUp = packs()->getOfferPackModel() ? LayoutReader().read<PLOfferPopUp>("PLOfferPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->setUIText();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLOfferPopUp::setUIText() {
    const PLOfferPackModel* pack = packs()->getOfferPackModel();
    title_->setString(text("SPECIAL_OFFER_TITLE"));
    buy_->setString(text("SPECIAL_OFFER_PURCHASE_BUTTON_TEXT"));
    gems_->setString(std::to_string(pack->getGems()));
    coins_->setString(std::to_string(pack->getCoins()));
    const auto keys = pack->getItemKeys();
    for (std::size_t i = 0; i < keys.size(); ++i) goods_[i]->setPicture(PLUtil::getThumnailImagePath(keys[i]));
}

bool PLOfferPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    if (Rect({}, background_->getContentSize()).contains(background_->convertTouchToNodeSpace(touch))) purchaseButtonPressed();
    return true;
}

void PLOfferPopUp::purchaseButtonPressed() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    packs()->purchaseOfferPack();
}

void PLOfferPopUp::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    PLGameState::sharedGameState(true)->getPopUpManager()->closePopUp(this);
}

// A purchase that runs goes on: the pack's manager waits for it.
void PLOfferPopUp::removePopUp() {
    removeFromParent();
    PLControlLayer::sharedControlLayer(true)->checkAndShowPackOffer(false);
}

bool PLOfferPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"backgroundImage", background_}, {"crossButton_", close_}, {"specialOfferMenu", menu_}, {"titleLabel", title_}, {"buyLabel", buy_},
        {"gemsLabel", gems_}, {"coinsLabel", coins_},
        {"item1", goods_[0]}, {"item2", goods_[1]}, {"item3", goods_[2]}, {"item4", goods_[3]}, {"item5", goods_[4]}});
}

MenuHandler PLOfferPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"purchaseButtonPressed:", BIND(this, purchaseButtonPressed)}});
}
