/*
 * Fills the popup of the rotating discount from one pack and passes the player's taps on.
 * getInstance first reads the layout, which binds the labels and the picture through assignMember,
 * and only then writes into them. The time left and the purchase come from the game's
 * KVDiscountManager at the moment they are asked for, so the popup keeps neither the pack nor its
 * end.
 */
#include "KVDiscountPopUp.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "KVDiscountModel.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLUtil.h"
#include "VGProduct.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(KVDiscountPopUp);

namespace {

constexpr Size PICTURE{128, 104};
constexpr int SMALLEST = 14, NAME = 20;

KVDiscountManager* discounts() { return game()->getKVDiscountManager(); }

}

KVDiscountPopUp* KVDiscountPopUp::create() { return createObject<KVDiscountPopUp>(); }
KVDiscountPopUp::KVDiscountPopUp() = default;
KVDiscountPopUp::~KVDiscountPopUp() = default;

KVDiscountPopUp* KVDiscountPopUp::getInstance(const KVDiscountModel* pack, bool showInterstitial) {
    // A null pack and a layout that cannot be read both end in null, so the caller has to expect
    // it.
    auto* popUp = pack ? LayoutReader().read<KVDiscountPopUp>("KVDiscountPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->coins_->setString(PLUtil::getAmountText(pack->getCoins()));
    // The key may name no product of the catalogue; the name then stays empty and the rest of the
    // pack is still shown.
    const auto* decoration = VGObject::get<VGProduct>(pack->getDecoItemKey());
    popUp->decorationName_->setString(decoration ? decoration->getName() : "");
    PLUtil::adjustLabelFontSize(popUp->decorationName_, SMALLEST, NAME);
    PLUtil::setPictureWithin(popUp->decoration_, PLUtil::getThumnailImagePath(pack->getDecoItemKey()), PICTURE);
    popUp->initView(
        pack->getPackagePrice(), pack->getGackageDiscountedPrice(), pack->getPackageDiscountRate(), pack->getGems(), showInterstitial);
    return popUp;
}

std::int64_t KVDiscountPopUp::getTimeLeft() const { return discounts()->getPackageRemainingTime(); }

void KVDiscountPopUp::purchaseButtonPressed() {
    tapSound();
    discounts()->purchaseStarterPack();
}

void KVDiscountPopUp::closeButtonPressed() {
    // The banner is asked for here and not in removePopUp, so a popup that is taken down without
    // this button does not ask for it.
    PLTimedOfferPopUp::closeButtonPressed();
    hud()->showOfferBanner();
}

void KVDiscountPopUp::removePopUp() {
    PLTimedOfferPopUp::removePopUp();
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
}

bool KVDiscountPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The base class sees each name first. The three names of this popup are tried only when it
    // did not take the name.
    return PLTimedOfferPopUp::assignMember(target, name, node) ||
           bindMembers(
               this, target, name, node, {{"noCoinsLabel", coins_}, {"itemImage", decoration_}, {"itemNameLabel", decorationName_}});
}
